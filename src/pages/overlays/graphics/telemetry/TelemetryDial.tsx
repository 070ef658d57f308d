/*
 * Draws an engine speed gauge in SVG: a rim, a red band on it from the redline to the end of the
 * scale, and a row of arc segments inside. The caller hands over a share of the scale from 0 to 1;
 * litSegments turns it into a count of lamps, and dialArc turns shares of the sweep into paths.
 * The geometry comes from one of two fixed layouts, and the children are placed in the same box
 * after the drawing.
 */
import type { ReactNode } from 'react';
import { REDLINE_FRACTION } from '../../kit/rpm.ts';
import { type Dial, dialArc } from './dial.ts';
import { litSegments } from './segments.ts';

interface DialLayout extends Dial {
  readonly viewBox: string;
  readonly radius: number;
  readonly segments: number;
  /** From the segments to the rim. */
  readonly rim: number;
}

const layouts = {
  wide: {
    viewBox: '0 0 160 136',
    centre: { x: 80, y: 74 },
    radius: 60,
    start: 150,
    sweep: 240,
    segments: 30,
    rim: 9,
  },
  tall: {
    viewBox: '0 0 360 150',
    centre: { x: 180, y: 120 },
    radius: 104,
    start: 170,
    sweep: 200,
    segments: 34,
    rim: 10,
  },
} as const satisfies Readonly<Record<string, DialLayout>>;

/** Between two segments, degrees. */
const GAP = 2.4;

interface Props {
  fraction: number;
  layout: keyof typeof layouts;
  children: ReactNode;
}

/** Engine speed as a row of lamps round what it holds. */
export function TelemetryDial({ fraction, layout, children }: Props) {
  const dial: DialLayout = layouts[layout];
  const { viewBox, radius, sweep, segments, rim } = dial;
  const lit = litSegments(fraction, segments);
  // Rounded to a whole segment, so that the band on the rim begins at the boundary where the first
  // red lamp does.
  const firstRed = Math.round(REDLINE_FRACTION * segments);
  // Half of GAP as a share of the sweep, because dialArc takes shares: 1.2 / 240 is 0.005 in the
  // wide layout. Taken off both ends, it leaves 5.6 of a segment's 8 degrees.
  const gap = GAP / 2 / sweep;
  return (
    <div className="tdk-dial">
      <svg viewBox={viewBox} aria-hidden="true">
        <path className="tdk-rim" d={dialArc(dial, 0, 1, radius + rim)} />
        <path className="tdk-band" d={dialArc(dial, firstRed / segments, 1, radius + rim)} />
        {Array.from({ length: segments }, (_, index) => (
          <path
            key={index}
            className="tdk-segment"
            d={dialArc(dial, index / segments + gap, (index + 1) / segments - gap, radius)}
            data-on={index < lit ? '' : undefined}
            data-red={index >= firstRed ? '' : undefined}
          />
        ))}
      </svg>
      {children}
    </div>
  );
}
