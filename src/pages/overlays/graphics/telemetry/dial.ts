/** Part of a circle, in degrees that run clockwise from the right. */
export interface Dial {
  readonly centre: { readonly x: number; readonly y: number };
  readonly start: number;
  readonly sweep: number;
}

/** "x y" of a share of the scale, so far from the centre. */
export function dialPoint({ centre, start, sweep }: Dial, share: number, distance: number): string {
  const angle = ((start + sweep * share) * Math.PI) / 180;
  const x = centre.x + distance * Math.cos(angle);
  const y = centre.y + distance * Math.sin(angle);
  return `${x.toFixed(2)} ${y.toFixed(2)}`;
}

/** The path between two shares of the scale. */
export function dialArc(dial: Dial, from: number, to: number, radius: number): string {
  const isLarge = (to - from) * dial.sweep > 180;
  const end = dialPoint(dial, to, radius);
  return `M${dialPoint(dial, from, radius)}A${radius} ${radius} 0 ${isLarge ? 1 : 0} 1 ${end}`;
}
