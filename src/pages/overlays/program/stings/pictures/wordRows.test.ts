/*
 * Checks the rows of the wall of words, the choice of the car that a replay is about, who drove it
 * at the time, and the cleaning of labels. Three made-up cars on top of a demo car feed the row
 * builder through one helper, which splits the finished rows into their words again.
 */
import { expect, test } from 'vitest';
import { demoTopicPayload } from '../../../../core/live/demoPayloads.ts';
import { stripSymbols } from './paintKit.ts';
import { carsOfThen, type RaceWords, subjectOf, takeoverWordRows } from './wordRows.ts';

const [car] = demoTopicPayload.standings.cars;
// Also tells TypeScript that `car` is defined for the tests below.
if (!car) throw new Error('there are no cars');
const runner = (position: number, carNumber: string, driverName: string, gapToLeaderSec: number) => ({
  ...car,
  position,
  carNumber,
  driverName,
  gapToLeaderSec,
  lapsCompleted: 0,
  lastLapTimeSec: 83.5,
});
const race: RaceWords = {
  cars: [runner(1, '7', 'Ada Lind', 0), runner(2, '44', 'Bo van Berg', 1.25), runner(3, '9', 'Cy Dahl', 3)],
  session: { seriesName: 'Cup', roundLabel: null, trackName: 'Hill' },
};
/**
 * Rows are repeated to fill the wall, so the tests look at the first few parts. An empty row
 * splits into one empty string.
 */
const rows = (mode: 'live' | 'custom' | 'generic', text = '', words = race, focus?: string) =>
  takeoverWordRows(
    mode,
    text,
    words,
    subjectOf(words.cars, { subjectCarNumber: focus }),
    (lap) => `Lap ${lap}`,
  ).map((row) => row.split(' • '));

test('the wall tells of the race, the car that it is about first', () => {
  // Car 44 is second but comes first, in brackets, and its gap leads the second row. The leader
  // himself has no gap to show.
  const [names, gaps, middle, leader, event] = rows('live', '', race, '44');
  expect(names?.slice(0, 3)).toEqual(['[ VAN BERG 44 ]', 'LIND 7', 'DAHL 9']);
  expect(gaps?.slice(0, 2)).toEqual(['+1.250', '+3.000']);
  expect(middle).toEqual(['']);
  // Without a lap behind him the leader has none to tell of.
  expect(leader?.slice(0, 2)).toEqual(['1:23.500', 'P1 LIND']);
  expect(event?.slice(0, 2)).toEqual(['CUP', 'HILL']);
});

test('of two cars with the same number a replay names the one that it is about', () => {
  const cars = [runner(1, '7', 'Ada Lind', 0), { ...runner(2, '7', 'Bo van Berg', 9), carIdx: 50 }];
  // The index decides between the two cars with number 7; without one the first match wins.
  const nameOf = (subjectCarIdx?: number) =>
    subjectOf(cars, { subjectCarNumber: '7', subjectCarIdx })?.driverName;
  expect([nameOf(50), nameOf(car.carIdx), nameOf()]).toEqual(['Bo van Berg', 'Ada Lind', 'Ada Lind']);
});

test('a replay names who drove then', () => {
  const shift = (fromDriver: string, atLap: number) => ({
    carIdx: car.carIdx,
    carNumber: '7',
    fromDriver,
    toDriver: '',
    atLap,
    atSessionTimeSec: 0,
  });
  // Newest first, as `carsOfThen` expects it.
  const changes = [shift('Cy Dahl', 40), shift('Bo van Berg', 20)];
  const at = (lap: number) =>
    carsOfThen([runner(1, '7', 'Ada Lind', 0)], changes, {
      subjectCarNumber: '7',
      incident: { lap, kind: 'spin' },
    })[0]?.driverName;
  // For lap 5 both changes came later, and the older one, at lap 20, names the driver it took over
  // from. For lap 30 only the change at lap 40 counts. After lap 50 there was none, so the present
  // driver stays.
  expect([at(5), at(30), at(50)]).toEqual(['Bo van Berg', 'Cy Dahl', 'Ada Lind']);
});

test('one line of the operator fills the wall; without words or cars it has its own', () => {
  // The blank lines and the spaces around the word are dropped, and the one line left serves the
  // four rows.
  expect(rows('custom', '\n hello \n').map(([first]) => first)).toEqual([
    'HELLO',
    'HELLO',
    '',
    'HELLO',
    'HELLO',
  ]);
  const own = rows('generic');
  expect(rows('custom', ' \n')).toEqual(own);
  expect(rows('live', '', { cars: [], session: null })).toEqual(own);
});

test('a label without a letter gives way to the moment’s own', () => {
  // With no letter in it nothing would be left, so the second argument comes back. In the next
  // case symbols go, while the umlaut, the digit and the inner space stay.
  expect(stripSymbols('¡¡!!', 'Replay')).toBe('Replay');
  expect(stripSymbols('● Größe 5!', 'Replay')).toBe('Größe 5');
});
