// What the simulated race lets be read of it, in the words of a simulator.
import type { SimState } from '#common/domain/live/simState.ts';
import type { RawCar } from '../types.ts';
import type { MockEvent, MockSession } from './events.ts';
import { isApproaching } from './pitLane.ts';
import type { Racer } from './racer.ts';
import type { SessionStatus } from './session.ts';
import type { Timekeeping } from './timekeeping.ts';
import { sliceAt, speedAt } from './track.ts';

/** The simulator's id of the made-up league that the weekends belong to. */
export const MOCK_LEAGUE_ID = 10001;

const SURFACE = { asphalt: 1, grass: 12, wall: 24 } as const;
/** The speed at which each gear begins, in m/s. */
const GEARS = [0, 14, 24, 35, 48, 62] as const;
/** Turn of the wheel, in radians, for a curvature of one per metre. */
const STEERING = 34;

/** What stays the same through the event. */
export function venueFields(event: MockEvent): Partial<SimState> {
  // The sector starts are copied, so that a change to the state's list can't reach the event.
  return {
    ...event.weather,
    trackName: event.trackName,
    trackId: event.trackId,
    trackType: event.trackType,
    trackCategory: event.trackCategory,
    trackCity: event.trackCity,
    trackCountry: event.trackCountry,
    trackLengthM: event.circuit.lengthM,
    trackNumTurns: event.turns.length,
    sectorStartPct: [...event.sectorStarts],
    seriesId: event.seriesId,
    weekendLeagueId: MOCK_LEAGUE_ID,
    raceAdmin: 'yes',
    teamRacing: event.teamRacing,
    maxDriversPerCar: event.teamRacing ? 2 : 1,
    standingStart: event.standingStart,
  };
}

/** The venue's fields with those of this moment. */
export function stateFields(
  venue: Partial<SimState>,
  { weather }: MockEvent,
  session: MockSession,
  status: SessionStatus,
): Partial<SimState> {
  const isWet = status.wetness > 0;
  // The venue comes first because it holds the event's weather too: the temperature and skies
  // below must win over it. At a wetness of 0.5 the track is 2 degrees cooler and trackWetness is
  // 3.
  return {
    ...venue,
    sessionKind: session.kind,
    racePhase: status.racePhase,
    flag: status.flag,
    startLight: status.startLight,
    paceMode: status.paceMode,
    oneToGreen: status.oneToGreen,
    radioTransmitCarIdx: status.radioCarIdx,
    isTimedSession: session.laps === null,
    countdownBinding: session.laps === null ? 'time' : 'laps',
    sessionLapsTotal: session.laps,
    sessionLapsRemaining: status.lapsRemaining,
    sessionTimeRemainingSec: status.secRemaining,
    trackTempC: weather.trackTempC - 4 * status.wetness,
    trackWetness: 1 + Math.round(4 * status.wetness),
    skies: isWet ? 3 : weather.skies,
    precipitation: isWet ? 0.4 : 0,
    fogLevel: 0,
    weatherDeclaredWet: isWet,
  };
}

/**
 * Position comes from `dist`, time into the lap from `phase`, since equal parts of the lap don't
 * take equal time: a phase of 3.25 on an 80 second lap is 20 seconds in, wherever the car is. A
 * car that is gone has neither this time nor a speed, and pace flags of 0 are told as null.
 */
export function rawCar(racer: Racer, event: MockEvent, timing: Timekeeping): RawCar {
  const times = timing.of(racer);
  const isGone = racer.where === 'gone';
  const gear = gearOf(racer);
  return {
    who: racer.who,
    pct: racer.dist - Math.floor(racer.dist),
    laps: timing.laps(racer),
    loc: locationOf(racer, event),
    onPitRoad: racer.where === 'pitRoad' || racer.where === 'stall',
    place: times.place,
    classPlace: times.classPlace,
    gapSec: timing.gapSec(racer),
    intoLapSec: isGone ? null : (racer.phase - Math.floor(racer.phase)) * racer.lapSec,
    lastSec: times.lastSec,
    ...(times.isLastDeleted && { isLastDeleted: true }),
    bestSec: times.bestSec,
    bestLapNum: times.bestLap,
    speedKph: isGone ? null : racer.speedMps * 3.6,
    flag: racer.flag,
    paceFlags: racer.paceFlags || null,
    paceLine: racer.paceSlot?.line ?? null,
    paceRow: racer.paceSlot?.row ?? null,
    surface: SURFACE[racer.ground],
    steerRad: -STEERING * (event.circuit.curvature[sliceAt(racer.dist)] ?? 0),
    gear,
    rpm: rpmIn(gear, racer.speedMps),
    // A simulator names the tyres only where there is a choice.
    tyre: event.teamRacing ? racer.tyre : null,
    qualTyre: event.teamRacing ? 'M' : null,
    fastRepairs: racer.fastRepairs,
  };
}

/** How far the driver is on the pedals there. */
export function pedalsOf(racer: Racer, event: MockEvent): { throttle: number; brake: number } {
  const ahead = 0.005;
  // Both are racing speeds of the circuit at those places, not the car's own speed.
  const here = speedAt(event.circuit, racer.dist, racer.lapSec);
  const soon = speedAt(event.circuit, racer.dist + ahead, racer.lapSec);
  // Acceleration in m/s² from two speeds and the way between them. On a 5000 m circuit the way is
  // 25 m, so going from 60 to 57 m/s gives about -7, which is a brake of 0.39.
  const gain = (soon ** 2 - here ** 2) / (2 * ahead * event.circuit.lengthM);
  if (gain < -1) return { throttle: 0, brake: Math.min(1, -gain / 18) };
  // Steady speed needs 0.75 of the throttle; a gain of 1.5 or more takes all of it.
  return { throttle: Math.min(1, Math.max(0.3, 0.75 + gain / 6)), brake: 0 };
}

/**
 * The order decides where several hold: a car on the grass is off the track even while it
 * approaches the pits. Pit road itself is told as approaching, and `onPitRoad` in rawCar makes the
 * difference.
 */
function locationOf(racer: Racer, event: MockEvent): RawCar['loc'] {
  if (racer.where === 'gone') return 'not-in-world';
  if (racer.where === 'stall') return 'in-pit-stall';
  if (racer.ground === 'grass') return 'off-track';
  return racer.where === 'pitRoad' || isApproaching(racer, event) ? 'approaching-pits' : 'on-track';
}

/** 0 while it stands. */
function gearOf({ speedMps, where }: Racer): number {
  if (where === 'stall' || where === 'halted' || where === 'gone') return 0;
  let gear = 1;
  // At 30 m/s the speeds 14 and 24 are passed but not 35, so it is third gear. Past the end of the
  // list Infinity stops the count at sixth.
  while (speedMps >= (GEARS[gear] ?? Infinity)) gear += 1;
  return gear;
}

function rpmIn(gear: number, speedMps: number): number {
  if (gear === 0) return 1000;
  // Revs climb from 4600 to 8000 across each gear: 30 m/s in third, which spans 24 to 35, gives
  // 6455. Sixth has no next gear, so it is reckoned up to 90 m/s and goes beyond 8000 above that.
  const from = GEARS[gear - 1] ?? 0;
  const to = GEARS[gear] ?? 90;
  return Math.round(4600 + (3400 * (speedMps - from)) / (to - from));
}
