// The simulated race weekends: where, with whom, how far, and how close the racing is.
import type { SessionKind } from '#common/domain/enums.ts';
import { type Circuit, createCircuit, type Point } from './track.ts';

export interface MockClass {
  id: number;
  name: string;
  /** Six hex digits. */
  color: string;
  lapSec: number;
  carId: number;
  carPath: string;
}

export interface MockSession {
  name: string;
  kind: SessionKind;
  /** One of them ends the session. */
  sec: number | null;
  laps: number | null;
  /** First places that start in reverse order of the race before. */
  inverted?: number;
  /** Completed laps of the leader, or seconds since the green, at which things happen. */
  script?: Partial<Record<ScriptEvent, number>>;
}

export type ScriptEvent =
  | 'jumpStart'
  | 'fastestLap'
  | 'pitStops'
  | 'contact'
  | 'ignoredFlag'
  | 'engine'
  | 'repair'
  | 'disqualified'
  | 'spin'
  | 'driverSwaps'
  | 'rain';

export interface RacingStyle {
  /** The slowest driver's loss a lap, and how much laps differ, as shares of the lap. */
  skill: number;
  form: number;
  /** Gain in the tow of the car ahead, and how near it must be. */
  tow: number;
  towSec: number;
  followingSec: number;
  /** Chance of an attack each second, between cars of the same pace. */
  attack: number;
  passing: number;
  /** A passed car waits this long before it strikes back. */
  strikeBackSec: number;
}

export interface PacingStyle {
  paceKph: number;
  /** Cars that close up, and those that have most of a lap to go. */
  catchUpKph: number;
  farBackKph: number;
  doubleFile: boolean;
  /** Laps behind the pace car from the opening of the pits on. */
  laps: number;
}

export interface MockEvent {
  id: 'oval' | 'road';
  trackId: number;
  trackName: string;
  trackType: string;
  trackCategory: string;
  trackCity: string;
  trackCountry: string;
  seriesId: number;
  turns: readonly { name: string; lapPct: number }[];
  sectorStarts: readonly number[];
  circuit: Circuit;
  /** Pit road, in metres from the start line. */
  pits: { entryM: number; lengthM: number; kph: number };
  classes: readonly MockClass[];
  classOf(carIdx: number): number;
  sessions: readonly MockSession[];
  hotLaps: readonly [fewest: number, most: number];
  racing: RacingStyle;
  pacing: PacingStyle;
  standingStart: boolean;
  teamRacing: boolean;
  longNames?: boolean;
  deletesLap?: typeof watchTrackLimits;
  weather: {
    trackTempC: number;
    airTempC: number;
    windSpeedKph: number;
    windDirDeg: number;
    skies: number;
    relativeHumidity: number;
    solarAltitudeRad: number;
  };
}

const practice: MockSession = { name: 'PRACTICE', kind: 'practice', sec: 120, laps: null };
const qualifying: MockSession = { name: 'QUALIFY', kind: 'qualifying', sec: 180, laps: null };

