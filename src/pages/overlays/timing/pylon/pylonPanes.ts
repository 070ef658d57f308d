import type { StandingsCar } from '#common/domain/live/payloads.ts';

/** Null = an empty place. */
export type PylonSlots = readonly (StandingsCar | null)[];

export interface PylonPanes {
  /** The cars that always stand in the tower. */
  top: PylonSlots;
  /** The others take turns below them. */
  pages: readonly PylonSlots[];
}

/** Where there are several pages, the last one is filled up, so that the tower keeps its height. */
export function pylonPanes(
  cars: readonly StandingsCar[],
  { top, page }: { top: number; page: number },
): PylonPanes {
  const others = cars.slice(top);
  const pageCount = Math.ceil(others.length / page);
  const pages = Array.from({ length: pageCount }, (_, index): PylonSlots => {
    const shown = others.slice(index * page, (index + 1) * page);
    return pageCount > 1 ? [...shown, ...new Array<null>(page - shown.length).fill(null)] : shown;
  });
  return { top: cars.slice(0, top), pages };
}
