import type { Point } from '#common/document/format/style.ts';

/** An outline in percent of the box, as CSS. */
export function clipText(points: readonly Point[]): string {
  return `polygon(${points.map(({ x, y }) => `${round(x)}% ${round(y)}%`).join(', ')})`;
}

/** Null for what is no outline in percent. */
export function readClip(css: string): readonly Point[] | null {
  const corners = /^polygon\((.+)\)$/.exec(css.trim())?.[1]?.split(',') ?? [];
  const points = corners.map((corner) => /^\s*(-?[\d.]+)%?\s+(-?[\d.]+)%?\s*$/.exec(corner));
  if (points.length < 3 || points.includes(null)) return null;
  return points.map((match) => ({ x: Number(match?.[1]), y: Number(match?.[2]) }));
}

function round(value: number): number {
  return Math.round(value * 100) / 100;
}
