// A car's pit stops: running times while it is on pit road, and what the last stop was and cost.
import { isPlaced } from '#common/domain/enums.ts';
import type { PitDeltas, PitFrom, SimCar } from '#common/domain/live/simState.ts';
import {
  LEFT_TRACK_SEC,
  PIT_APPROACH_SEC,
  PIT_BRAKING_SEC,
  PIT_CYCLE_LAPS,
  PIT_GRACE_SEC,
  SHORTEST_STOP_SEC,
  STANDING_KPH,
  UNSEEN_SEC,
} from '../constants.ts';
import type { RawCar } from '../types.ts';
import type { CarTick } from './buildCar.ts';
import type { CarMemory } from './carMemory.ts';

interface PitVisit {
  enteredAt: number;
  /** On which it came in: a lane may lie on both sides of the line. Absent in older files. */
  lap?: number;
  /** Null outside a race. */
  from: PitFrom | null;
  /** Since when it is in its stall. */
  boxSince: number | null;
  /** Time spent there before. */
  boxSec: number;
  /** Else it only drives through. */
  hasStood: boolean;
  /** Black-flagged cars only drive through, as a rule. */
  isPenalty: boolean;
  /** Fastest on pit road: about the limit there. */
  topKph: number;
  /** When it left pit road over the grass. */
  leftAt: number | null;
  /** It came in, or into or out of its stall, during a replay: nobody knows when. */
  isLaneUnseen?: boolean;
  isBoxUnseen?: boolean;
}

export interface PitMemory {
  seenAt: number | null;
  /** Where in the lap that was, and on which. Laps are absent in older files. */
  pct: number;
  laps?: number;
  wasOnTrack: boolean;
  /** Black-flagged when last seen: the flag goes once the penalty is served. */
  wasFlagged: boolean;
  tyre: string | null;
  /** Since when it is out of the world: it blinks, or the next driver gets in. */
  goneSince: number | null;
  visit: PitVisit | null;
  /** Its places on the track, each with the time since when, as far back as the way into the pits. */
  places?: (PitFrom & { at: number })[];
  /** Laps completed when it was on pit road last in the race. Absent in older files. */
  lapsInLane?: number;
  /** The same when it came onto pit road for that visit. */
  lapsAtEntry?: number;
  stopCount: number;
  /** Laps completed before anybody counted its stops. Absent in older files. */
  unseenLaps?: number;
  lastLap: number | null;
  lastLaneSec: number | null;
  lastBoxSec: number | null;
  /** Of the last visit, if it had no stop. */
  throughSec?: number;
  roadDelta: number | null;
  cycleDelta: number | null;
  /** Absent outside races, and in older files. */
  inClass?: PitDeltas;
  /** What the cycle is measured from, while it is followed. */
  cycleFrom: PitFrom | null;
}

/** No pit lane is as long, as a part of the lap. */
const LONGEST_LANE = 0.5;

export type PitCar = Pick<RawCar, 'loc' | 'onPitRoad' | 'flag' | 'tyre'>;
export type PitCarMemory = { who: { carIdx: number } } & Pick<
  CarMemory,
  'pits' | 'speedKph' | 'pct' | 'laps' | 'position' | 'classPosition'
>;
export type PitTick = Pick<CarTick, 'time' | 'sessionKind' | 'trackLengthM' | 'mayPit'>;

export function newPitMemory(): PitMemory {
  return {
    seenAt: null,
    pct: 0,
    wasOnTrack: false,
    wasFlagged: false,
    tyre: null,
    goneSince: null,
    visit: null,
    stopCount: 0,
    lastLap: null,
    lastLaneSec: null,
    lastBoxSec: null,
    roadDelta: null,
    cycleDelta: null,
    cycleFrom: null,
  };
}

