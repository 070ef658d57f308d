// What must outlive a restart in the middle of an event: grid, stops, stints and the finish.
import type { RoundResult } from '#common/domain/live/raceRecords.ts';
import type { DriverBest, DriverChange, StintRecord } from '#common/domain/live/simState.ts';
import type { SectorTimes } from '#common/race/sectorBests.ts';
import { finishOrder } from '../derive/finishOrder.ts';
import type { Crossing } from '../derive/lineWatch.ts';
import type { ScheduledLapsMemo } from '../derive/scheduledLaps.ts';
import type { StintPace } from '../derive/stintFalloff.ts';
import type { RawCar, RawIdentity, RawResultBlock } from '../types.ts';
import type { QualifyingTime } from './buildCar.ts';
import type { CarMemory } from './carMemory.ts';
import { driverKeyOf, type Stint } from './enduranceTracker.ts';
import { type EventMemory, memoryOf, type SessionMemory } from './memory.ts';
import type { PitMemory } from './pitTracker.ts';

type ByCar<T> = [carIdx: number, value: T][];

interface SavedFinish {
  /** Null: it had not finished yet. */
  t: number | null;
  laps: number;
  short?: number;
  isUnseen?: boolean;
  isTimed?: boolean;
  slot: number;
  retired?: boolean;
  winner?: boolean;
}

/** How far a car had come at the line: whoever has more laps after a restart has crossed it meanwhile. */
interface SavedLine {
  laps: number;
  lapSec: number | null;
  cross?: Crossing;
}

/** What a car that was away for as long would still know. */
type SavedRun = Pick<CarMemory, 'pct' | 'speed' | 'sector' | 'lapSectors' | 'lapTimes'>;

/** What a server tells of a driver only when somebody ends a lap. */
export interface SavedStanding {
  pct: number;
  laps: number | null;
  isFinished: boolean;
  place: number;
  gapSec: number | null;
  lastSec: number | null;
  bestSec: number | null;
  bestLapNum: number | null;
}

/** What a source has found out, and would have to wait for after a restart. */
export interface SavedFindings {
  /** Figures of the track that the simulator doesn't tell. */
  learnt?: readonly (number | null)[];
  /** Of the running session, by the simulator's own names for its drivers. */
  table?: {
    isCounted: boolean;
    isWon: boolean;
    isOver: boolean;
    standings: [driver: string, standing: SavedStanding][];
  };
}

/** An event of a simulator that numbers none. */
export interface SavedEvent extends SavedFindings {
  trackId: number;
  savedAtMs: number;
  /** The running session is the last. */
  blocks: RawResultBlock[];
  /** Which car is which, by the simulator's own names for them. */
  seats: [key: string, carIdx: number][];
  /** The simulator's clock of the session, once that is under way. Absent in older files. */
  ranSec?: number;
}

/** Plain JSON; maps are lists of pairs. */
export interface WorkerStateSnapshot {
  subSessionId: number;
  eventEpoch: number;
  liveSessionNum: number;
  sessionTimeSec: number;
  /** The session whose start places these are. */
  gridSessionNum: number;
  gridLocked: boolean;
  gridSnapshot: ByCar<number>;
  qualSnapshot: ByCar<QualifyingTime>;
  checkeredSeen: boolean;
  finishLock: ByCar<SavedFinish>;
  /** Absent in older files. */
  line?: ByCar<SavedLine>;
  /** Who sat in each car, and who had left it on its latest lap: they can change meanwhile. Absent in older files. */
  drivers?: ByCar<RawIdentity>;
  leftOn?: ByCar<NonNullable<CarMemory['leftOn']>>;
  /** Absent in older files. */
  runs?: ByCar<SavedRun>;
  pit: ByCar<PitMemory>;
  stintPace: ByCar<StintPace>;
  /** Absent in older files. */
  sectorBests?: ByCar<SectorTimes>;
  /** Of cars whose drivers have changed. Absent in older files. */
  driverSectors?: ByCar<[driver: string, best: SectorTimes][]>;
  endurance: {
    cars: ByCar<Stint>;
    stintHistory: ByCar<StintRecord[]>;
    driverChanges: DriverChange[];
    /** By car and driver. */
    driverBests: [string, DriverBest][];
  };
  /** Of the event's sessions. Absent in older files. */
  eventBests?: [sessionNum: number, DriverBest[]][];
  /** How its earlier sessions ended for each car. Absent in older files. */
  homeAt?: [sessionNum: number, ByCar<number>][];
  retired?: [sessionNum: number, carIdxs: number[]][];
  /** Absent in older files. */
  scheduledLaps?: ScheduledLapsMemo;
  cachedRoundResults: RoundResult[] | null;
  own?: SavedEvent;
}

