import {
  decimal,
  type Field,
  map,
  optional,
  type PatchOf,
  section,
  type ValueOf,
  whenTrue,
} from './section.ts';

const pixels = optional(decimal(0, Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY));
const scale = optional(decimal(1, 0.1, 4));
const size = optional(decimal(1, 1, 7680));
const opacity = optional(decimal(1, 0, 1));

/**
 * Where an overlay stands. An unset field means the overlay's own place, size or opacity. Written in part: one person may
 * move what another one makes larger.
 */
const box = section({
  /** Offset in stage pixels. */
  x: pixels,
  y: pixels,
  /** Absolute place of the overlay's anchor on the stage. */
  ax: pixels,
  ay: pixels,
  scale,
  /** One axis alone; wins over `scale`. */
  scaleX: scale,
  scaleY: scale,
  w: size,
  h: size,
  opacity,
  bgOpacity: opacity,
  fgOpacity: opacity,
  headerOpacity: opacity,
  /** Off the program while the feature may stay on. */
  hidden: whenTrue(),
});
export type LayoutBox = ValueOf<typeof box>;
export type Layout = Readonly<Record<string, LayoutBox>>;

export const defaultBoxes = {
  leaderboard: { x: 0, y: 0, scale: 0.746 },
  relative: { x: 864, y: 0, scale: 0.85, w: 350 },
  telemetry: { x: -429, y: 294, scale: 0.582 },
  'track-map': { x: 1602, y: 297, scale: 0.611 },
} as const satisfies Layout;

const boxes = map(box);

/** Overlay key → box. A removed box gives the default one back. */
export const layout: Field<Layout, PatchOf<typeof boxes>> & { readonly of: typeof box } = {
  ...boxes,
  of: box,
  fallback: defaultBoxes,
  parse(value) {
    const own = boxes.parse(value);
    return own && { ...defaultBoxes, ...own };
  },
};

/** How small and how large an overlay may be drawn. */
export const scaleLimits = layout.of.fields.scale.of;
