import { useMemo, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { OnesToWatch } from '#common/domain/scene/onesToWatch.ts';
import { isRaceLive } from '#common/race/raceStates.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { type HeldPicks, holdPicks, refilled, resolvePicks } from '../../../logic/boards/holdPicks.ts';
import {
  isStillPicked,
  onesToWatchPicks,
  type WatchOptions,
  type WatchPick,
} from '../../../logic/boards/onesToWatchPicks.ts';
import { type SmoothedNets, smoothedNets, smoothNets } from '../../../logic/boards/smoothNets.ts';
import { placesGainedUngated } from '../../../logic/race/places.ts';
import { usePlacesInClass } from '../../../logic/tower/shownPlaces.ts';

export interface WatchPicks {
  /** The whole list, as it is held. */
  picks: readonly WatchPick[];
  cars: readonly StandingsCar[];
  /** Places won by car index, as they are now; empty while there is no race. */
  nets: ReadonlyMap<number, number>;
  focusedCarIdx: number | null;
  /** There is a race, so places have been won and lost. */
  raceStories: boolean;
}

const noCars: readonly StandingsCar[] = [];
const noNets: ReadonlyMap<number, number> = new Map();

/** Who is worth watching. A list stays for a while, and a place that is swapped back and forth doesn't change it. */
export function useWatchPicks(watch: OnesToWatch): WatchPicks {
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const sessionKind = useTopic('session', (session) => session.sessionKind) ?? 'unknown';
  const racePhase = useTopic('session', (session) => session.racePhase);
  const focusedCarIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const raceStories = racePhase !== undefined && isRaceLive(sessionKind, racePhase);
  const inClass = usePlacesInClass();
  const allNets = useMemo(() => placesGainedUngated(cars, inClass), [cars, inClass]);
  const nets = raceStories ? allNets : noNets;

  const now = Date.now();
  const [smoothed, setSmoothed] = useState<SmoothedNets | null>(null);
  const [held, setHeld] = useState<HeldPicks | null>(null);
  useSessionReset(() => {
    setSmoothed(null);
    setHeld(null);
  });
  const nextSmoothed = smoothNets(smoothed, nets, now);
  if (nextSmoothed !== smoothed) setSmoothed(nextSmoothed);

  const focusClassId = cars.find((car) => car.carIdx === focusedCarIdx)?.classId ?? null;
  const { source, pool, count, minMove, sameClassOnly, manualCars } = watch;
  const key = [
    ...[source, pool, count, minMove, sameClassOnly, sameClassOnly && focusClassId],
    ...[manualCars.join(), sessionKind, raceStories],
  ].join('|');
  const options: WatchOptions = {
    source,
    pool,
    minMove,
    sameClassOnly,
    manualCars,
    focusClassId,
    raceStories,
    isRace: sessionKind === 'race',
    incumbents: new Set(held?.key === key ? held.ids : []),
  };
  const candidates = onesToWatchPicks(cars, smoothedNets(nextSmoothed), options);
  // The operator's own list follows him at once.
  const listed = holdPicks(held, candidates, key, now, source === 'manual' ? 0 : watch.holdSec);
  // A round of stops turns the whole field: viewers read the places won beside the names.
  const best = onesToWatchPicks(cars, nets, options);
  const still = resolvePicks(listed, cars, nets).filter((pick) => isStillPicked(pick, best, options));
  const picks = refilled(still, best, listed.ids.length);
  const ids = picks.map(({ car }) => car.carIdx);
  const isListed = ids.join() === listed.ids.join();
  const isHeld = held?.key === key && held.ids.join() === ids.join();
  if (isListed ? listed !== held : !isHeld) setHeld({ ...listed, ids });

  return { picks, cars, nets, focusedCarIdx, raceStories };
}
