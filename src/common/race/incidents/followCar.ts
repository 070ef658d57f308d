// Brings the detector's memory of one car up to date.
import type { TrackLoc } from '../../domain/enums.ts';
import type { StandingsCar } from '../../domain/live/payloads.ts';
import type { CarTrack, HeldState, IncidentState, Sighting } from './incidentState.ts';
import { type IncidentTuning, surfaceKind } from './incidentTuning.ts';

/** A loss of speed within this time is one moment, ms. */
export const MOMENT_MS = 1500;
/** So far back two cars are compared, ms: a car is known to spin only some time after it was touched. */
const RECENT_MS = 3500;
/** No car drives more of a lap in a second. */
const FASTEST_LAPS_PER_SEC = 0.12;
/** Below this share of the usual speed a car creeps; in a hairpin everybody does. */
const CREEPING_PACE = 0.5;

/** As if it had never been seen elsewhere, nor with another flag or fewer points. */
export function placeWhereItIs(track: CarTrack, car: StandingsCar): void {
  const { trackLoc: loc, carFlag: flag, incidentCount: points } = car;
  const hasDriven = loc !== 'in-pit-stall' && loc !== 'not-in-world';
  Object.assign(track, { loc, nextLoc: loc, nextLocTicks: 0, leftAt: null, hasDriven, flag, points });
}

export function trackOf(state: IncidentState, car: StandingsCar): CarTrack {
  const known = state.perCar.get(car.carIdx);
  if (known) return known;
  const track: CarTrack = {
    seen: 0,
    maxRecentKph: 0,
    pairCoolWall: Number.NEGATIVE_INFINITY,
    recent: [],
    loc: car.trackLoc,
    nextLoc: car.trackLoc,
    nextLocTicks: 0,
    leftAt: null,
    hasDriven: false,
    since: new Map(),
    reported: new Set(),
    hitAt: null,
    wallAt: null,
    flag: car.carFlag,
    points: car.incidentCount,
    last: null,
  };
  state.perCar.set(car.carIdx, track);
  return track;
}

/** `pace`: its speed as a share of what is usual there; 1 where nobody knows. */
export function followCar(
  track: CarTrack,
  car: StandingsCar,
  at: number,
  pace: number,
  tuning: IncidentTuning,
): void {
  const { speedKph: kph, lapDistPct: pct } = car;
  const before = track.recent.at(-1);
  const isRunning = kph !== null && isOnTrack(car.trackLoc) && !car.onPitRoad;
  if (!isRunning || (before && hasJumped(before, pct, at))) {
    track.recent = [];
    track.seen = 0;
    track.hitAt = null;
  }
  track.seen += 1;
  settleLoc(track, car.trackLoc, at, tuning.flapGuardTicks);
  if (isRunning) {
    track.recent.push({ at, kph, pct, pace });
    while ((track.recent[0]?.at ?? at) < at - RECENT_MS) track.recent.shift();
  }
  track.maxRecentKph = Math.max(0, ...lastMoment(track, at).map((sighting) => sighting.kph));
  if (surfaceKind(car.trackSurfaceMaterial) === 'wall') track.wallAt = at;

  hold(track, 'off', at, isRunning && car.trackLoc === 'off-track');
  const isOnRoad = isRunning && !car.pitsUntold;
  hold(track, 'stopped', at, isOnRoad && kph < tuning.stopKph && pace < CREEPING_PACE);
  hold(track, 'mech', at, isOnRoad && kph < tuning.mechMaxKph && pace < CREEPING_PACE);
  hold(track, 'slow', at, isOnRoad && pace < 1 / tuning.slowLapFactor);
}

/** The sightings within which a loss of speed counts as sudden. */
export function lastMoment({ recent }: CarTrack, at: number): Sighting[] {
  return recent.filter((sighting) => sighting.at >= at - MOMENT_MS);
}

export function isOnTrack(loc: TrackLoc): boolean {
  return loc === 'on-track' || loc === 'off-track';
}

function hold(track: CarTrack, state: HeldState, at: number, isSo: boolean): void {
  if (isSo) {
    if (!track.since.has(state)) track.since.set(state, at);
    return;
  }
  track.since.delete(state);
  track.reported.delete(state);
}

function settleLoc(track: CarTrack, loc: TrackLoc, at: number, guardTicks: number): void {
  track.nextLocTicks = loc === track.nextLoc ? track.nextLocTicks + 1 : 1;
  track.nextLoc = loc;
  if (loc === track.loc || track.nextLocTicks < guardTicks) return;
  if (isOnTrack(track.loc)) track.leftAt = loc === 'not-in-world' || loc === 'in-pit-stall' ? at : null;
  else if (loc !== 'in-pit-stall') track.leftAt = null;
  track.hasDriven ||= isOnTrack(loc) || isOnTrack(track.loc);
  track.loc = loc;
}

function hasJumped(before: Sighting, pct: number, at: number): boolean {
  const way = Math.abs(pct - before.pct);
  return Math.min(way, 1 - way) > (FASTEST_LAPS_PER_SEC * (at - before.at)) / 1000 + 0.01;
}