export const oval: MockEvent = {
  id: 'oval',
  trackId: 990001,
  trackName: 'Tarrowdale Speedway',
  trackType: 'super speedway',
  trackCategory: 'Oval',
  trackCity: 'Tarrowdale',
  trackCountry: 'New Zealand',
  seriesId: 990001,
  turns: [
    { name: 'Turn 1', lapPct: 0.17 },
    { name: 'Turn 2', lapPct: 0.33 },
    { name: 'Turn 3', lapPct: 0.67 },
    { name: 'Turn 4', lapPct: 0.83 },
  ],
  sectorStarts: [0, 0.34, 0.67],
  circuit: createCircuit(2400, ovalPoints(560, 640), {
    topMps: 88,
    cornering: 34,
    acceleration: 6,
    braking: 8,
  }),
  pits: { entryM: -200, lengthM: 390, kph: 70 },
  classes: [
    { id: 101, name: 'PRO', color: '#ff5a36', lapSec: 30, carId: 901, carPath: 'tarrow pro' },
    { id: 102, name: 'AM', color: '#33ccff', lapSec: 30.15, carId: 902, carPath: 'tarrow am' },
  ],
  classOf: (carIdx) => (carIdx % 3 === 0 ? 0 : 1),
  sessions: [
    practice,
    qualifying,
    {
      name: 'RACE',
      kind: 'race',
      sec: null,
      laps: 16,
      script: {
        jumpStart: 2,
        fastestLap: 3,
        pitStops: 4,
        contact: 8,
        ignoredFlag: 12,
        engine: 12,
        repair: 13,
        disqualified: 14,
      },
    },
  ],
  hotLaps: [3, 3],
  racing: {
    skill: 0.014,
    form: 0.0015,
    tow: 0.006,
    towSec: 1,
    followingSec: 0.12,
    attack: 0.03,
    passing: 0.012,
    strikeBackSec: 6,
  },
  pacing: { paceKph: 160, catchUpKph: 240, farBackKph: 285, doubleFile: true, laps: 2 },
  standingStart: false,
  teamRacing: false,
  weather: {
    trackTempC: 28,
    airTempC: 21,
    windSpeedKph: 14,
    windDirDeg: 225,
    skies: 1,
    relativeHumidity: 0.55,
    solarAltitudeRad: 0.8,
  },
};

/** The same track with two short races, the first places of the first turned round for the second. */
export const ovalHeats: MockEvent = {
  ...oval,
  sessions: [
    practice,
    qualifying,
    { name: 'HEAT 1', kind: 'race', sec: null, laps: 8, script: { fastestLap: 3 } },
    {
      name: 'FEATURE',
      kind: 'race',
      sec: null,
      laps: 12,
      inverted: 8,
      script: { jumpStart: 2, fastestLap: 2, contact: 4, repair: 8, engine: 9 },
    },
  ],
};

/** Whether marshals delete it; `lap`: counted from 1. */
export function watchTrackLimits(carIdx: number, lap: number): boolean {
  return (3 * carIdx + lap) % 5 === 0;
}

/** A field without classes, with names of every length, and with drivers who leave the track. */
export const club: MockEvent = {
  ...oval,
  classes: [{ id: 0, name: '', color: '#ffffff', lapSec: 30, carId: 901, carPath: 'tarrow pro' }],
  classOf: () => 0,
  longNames: true,
  deletesLap: watchTrackLimits,
};

// biome-ignore format: one curve, from the start line on
const roadPoints: readonly Point[] = [[0, 0], [260, -10], [520, 0], [700, 60], [690, 190], [560, 230], [470, 330], [560, 430], [760, 440], [800, 560], [640, 640], [420, 600], [330, 470], [210, 420], [110, 500], [-60, 470], [-120, 330], [-60, 210], [-130, 90]];

