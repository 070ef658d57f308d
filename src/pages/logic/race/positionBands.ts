// How much of the air time the automatic director gives to which places.
import type { PositionBands } from '#common/domain/scene/autoDirector.ts';

type Band = PositionBands['bands'][number];

export interface BandIssue {
  code: 'from' | 'to' | 'share' | 'overlap' | 'sum';
  /** Its index; null for an issue of the whole list. */
  band: number | null;
}

export interface UsableBands {
  basis: PositionBands['basis'];
  bands: (Band & { index: number })[];
}

/** Sums of decimals: 0.1 + 0.2 + 0.7 is a little more than 1. */
const TOLERANCE = 1e-9;

/** What keeps bands from counting, for the editor to show. */
export function validatePositionBands(settings: PositionBands | null): BandIssue[] {
  const bands = settings?.bands ?? [];
  const issues = bands.flatMap((band, index) =>
    bandIssues(band, bands.slice(0, index)).map((code): BandIssue => ({ code, band: index })),
  );
  const sum = bands.filter(hasShare).reduce((total, { share }) => total + share, 0);
  return sum > 1 + TOLERANCE ? [...issues, { code: 'sum', band: null }] : issues;
}

/** The bands that count, their shares scaled down to 1 in all; null when there are none. */
export function normalizePositionBands(settings: PositionBands | null): UsableBands | null {
  if (!settings) return null;
  const wrong = new Set(validatePositionBands(settings).map((issue) => issue.band));
  const bands = settings.bands
    .map((band, index) => ({ ...band, index }))
    .filter((band) => !wrong.has(band.index) && band.share > 0);
  if (bands.length === 0) return null;
  const scale = Math.max(
    1,
    bands.reduce((total, { share }) => total + share, 0),
  );
  return { basis: settings.basis, bands: bands.map((band) => ({ ...band, share: band.share / scale })) };
}

function bandIssues(band: Band, earlier: readonly Band[]): Exclude<BandIssue['code'], 'sum'>[] {
  const { from, to } = band;
  return [
    ...(Number.isInteger(from) && from >= 1 ? [] : ['from' as const]),
    ...(to === null || (Number.isInteger(to) && to >= from) ? [] : ['to' as const]),
    ...(hasShare(band) ? [] : ['share' as const]),
    ...(earlier.some((other) => from <= endOf(other) && other.from <= endOf(band))
      ? ['overlap' as const]
      : []),
  ];
}

function hasShare({ share }: Band): boolean {
  return Number.isFinite(share) && share >= 0 && share <= 1;
}

function endOf({ to }: Band): number {
  return to ?? Number.POSITIVE_INFINITY;
}
