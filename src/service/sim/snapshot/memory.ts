// What the builder remembers of the event and of its running session.
import type { RacePhase } from '#common/domain/enums.ts';
import type { RoundResult, SessionResult } from '#common/domain/live/raceRecords.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { type FinishTracker, newFinishTracker } from '../derive/finishLine.ts';
import { newScheduledLapsMemo, type ScheduledLapsMemo } from '../derive/scheduledLaps.ts';
import { newStartWindow, type StartWindow } from '../derive/startWindow.ts';
import type { RawIdentity } from '../types.ts';
import type { QualifyingTime } from './buildCar.ts';
import { type CarMemory, newCarMemory } from './carMemory.ts';
import { type EnduranceRecords, newEnduranceRecords } from './enduranceTracker.ts';
import { type GridMemory, newGridMemory } from './gridTracker.ts';
import { StartLine } from './order.ts';

export interface EventMemory {
  subSessionId: number;
  trackId: number;
  seriesId: number;
  /** Counts the events that ran under the same numbers. */
  epoch: number;
  qualifying: Map<number, QualifyingTime>;
  rounds: RoundResult[] | null;
  /** Session number → car index → when it took the flag, on the session clock. */
  homeAt: Map<number, ReadonlyMap<number, number>>;
  /** Session number → the cars that were out at its end. */
  retired: Map<number, ReadonlySet<number>>;
  /** Session number → the best lap of each driver. */
  driverBests: Map<number, readonly DriverBest[]>;
}

export interface SessionMemory {
  key: string;
  sessionNum: number;
  /** The last live session time. */
  clock: number;
  /** Until then an earlier run of the program has watched it. */
  restoredAt: number;
  racePhase: RacePhase | null;
  cars: Map<number, CarMemory>;
  /** Best lap so far by class id. */
  classBest: Map<number, number>;
  /** The quickest of the latest laps, by class id: how fast the track is now. */
  classPace: Map<number, number>;
  finish: FinishTracker;
  startLine: StartLine;
  startWindow: StartWindow;
  /** Session seconds since which the field runs at racing speed; null while it is lined up. */
  atPaceSince: number | null;
  grid: GridMemory;
  endurance: EnduranceRecords;
  results: SessionResult[] | null;
  scheduledLaps: ScheduledLapsMemo;
  sessionLapsScheduled: number | null;
  raceDistanceCompleted: number | null;
}

export function newEventMemory(subSessionId: number, trackId: number, seriesId: number): EventMemory {
  const records = { qualifying: new Map(), rounds: null, homeAt: new Map(), retired: new Map() };
  return { subSessionId, trackId, seriesId, epoch: 0, ...records, driverBests: new Map() };
}

export function newSessionMemory(key: string, sessionNum: number): SessionMemory {
  return {
    key,
    sessionNum,
    clock: Number.NEGATIVE_INFINITY,
    restoredAt: Number.NEGATIVE_INFINITY,
    racePhase: null,
    cars: new Map(),
    classBest: new Map(),
    classPace: new Map(),
    finish: newFinishTracker(),
    startLine: new StartLine(),
    startWindow: newStartWindow(),
    atPaceSince: null,
    grid: newGridMemory(),
    endurance: newEnduranceRecords(),
    results: null,
    scheduledLaps: newScheduledLapsMemo(key),
    sessionLapsScheduled: null,
    raceDistanceCompleted: null,
  };
}

export function memoryOf(session: SessionMemory, who: RawIdentity, laps: number | null): CarMemory {
  const known = session.cars.get(who.carIdx);
  if (known) return known;
  const memory = newCarMemory(who, laps);
  session.cars.set(who.carIdx, memory);
  return memory;
}
