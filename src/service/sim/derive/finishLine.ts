// Watches the line at the end of a race: who wins, who has finished, in which order.
import { isPlaced, type RacePhase, type SessionKind } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { lapsDownTo } from '#common/race/lapsDown.ts';
import { isCooldown, isFlagOut } from '#common/race/raceStates.ts';
import { LEFT_TRACK_SEC } from '../constants.ts';
import { CROSSING_WINDOW_SEC, RETIRED_SEC } from './constants.ts';
import { finishOrder } from './finishOrder.ts';
import {
  type Crossing,
  compareCrossings,
  isTimeless,
  type LineWatch,
  newLineWatch,
  watchLine,
} from './lineWatch.ts';
import { settleUnseen } from './unseenFinishes.ts';

/** How a car stood when the winner crossed the line. */
export interface SnapshotEntry {
  slot: number;
  classId: number;
  lapsAtSnap: number;
  retired: boolean;
  /** Still expected to cross the line. */
  projected: boolean;
  lastLapAt: number | null;
  resultsPos: number | null;
  /** Came up only after the winner was known. */
  late: boolean;
  gap: number | null;
  interval: number | null;
  classInterval: number | null;
}

export interface FinishTracker extends LineWatch {
  preFinishSeen: boolean;
  /** The race was seen to run. */
  hasRun: boolean;
  /** Session time since when it is seen to be over without a winner. */
  overSince: number | null;
  winner: (Crossing & { carIdx: number }) | null;
  snapshot: Map<number, SnapshotEntry>;
  /** The crossing with which each car finished. */
  finished: Map<number, Crossing>;
  /** The winner was taken from the results or the places, because no crossing was seen. */
  seeded: boolean;
  rowsSeeded: boolean;
  official: boolean;
  officialSig: string | null;
  cooldown: boolean;
  cooldownSig: string | null;
  /** Car indexes, the winner first. */
  order: number[] | null;
  /** The results that unseen finishes were last taken from. */
  settledBy: ReadonlyMap<number, OfficialRow> | null;
}

export interface OfficialRow {
  position: number;
  lapsComplete: number;
  /** Gap to the winner in seconds. */
  time: number | null;
  lapsDown: number;
}

export interface FinishLineInput {
  sessionKind: SessionKind;
  racePhase: RacePhase;
  /** No replay is playing. */
  liveEdge: boolean;
  sessionTime: number;
  cars: readonly SimCar[];
  resultsOfficial: boolean;
  officialRows: ReadonlyMap<number, OfficialRow>;
  /** The results as they stand, also where they may not decide the order: they tell of finishes that nobody saw. */
  resultRows?: ReadonlyMap<number, OfficialRow> | undefined;
  /** Car index → how far behind the winner the simulator itself has timed the car at the line, in seconds. */
  timedGaps?: ReadonlyMap<number, number> | undefined;
  /** Car index → part of a lap beyond the line that its fraction doesn't show. */
  lineFolds?: ReadonlyMap<number, number> | undefined;
  lapsTotal?: number | null | undefined;
}

export function newFinishTracker(): FinishTracker {
  return {
    ...newLineWatch(),
    preFinishSeen: false,
    hasRun: false,
    overSince: null,
    winner: null,
    snapshot: new Map(),
    finished: new Map(),
    seeded: false,
    rowsSeeded: false,
    official: false,
    officialSig: null,
    cooldown: false,
    cooldownSig: null,
    order: null,
    settledBy: null,
  };
}

