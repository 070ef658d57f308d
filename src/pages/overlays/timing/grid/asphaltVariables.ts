/*
 * Turns the fine adjustments of the asphalt grid into CSS custom properties, the unit of each
 * taken from how its key is spelled.
 */
import type { AsphaltTune } from '#common/domain/scene/grid.ts';

/** "boxRotate" → "--asp-box-rotate: 60deg": every fine adjustment as the sheet reads it. */
export function asphaltVariables(tune: AsphaltTune): Record<string, string> {
  return Object.fromEntries(
    Object.entries(tune).map(([key, value]) => [
      `--asp-${key.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}`,
      `${value}${unitOf(key)}`,
    ]),
  );
}

/**
 * A key that fits none of the patterns counts as pixels; a scale has no unit.
 */
function unitOf(key: string): string {
  if (/Rotate|Skew/.test(key)) return 'deg';
  if (key.endsWith('Top')) return '%';
  return key.endsWith('Scale') ? '' : 'px';
}
