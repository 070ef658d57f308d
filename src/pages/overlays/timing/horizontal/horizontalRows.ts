import { isPlaced } from '../../../../common/domain/enums.ts';
import type { StandingsCar } from '../../../../common/domain/live/payloads.ts';
import type { HorizontalLeaderboard } from '../../../../common/domain/scene/horizontalLeaderboard.ts';

/** The cars that stay, and the pages of the others; who has no place yet comes last. */
export function horizontalRows(
  cars: readonly StandingsCar[],
  { topCount, bottomCount }: Pick<HorizontalLeaderboard, 'topCount' | 'bottomCount'>,
): { top: readonly StandingsCar[]; pages: readonly (readonly StandingsCar[])[] } {
  const place = ({ position }: StandingsCar) => (isPlaced(position) ? position : 1000);
  const ordered = cars.toSorted((a, b) => place(a) - place(b));
  const rest = ordered.slice(Math.max(1, topCount));
  const size = Math.max(1, bottomCount);
  const pageCount = Math.ceil(rest.length / size);
  return {
    top: ordered.slice(0, Math.max(1, topCount)),
    pages: Array.from({ length: pageCount }, (_, page) => rest.slice(page * size, (page + 1) * size)),
  };
}
