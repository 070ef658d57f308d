// What lap and sector times mean: how a running lap compares, and what a completed one achieved. The simulator's best
// lap has the last word on whether a lap counted.
import type { HistoryLap } from '#common/domain/live/payloads.ts';
import type { LapResult, LapSectorState, OnPace } from '#common/domain/live/raceRecords.ts';
import type { CarSample } from './carSample.ts';
import {
  ABORT_FACTOR,
  LATE_SEC,
  PENDING_SEC,
  SAME_TIME_SEC,
  SETTLE_SEC,
  TIMING_ERROR_SEC,
} from './constants.ts';
import type { LapTracker, Splits, TrackerEvent } from './lapTracker.ts';
import { latestPushSec, paceAt, slownessOf } from './pace.ts';
import { confirmedTime, fasterSplits, noImprovement, placeAnew, takeBest } from './verdicts.ts';

export interface BestLap {
  time: number;
  /** Time into the lap at the end of each sector; null when the lap was not timed here. */
  cum: Splits | null;
}

export interface SimBest {
  value: number | null;
  /** Session time; minus infinity when it has not changed since it was first seen. */
  changedAt: number;
}

export interface LiveLap {
  key: string;
  classId: number;
  states: LapSectorState[];
  splits: Splits;
  /** To the driver's best of each sector. */
  deltas: Splits;
  cum: Splits;
  onPace: OnPace | null;
  aborted: boolean;
}

export interface PendingLap {
  key: string;
  classId: number;
  lapTime: number;
  splits: Splits;
  cum: Splits;
  states: LapSectorState[];
  prevBest: number | null;
  /** Session time of the line crossing. */
  at: number;
}

interface LateLap extends PendingLap {
  /** The result that said that the lap was no improvement; null for a lap that looked given up. */
  noneSeq: number | null;
  until: number;
}

/** Maps by class hold class ids, those by driver car keys, those by car car indexes. */
export interface TimingModel {
  sectors: number;
  classBest: Map<number, Splits>;
  pbSplits: Map<string, Splits>;
  /** The fastest that each sector was driven on laps that were nobody's best, by class id and by car key. */
  driven: Map<number | string, Splits>;
  bestLap: Map<string, BestLap>;
  simSeen: Map<string, SimBest>;
  live: Map<number, LiveLap>;
  pending: Map<number, PendingLap>;
  late: Map<number, LateLap>;
  results: Map<number, { result: LapResult; until: number; lap: PendingLap }>;
  /** Of results and halts together: pages tell their cards apart by it. */
  seq: number;
  /** Rises with every change of the bests. */
  bestsRev: number;
}

export interface TimingInput {
  t: number;
  sectorStartPct: readonly number[];
  holdSec: number;
  cars: readonly CarSample[];
  events: readonly TrackerEvent[];
  tracker: LapTracker;
  /** When the car was last seen moving. */
  progressAt(carIdx: number): number | undefined;
}

export function createTimingModel(): TimingModel {
  return {
    sectors: 0,
    classBest: new Map(),
    pbSplits: new Map(),
    driven: new Map(),
    bestLap: new Map(),
    simSeen: new Map(),
    live: new Map(),
    pending: new Map(),
    late: new Map(),
    results: new Map(),
    seq: 0,
    bestsRev: 0,
  };
}

/** For a car that somebody else drives now. */
export function forgetTimes({ live, pending, late, results }: TimingModel, carIdx: number): void {
  for (const byCar of [live, pending, late, results]) byCar.delete(carIdx);
}