/** Changes the tracker in place; says whether the finish changed in this frame. */
export function stepFinishLine(tracker: FinishTracker, input: FinishLineInput): boolean {
  if (input.sessionKind !== 'race') return false;
  if (!input.liveEdge) {
    tracker.samples.clear();
    // By the end of the replay the cars can be a lap further.
    tracker.midLapLaps.clear();
    tracker.hasReplayed = true;
    tracker.overSince = null;
    return false;
  }
  const crossings = watchLine(tracker, input);
  const isOver = isFlagOut(input.racePhase);
  tracker.preFinishSeen ||= !isOver || isDistanceOpen(input);
  tracker.hasRun ||= input.racePhase === 'racing';

  let changed = false;
  if (tracker.winner) changed = followFinish(tracker, input, crossings);
  else if (isOver)
    changed = findWinner(tracker, input) || seedWinner(tracker, input) || endWhereStopped(tracker, input);
  if (!tracker.winner) return false;

  if (!tracker.cooldown && isCooldown(input.racePhase)) {
    // Whoever isn't home yet completes no lap any more.
    tracker.cooldown = true;
    changed = true;
  }
  changed = takeTimedGaps(tracker, input.timedGaps) || changed;
  changed = settleUnseen(tracker, input.resultRows, changed) || changed;
  changed = takeOfficialRows(tracker, input) || changed;
  for (const car of stillRacing(tracker, input.cars)) {
    const entry = tracker.snapshot.get(car.carIdx);
    const { gapToLeaderSec: gap, intervalSec: interval, classIntervalSec: classInterval } = car;
    if (entry) tracker.snapshot.set(car.carIdx, { ...entry, gap, interval, classInterval });
  }
  if (changed) tracker.order = finishOrder(tracker, input.officialRows);
  return changed;
}

/** The race distance is unknown, or nobody has run all of it. */
function isDistanceOpen({ cars, lapsTotal }: FinishLineInput): boolean {
  if (!lapsTotal || !(lapsTotal > 0)) return true;
  const mostLaps = Math.max(-1, ...cars.map((car) => car.lapsCompleted));
  return mostLaps >= 0 && mostLaps < lapsTotal;
}

/** Of the cars that crossed just now, the one with more laps than anybody who didn't. */
function findWinner(tracker: FinishTracker, input: FinishLineInput): boolean {
  const since = input.sessionTime - CROSSING_WINDOW_SEC;
  const recent = new Map<number, Crossing>();
  let lapsToBeat = -1;
  for (const { carIdx, lapsCompleted } of input.cars) {
    const crossing = tracker.lastCross.get(carIdx);
    if (crossing && (crossing.toldAt ?? crossing.t) >= since) recent.set(carIdx, crossing);
    else lapsToBeat = Math.max(lapsToBeat, lapsCompleted);
  }
  for (const [carIdx, crossing] of recent) {
    if (crossing.laps <= lapsToBeat) continue;
    const { winner } = tracker;
    const isBetter =
      !winner ||
      crossing.laps > winner.laps ||
      (crossing.laps === winner.laps && compareCrossings(crossing, winner) < 0);
    if (isBetter) tracker.winner = { carIdx, ...crossing };
  }
  const { winner } = tracker;
  if (!winner) return false;

  takeSnapshot(tracker, input);
  for (const carIdx of tracker.snapshot.keys()) {
    const last = tracker.lastCross.get(carIdx);
    const crossing = last && besideWinner(last, winner);
    if (crossing && crossing.t >= winner.t) tracker.finished.set(carIdx, crossing);
  }
  return true;
}

/** Nobody knows whether a car that crossed unseen, as the winner did, was before or behind him: only the results tell. */
function besideWinner(crossing: Crossing, winner: Crossing): Crossing {
  const { t, laps, toldAt = t } = crossing;
  const isUnsure = isTimeless(winner) && t < winner.t && toldAt >= winner.t;
  return isUnsure ? { t: toldAt, laps, isUnseen: true } : crossing;
}

/** When we joined after the flag, the results tell who won. */
function seedWinner(tracker: FinishTracker, input: FinishLineInput): boolean {
  const { officialRows, resultsOfficial, lapsTotal } = input;
  let leading: [number, OfficialRow] | undefined;
  for (const entry of officialRows) {
    if (entry[1].position > 0 && entry[1].position < (leading?.[1].position ?? Infinity)) leading = entry;
  }
  if (!leading) return false;
  const [carIdx, row] = leading;
  const isDone = !tracker.preFinishSeen && !!lapsTotal && lapsTotal > 0 && row.lapsComplete >= lapsTotal;
  if (!resultsOfficial && !isDone) return false;

  tracker.winner = { carIdx, t: input.sessionTime, laps: row.lapsComplete };
  tracker.seeded = true;
  tracker.rowsSeeded = !resultsOfficial;
  takeSnapshot(tracker, input);
  addLateEntries(tracker, input);
  applyRows(tracker, officialRows);
  return true;
}