/** Changes the memory in place; true in the tick in which a stop is over and counted. */
export function stepPits(car: PitCar, memory: PitCarMemory, tick: PitTick): boolean {
  const { pits, speedKph, pct } = memory;
  const { seenAt } = pits;
  const { time } = tick;
  const before =
    seenAt !== null && time - seenAt > UNSEEN_SEC ? { at: seenAt, driven: drivenSince(pits, memory) } : null;
  const wasAway = before !== null;
  // A new race may begin with the laps of the session before.
  pits.unseenLaps = Math.min(memory.laps, pits.unseenLaps ?? (seenAt === null ? memory.laps : 0));
  pits.seenAt = time;
  pits.pct = pct;
  pits.laps = memory.laps;
  if (car.loc === 'not-in-world') {
    pits.goneSince ??= time;
    if (time - pits.goneSince > LEFT_TRACK_SEC) pits.wasOnTrack = false;
    return false;
  }
  pits.goneSince = null;
  if (car.onPitRoad && tick.sessionKind === 'race' && tick.mayPit(memory.who.carIdx)) {
    if (pits.wasOnTrack) pits.lapsAtEntry = memory.laps;
    pits.lapsInLane = memory.laps;
  }
  const place = tick.sessionKind === 'race' ? memory.position : null;
  // That of before an absence says nothing of the stop.
  const placeAtExit = wasAway ? null : place;
  let stopped = false;
  if (pits.visit && before && car.onPitRoad && before.driven > LONGEST_LANE) {
    // It has been on the track, and come in again.
    const left = { ...car, loc: 'on-track', onPitRoad: false } as const;
    if (!pits.visit.isPenalty) noteHiddenStop(pits.visit);
    stopped = followVisit(pits.visit, left, memory, time, placeAtExit, wasAway);
    pits.wasOnTrack = true;
    pits.wasFlagged = false;
  }
  const { visit } = pits;
  // Whoever was seen on pit road and then on the track has stopped in between. On the track before and after, a car that
  // lost time can as well have spun: that is no stop, unless it has other tyres.
  const hasOtherTyres = wasAway && pits.tyre !== null && car.tyre !== null && car.tyre !== pits.tyre;
  const hasLeft = !car.onPitRoad && !visit?.isPenalty;
  if (visit && before && (hasLeft || hasOtherTyres || hasLostTime(before, tick, visit.topKph)))
    noteHiddenStop(visit);
  if (place === null || wasAway) pits.places = [];
  if (place !== null && !visit) notePlaces(pits, memory, time);
  if (visit) stopped = followVisit(visit, car, memory, time, placeAtExit, wasAway);
  const hasComeIn = pits.wasOnTrack && (car.onPitRoad || (!visit && hasOtherTyres));
  if (!pits.visit && hasComeIn && tick.mayPit(memory.who.carIdx)) {
    pits.visit = {
      enteredAt: time,
      lap: memory.laps + 1,
      from: placesBefore(pits),
      boxSince: null,
      boxSec: 0,
      hasStood: false,
      isPenalty: car.flag === 'black' || pits.wasFlagged,
      topKph: speedKph ?? 0,
      leftAt: null,
      ...(wasAway && { isLaneUnseen: true, isBoxUnseen: car.loc === 'in-pit-stall' }),
    };
    if (hasOtherTyres || (before && hasLostTime(before, tick, pits.visit.topKph))) noteHiddenStop(pits.visit);
    if (!car.onPitRoad) stopped = followVisit(pits.visit, car, memory, time, placeAtExit, wasAway);
  }
  pits.wasOnTrack = !car.onPitRoad;
  pits.wasFlagged = car.flag === 'black';
  pits.tyre = car.tyre;

  if (memory.laps + 1 - (pits.lastLap ?? 0) >= PIT_CYCLE_LAPS) pits.cycleFrom = null;
  return stopped;
}

/** Whether a part of this lap was driven on pit road. Where that begins just behind the line, the lap before has its time later. */
export function wasInLane({ lapsInLane = -1, lapsAtEntry = 0 }: PitMemory, lap: number): boolean {
  return lapsInLane >= lap - 1 && lapsAtEntry < lap;
}

/** Once the places of this tick are known: what the last stop has cost until now. Changes car and memory. */
export function countPlacesLost(car: SimCar, pits: PitMemory): void {
  if (!pits.cycleFrom || !isPlaced(car.position)) return;
  pits.cycleDelta = pits.cycleFrom.position - car.position;
  car.pitCycleDelta = pits.cycleDelta;
  // Nobody saw it leave the pits: the first place that is known since counts.
  pits.roadDelta ??= pits.cycleDelta;
  car.pitRoadDelta = pits.roadDelta;
  if (!isPlaced(car.classPosition)) return;
  const cycle = pits.cycleFrom.classPosition - car.classPosition;
  pits.inClass ??= { road: cycle, cycle };
  if (cycle !== pits.inClass.cycle) pits.inClass = { ...pits.inClass, cycle };
  car.pitDeltasInClass = pits.inClass;
}