/** Sectors of laps that the model has not timed: only who beats these too has a best. */
export function learnDriven(
  model: TimingModel,
  cars: readonly CarSample[],
  driven: ReadonlyMap<number, readonly HistoryLap[]> = new Map(),
): void {
  for (const { carIdx, key, classId } of cars) {
    const best = model.bestLap.get(key);
    for (const { timeSec, sectors } of driven.get(carIdx) ?? []) {
      if (sectors.length !== model.sectors) continue;
      if (best && !best.cum && isSameTime(best.time, timeSec))
        model.bestLap.set(key, { time: best.time, cum: timesInto(sectors) });
      model.classBest.set(classId, fasterSplits(model.classBest.get(classId), sectors));
      model.pbSplits.set(key, fasterSplits(model.pbSplits.get(key), sectors));
    }
  }
}

/** Time into the lap at the end of each sector. */
function timesInto(sectors: readonly (number | null)[]): Splits {
  let sum: number | null = 0;
  return sectors.map((time) => {
    sum = sum === null || time === null ? null : sum + time;
    return sum;
  });
}

/** Changes the model. */
export function stepTimingModel(model: TimingModel, input: TimingInput): void {
  const { t, cars, tracker, holdSec } = input;
  const knownBests = model.bestsRev;
  if (tracker.sectors !== model.sectors) adoptSectors(model, tracker.sectors);
  for (const car of cars) noteSimBest(model, car, t);

  const byIdx = new Map(cars.map((car) => [car.carIdx, car]));
  const classes = Map.groupBy(
    cars.filter(({ isDisqualified }) => !isDisqualified),
    (car) => car.classId,
  );
  const classCars = (classId: number) => classes.get(classId) ?? [];
  for (const event of input.events) {
    const car = byIdx.get(event.carIdx);
    if (car) hear(model, event, car, classCars(car.classId), t);
  }
  for (const [carIdx, lap] of model.live) {
    const car = byIdx.get(carIdx);
    if (car && !lap.aborted && isGivenUp(model, input, car, classCars(car.classId))) abort(lap);
  }

  const show = (carIdx: number, lap: PendingLap, result: Omit<LapResult, 'seq'>) => {
    model.seq += 1;
    model.results.set(carIdx, { result: { seq: model.seq, ...result }, until: t + holdSec, lap });
  };
  for (const [carIdx, lap] of model.late) {
    const time = confirmedTime(model, lap);
    if (time === null) {
      if (t > lap.until) giveUpOn(model, carIdx);
      continue;
    }
    model.late.delete(carIdx);
    const result = takeBest(model, lap, time, classCars(lap.classId));
    if (model.results.get(carIdx)?.result.seq === lap.noneSeq) show(carIdx, lap, result);
  }
  for (const [carIdx, lap] of model.pending) {
    const time = confirmedTime(model, lap);
    if (time === null && t - lap.at < PENDING_SEC) continue;
    model.pending.delete(carIdx);
    if (time !== null) {
      show(carIdx, lap, takeBest(model, lap, time, classCars(lap.classId)));
    } else if (byIdx.get(carIdx)?.areLapsUntold) {
      // Nobody knows whether it counts, or is an improvement.
      model.results.delete(carIdx);
    } else {
      show(carIdx, lap, noImprovement(model, lap, classCars(lap.classId)));
      model.late.set(carIdx, { ...lap, noneSeq: model.seq, until: t + LATE_SEC });
    }
  }
  for (const car of cars) if (!model.pending.has(car.carIdx)) settle(model, car.key, t);
  for (const [carIdx, { until }] of model.results) if (t >= until) model.results.delete(carIdx);
  if (model.bestsRev === knownBests) return;
  for (const lap of model.live.values())
    if (lap.onPace) lap.onPace = paceOf(model, lap, classCars(lap.classId));
  for (const shown of model.results.values()) {
    if (shown.result.kind === 'pending') continue;
    shown.result = placeAnew(model, shown.result, shown.lap, classCars(shown.lap.classId));
  }
}

/** At the last sector line that it crossed, against the best laps as they are now. */
function paceOf({ bestLap }: TimingModel, { cum, key }: LiveLap, classCars: readonly CarSample[]) {
  const sector = cum.findLastIndex((time) => time !== null);
  const elapsed = cum[sector] ?? null;
  return elapsed === null ? null : paceAt(sector, elapsed, key, classCars, bestLap);
}

