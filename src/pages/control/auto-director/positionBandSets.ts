import type { PositionBands } from '#common/domain/scene/autoDirector.ts';
import { clamp } from '#common/lib/clamp.ts';

type Band = PositionBands['bands'][number];

/** No field is larger. */
export const LAST_PLACE = 64;

/** `fmb`: front, midfield, back. */
export const bandSets: Readonly<Record<'top10' | 'fmb', readonly Band[]>> = {
  top10: [
    { from: 1, to: 3, share: 0.4 },
    { from: 4, to: 10, share: 0.4 },
  ],
  fmb: [
    { from: 1, to: 8, share: 0.5 },
    { from: 9, to: 16, share: 0.3 },
    { from: 17, to: null, share: 0.2 },
  ],
};

const NEXT_PLACES = 5;
const NEXT_SHARE = 0.25;

/** The places behind the last band; null when there are none left, or no air time for them. */
export function nextBand(bands: readonly Band[], rest: number): Band | null {
  if (bands.some(({ to }) => to === null)) return null;
  const from = Math.max(0, ...bands.map(({ to }) => to ?? 0)) + 1;
  const share = Math.round(Math.min(rest, NEXT_SHARE) * 100) / 100;
  return from > LAST_PLACE || share <= 0
    ? null
    : { from, to: Math.min(from + NEXT_PLACES - 1, LAST_PLACE), share };
}

/** Null, an open end, for whatever is no number. */
export function readLastPlace(text: string): number | null {
  const number = text.trim() ? Number(text) : Number.NaN;
  return Number.isFinite(number) ? clamp(Math.floor(number), 1, LAST_PLACE) : null;
}