export function writePitStops(car: SimCar, pits: PitMemory, time: number): void {
  const visit = pits.goneSince === null ? pits.visit : null;
  car.pitStopCount = pits.stopCount;
  if (pits.unseenLaps) car.pitStopsMissed = true;
  if (visit?.lap !== undefined) car.pitEntryLap = visit.lap;
  car.pitTimeSec = visit && !visit.isLaneUnseen ? time - visit.enteredAt : null;
  car.pitBoxTimeSec = visit && !visit.isBoxUnseen ? boxTime(visit, time) : null;
  if (!pits.visit && pits.throughSec !== undefined) car.droveThroughSec = pits.throughSec;
  car.lastPitLap = pits.lastLap;
  car.lastPitLaneSec = pits.lastLaneSec;
  car.lastPitBoxSec = pits.lastBoxSec;
  const from = (pits.visit ?? { from: pits.cycleFrom }).from;
  if (from) car.pitFrom = from;
  car.pitRoadDelta = pits.roadDelta;
  car.pitCycleDelta = pits.cycleDelta;
  if (pits.inClass) car.pitDeltasInClass = pits.inClass;
}

function notePlaces(pits: PitMemory, { position, classPosition }: PitCarMemory, at: number): void {
  if (!isPlaced(position)) return;
  pits.places ??= [];
  const { places } = pits;
  const last = places.at(-1);
  if (last?.position !== position || last.classPosition !== classPosition)
    places.push({ at, position, classPosition });
  while (places[1] && places[1].at <= at - PIT_APPROACH_SEC) places.shift();
}

function placesBefore({ places }: PitMemory): PitFrom | null {
  const first = places?.[0];
  return first ? { position: first.position, classPosition: first.classPosition } : null;
}

/** In laps, since the car was last seen. Close to the line the lap count may lag. */
function drivenSince(from: PitMemory, { pct, laps }: PitCarMemory): number {
  const part = (pct - from.pct + 1) % 1;
  const whole = Math.round(laps + pct - (from.laps ?? laps) - from.pct - part);
  if (whole >= 0) return whole + part;
  // A car that stands can seem to be a little further back.
  return part > 0.5 ? 0 : part;
}

/** It took longer from there to here than it would have at the limit of pit road. */
function hasLostTime(
  from: { at: number; driven: number },
  { time, trackLengthM }: PitTick,
  limitKph: number,
): boolean {
  if (trackLengthM === null || limitKph < STANDING_KPH) return false;
  return time - from.at - (from.driven * trackLengthM) / (limitKph / 3.6) > SHORTEST_STOP_SEC;
}

function noteHiddenStop(visit: PitVisit): void {
  if (visit.hasStood) return;
  visit.hasStood = true;
  visit.isBoxUnseen = true;
}

function followVisit(
  visit: PitVisit,
  { loc, onPitRoad }: PitCar,
  { pits, speedKph, laps, classPosition }: PitCarMemory,
  time: number,
  place: number | null,
  wasAway: boolean,
): boolean {
  const isBraking = time - visit.enteredAt < PIT_BRAKING_SEC;
  if (onPitRoad) visit.topKph = Math.max(isBraking ? 0 : visit.topKph, speedKph ?? 0);
  if (wasAway && (loc === 'in-pit-stall') !== (visit.boxSince !== null)) visit.isBoxUnseen = true;
  if (loc === 'in-pit-stall') {
    visit.boxSince ??= time;
    visit.hasStood ||= (speedKph ?? 0) < STANDING_KPH;
  } else if (visit.boxSince !== null) {
    visit.boxSec += time - visit.boxSince;
    visit.boxSince = null;
  }
  if (onPitRoad || loc === 'in-pit-stall') {
    visit.leftAt = null;
    return false;
  }
  visit.leftAt ??= time;
  if (loc === 'off-track' && time - visit.leftAt < PIT_GRACE_SEC) return false;

  pits.visit = null;
  // Whoever came in unseen and only drives out has stopped before.
  if (visit.isLaneUnseen && !visit.isPenalty) noteHiddenStop(visit);
  const isSeen = !wasAway && !visit.isLaneUnseen;
  pits.throughSec = isSeen && !visit.hasStood ? time - visit.enteredAt : undefined;
  if (!visit.hasStood) return false;
  pits.stopCount += 1;
  pits.lastLap = visit.lap ?? laps + 1;
  pits.lastLaneSec = isSeen ? time - visit.enteredAt : null;
  pits.lastBoxSec = visit.isBoxUnseen ? null : visit.boxSec;
  pits.cycleFrom = visit.from;
  pits.roadDelta = visit.from && place !== null ? visit.from.position - place : null;
  pits.cycleDelta = pits.roadDelta;
  const from = place === null ? undefined : visit.from?.classPosition;
  const inClass = isPlaced(from) && isPlaced(classPosition) ? from - classPosition : null;
  pits.inClass = inClass === null ? undefined : { road: inClass, cycle: inClass };
  return true;
}

function boxTime({ hasStood, boxSec, boxSince }: PitVisit, time: number): number | null {
  return hasStood ? boxSec + (boxSince === null ? 0 : time - boxSince) : null;
}