/** A race that was stopped for good has no finish at the line: it ends as the cars stand. */
function endWhereStopped(tracker: FinishTracker, input: FinishLineInput): boolean {
  const { racePhase, sessionTime: t, cars } = input;
  if (!tracker.hasRun || !isCooldown(racePhase)) return false;
  tracker.overSince ??= t;
  const leader = cars.find((car) => car.position === 1);
  // A winner may be told a moment after the race is over.
  if (!leader || t - tracker.overSince < CROSSING_WINDOW_SEC) return false;

  const { overSince, lastInWorldAt, snapshot, finished } = tracker;
  const laps = leader.lapsCompleted;
  tracker.winner = { carIdx: leader.carIdx, t, laps, isUnseen: true };
  tracker.seeded = true;
  takeSnapshot(tracker, input);
  for (const car of cars) {
    const entry = snapshot.get(car.carIdx);
    if (!entry) continue;
    const retired = overSince - (lastInWorldAt.get(car.carIdx) ?? Number.NEGATIVE_INFINITY) > LEFT_TRACK_SEC;
    snapshot.set(car.carIdx, { ...entry, retired });
    // Who was just behind the leader need not have begun the same lap.
    const down = lapsDownTo(leader, car);
    const driven = down === null ? car.lapsCompleted : laps - down;
    if (!retired) finished.set(car.carIdx, { t, laps: driven, short: -entry.slot, isUnseen: true });
  }
  return true;
}

function followFinish(
  tracker: FinishTracker,
  input: FinishLineInput,
  crossings: ReadonlyMap<number, Crossing>,
): boolean {
  let changed = false;
  if (tracker.seeded && !tracker.official) changed = applyRows(tracker, input.officialRows);
  if (!tracker.seeded) {
    for (const [carIdx, seen] of crossings) {
      const entry = tracker.snapshot.get(carIdx);
      const { winner } = tracker;
      const crossing = winner ? besideWinner(seen, winner) : seen;
      const known = tracker.finished.get(carIdx);
      // A lap that was counted while nobody watched can have been the last but one. Results would tell.
      const isHome = known && (input.resultRows || !isTimeless(known) || known.laps >= (winner?.laps ?? 0));
      if (!winner || !entry || entry.late || isHome) continue;
      const isBeforeWinner = compareCrossings(crossing, winner) < 0;
      // A crossing that only became known late and belongs to the lap before.
      if (isBeforeWinner && crossing.laps < winner.laps) continue;
      tracker.finished.set(carIdx, crossing);
      if (isBeforeWinner && crossing.laps === winner.laps) tracker.winner = { carIdx, ...crossing };
      changed = true;
    }
    if (!tracker.official) changed = noteRetired(tracker, input) || changed;
  }
  return addLateEntries(tracker, input) || changed;
}

/** What was seen is only as exact as the moments at which the simulator tells where the cars are. */
function takeTimedGaps(tracker: FinishTracker, gaps: FinishLineInput['timedGaps']): boolean {
  const { winner, finished } = tracker;
  if (!gaps || !winner || isTimeless(winner)) return false;
  // Once another driver has the winner's place on the server, it measures from the next car.
  const leaders = Array.from(gaps.values()).filter((gap) => gap === 0);
  if (leaders.length !== 1 || !gaps.has(winner.carIdx)) return false;
  let changed = false;
  for (const [carIdx, gap] of gaps) {
    const crossing = finished.get(carIdx);
    const t = winner.t + gap;
    if (!crossing || crossing.isUnseen || crossing.laps !== winner.laps) continue;
    if (crossing.t === t && (gap > 0 || carIdx === winner.carIdx)) continue;
    finished.set(carIdx, { ...crossing, t });
    // Of those who were seen to come home in the same moment.
    if (gap === 0) tracker.winner = { carIdx, ...crossing, t };
    changed = true;
  }
  return changed;
}

