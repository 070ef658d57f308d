import { useMemo, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { GridField } from './gridField.ts';

/** A car, with its place and time of the same moment. */
export interface GridEntry {
  car: StandingsCar;
  isPole: boolean;
  place: number;
  gapSec: number | null;
}

type Entries = readonly GridEntry[];

interface Told {
  readonly turn: number;
  readonly picked: string | null;
  readonly entries: Entries;
}

/**
 * The field page by page. Pages that have begun stay as they were, those to come take the order of now, each car once in
 * a round. `turn`: counts the pages shown so far. `picked`: see `useWithGone`.
 */
export function usePagedGrid(
  field: GridField,
  turn: number,
  page: number,
  perPage: number,
  picked: string | null = null,
): Entries {
  const live = useMemo(() => entriesOf(field), [field]);
  const [told, setTold] = useState<Told>({ turn: -1, picked, entries: [] });
  const isNext = told.turn !== turn;
  // Off air nothing has been told: the next showing may be of another race.
  const isAnew = live.length === 0 || (isNext && page === 0) || told.picked !== picked;
  const before = isAnew ? [] : told.entries;
  const known = new Set(before.map(({ car }) => car.carIdx));
  const order = [...before, ...live.filter(({ car }) => !known.has(car.carIdx))];
  const begun = order.slice(0, (page + 1) * perPage);
  if (isNext || told.picked !== picked || begun.length !== told.entries.length)
    setTold({ turn, picked, entries: begun });
  return order;
}

function entriesOf({ cars, boxPosOf, overallPosOf, qualGapOf }: GridField): Entries {
  return cars.map((car) => ({
    car,
    isPole: (boxPosOf(car) || car.classPosition) === 1,
    place: overallPosOf(car),
    gapSec: qualGapOf(car),
  }));
}
