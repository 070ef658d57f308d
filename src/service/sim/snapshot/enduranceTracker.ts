// Stints, driver changes and each driver's best lap.
import type { DriverBest, DriverChange, StintRecord } from '#common/domain/live/simState.ts';
import { MAX_DRIVER_BESTS, MAX_DRIVER_CHANGES, MAX_STINTS_PER_CAR } from '../constants.ts';
import type { RawIdentity } from '../types.ts';
import type { CarTick } from './buildCar.ts';
import type { CarMemory } from './carMemory.ts';

/** The stint that a car is on. */
export interface Stint {
  driverKey: string;
  driver: string;
  count: number;
  startedAt: number;
  startLaps: number;
  /** The stint before, while the car is still in the pits where its drivers changed. */
  handedOver?: Stint;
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

export function newEnduranceRecords(): EnduranceRecords {
  return { driverChanges: [], stints: new Map(), bests: new Map(), stintHistory: [], driverBests: [] };
}

export function driverKeyOf(who: RawIdentity): string {
  return who.driverKey ?? String(who.custId);
}

/** The car's stint after this tick; another object than before when a new one has begun. */
export function stepStint(memory: CarMemory, tick: CarTick, hasStopped: boolean): Stint | null {
  const { who, driverKey, stint, pits, laps } = memory;
  // Stints run from the green of a race, else from the session's start.
  if (!tick.isRunning) return null;
  const isHandedOver = stint !== null && driverKey !== stint.driverKey;
  const isOver = hasStopped || isHandedOver || (stint?.handedOver && !pits.visit);
  // Whoever gets in after the race drives none.
  if (stint && (!isOver || tick.finishOf(who.carIdx))) return stint;
  // Who drove until the change in the pits has the car's time there, too.
  const last = stint?.handedOver ?? stint;
  // How long a car had driven that was already racing, nobody knows.
  if (last && !(pits.unseenLaps && last.count === 1)) {
    putStint(tick.endurance, {
      carIdx: who.carIdx,
      carNumber: who.carNumber,
      driver: last.driver,
      stintCount: last.count,
      laps: laps - last.startLaps,
      timeSec: tick.time - last.startedAt,
      endedAtLap: laps,
      pitLaneSec: hasStopped ? pits.lastLaneSec : null,
      pitBoxSec: hasStopped ? pits.lastBoxSec : null,
    });
  }
  const count = (last?.count ?? 0) + 1;
  const next = { driverKey, driver: who.driverName, count, startedAt: tick.time, startLaps: laps };
  return last && pits.visit && !hasStopped ? { ...next, handedOver: last } : next;
}

export function noteDriverChange(records: EnduranceRecords, change: DriverChange): void {
  records.driverChanges = [change, ...records.driverChanges].slice(0, MAX_DRIVER_CHANGES);
}

export function noteLapTime(
  records: EnduranceRecords,
  who: RawIdentity,
  { lapSec, lap, isPitLap }: { lapSec: number; lap: number; isPitLap: boolean },
): void {
  const { carIdx, carNumber, driverName, custId, country } = who;
  const key = `${carIdx}:${driverKeyOf(who)}`;
  const known = records.bests.get(key);
  const whole = known?.isPitLap ? undefined : known;
  const pitLap = known?.isPitLap ? { sec: known.bestLapSec, lap: known.atLap } : known?.pitLap;
  const before = isPitLap ? pitLap?.sec : whole?.bestLapSec;
  if (before !== undefined && before <= lapSec) return;
  if (!known && records.bests.size >= MAX_DRIVER_BESTS) return;
  const driver = { driverName, ...(custId > 0 && { custId }), ...(country && { country }) };
  const driven = { carIdx, carNumber, ...driver, bestLapSec: lapSec, atLap: lap };
  if (!isPitLap) records.bests.set(key, { ...driven, ...(pitLap && { pitLap }) });
  // In more and more rain the lap out of the pits stays the quickest, and is still none to speak of.
  else if (whole) records.bests.set(key, { ...whole, pitLap: { sec: lapSec, lap } });
  else records.bests.set(key, { ...driven, isPitLap });
  records.driverBests = [...records.bests.values()];
}

function putStint(records: EnduranceRecords, stint: StintRecord): void {
  const others = records.stints.get(stint.carIdx)?.filter((known) => known.stintCount !== stint.stintCount);
  records.stints.set(stint.carIdx, [...(others ?? []), stint].slice(-MAX_STINTS_PER_CAR));
  records.stintHistory = [...records.stints.values()].flat();
}