/**
 * Who still races to the line goes on to gain and lose places: other classes have most of a lap to go. Changes the places
 * of the cars to those of the finish, so that gaps are measured between the cars that stand beside each other.
 */
export function followRacing(tracker: FinishTracker, cars: readonly SimCar[]): void {
  noteBackOnTrack(tracker, cars);
  const racing = stillRacing(tracker, cars);
  if (racing.length === 0) return;
  for (const { carIdx, position } of racing) {
    const entry = tracker.snapshot.get(carIdx);
    if (entry) tracker.snapshot.set(carIdx, { ...entry, slot: position - 1 });
  }
  tracker.order = finishOrder(tracker, new Map());
  const places = new Map(tracker.order.map((carIdx, i) => [carIdx, i + 1]));
  const placeInClass = classCounter();
  const ranked = cars.filter((car) => places.has(car.carIdx));
  for (const car of ranked) car.position = places.get(car.carIdx) ?? car.position;
  for (const car of ranked.sort((a, b) => a.position - b.position))
    car.classPosition = placeInClass(car.classId);
}

/** Cars that are on their way to the line though the winner is home. */
export function stillRacing(tracker: FinishTracker, cars: readonly SimCar[]): SimCar[] {
  if (!isFollowed(tracker)) return [];
  const { snapshot, finished } = tracker;
  return cars.filter(({ carIdx, position }) => {
    const entry = snapshot.get(carIdx);
    return entry?.projected && !entry.retired && !finished.has(carIdx) && isPlaced(position);
  });
}

/** The winner was seen, and no results have come yet. */
function isFollowed({ winner, official, cooldown, seeded }: FinishTracker): boolean {
  return winner !== null && !official && !cooldown && !seeded;
}

/** Who was in the pits when the winner came home races on once the car is back on the track. */
function noteBackOnTrack(tracker: FinishTracker, cars: readonly SimCar[]): void {
  if (!isFollowed(tracker)) return;
  const { winner, snapshot, finished } = tracker;
  for (const car of cars) {
    const entry = snapshot.get(car.carIdx);
    if (!entry || entry.projected || entry.retired || entry.late || finished.has(car.carIdx)) continue;
    if (!isAway(car) && entry.lapsAtSnap < (winner?.laps ?? 0))
      snapshot.set(car.carIdx, { ...entry, projected: true, lastLapAt: null });
  }
}

/** Who drives through the pit lane, as for a penalty, crosses the line there. */
function isAway({ onPitRoad, isStopped, trackLoc }: SimCar): boolean {
  return (onPitRoad && isStopped) || trackLoc === 'in-pit-stall' || trackLoc === 'not-in-world';
}

/** Who has left before coming home is out, unless the car comes back. Says whether that changed for anybody. */
function noteRetired(
  { snapshot, finished, lastInWorldAt }: FinishTracker,
  { sessionTime }: FinishLineInput,
): boolean {
  let changed = false;
  for (const [carIdx, entry] of snapshot) {
    const seenAt = lastInWorldAt.get(carIdx) ?? Number.NEGATIVE_INFINITY;
    const retired = !finished.has(carIdx) && (entry.late || sessionTime - seenAt > LEFT_TRACK_SEC);
    if (retired === entry.retired) continue;
    snapshot.set(carIdx, { ...entry, retired });
    changed = true;
  }
  return changed;
}

function takeSnapshot(tracker: FinishTracker, input: FinishLineInput): void {
  input.cars
    .filter((car) => isPlaced(car.position))
    .sort((a, b) => a.position - b.position)
    .forEach((car, slot) => {
      tracker.snapshot.set(car.carIdx, snapshotEntry(tracker, input, car, slot, false));
    });
}

