// What every session of the simulated weekend shares.
import type { PaceMode, RacePhase, SimFlag, StartLight } from '#common/domain/enums.ts';
import type { MockEvent, MockSession } from './events.ts';
import type { Mishap } from './mishaps.ts';
import { type PitRules, pitLimit, stepPitVisit } from './pitLane.ts';
import { driveOn, type Racer } from './racer.ts';
import type { Timekeeping } from './timekeeping.ts';

/** One step of the simulation, in seconds. */
export const STEP_SEC = 0.1;

export interface SessionStatus {
  flag: SimFlag;
  racePhase: RacePhase;
  startLight: StartLight;
  paceMode: PaceMode | null;
  hasPaceCar: boolean;
  oneToGreen: boolean;
  secRemaining: number | null;
  lapsRemaining: number | null;
  /** How wet the track is, from 0 to 1. */
  wetness: number;
  radioCarIdx: number | null;
  cautionFlags: number;
  cautionLaps: number;
  leadChanges: number;
}

/** One running session. Each call of `step` is a tenth of a second. */
export interface Run {
  readonly times: Timekeeping;
  readonly isOver: boolean;
  step(time: number): void;
  status(): SessionStatus;
}

export interface RunOptions {
  event: MockEvent;
  session: MockSession;
  racers: readonly Racer[];
  /** Gives each session its own chance. */
  seed: string;
  /** On top of what a race brings by itself. */
  mishaps?: readonly Mishap[];
}

export interface Limit {
  mps: number;
  brakingMps2: number;
}

export const free: Limit = { mps: Infinity, brakingMps2: 10 };

/** Moves a car for one step, in the pits and out of them; true when it crossed the start line. */
export function moveRacer(
  racer: Racer,
  limit: Limit,
  times: Timekeeping,
  time: number,
  rules: PitRules,
): boolean {
  const before = racer.dist;
  if (racer.where === 'track' || racer.where === 'pitRoad') {
    const mps = Math.min(limit.mps, pitLimit(racer, rules));
    driveOn(racer, rules.event.circuit, mps, limit.brakingMps2, STEP_SEC);
  }
  stepPitVisit(racer, before, time, rules);
  times.post(racer, time);
  return times.note(racer, before, time, STEP_SEC);
}