/** Other sector lines: lap times stay, sector times mean nothing any more. */
function adoptSectors(model: TimingModel, sectors: number): void {
  model.sectors = sectors;
  for (const [key, { time }] of model.bestLap) model.bestLap.set(key, { time, cum: null });
  const { classBest, pbSplits, driven, live, pending, late, results } = model;
  for (const old of [classBest, pbSplits, driven, live, pending, late, results]) old.clear();
  model.bestsRev += 1;
}

function noteSimBest(model: TimingModel, { key, simBest: value }: CarSample, t: number): void {
  const seen = model.simSeen.get(key);
  if (seen && isSameTime(seen.value, value)) return;
  model.simSeen.set(key, { value, changedAt: seen ? t : -Infinity });
  if (!seen && value !== null && !model.bestLap.has(key)) model.bestLap.set(key, { time: value, cum: null });
  model.bestsRev += 1;
}

function hear(
  model: TimingModel,
  event: TrackerEvent,
  car: CarSample,
  classCars: readonly CarSample[],
  t: number,
): void {
  const { carIdx } = event;
  if (event.kind === 'phase') {
    const left = model.live.get(carIdx);
    if (event.to === 'hot') model.live.set(carIdx, newLiveLap(model.sectors, car));
    else if (event.from === 'hot') {
      if (left) noteDriven(model, left);
      model.live.delete(carIdx);
    }
  } else if (event.kind === 'split') {
    const lap = model.live.get(carIdx) ?? newLiveLap(model.sectors, car);
    model.live.set(carIdx, lap);
    lap.cum[event.sector] = event.elapsed;
    if (!lap.aborted) hearSplit(model, lap, event, car, classCars);
  } else {
    const lap = model.live.get(carIdx) ?? newLiveLap(model.sectors, car);
    model.live.set(carIdx, newLiveLap(model.sectors, car));
    giveUpOn(model, carIdx);
    awaitVerdict(model, lap, event, car, t);
  }
}

function hearSplit(
  model: TimingModel,
  lap: LiveLap,
  { sector, time, elapsed }: TrackerEvent & { kind: 'split' },
  car: CarSample,
  classCars: readonly CarSample[],
): void {
  const classBest = model.classBest.get(car.classId)?.[sector] ?? null;
  const ownBest = model.pbSplits.get(car.key)?.[sector] ?? null;
  // Laps that are still to be judged may count.
  const open = [model.live, model.pending, model.late].flatMap((laps) => [...laps.values()]);
  const toBeat = (best: number | null, whose: number | string) => {
    if (best === null) return null;
    const ofThem = open.filter(({ key, classId }) => key === whose || classId === whose);
    const times = ofThem.map(({ splits }) => splits[sector] ?? best);
    return Math.min(best, model.driven.get(whose)?.[sector] ?? best, ...times);
  };
  // While nobody has a lap, the fastest sector so far is the best of all: the tower says so, too.
  const isNew = classBest === null && !classCars.some(({ key }) => model.bestLap.has(key));
  lap.states[sector] = sectorState(
    time,
    toBeat(isNew ? Infinity : classBest, car.classId),
    toBeat(ownBest, car.key),
    model.bestLap.has(car.key),
  );
  lap.splits[sector] = time;
  lap.deltas[sector] = time === null || ownBest === null ? null : time - ownBest;
  const usual = classBest === null ? Infinity : classBest * slownessOf(model.bestLap, car.key, classCars);
  if (time !== null && time > ABORT_FACTOR * usual) abort(lap);
  else if (sector < model.sectors - 1) lap.onPace = elapsed === null ? null : paceOf(model, lap, classCars);
}

