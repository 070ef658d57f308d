/*
 * Pins the gap texts, from plain formatting of seconds up to the choice between a gap, laps down,
 * a status word and the leader's word. The race cases compare one car with a leader on lap 9, and
 * the qualifying cases compare best laps with the pole. The translator is a stub that turns a key
 * into capitals, so the expected words are the ends of the keys.
 */
import { expect, test } from 'vitest';
import type { FinishRecord, SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { formatGap, formatInterval } from './gapText.ts';
import { type GapField, poleGapText, type StatusGapOptions, statusGapText } from './statusGapText.ts';

const word = (key: string) => key.replace('overlay.', '').toUpperCase();

function finish(patch: Partial<FinishRecord>): FinishRecord {
  return {
    status: 'finished',
    lapsDown: 0,
    gapToWinnerSec: null,
    intervalSec: null,
    classIntervalSec: null,
    source: 'provisional',
    ...patch,
  };
}

test('intervals never fall below 0, gaps have a dash and a word for the leader', () => {
  // Tenths are kept, a minute or more is written as minutes and seconds, -0.3 is raised to 0, and
  // a missing value gives an empty text.
  expect([1.23, 75.34, -0.3, null, undefined].map((sec) => formatInterval(sec, 1))).toEqual([
    '+1.2',
    '+1:15.3',
    '+0.0',
    '',
    '',
  ]);
  expect(formatGap(0, 1, 1, 'LEADER')).toBe('LEADER');
  expect(formatGap(12.34, 4, 1)).toBe('+12.3');
  expect(formatGap(null, 4, 1)).toBe('—');
});

const onLap = (lapsCompleted: number) => ({ lapsCompleted, lapDistPct: 0.5 });
/**
 * The two intervals differ on purpose: the expected +1.3 can only come from the class interval of
 * 1.26, not from 0.2.
 */
const running = { bestLapTimeSec: 90, gapToLeaderSec: 12.34, classIntervalSec: 1.26, intervalSec: 0.2 };
const race: StatusGapOptions = { isNonRace: false, decimals: 1, t: word, towToDnfSec: 300 };
const practice = { ...race, isNonRace: true };

// Each row patches the running car and gives its gap and interval. Off the track, 40 s reads TOW,
// while 300 s already reaches the limit and reads DNF. A finished car gets three decimals although
// the options ask for one, and in practice being laps behind doesn't matter.
test.each<[string, Partial<SimCar>, StatusGapOptions, string, string]>([
  ['before the start', {}, { ...race, preGreen: true }, '', ''],
  ['on the lead lap', {}, race, '+12.3', '+1.3'],
  ['two laps down', onLap(7), race, '+2L', '+2L'],
  ['without a place', { position: 999 }, race, '', ''],
  ['disqualified', { carFlag: 'dsq' }, race, '', ''],
  ['towed', { trackLoc: 'not-in-world', outOfWorldSec: 40 }, race, 'TOW', 'TOW'],
  ['out for good', { trackLoc: 'not-in-world', outOfWorldSec: 300 }, race, 'DNF', 'DNF'],
  ['home', { finish: finish({ gapToWinnerSec: 4.2 }), classIntervalSec: 0.007 }, race, '+4.200', '+0.007'],
  ['in practice', { ...onLap(2), gapToLeaderSec: 1.26 }, practice, '+1.3', '+1.3'],
  ['in practice without a time', { bestLapTimeSec: null }, practice, 'NOTIME', 'NOTIME'],
])('a car %s', (_, patch, options, gap, interval) => {
  // The leader is home only in the rows where the car itself has a finish.
  const leader = simCar(0, { ...onLap(9), finish: patch.finish && finish({}) });
  const car = simCar(1, { ...running, ...onLap(9), ...patch });
  const textOf = (field: GapField) => statusGapText(field, car, [leader, car], options);
  expect([textOf('raceGap'), textOf('raceInterval')]).toEqual([gap, interval]);
});

test("the leader is called the winner once he is home; a graphic's own words replace the usual ones", () => {
  // The one word for cars not running replaces both TOW and DNF, and {n} takes the number of laps.
  const words = { leader: 'P1', lapsDown: '{n} LAPS', notRunning: 'OUT' };
  const cars = [
    simCar(0, { ...onLap(9), finish: finish({ gapToWinnerSec: 0 }) }),
    simCar(1, onLap(7)),
    simCar(2, { finish: finish({ lapsDown: 2 }) }),
    simCar(3, { trackLoc: 'not-in-world' }),
    simCar(4, { trackLoc: 'not-in-world', finish: finish({ status: 'retired' }) }),
  ];
  const texts = (options: StatusGapOptions) =>
    cars.map((car) => statusGapText('raceGap', car, cars, options));
  // Car 1 is two laps down by its lap count, 9 against 7, and car 2 by its finish record.
  expect(texts(race)).toEqual(['WINNER', '+2L', '+2L', 'TOW', 'DNF']);
  expect(texts({ ...race, words })).toEqual(['P1', '2 LAPS', '2 LAPS', 'OUT', 'OUT']);
});

test('the only car of its class leads it no more once it is out', () => {
  // It has class place 1, but being out comes before being the leader.
  const out = simCar(4, { classId: 2, classPosition: 1, trackLoc: 'not-in-world', outOfWorldSec: 300 });
  const textOf = (field: GapField) => statusGapText(field, out, [out], { ...race, listedAs: 'class' });
  expect([textOf('raceGap'), textOf('raceInterval')]).toEqual(['DNF', 'DNF']);
});

// Car 0 holds the pole in every row. An equal time of another car reads +0.000, and a time missing
// on either side leaves the text empty.
test.each([
  [1, 90.1234, 90, '+0.123'],
  [0, 90, 90, 'POLE'],
  // Whoever drove it first has the pole.
  [1, 90, 90, '+0.000'],
  [1, null, 90, ''],
  [0, 90, null, ''],
])('in qualifying car %i with %s against a pole of %s reads "%s"', (carIdx, best, poleSec, text) => {
  const car = { carIdx, bestLapTimeSec: best };
  const pole = { carIdx: 0, bestLapTimeSec: poleSec };
  expect(poleGapText(car, pole, { t: word, isQuali: true })).toBe(text);
  // An empty translation still gives POLE, so the word has a fallback.
  expect(poleGapText(car, pole, { t: () => '', isQuali: true })).toBe(text);
  const inPractice = text === 'POLE' ? 'LEADER' : text;
  expect(poleGapText(car, pole, { t: word, isQuali: false })).toBe(inPractice);
});
