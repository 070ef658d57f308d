// A car's pit stops: running times while it is on pit road, and what the last stop was and cost.
import type { TrackLoc } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import {
  LEFT_TRACK_SEC,
  PIT_CYCLE_LAPS,
  PIT_GRACE_SEC,
  SHORTEST_STOP_SEC,
  STANDING_KPH,
  UNSEEN_SEC,
} from '../constants.ts';

interface PitVisit {
  enteredAt: number;
  /** Null outside a race. */
  entryPlace: number | null;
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
  /** Where in the lap that was. */
  pct: number;
  wasOnTrack: boolean;
  /** Since when it is out of the world: it blinks, or the next driver gets in. */
  goneSince: number | null;
  visit: PitVisit | null;
  stopCount: number;
  lastLap: number | null;
  lastLaneSec: number | null;
  lastBoxSec: number | null;
  roadDelta: number | null;
  cycleDelta: number | null;
  /** The place that the cycle is measured from, while it is followed. */
  cyclePlace: number | null;
}

export interface PitInput {
  time: number;
  loc: TrackLoc;
  onPitRoad: boolean;
  speedKph: number | null;
  /** Part of the lap driven. */
  pct: number;
  trackLengthM: number | null;
  isPenalised: boolean;
  lap: number;
  /** Overall place in a race, else null. */
  place: number | null;
  /** False before the green and after the car's finish. */
  mayOpen: boolean;
}

type PitFields = Pick<
  SimCar,
  | 'pitStopCount'
  | 'pitTimeSec'
  | 'pitBoxTimeSec'
  | 'lastPitLap'
  | 'lastPitLaneSec'
  | 'lastPitBoxSec'
  | 'pitRoadDelta'
  | 'pitCycleDelta'
>;

export function newPitMemory(): PitMemory {
  return {
    seenAt: null,
    pct: 0,
    wasOnTrack: false,
    goneSince: null,
    visit: null,
    stopCount: 0,
    lastLap: null,
    lastLaneSec: null,
    lastBoxSec: null,
    roadDelta: null,
    cycleDelta: null,
    cyclePlace: null,
  };
}

/** Changes the memory in place; true in the tick in which a stop is over and counted. */
export function stepPits(pits: PitMemory, input: PitInput): boolean {
  const wasAway = pits.seenAt !== null && input.time - pits.seenAt > UNSEEN_SEC;
  const before = { at: pits.seenAt ?? input.time, pct: pits.pct };
  pits.seenAt = input.time;
  pits.pct = input.pct;
  if (input.loc === 'not-in-world') {
    pits.goneSince ??= input.time;
    if (input.time - pits.goneSince > LEFT_TRACK_SEC) pits.wasOnTrack = false;
    return false;
  }
  pits.goneSince = null;
  const { visit } = pits;
  // Whoever was seen on pit road and then on the track has stopped in between. On the track before and after, a car that
  // lost time can as well have spun: that is no stop.
  const hasLeft = !input.onPitRoad && !visit?.isPenalty;
  if (visit && wasAway && (hasLeft || hasLostTime(before, input, visit.topKph))) noteHiddenStop(visit);
  const stopped = pits.visit ? followVisit(pits, pits.visit, input, wasAway) : false;
  if (!pits.visit && input.onPitRoad && pits.wasOnTrack && input.mayOpen) {
    pits.visit = {
      enteredAt: input.time,
      entryPlace: input.place,
      boxSince: null,
      boxSec: 0,
      hasStood: false,
      isPenalty: input.isPenalised,
      topKph: input.speedKph ?? 0,
      leftAt: null,
      ...(wasAway && { isLaneUnseen: true, isBoxUnseen: input.loc === 'in-pit-stall' }),
    };
    if (wasAway && hasLostTime(before, input, pits.visit.topKph)) noteHiddenStop(pits.visit);
  }
  pits.wasOnTrack = !input.onPitRoad;

  if (pits.cyclePlace !== null && input.place !== null) {
    pits.cycleDelta = pits.cyclePlace - input.place;
    if (input.lap - (pits.lastLap ?? 0) >= PIT_CYCLE_LAPS) pits.cyclePlace = null;
  }
  return stopped;
}

export function pitFields(pits: PitMemory, time: number): PitFields {
  const visit = pits.goneSince === null ? pits.visit : null;
  return {
    pitStopCount: pits.stopCount,
    pitTimeSec: visit && time - visit.enteredAt,
    pitBoxTimeSec: visit && boxTime(visit, time),
    lastPitLap: pits.lastLap,
    lastPitLaneSec: pits.lastLaneSec,
    lastPitBoxSec: pits.lastBoxSec,
    pitRoadDelta: pits.roadDelta,
    pitCycleDelta: pits.cycleDelta,
  };
}

/** It took longer from there to here than it would have at the limit of pit road. */
function hasLostTime(from: { at: number; pct: number }, to: PitInput, limitKph: number): boolean {
  if (to.trackLengthM === null || limitKph < STANDING_KPH) return false;
  const drivenM = ((to.pct - from.pct + 1) % 1) * to.trackLengthM;
  return to.time - from.at - drivenM / (limitKph / 3.6) > SHORTEST_STOP_SEC;
}

function noteHiddenStop(visit: PitVisit): void {
  if (visit.hasStood) return;
  visit.hasStood = true;
  visit.isBoxUnseen = true;
}

function followVisit(pits: PitMemory, visit: PitVisit, input: PitInput, wasAway: boolean): boolean {
  const { time, loc, onPitRoad } = input;
  if (onPitRoad) visit.topKph = Math.max(visit.topKph, input.speedKph ?? 0);
  if (wasAway && (loc === 'in-pit-stall') !== (visit.boxSince !== null)) visit.isBoxUnseen = true;
  if (loc === 'in-pit-stall') {
    visit.boxSince ??= time;
    visit.hasStood ||= (input.speedKph ?? 0) < STANDING_KPH;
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
  if (!visit.hasStood) return false;
  pits.stopCount += 1;
  pits.lastLap = input.lap;
  pits.lastLaneSec = wasAway || visit.isLaneUnseen ? null : time - visit.enteredAt;
  pits.lastBoxSec = visit.isBoxUnseen ? null : visit.boxSec;
  pits.cyclePlace = visit.entryPlace;
  const isCompared = visit.entryPlace !== null && input.place !== null;
  pits.roadDelta = isCompared ? (visit.entryPlace ?? 0) - (input.place ?? 0) : null;
  pits.cycleDelta = pits.roadDelta;
  return true;
}

function boxTime({ hasStood, boxSec, boxSince }: PitVisit, time: number): number | null {
  return hasStood ? boxSec + (boxSince === null ? 0 : time - boxSince) : null;
}