export function saveState(event: EventMemory, session: SessionMemory): WorkerStateSnapshot {
  const { finish, grid, endurance } = session;
  const cars = [...session.cars];
  return {
    subSessionId: event.subSessionId,
    eventEpoch: event.epoch,
    liveSessionNum: session.sessionNum,
    sessionTimeSec: Math.max(0, session.clock),
    gridSessionNum: session.sessionNum,
    gridLocked: grid.locked,
    gridSnapshot: [...grid.slots],
    qualSnapshot: [...event.qualifying],
    checkeredSeen: finish.winner !== null,
    finishLock: Array.from(finish.snapshot, ([carIdx, { slot, lapsAtSnap, retired }]) => {
      const crossing = finish.finished.get(carIdx) ?? { t: null, laps: lapsAtSnap };
      return [
        carIdx,
        { ...crossing, slot, retired, ...(carIdx === finish.winner?.carIdx && { winner: true }) },
      ];
    }),
    line: Array.from(finish.lastLaps, ([carIdx, { laps, roseAt, lapSec }]) => {
      const cross = finish.lastCross.get(carIdx);
      // A crossing that isn't told yet is found again.
      return [carIdx, { laps: roseAt === null ? laps : laps - 1, lapSec, ...(cross && { cross }) }];
    }),
    drivers: cars.map(([carIdx, car]) => [carIdx, car.who]),
    leftOn: cars.flatMap(([carIdx, car]) => (car.leftOn ? [[carIdx, car.leftOn]] : [])),
    runs: cars.map(([carIdx, car]) => [carIdx, runOf(car)]),
    pit: cars.map(([carIdx, car]) => [carIdx, { ...car.pits }]),
    stintPace: cars.flatMap(([carIdx, car]) => (car.stintPace ? [[carIdx, car.stintPace]] : [])),
    sectorBests: cars.map(([carIdx, car]) => [carIdx, car.sectorBests]),
    driverSectors: cars.flatMap(([carIdx, car]) =>
      car.driverSectors ? [[carIdx, [...car.driverSectors]]] : [],
    ),
    endurance: {
      cars: cars.flatMap(([carIdx, car]) => (car.stint ? [[carIdx, car.stint]] : [])),
      stintHistory: [...endurance.stints],
      driverChanges: endurance.driverChanges,
      driverBests: [...endurance.bests],
    },
    eventBests: Array.from(event.driverBests, ([sessionNum, bests]) => [sessionNum, [...bests]]),
    homeAt: Array.from(event.homeAt, ([sessionNum, times]) => [sessionNum, [...times]]),
    retired: Array.from(event.retired, ([sessionNum, carIdxs]) => [sessionNum, [...carIdxs]]),
    scheduledLaps: session.scheduledLaps,
    cachedRoundResults: event.rounds,
  };
}

function runOf({ pct, speed, sector, lapSectors, lapTimes }: CarMemory): SavedRun {
  const top = speed && { ...speed, cums: [], times: [], emaMps: null, speedKph: null };
  return { pct, speed: top, sector, lapSectors, lapTimes };
}

