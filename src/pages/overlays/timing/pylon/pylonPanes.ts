import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { fullPageOf } from '../../../logic/tower/pageTower.ts';

export type PylonSlots = readonly StandingsCar[];

export interface PylonPanes {
  /** The cars that always stand in the tower. */
  top: PylonSlots;
  /** The others take turns below them. */
  pages: readonly PylonSlots[];
}

export function pylonPanes(
  cars: readonly StandingsCar[],
  { top, page }: { top: number; page: number },
): PylonPanes {
  const others = cars.slice(top);
  const pageCount = Math.ceil(others.length / page);
  const pages = Array.from({ length: pageCount }, (_, index) => fullPageOf(others, index, page));
  return { top: cars.slice(0, top), pages };
}
