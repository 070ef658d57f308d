/*
 * Finds the focused car in the standings and passes it through the function from `useOwnLaps`.
 * Frames that differ only in the fields of `moving` count as equal, so in the returned record
 * those fields may lag behind the live ones.
 */
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';

/** The car in the picture. A new record only when something has changed that a card may show. */
export function useCardCar(): StandingsCar | null {
  const focusedIdx = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx) ?? null;
  const withOwnLap = useOwnLaps();
  // Without a focused car the index is null, no `carIdx` matches, and the hook gives null.
  const car = useTopic('standings', ({ cars }) => cars.find((one) => one.carIdx === focusedIdx), sameOnCard);
  return useMemo(() => (car ? withOwnLap(car) : null), [car, withOwnLap]);
}

/** These change with every frame. */
const moving = new Set<string>([
  'lapDistPct',
  'speedKph',
  'topSpeedKph',
  'steerRad',
  'gear',
  'rpm',
  'gapToLeaderSec',
  'intervalSec',
  'classIntervalSec',
  'stintTimeSec',
  'pitTimeSec',
  'pitBoxTimeSec',
  'outOfWorldSec',
  'trackSurfaceMaterial',
] satisfies (keyof StandingsCar)[]);

function sameOnCard(a: StandingsCar | undefined, b: StandingsCar | undefined): boolean {
  // An absent car stays undefined here, so its coming or going counts as a change.
  return equal(a && stillOf(a), b && stillOf(b));
}

function stillOf(car: StandingsCar): [string, unknown][] {
  // Filters by exclusion: a field added to `StandingsCar` counts as a change until it is listed in
  // `moving`.
  return Object.entries(car).filter(([field]) => !moving.has(field));
}