export function restoreEvent(event: EventMemory, saved: WorkerStateSnapshot): void {
  event.epoch = saved.eventEpoch;
  event.qualifying = new Map(saved.qualSnapshot);
  event.rounds = saved.cachedRoundResults;
  event.driverBests = new Map(saved.eventBests);
  event.homeAt = new Map(saved.homeAt?.map(([sessionNum, times]) => [sessionNum, new Map(times)]));
  event.retired = new Map(saved.retired?.map(([sessionNum, carIdxs]) => [sessionNum, new Set(carIdxs)]));
}

/** Only for the same session, and for a clock that has not gone back since. */
export function restoreSession(
  session: SessionMemory,
  saved: WorkerStateSnapshot,
  cars: readonly RawCar[],
): void {
  const { endurance, finish, grid } = session;
  session.restoredAt = saved.sessionTimeSec;
  grid.slots = new Map(saved.gridSnapshot);
  grid.locked = saved.gridLocked;
  session.scheduledLaps = saved.scheduledLaps ?? session.scheduledLaps;

  const drivers = new Map(saved.drivers);
  const leftOn = new Map(saved.leftOn);
  const runs = new Map(saved.runs);
  const pits = new Map(saved.pit);
  const stints = new Map(saved.endurance.cars);
  const paces = new Map(saved.stintPace);
  const sectorBests = new Map(saved.sectorBests);
  const driverSectors = new Map(saved.driverSectors);
  for (const { who, laps, lastSec } of cars) {
    const memory = memoryOf(session, who, laps);
    memory.who = drivers.get(who.carIdx) ?? who;
    memory.driverKey = driverKeyOf(memory.who);
    const left = leftOn.get(who.carIdx);
    if (left) memory.leftOn = left;
    Object.assign(memory, runs.get(who.carIdx));
    // It can have ended a lap since whose time nobody tells.
    if (memory.lapTimes && lastSec === null) memory.lapTimes = { ...memory.lapTimes, lastSec };
    memory.pits = pits.get(who.carIdx) ?? memory.pits;
    memory.stint = stints.get(who.carIdx) ?? null;
    memory.stintPace = paces.get(who.carIdx);
    memory.sectorBests = sectorBests.get(who.carIdx) ?? [];
    const byDriver = driverSectors.get(who.carIdx);
    if (byDriver) memory.driverSectors = new Map(byDriver);
  }

  endurance.stints = new Map(saved.endurance.stintHistory);
  endurance.stintHistory = [...endurance.stints.values()].flat();
  endurance.driverChanges = saved.endurance.driverChanges;
  endurance.bests = new Map(saved.endurance.driverBests);
  endurance.driverBests = [...endurance.bests.values()];

  finish.preFinishSeen = true;
  for (const [carIdx, { laps, lapSec, cross }] of saved.line ?? []) {
    finish.lastLaps.set(carIdx, { laps, roseAt: null, roseTo: null, lapSec });
    if (cross) finish.lastCross.set(carIdx, cross);
  }
  if (!saved.checkeredSeen) return;
  for (const [carIdx, { t, slot, retired = false, winner, ...home }] of saved.finishLock) {
    const { laps } = home;
    const crossing = t === null ? null : { ...home, t };
    if (crossing) finish.finished.set(carIdx, crossing);
    // Whoever came home meanwhile has more laps now.
    else if (!finish.lastLaps.has(carIdx))
      finish.lastLaps.set(carIdx, { laps, roseAt: null, roseTo: null, lapSec: null });
    if (crossing && winner) finish.winner = { carIdx, ...crossing };
    const classId = cars.find((car) => car.who.carIdx === carIdx)?.who.classId ?? 0;
    finish.snapshot.set(carIdx, {
      slot,
      classId,
      lapsAtSnap: laps,
      retired,
      projected: false,
      lastLapAt: null,
      resultsPos: null,
      late: false,
      gap: null,
      interval: null,
      classInterval: null,
    });
  }
  if (finish.winner) finish.order = finishOrder(finish, new Map());
}
