export interface Point {
  readonly x: number;
  readonly y: number;
}

/** Stands in for a track that nobody has drawn. */
export const oval = {
  viewBox: '0 0 400 290',
  centre: { x: 200, y: 145 },
  radii: { x: 165, y: 110 },
} as const;

/** The lap begins at the top and runs clockwise. */
export function ovalPoint(lapPct: number): Point {
  const angle = (lapPct % 1) * 2 * Math.PI;
  return {
    x: oval.centre.x + oval.radii.x * Math.sin(angle),
    y: oval.centre.y - oval.radii.y * Math.cos(angle),
  };
}

export function lerpPoint(from: Point, to: Point, share: number): Point {
  return { x: from.x + share * (to.x - from.x), y: from.y + share * (to.y - from.y) };
}
