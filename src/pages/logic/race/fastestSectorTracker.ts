/*
 * Finds new class bests in single sectors by comparing each set of standings with the one before.
 * The state carries the last bests, the cars that counted then and the running event id from step
 * to step. The shared log at the end runs this step on the hub client's data, and the hook reads
 * that log.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { classSectorBests, isBestSector } from '#common/race/sectorBests.ts';
import type { FastestLapEvent } from '#common/race/stepFastestLap.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { standingsEvents, useStandingsEvents } from './standingsEvents.ts';

/** A new best time of a class in one sector. */
export interface FastestSectorEvent extends Omit<FastestLapEvent, 'prevSec'> {
  /** Counted from 0. */
  sectorNum: number;
}

export interface FastestSectorState {
  /** As they stood when the cars were last seen. */
  bests: ReturnType<typeof classSectorBests>;
  /** Car indexes of those that counted then: who comes back brings old times. */
  there: ReadonlySet<number>;
  seq: number;
}

export function freshFastestSectorState(): FastestSectorState {
  return { bests: {}, there: new Set(), seq: 0 };
}

export function stepFastestSector(
  state: FastestSectorState,
  cars: readonly StandingsCar[],
  sessionTime: number,
  wallTime: number,
): FastestSectorEvent[] {
  // Read before the state is overwritten below: against the new bests, no car could beat its own
  // time.
  const { bests: before, there } = state;
  const now = classSectorBests(cars);
  state.bests = now;
  const counted = cars.filter(({ carFlag }) => carFlag !== 'dsq');
  state.there = new Set(counted.map(({ carIdx }) => carIdx));
  const events: FastestSectorEvent[] = [];
  for (const car of counted.filter((one) => there.has(one.carIdx) && isOnTrack(one))) {
    const { classId, carIdx, carNumber, driverName, className, classColor, team, lap } = car;
    for (const [sectorNum, timeSec] of car.sectorTimes.entries()) {
      const best = before[classId]?.[sectorNum];
      // Without an earlier best there is no event, so the first standings only set the marks. A
      // gain of no more than a millionth of a second counts as equal.
      if (!timeSec || !best || timeSec >= best - 1e-6) continue;
      // Another car may have gone faster still in the same step, so the time is also held against
      // the new bests.
      if (!isBestSector(timeSec, now[classId]?.[sectorNum])) continue;
      const who = { classId, carIdx, carNumber, driverName, className, classColor, team, lap };
      events.push({ id: ++state.seq, ...who, sectorNum, timeSec, sessionTime, wallTime });
    }
  }
  return events;
}

/** Approaching the pits still counts: the sector was driven. */
function isOnTrack({ onPitRoad, trackLoc }: StandingsCar): boolean {
  return !onPitRoad && (trackLoc === 'on-track' || trackLoc === 'approaching-pits');
}

export const fastestSectorTracker = standingsEvents(
  stepFastestSector,
  freshFastestSectorState,
  getOverlayHubClient,
);

export function useFastestSectorEvents(): readonly FastestSectorEvent[] {
  return useStandingsEvents(fastestSectorTracker);
}
