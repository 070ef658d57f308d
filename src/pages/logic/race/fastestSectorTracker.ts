import type { HistoryPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { carByIdx } from '#common/race/carTables.ts';
import type { FastestLapEvent } from '#common/race/stepFastestLap.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { standingsEvents, useStandingsEvents } from './standingsEvents.ts';

/** A new best time of a class in one sector. */
export interface FastestSectorEvent extends Omit<FastestLapEvent, 'prevSec'> {
  /** Counted from 0. */
  sectorNum: number;
}

export interface FastestSectorState {
  /** "class:sector" → the best time of the session. */
  best: Map<string, number>;
  seq: number;
  /** Car index → its sector times when it was last seen. */
  seen: Map<number, (number | null)[]>;
}

export function freshFastestSectorState(): FastestSectorState {
  return { best: new Map(), seq: 0, seen: new Map() };
}

export function stepFastestSector(
  state: FastestSectorState,
  cars: readonly StandingsCar[],
  sessionTime: number,
  wallTime: number,
): FastestSectorEvent[] {
  const events: FastestSectorEvent[] = [];
  for (const [key, { car, sectorNum, timeSec }] of newBests(state, cars)) {
    const stored = state.best.get(key);
    if (stored !== undefined && timeSec >= stored - 1e-6) continue;
    state.best.set(key, timeSec);
    if (stored === undefined) continue;
    const { classId, carIdx, carNumber, driverName, className, classColor, team, lap } = car;
    const who = { classId, carIdx, carNumber, driverName, className, classColor, team, lap };
    events.push({ id: ++state.seq, ...who, sectorNum, timeSec, sessionTime, wallTime });
  }
  return events;
}

interface SectorTime {
  car: StandingsCar;
  sectorNum: number;
  timeSec: number;
}

/** The fastest of the sectors that cars on the track have just ended, by class and sector. */
function newBests({ seen }: FastestSectorState, cars: readonly StandingsCar[]): Map<string, SectorTime> {
  const bests = new Map<string, SectorTime>();
  for (const car of cars) {
    const times = car.sectorTimes.map((time) => (time !== null && time > 0 ? time : null));
    const before = seen.get(car.carIdx);
    seen.set(car.carIdx, times);
    if (!isOnTrack(car)) continue;
    for (const [sectorNum, timeSec] of times.entries()) {
      if (timeSec === null || timeSec === before?.[sectorNum]) continue;
      const key = `${car.classId}:${sectorNum}`;
      if (timeSec < (bests.get(key)?.timeSec ?? Number.POSITIVE_INFINITY))
        bests.set(key, { car, sectorNum, timeSec });
    }
  }
  return bests;
}

/** Approaching the pits still counts: the sector was driven. */
function isOnTrack({ onPitRoad, trackLoc }: StandingsCar): boolean {
  return !onPitRoad && (trackLoc === 'on-track' || trackLoc === 'approaching-pits');
}

/** The standings know each car's latest sectors only: without its earlier ones every good sector would seem the best. */
export function learnPastSectors(
  { best }: FastestSectorState,
  laps: HistoryPayload['laps'],
  cars: readonly StandingsCar[],
): void {
  for (const { carIdx, laps: driven } of laps) {
    const classId = carByIdx(cars, carIdx)?.classId;
    if (classId === undefined) continue;
    for (const { sectors } of driven) {
      for (const [sectorNum, timeSec] of sectors.entries()) {
        const key = `${classId}:${sectorNum}`;
        if (timeSec && timeSec > 0 && timeSec < (best.get(key) ?? Number.POSITIVE_INFINITY))
          best.set(key, timeSec);
      }
    }
  }
}

export const fastestSectorTracker = standingsEvents(
  stepFastestSector,
  freshFastestSectorState,
  getOverlayHubClient,
  learnPastSectors,
);

export function useFastestSectorEvents(): readonly FastestSectorEvent[] {
  return useStandingsEvents(fastestSectorTracker);
}
