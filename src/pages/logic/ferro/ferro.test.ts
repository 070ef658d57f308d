import { expect, test } from 'vitest';
import type { PenaltyType } from '#common/domain/enums.ts';
import type { LocalYellow, RaceTime } from '#common/domain/live/raceRecords.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { LapCounts } from '../race/lapDisplay.ts';
import { ferroLapOf } from './ferroLapOf.ts';
import { localYellowAt, localYellowCars, localYellowSectors } from './localYellows.ts';
import { ferroLocationLabel, ferroPenaltyLabel, ferroReasonLabel } from './penaltyLabels.ts';
import { raceTimeText, winnerRaceTimeText } from './raceTimeText.ts';
import { splitFerroName } from './splitFerroName.ts';

/** "type.stopGoSec 10" */
const t = (key: string, vars: object = {}) =>
  [key.replace(/^overlay\.penalty\.(ferro\.)?/, ''), ...Object.values(vars)].join(' ');

// Each type reads only its own number: a time penalty ignores laps, a lap penalty ignores seconds.
// 9.6 s are rounded to 10, and 0, null or NaN give the label without a number.
test.each<[PenaltyType, number | null, number | null, string]>([
  ['stopGo', 9.6, null, 'type.stopGoSec 10'],
  ['stopGo', 0, null, 'type.stopGo'],
  ['timePenalty', 5, null, 'type.timeSec 5'],
  ['timePenalty', null, 3, 'type.time'],
  ['lapPenalty', 30, 2, 'type.lapsN 2'],
  ['lapPenalty', null, Number.NaN, 'type.laps'],
  ['warning', null, null, 'warning'],
  ['other', 5, 1, 'type.other'],
])('a %s of %s s or %s laps reads %s', (type, seconds, laps, label) => {
  expect(ferroPenaltyLabel({ type, seconds, laps }, t)).toBe(label);
});

test('known reasons and turns are translated, others stand in capitals', () => {
  // Extra blanks and letter case do not matter for a known reason, and its translation is put in
  // capitals too. A blank or missing reason gives an empty text.
  const reasons = [' Jump  START ', 'Cutting turn 3', ' ', null].map((reason) => ferroReasonLabel(reason, t));
  expect(reasons).toEqual(['REASON.JUMPSTART', 'CUTTING TURN 3', '', '']);
  // A number alone or after T or turn is a turn; 'T4a' has a letter too many and stays a name.
  const places = ['T 4', 'turn4', '4', 'Copse', 'T4a', ''].map((place) => ferroLocationLabel(place, t));
  expect(places).toEqual(['turn 4', 'turn 4', 'turn 4', 'COPSE', 'T4A', '']);
});

test('local yellows tell their sectors and cars', () => {
  const yellow = (sector: number, ...cars: number[]) =>
    ({ sector, cars: cars.map((carIdx) => ({ carIdx })) }) as LocalYellow;
  const feed = { localYellows: [yellow(3, 7), yellow(1, 8, 9), yellow(3, 7), yellow(0)] };
  // Sector 3 comes twice but is listed once, in rising order; the entry for sector 0 has no cars
  // and is left out.
  expect(localYellowSectors(feed)).toEqual([1, 3]);
  expect([...localYellowCars(feed)]).toEqual([7, 8, 9]);
  expect(localYellowAt(feed, 1)).toBe(feed.localYellows[1]);
  expect([localYellowAt(feed, null), localYellowSectors(null), localYellowCars(null).size]).toEqual([
    null,
    [],
    0,
  ]);
});

// Rounding has to come before the split into hours and minutes: 3599.96 with one decimal is
// 3600.0, and split first it would read 59:60.0. A time of 0 gives no text.
test.each([
  [3725.5, 1, '1:02:05.5'],
  [3605.5, 1, '1:00:05.5'],
  [3599.96, 1, '1:00:00.0'],
  [3599.9996, 3, '1:00:00.000'],
  [1925.25, 3, '32:05.250'],
  [125.25, 2, '2:05.25'],
  [45.3, 3, '45.300'],
  [0, 3, ''],
])('a race of %s s reads "%s"', (seconds, decimals, text) =>
  expect(raceTimeText(seconds, decimals)).toBe(text),
);

test('the time of the race belongs to its winner, once he is home', () => {
  const raceTime: RaceTime = {
    greenSessionTime: 0,
    elapsedSec: 0,
    finished: true,
    winnerCarIdx: 4,
    winnerTimeSec: 125,
  };
  expect(winnerRaceTimeText({ raceTime }, 4, 0)).toBe('2:05');
  // Without a car to compare, the winner's time is still given; another car gets null.
  expect(winnerRaceTimeText({ raceTime }, null, 0)).toBe('2:05');
  expect(winnerRaceTimeText({ raceTime }, 5)).toBeNull();
  expect(winnerRaceTimeText({ raceTime: { ...raceTime, finished: false } }, 4)).toBeNull();
  expect(winnerRaceTimeText(null)).toBeNull();
});

// A name that is the team's stays whole, blanks around it aside. In the last row the team bears
// the driver's own name, and that is still split.
test.each([
  [' Apex Racing ', 'Apex Racing', ['', 'Apex Racing']],
  ['Kim Molen', 'Apex Racing', ['Kim', 'Molen']],
  ['Kim Molen', 'Kim Molen', ['Kim', 'Molen']],
])('"%s" of the team "%s" is split unless it is the team', (name, team, [lead, surname]) => {
  expect(splitFerroName(name, simCar(0, { driverName: 'Kim Molen', team }))).toEqual({ lead, surname });
});

const counts = {
  racePhase: 'racing',
  sessionLapsTotal: null,
  sessionLapsRemaining: null,
  sessionLapsScheduled: null,
  raceDistanceCompleted: null,
} as const;
const overtime = { sessionLapsTotal: 42, sessionLapsScheduled: 40 };
const over = { racePhase: 'cooldown', sessionLapsRemaining: 0 } as const;

// With 29 of 40 laps remaining the race is on lap 40 - 29 + 1 = 12. In overtime the same sum gives
// 42 - 1 + 1 = 42, but the display stops at the scheduled 40 until the race is over. Without laps
// remaining the leader's lap 7 counts, held to 5 where only 5 are scheduled.
test.each<[string, Partial<LapCounts>, lap: number, of: number | null]>([
  ['under way', { sessionLapsTotal: 40, sessionLapsRemaining: 29, sessionLapsScheduled: 40 }, 12, 40],
  ['whose laps nobody counts down', { sessionLapsScheduled: 5 }, 5, 5],
  ['against the clock', {}, 7, null],
  ['against the clock that is over', { ...over, raceDistanceCompleted: 6 }, 6, null],
  [
    'of an hour, but at most 40 laps,',
    { sessionLapsTotal: 40, sessionLapsRemaining: 29, countdownBinding: 'time' },
    12,
    null,
  ],
  ['in overtime', { ...overtime, sessionLapsRemaining: 1 }, 40, 40],
  ['that ended in overtime', { ...overtime, ...over, raceDistanceCompleted: 42 }, 42, 42],
])('a race %s tells its lap', (_, session, lap, of) => {
  // The leader stands last in the list and a car without a real place has the highest lap, so
  // neither the first car nor the highest lap gives the right 7.
  const cars = [
    simCar(0, { position: 999, lap: 9 }),
    simCar(1, { position: 2, lap: 6 }),
    simCar(2, { position: 1, lap: 7 }),
  ];
  expect(ferroLapOf({ ...counts, ...session }, cars)).toEqual({ lap, of });
});