export const road: MockEvent = {
  id: 'road',
  trackId: 990002,
  trackName: 'Veldmoor Circuit',
  trackType: 'road course',
  trackCategory: 'Sports Car',
  trackCity: 'Veldmoor',
  trackCountry: 'Belgium',
  seriesId: 990002,
  turns: [
    { name: 'Sluice', lapPct: 0.22 },
    { name: 'Heron', lapPct: 0.26 },
    { name: 'Miller', lapPct: 0.35 },
    { name: 'Saddle', lapPct: 0.39 },
    { name: 'Peat', lapPct: 0.46 },
    { name: 'Causeway', lapPct: 0.49 },
    { name: 'Ferry', lapPct: 0.67 },
    { name: 'Tollgate', lapPct: 0.71 },
    { name: 'Kiln', lapPct: 0.75 },
    { name: 'Long Reed', lapPct: 0.81 },
    { name: 'Marsh', lapPct: 0.86 },
    { name: 'Lantern', lapPct: 0.9 },
    { name: 'Windmill', lapPct: 0.95 },
  ],
  sectorStarts: [0, 0.365, 0.708],
  circuit: createCircuit(3600, roadPoints, { topMps: 75, cornering: 18.5, acceleration: 9, braking: 18 }),
  pits: { entryM: -120, lengthM: 390, kph: 70 },
  classes: [
    { id: 100, name: 'LMP2', color: '#33ccff', lapSec: 72, carId: 911, carPath: 'veldmoor lmp2' },
    { id: 200, name: 'GT3', color: '#ffcc00', lapSec: 81.6, carId: 912, carPath: 'veldmoor gt3' },
    { id: 300, name: 'GT4', color: '#ff6b6b', lapSec: 89.5, carId: 913, carPath: 'veldmoor gt4' },
  ],
  classOf: (carIdx) => carIdx % 3,
  sessions: [
    { ...practice, sec: 180 },
    { ...qualifying, sec: 300 },
    {
      name: 'RACE',
      kind: 'race',
      sec: 600,
      laps: null,
      script: { spin: 120, driverSwaps: 180, rain: 300, contact: 315 },
    },
  ],
  hotLaps: [1, 2],
  racing: {
    skill: 0.016,
    form: 0.0015,
    tow: 0.002,
    towSec: 0.6,
    followingSec: 0.25,
    attack: 0.02,
    passing: 0.01,
    strikeBackSec: 10,
  },
  pacing: { paceKph: 110, catchUpKph: 200, farBackKph: 260, doubleFile: false, laps: 1 },
  standingStart: true,
  teamRacing: true,
  weather: {
    trackTempC: 22,
    airTempC: 17,
    windSpeedKph: 19,
    windDirDeg: 290,
    skies: 2,
    relativeHumidity: 0.78,
    solarAltitudeRad: 0.06,
  },
};

/** Two short races on it, turned round like those on the oval. */
export const roadHeats: MockEvent = {
  ...road,
  sessions: [
    { ...practice, sec: 180 },
    { ...qualifying, sec: 300 },
    { name: 'HEAT 1', kind: 'race', sec: 240, laps: null, script: { spin: 90 } },
    {
      ...{ name: 'FEATURE', kind: 'race', sec: 360, laps: null, inverted: 8 },
      script: { driverSwaps: 120, contact: 200 },
    },
  ],
};

/** Of fifteen cars; the first ones have a car of each class. */
const enduranceGrid = [0, 1, 2, 3, 2, 1, 2, 3, 0, 2, 1, 3, 2, 3, 2];

/** The road race with an endurance field: four classes, of which the slower ones have more cars. */
export const endurance: MockEvent = {
  ...road,
  classes: [
    { id: 50, name: 'GTP', color: '#ffda59', lapSec: 69, carId: 914, carPath: 'veldmoor gtp' },
    { id: 100, name: 'LMP2', color: '#33ceff', lapSec: 72, carId: 911, carPath: 'veldmoor lmp2' },
    { id: 200, name: 'GT3', color: '#ff5888', lapSec: 81.6, carId: 912, carPath: 'veldmoor gt3' },
    { id: 300, name: 'GT4', color: '#53ff77', lapSec: 89.5, carId: 913, carPath: 'veldmoor gt4' },
  ],
  classOf: (carIdx) => enduranceGrid[carIdx % enduranceGrid.length] ?? 0,
};

/** Two straights and two half circles, turning left, the line in the middle of the lower straight. */
function ovalPoints(straightM: number, bendM: number): Point[] {
  const half = straightM / 2;
  const radius = bendM / Math.PI;
  const bend = (x: number, from: number): Point[] =>
    Array.from({ length: 13 }, (_, i) => {
      const angle = from - (Math.PI * i) / 12;
      return [x + radius * Math.cos(angle), -radius + radius * Math.sin(angle)];
    });
  const along = (y: number, direction: 1 | -1): Point[] =>
    [-0.5, 0, 0.5].map((part) => [part * half * direction, y]);
  const [before, line, after] = along(0, 1);
  const back = along(-2 * radius, -1);
  return [line, after, ...bend(half, Math.PI / 2), ...back, ...bend(-half, -Math.PI / 2), before].filter(
    (point) => point !== undefined,
  );
}
