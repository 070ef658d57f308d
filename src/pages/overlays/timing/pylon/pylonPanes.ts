import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { fullPageOf } from '../../../logic/tower/pageTower.ts';

export type PylonSlots = readonly StandingsCar[];

export interface PylonPanes {
  /** The cars that always stand in the tower. */
  top: PylonSlots;
  /** The others take turns below them. */
  pages: readonly PylonSlots[];
}

/** In rows. */
interface PaneSizes {
  top: number;
  page: number;
}

/** With `trim` rows less: first the cars that take turns make room, down to one, then those that always stand there. */
export function trimmedPanes({ top, page }: PaneSizes, carCount: number, trim: number): PaneSizes {
  if (trim === 0) return { top, page };
  const rows = Math.min(carCount, top + page) - trim;
  const lower = Math.max(1, rows - top);
  return { top: rows - lower, page: lower };
}

export function pylonPanes(cars: readonly StandingsCar[], { top, page }: PaneSizes): PylonPanes {
  const others = cars.slice(top);
  const pageCount = Math.ceil(others.length / page);
  const pages = Array.from({ length: pageCount }, (_, index) => fullPageOf(others, index, page));
  return { top: cars.slice(0, top), pages };
}
