/*
 * Orders the field and cuts it into the cars that stay and equal pages of the rest.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { HorizontalLeaderboard } from '#common/domain/scene/horizontalLeaderboard.ts';
import { fieldByPlace } from '#common/race/carTables.ts';
import { orderUntimedLast } from '../../../logic/tower/untimedCars.ts';

/** The cars that stay, and the pages of the others; who has no place yet comes last. */
export function horizontalRows(
  cars: readonly StandingsCar[],
  { topCount, bottomCount }: Pick<HorizontalLeaderboard, 'topCount' | 'bottomCount'>,
  isNonRace: boolean,
): { top: readonly StandingsCar[]; pages: readonly (readonly StandingsCar[])[] } {
  const ordered = isNonRace ? orderUntimedLast(fieldByPlace(cars)) : fieldByPlace(cars);
  // Both cuts use the same bound of at least 1, so no car is lost or shown twice.
  const rest = ordered.slice(Math.max(1, topCount));
  const size = Math.max(1, bottomCount);
  // Twelve cars with 5 on top and 5 to a page leave 7, so two pages; no rest gives none.
  const pageCount = Math.ceil(rest.length / size);
  return {
    top: ordered.slice(0, Math.max(1, topCount)),
    pages: Array.from({ length: pageCount }, (_, page) => rest.slice(page * size, (page + 1) * size)),
  };
}
