/*
 * Draws an arc gauge as SVG, with the caller's children placed after it in the same box. Ticks,
 * track, red zone, fill and tip all take their place from a share between start and end of the one
 * dial, so they agree on the scale.
 */
import { type ReactNode, useId } from 'react';
import { REDLINE_FRACTION, type Rpm, rpmFraction } from '../../kit/rpm.ts';
import { type Dial, dialArc, dialPoint } from './dial.ts';

const dial: Dial = { centre: { x: 80, y: 74 }, start: 150, sweep: 240 };
const RADIUS = 58;
/**
 * Forty-one ticks make forty equal steps with one at both ends. Every fifth is longer, nine in
 * all.
 */
const ticks = Array.from({ length: 41 }, (_, index) => ({
  share: index / 40,
  length: index % 5 === 0 ? 7 : 3,
}));

interface Props {
  rpm: Rpm;
  peak: number;
  /** What stands inside. */
  children: ReactNode;
}

/** Engine speed on a wide arc. */
export function SweepDial({ rpm, peak, children }: Props) {
  // Several dials on one page need different ids, or url(#…) could find another dial's gradient.
  const gradient = useId();
  const fraction = rpmFraction(rpm, peak);
  const isRed = fraction >= REDLINE_FRACTION;
  // dialPoint gives both coordinates in one string, as paths take them, but the circle wants them
  // apart.
  const [x, y] = dialPoint(dial, fraction, RADIUS).split(' ');
  // At a fraction of 0 both fill and tip are left out. In the red the stroke attribute goes too,
  // which leaves the colour to the stylesheet.
  return (
    <div className="sweep-dial" data-redline={isRed ? '1' : undefined} data-slot="gauge">
      <svg viewBox="0 0 160 136" aria-hidden="true">
        <linearGradient id={gradient} x1="0" y1="1" x2="1" y2="0">
          <stop className="sweep-from" />
          <stop className="sweep-to" offset="0.7" />
        </linearGradient>
        {ticks.map(({ share, length }) => (
          <path
            key={share}
            className="sweep-tick"
            d={`M${dialPoint(dial, share, 69)}L${dialPoint(dial, share, 69 + length)}`}
            data-red={share >= REDLINE_FRACTION ? '' : undefined}
          />
        ))}
        <path className="sweep-track" d={dialArc(dial, 0, 1, RADIUS)} />
        <path className="sweep-zone" d={dialArc(dial, REDLINE_FRACTION, 1, RADIUS)} />
        {fraction > 0 && (
          <>
            <path
              className="sweep-fill"
              d={dialArc(dial, 0, fraction, RADIUS)}
              stroke={isRed ? undefined : `url(#${gradient})`}
            />
            <circle className="sweep-tip" cx={x} cy={y} r={6.5} />
          </>
        )}
      </svg>
      {children}
    </div>
  );
}
