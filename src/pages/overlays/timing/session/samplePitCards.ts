/*
 * Supplies made-up pit cards for previews. The neutral values of a finished stop are spread first,
 * then the shared driver fields, and what a sample states itself comes last and wins, such as
 * live: true in the first one. Longer lists repeat the same two samples.
 */
import type { PitCard } from './pitCards.ts';

/** A stop that is over. */
export const unseenPitCard: Omit<
  PitCard,
  | 'key'
  | 'carIdx'
  | 'custId'
  | 'carNumber'
  | 'driverName'
  | 'team'
  | 'classColor'
  | 'position'
  | 'classPosition'
  | 'entryPosition'
  | 'stopCount'
  | 'entryStops'
> = {
  live: false,
  laneSec: null,
  laneAt: 0,
  laneHeld: false,
  isLaneOld: false,
  boxSec: null,
  boxAt: 0,
  boxLive: false,
  seenAt: 0,
  goneSince: null,
  served: true,
  entryClassPosition: null,
  cycleDelta: null,
  cyclePlace: null,
  cleared: true,
  awaitingVisit: false,
  queued: false,
  settling: false,
  finishedAt: null,
  deferred: false,
  leavesAtOnce: false,
};

const driver = { custId: 0, team: 'Sample Team', classColor: '#19c3ff' };

/** To arrange and preview the pop-up. */
export const samplePitCards: readonly PitCard[] = [
  {
    ...unseenPitCard,
    ...driver,
    key: -1,
    carIdx: -1,
    carNumber: '7',
    driverName: 'A. DRIVER',
    position: 8,
    classPosition: 3,
    entryPosition: 8,
    stopCount: 1,
    entryStops: 1,
    live: true,
    served: false,
    laneSec: 19.8,
  },
  {
    ...unseenPitCard,
    ...driver,
    key: -2,
    carIdx: -2,
    carNumber: '23',
    driverName: 'B. DRIVER',
    position: 9,
    classPosition: 4,
    entryPosition: 9,
    stopCount: 2,
    entryStops: 1,
    laneSec: 26.4,
    boxSec: 12.7,
    cycleDelta: 2,
  },
];

/**
 * Walks the samples in turn and numbers key and carIdx anew, so that repeats stay distinct: a
 * count of 3 gives the cars 7, 23 and 7 with the keys -1, -2 and -3.
 */
export function manySampleCards(count: number): readonly PitCard[] {
  return Array.from({ length: count }, (_, index) => ({
    ...(samplePitCards[index % samplePitCards.length] as PitCard),
    key: -1 - index,
    carIdx: -1 - index,
  }));
}
