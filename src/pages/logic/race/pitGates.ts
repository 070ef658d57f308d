// When the pit lane counts as open for graphics, and what a car is doing there.
import type { RacePhase, SessionKind } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PitPopup } from '#common/domain/scene/pitPopup.ts';
import { isBeforeStart, isRacing } from '#common/race/raceStates.ts';

export type PitVisitKind = 'grid' | 'stop' | 'unknown';

export function pitLaneState(
  showDuring: PitPopup['showDuring'],
  kind: SessionKind,
  phase: RacePhase,
): 'unknown' | 'shut' | 'open' {
  if (kind === 'unknown') return 'unknown';
  if (kind !== 'race') return 'shut';
  if (phase === 'unknown') return 'unknown';
  const isOpen = showDuring === 'race' ? !isBeforeStart(kind, phase) : isRacing(kind, phase);
  return isOpen ? 'open' : 'shut';
}

/** "grid": the car stands there for the start. `afterStart`: it came in during the race. */
export function pitVisitKind(
  kind: SessionKind,
  phase: RacePhase,
  { onPitRoad, pitTimeSec }: Pick<StandingsCar, 'onPitRoad' | 'pitTimeSec'>,
  forceGrid: boolean,
  afterStart = false,
): PitVisitKind {
  if (forceGrid) return 'grid';
  if (kind === 'unknown') return pitTimeSec === null ? 'unknown' : 'stop';
  if (kind !== 'race') return 'stop';
  if (isBeforeStart(kind, phase)) return 'grid';
  if (afterStart) return 'stop';
  return onPitRoad && pitTimeSec === null ? 'grid' : 'stop';
}

/** Parked beside the lane with its pit time still running, as in boxes that are no part of the road. */
export function offRoadPitTimer(car: Pick<StandingsCar, 'onPitRoad' | 'trackLoc' | 'pitTimeSec'>): boolean {
  return !car.onPitRoad && car.trackLoc === 'off-track' && car.pitTimeSec !== null;
}
