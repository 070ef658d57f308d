/*
 * Draws engine speed as a dial with a figure below it. One share of the scale from 0 to 1, made
 * from the speed and the peak, sets the length of the fill, the turn of the needle and whether the
 * dial turns red. Shares become path text through `arc` and `point`, which read the constants of
 * the dial.
 */
import './tachometer.css';
import { useId } from 'react';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { REDLINE_FRACTION, type Rpm, rpmFraction, rpmText } from './rpm.ts';

/** The dial in its own units: degrees run clockwise from the right, from lower left over the top to lower right. */
const centre = 60;
const radius = 46;
const startAngle = 135;
const sweep = 270;
/**
 * Nine marks bound eight equal steps of 33.75 degrees, with one on each end of the scale.
 */
const ticks = Array.from({ length: 9 }, (_, index) => index / 8);

interface Props {
  rpm: Rpm;
  /** The highest engine speed seen. */
  peak: number;
}

/** Engine speed on a dial, and in figures below it. */
export function Tachometer({ rpm, peak }: Props) {
  const t = useTranslate();
  const locale = useFormatLocale();
  // Ids hold for the whole page, so two dials with a fixed one would share a gradient.
  const gradient = useId();
  const fraction = rpmFraction(rpm, peak);
  const isRed = fraction >= REDLINE_FRACTION;
  return (
    <div className="tach" data-redline={isRed ? '1' : undefined}>
      <svg viewBox="0 0 120 108" aria-hidden="true">
        <linearGradient id={gradient} gradientUnits="userSpaceOnUse" x1={14} x2={106}>
          <stop className="tach-from" />
          <stop className="tach-to" offset="1" />
        </linearGradient>
        <path className="tach-track" d={arc(0, 1)} />
        <path className="tach-zone" d={arc(REDLINE_FRACTION, 1)} />
        {fraction > 0 && (
          <path className="tach-fill" d={arc(0, fraction)} stroke={isRed ? undefined : `url(#${gradient})`} />
        )}
        {ticks.map((tick) => (
          <path key={tick} className="tach-tick" d={`M${point(tick, 37)}L${point(tick, 44)}`} />
        ))}
        <path
          className="tach-needle"
          d="M60 60V20"
          style={{ transform: `rotate(${-sweep / 2 + sweep * fraction}deg)` }}
        />
        <circle className="tach-hub" cx={centre} cy={centre} r={5} />
      </svg>
      <p>
        <b className="air-big">{rpmText(rpm, locale)}</b>
        <span className="air-note">{t('overlay.units.rpm')}</span>
      </p>
    </div>
  );
}

/** Between two shares of the scale. */
export function arc(from: number, to: number): string {
  // Tells SVG which way round to go between the two ends: the full scale is 270 degrees and sets
  // the flag, half of it is 135 and doesn't.
  const isLarge = (to - from) * sweep > 180;
  return `M${point(from, radius)}A${radius} ${radius} 0 ${isLarge ? 1 : 0} 1 ${point(to, radius)}`;
}

/**
 * SVG's y grows downwards, so angles run clockwise: share 0 at distance 46 is 135 degrees, "27.47
 * 92.53", at the lower left.
 */
function point(share: number, distance: number): string {
  const angle = ((startAngle + sweep * share) * Math.PI) / 180;
  const along = (direction: number) => (centre + distance * direction).toFixed(2);
  return `${along(Math.cos(angle))} ${along(Math.sin(angle))}`;
}
