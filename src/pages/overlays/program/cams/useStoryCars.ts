/*
 * Chooses the cars for the camera wall when it is to be filled by places won, places lost or
 * rating. Session and cars go into the places each car has gained, these are smoothed against the
 * nets held from earlier renders, and the picks are made from the smoothed figures. The held nets
 * are the only state, and a session reset drops them.
 */
import equal from 'fast-deep-equal';
import { useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { type DriverCamWall, MAX_CAM_WALL_TILES } from '#common/domain/scene/cameras/camWall.ts';
import { isRaceLive } from '#common/race/raceStates.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { onesToWatchPicks } from '../../../logic/boards/onesToWatchPicks.ts';
import { type SmoothedNets, smoothedNets, smoothNets } from '../../../logic/boards/smoothNets.ts';
import { placesGained } from '../../../logic/race/places.ts';
import { usePlacesInClass } from '../../../logic/tower/shownPlaces.ts';

type Cars = readonly StandingsCar[];
const noCars: Cars = [];
const nobody: ReadonlySet<number> = new Set();

/** Who has won or lost most places, or has the best rating; empty for the other fills. */
export function useStoryCars(fill: DriverCamWall['fill'], cars: Cars): Cars {
  const source = fill === 'gainers' || fill === 'losers' || fill === 'irating' ? fill : null;
  const session = useTopic(
    'session',
    ({ sessionKind: kind, racePhase: phase }) => ({ kind, phase }),
    equal,
    source !== null,
  );
  const [held, setHeld] = useState<SmoothedNets | null>(null);
  useSessionReset(() => setHeld(null));
  const inClass = usePlacesInClass();
  if (!source || !session) return noCars;
  const { kind, phase } = session;
  const nets = smoothNets(held, placesGained(cars, kind, phase, inClass), Date.now());
  // State is set while rendering, which makes React render again at once. The identity check ends
  // that: it relies on smoothNets giving back the held object when nothing has changed.
  if (nets !== held) setHeld(nets);
  return onesToWatchPicks(cars, smoothedNets(nets), {
    source,
    pool: 3 * MAX_CAM_WALL_TILES,
    minMove: 1,
    sameClassOnly: false,
    manualCars: [],
    focusClassId: null,
    isRace: kind === 'race',
    raceStories: isRaceLive(kind, phase),
    incumbents: nobody,
  }).map(({ car }) => car);
}
