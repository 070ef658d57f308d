// Stints, driver changes and each driver's best lap.
import type { DriverBest, DriverChange, StintRecord } from '#common/domain/live/simState.ts';
import { MAX_DRIVER_BESTS, MAX_DRIVER_CHANGES, MAX_STINTS_PER_CAR } from '../constants.ts';
import type { RawIdentity } from '../types.ts';

/** The stint that a car is on. */
export interface Stint {
  driverKey: string;
  driver: string;
  count: number;
  startedAt: number;
  startLaps: number;
}

export interface EnduranceRecords {
  /** Newest first. */
  driverChanges: DriverChange[];
  stints: Map<number, StintRecord[]>;
  /** By car and driver. */
  bests: Map<string, DriverBest>;
  /** The same as flat lists, made anew only when a record changes. */
  stintHistory: StintRecord[];
  driverBests: DriverBest[];
}

export interface StintInput {
  time: number;
  lapsCompleted: number;
  /** Stints run from the green of a race, else from the session's start. */
  isRunning: boolean;
  inPits: boolean;
  /** A pit stop has just ended. */
  stopped: boolean;
  lastPitLaneSec: number | null;
  lastPitBoxSec: number | null;
}

export function newEnduranceRecords(): EnduranceRecords {
  return { driverChanges: [], stints: new Map(), bests: new Map(), stintHistory: [], driverBests: [] };
}

export function driverKeyOf(who: RawIdentity): string {
  return who.driverKey ?? String(who.custId);
}

/** The car's stint after this tick; another object than before when a new one has begun. */
export function stepStint(
  records: EnduranceRecords,
  stint: Stint | null,
  who: RawIdentity,
  input: StintInput,
): Stint | null {
  if (!input.isRunning) return null;
  const driverKey = driverKeyOf(who);
  const begin = (count: number): Stint => ({
    driverKey,
    driver: who.driverName,
    count,
    startedAt: input.time,
    startLaps: input.lapsCompleted,
  });
  if (!stint) return begin(1);
  // Drivers change in the pits: the old stint lasts until the car leaves them, so that it ends once.
  const isOver = input.stopped || (!input.inPits && driverKey !== stint.driverKey);
  if (!isOver) return stint;
  addStint(records, {
    carIdx: who.carIdx,
    carNumber: who.carNumber,
    driver: stint.driver,
    stintCount: stint.count,
    laps: input.lapsCompleted - stint.startLaps,
    timeSec: input.time - stint.startedAt,
    endedAtLap: input.lapsCompleted,
    pitLaneSec: input.stopped ? input.lastPitLaneSec : null,
    pitBoxSec: input.stopped ? input.lastPitBoxSec : null,
  });
  return begin(stint.count + 1);
}

export function noteDriverChange(records: EnduranceRecords, change: DriverChange): void {
  records.driverChanges = [change, ...records.driverChanges].slice(0, MAX_DRIVER_CHANGES);
}

export function noteLapTime(records: EnduranceRecords, who: RawIdentity, lapSec: number, lap: number): void {
  const { carIdx, carNumber, driverName } = who;
  const key = `${carIdx}:${driverKeyOf(who)}`;
  const known = records.bests.get(key);
  if (known && known.bestLapSec <= lapSec) return;
  if (!known && records.bests.size >= MAX_DRIVER_BESTS) return;
  records.bests.set(key, { carIdx, carNumber, driverName, bestLapSec: lapSec, atLap: lap });
  records.driverBests = [...records.bests.values()];
}

function addStint(records: EnduranceRecords, stint: StintRecord): void {
  const stints = records.stints.get(stint.carIdx) ?? [];
  records.stints.set(stint.carIdx, [...stints, stint].slice(-MAX_STINTS_PER_CAR));
  records.stintHistory = [...records.stints.values()].flat();
}