/** A lap that would have been its driver's best, had it counted, was struck out: so are its sectors. */
function giveUpOn(model: TimingModel, carIdx: number): void {
  const lap = model.late.get(carIdx);
  if (!lap) return;
  model.late.delete(carIdx);
  const best = model.bestLap.get(lap.key)?.time ?? Infinity;
  if (lap.lapTime >= best - TIMING_ERROR_SEC) noteDriven(model, lap);
}

function noteDriven({ driven }: TimingModel, { key, classId, splits }: LiveLap | PendingLap): void {
  for (const whose of [classId, key]) driven.set(whose, fasterSplits(driven.get(whose), splits));
}

/** Where the best sectors of the class are unknown there is nothing to beat but oneself. */
function sectorState(
  time: number | null,
  classBest: number | null,
  ownBest: number | null,
  hasLap: boolean,
): LapSectorState {
  if (time === null) return 'void';
  if (classBest !== null && time <= classBest) return 'overall';
  if (ownBest !== null) return time <= ownBest ? 'pb' : 'slower';
  // The sectors of a best lap that was not timed here are unknown: this one may be better or worse.
  return hasLap ? 'void' : 'pb';
}

function awaitVerdict(
  model: TimingModel,
  lap: LiveLap,
  { carIdx, lapTime, splits }: TrackerEvent & { kind: 'lap' },
  { key, classId }: CarSample,
  at: number,
): void {
  const { states } = lap;
  const cum = lap.cum.with(-1, lapTime);
  const prevBest = model.bestLap.get(key)?.time ?? null;
  const done = { key, classId, lapTime, splits, cum, states, prevBest, at };
  if (lap.aborted) {
    // Nothing to show, but should it count after all, rivals are measured by its sector times.
    model.late.set(carIdx, { ...done, noneSeq: null, until: at + LATE_SEC });
    return;
  }
  model.pending.set(carIdx, done);
  model.seq += 1;
  const result = {
    seq: model.seq,
    kind: 'pending',
    lapTime,
    pos: null,
    delta: null,
    splits,
    states,
  } as const;
  model.results.set(carIdx, { result, until: Infinity, lap: done });
}

function isGivenUp(
  model: TimingModel,
  { t, tracker, sectorStartPct, progressAt }: TimingInput,
  car: CarSample,
  classCars: readonly CarSample[],
): boolean {
  const tracked = tracker.cars.get(car.carIdx);
  if (tracked?.phase !== 'hot' || tracked.lapStart === null) return false;
  const latest = latestPushSec(model, car, classCars, sectorStartPct);
  // A car that stands may have a reason that is still to be told.
  const until = Math.min(t, progressAt(car.carIdx) ?? t);
  return latest !== null && until - tracked.lapStart > latest;
}

function abort(lap: LiveLap): void {
  lap.aborted = true;
  lap.onPace = null;
}

/** Takes over best laps that were not seen: from before the start, or driven in a gap of the telemetry. */
function settle(model: TimingModel, key: string, t: number): void {
  const seen = model.simSeen.get(key);
  if (!seen || seen.value === null || t - seen.changedAt <= SETTLE_SEC) return;
  if (isSameTime(seen.value, model.bestLap.get(key)?.time ?? null)) return;
  model.bestLap.set(key, { time: seen.value, cum: null });
  model.bestsRev += 1;
}

function newLiveLap(sectors: number, { key, classId }: Pick<CarSample, 'key' | 'classId'>): LiveLap {
  const unknown = (): Splits => new Array(Math.max(1, sectors)).fill(null);
  return {
    key,
    classId,
    states: new Array(Math.max(1, sectors)).fill('unset'),
    splits: unknown(),
    deltas: unknown(),
    cum: unknown(),
    onPace: null,
    aborted: false,
  };
}

function isSameTime(one: number | null, other: number | null): boolean {
  if (one === null || other === null) return one === other;
  return Math.abs(one - other) <= SAME_TIME_SEC;
}
