/*
 * Draws a car's number where there is no picture of the car. The frame's size decides between two
 * drawings: an outline of a car with the number in a pill, or a plain plate with a bar at its
 * foot. Both get the same number and frame and work out their own sizes in pixels, and the class
 * colour reaches the stylesheet as a custom property.
 */
import type { CSSProperties } from 'react';
import { clamp } from '#common/lib/clamp.ts';
import './carNumberBadge.css';

/** The drawing's own units. */
const DESIGN = { w: 300, h: 110 };
/** Below it nobody would see a car in the drawing. */
const SMALLEST_SCALE = 0.7;
const SMALLEST_FONT_PX = 12;

interface Props {
  number: string;
  classColour: string;
  w: number;
  h: number;
  style?: CSSProperties;
}

/** Stands in for the picture of a car: its outline with the number on it, or a plate where there is little room. */
export function CarNumberBadge({ number, classColour, w, h, style }: Props) {
  // The tighter side decides: 240 × 66 gives min(0.8, 0.6) = 0.6 and so the plate.
  const isCar = badgeScale(w, h) >= SMALLEST_SCALE;
  const Badge = isCar ? CarSilhouettePlate : NumberPlateCard;
  return (
    <div
      className="cr-el-badge"
      data-car-fallback={isCar ? 'silhouette' : 'plate'}
      style={{ ...style, '--class-colour': classColour } as CSSProperties}
      aria-hidden
    >
      <Badge number={number} w={w} h={h} />
    </div>
  );
}

function badgeScale(w: number, h: number): number {
  // Frames have whole pixels: 210 × 77 is meant to be large enough.
  return Math.round(Math.min(w / DESIGN.w, h / DESIGN.h) * 1000) / 1000;
}

type BadgeProps = Pick<Props, 'number' | 'w' | 'h'>;

function CarSilhouettePlate({ number, w, h }: BadgeProps) {
  const scale = Math.min(w / DESIGN.w, h / DESIGN.h);
  const font = Math.max(SMALLEST_FONT_PX, 15 * scale);
  const height = 26 * scale;
  // The pill is HTML over the SVG, so its place repeats what xMidYMax does: centred across,
  // standing on the bottom edge. In a 400 × 110 frame the scale is 1, left is 50 + 153 = 203 and
  // top is 60. The number 42 needs 1.94 × 15 = 29.1 px, more than the height of 26, which is the
  // least width.
  const pill: CSSProperties = {
    left: (w - DESIGN.w * scale) / 2 + 153 * scale,
    top: h - DESIGN.h * scale + 60 * scale,
    width: Math.max(height, (number.length * 0.62 + 0.7) * font),
    height,
    borderRadius: height / 2,
    fontSize: font,
  };
  return (
    <>
      <svg viewBox={`0 0 ${DESIGN.w} ${DESIGN.h}`} preserveAspectRatio="xMidYMax meet" aria-hidden>
        <rect className="is-light" x="8" y="42" width="36" height="5" rx="1.5" />
        <rect className="is-light" x="30" y="46" width="4" height="8" />
        <path
          className="is-body"
          d="M14 86 L14 66 C14 58 18 54 28 53 L94 49 C108 34 124 26 146 24 L176 23 C194 24 204 32 214 43 L270 55 C282 58 288 64 288 74 L288 86 L262 86 A26 26 0 0 0 210 86 L96 86 A26 26 0 0 0 44 86 Z"
        />
        <path
          className="is-light"
          d="M14 70 L288 70 L288 86 L262 86 A26 26 0 0 0 210 86 L96 86 A26 26 0 0 0 44 86 L14 86 Z"
        />
        <path className="is-dark" d="M104 48 C116 37 130 31 147 30 L172 29.5 C186 30.5 195 36 202 43 Z" />
        <path className="is-class" d="M14 76h31v5h-31z M95 76h116v5h-116z M261 76h27v5h-27z" />
        {[70, 236].map((x) => (
          <g key={x}>
            <circle className="is-tyre" cx={x} cy="86" r="19" />
            <circle className="is-rim" cx={x} cy="86" r="9" />
          </g>
        ))}
      </svg>
      <span className="cr-el-pill" style={pill}>
        {number}
      </span>
    </>
  );
}

function NumberPlateCard({ number, w, h }: BadgeProps) {
  const { bar, font } = plateSizes(number, w, h);
  return (
    <div
      className="cr-el-plate"
      style={{ paddingBottom: bar, borderRadius: Math.round(Math.min(8, h / 5)), fontSize: font }}
    >
      <span
        className="is-sign"
        style={{ fontSize: Math.max(SMALLEST_FONT_PX, Math.round(font * 0.6)), marginRight: font * 0.08 }}
      >
        #
      </span>
      {number}
      <i style={{ height: bar }} />
    </div>
  );
}

export function plateSizes(number: string, w: number, h: number): { bar: number; font: number } {
  // A tenth of the height, but from 3 to 6 px.
  const bar = clamp(Math.round(h * 0.1), 3, 6);
  // The extra character is the # sign, and at least two are reckoned with. For 42 in 100 × 50 the
  // bar is 5, the height allows 27.9 and the width 50, so the font is 28.
  const room = Math.min((h - bar) * 0.62, (w / Math.max(2, number.length + 1)) * 1.5);
  // The smallest font holds even where the room is less.
  return { bar, font: Math.max(SMALLEST_FONT_PX, Math.round(room)) };
}