function addLateEntries(tracker: FinishTracker, input: FinishLineInput): boolean {
  let changed = false;
  for (const car of input.cars) {
    if (tracker.snapshot.has(car.carIdx)) continue;
    const slot = tracker.snapshot.size;
    tracker.snapshot.set(car.carIdx, snapshotEntry(tracker, input, car, slot, true));
    changed = true;
  }
  return changed;
}

function snapshotEntry(
  tracker: FinishTracker,
  input: FinishLineInput,
  car: SimCar,
  slot: number,
  late: boolean,
): SnapshotEntry {
  const { carIdx, classId } = car;
  const row = input.officialRows.get(carIdx);
  const known = tracker.lastLaps.get(carIdx);
  const laps = car.lapsCompleted >= 0 ? car.lapsCompleted : (row?.lapsComplete ?? known?.laps ?? 0);
  // Its crossing is told in a moment, and may be that of its finish.
  const isCrossing = known?.isUnseen === true && known.roseTo === laps;
  const lapsAtSnap = isCrossing ? laps - 1 : laps;
  const seenAt = tracker.lastInWorldAt.get(carIdx) ?? Number.NEGATIVE_INFINITY;
  const retired = late || input.sessionTime - seenAt >= RETIRED_SEC;
  const projected = !retired && !isAway(car) && (!tracker.winner || lapsAtSnap < tracker.winner.laps);
  const crossing = tracker.lastCross.get(carIdx);
  return {
    slot,
    classId,
    lapsAtSnap,
    retired,
    projected,
    lastLapAt: !projected && crossing?.laps === lapsAtSnap ? crossing.t : null,
    resultsPos: row && row.position > 0 ? row.position : null,
    late,
    gap: car.gapToLeaderSec,
    interval: car.intervalSec,
    classInterval: car.classIntervalSec,
  };
}

/** The results tell laps and places of cars whose crossing nobody saw. */
function applyRows(tracker: FinishTracker, rows: ReadonlyMap<number, OfficialRow>): boolean {
  const { winner } = tracker;
  if (!winner) return false;
  let changed = false;
  for (const [carIdx, row] of rows) {
    const entry = tracker.snapshot.get(carIdx);
    if (!entry) continue;
    const resultsPos = row.position > 0 ? row.position : null;
    const lapsAtSnap = row.lapsComplete;
    if (resultsPos !== entry.resultsPos || lapsAtSnap !== entry.lapsAtSnap) {
      tracker.snapshot.set(carIdx, { ...entry, resultsPos, lapsAtSnap });
      changed = true;
    }
    const isHome = carIdx === winner.carIdx || (row.lapsComplete >= winner.laps && (row.time ?? -1) >= 0);
    if (tracker.seeded && isHome && !tracker.finished.has(carIdx)) {
      const t = winner.t + (carIdx === winner.carIdx ? 0 : (row.time ?? 0));
      tracker.finished.set(carIdx, { t, laps: row.lapsComplete });
      changed = true;
    }
  }
  return changed;
}

/** New official results replace the order; so do the rows of the cool-down lap until they are official. */
function takeOfficialRows(tracker: FinishTracker, input: FinishLineInput): boolean {
  const { officialRows: rows, racePhase } = input;
  if (rows.size === 0) return false;
  if (input.resultsOfficial) {
    const signature = signRows(rows, (row) => row.time);
    if (signature === tracker.officialSig) return false;
    tracker.official = true;
    tracker.officialSig = signature;
    return true;
  }
  if (tracker.official || (racePhase !== 'cooldown' && !tracker.rowsSeeded)) return false;
  const signature = signRows(rows, (row) => row.lapsDown);
  if (signature === tracker.cooldownSig) return false;
  tracker.cooldown = true;
  tracker.cooldownSig = signature;
  applyRows(tracker, rows);
  return true;
}

function signRows(rows: ReadonlyMap<number, OfficialRow>, last: (row: OfficialRow) => number | null): string {
  return Array.from(rows, ([carIdx, row]) =>
    [carIdx, row.position, row.lapsComplete, last(row)].join(':'),
  ).join('|');
}
