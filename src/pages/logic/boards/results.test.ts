/*
 * Checks the way of a finished session onto the boards: it is chosen by pick or latch, its rows
 * become standings cars, these take details from the live field, and podiums and their texts are
 * made from them. The choosing tests share one event whose session 4 is live, with rounds and
 * sessions that overlap. The later tests build their own rows or cars, mostly in mixed order, so
 * that the sorting has to do its work. Row and car fields not named in a test come from the
 * resultRow and simCar helpers.
 */
import { expect, test } from 'vitest';
import type { RoundResult, SessionResult } from '#common/domain/live/raceRecords.ts';
import type { FinishRecord, SimCar } from '#common/domain/live/simState.ts';
import { resultRow } from '../../../../tests/lib/resultRow.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { fastestWord } from '../race/statusGapText.ts';
import { type BoardSession, behindClassWinner, isOutOfRace, isQualifyingBoard } from './boardRules.ts';
import {
  type PickedResultsInput,
  pickedResults,
  previousSessionNum,
  resultChoices,
  sessionClassOf,
} from './pickedResults.ts';
import {
  fastestPlacedCar,
  orderByBestLap,
  podiumGroups,
  podiumLapText,
  podiumResultText,
} from './podiumGroups.ts';
import { officialFinishes, resultRowsAsStandings } from './resultRowsAsStandings.ts';
import { withLiveDriverInfo } from './withLiveDriverInfo.ts';

/**
 * The sessions and rounds below all share these rows, so the tests tell them apart by label.
 */
const rows = [resultRow(1), resultRow(2), resultRow(3)];
const session = (sessionNum: number, label: string, kind: SessionResult['kind'], current = false) => ({
  sessionNum,
  label,
  kind,
  current,
  rows,
});
const sessionResults = [
  session(0, 'PRACTICE', 'practice'),
  session(1, 'QUALIFY', 'qualifying'),
  session(2, 'Heat 1', 'race'),
  session(3, 'Warm-up', 'practice'),
  session(4, 'FEATURE', 'race', true),
];
/**
 * Session 2 is 'HEAT 1' here and 'Heat 1' among the sessions; the capitals show which of the two
 * lists a label came from.
 */
const roundResults: RoundResult[] = [
  { sessionNum: 2, roundLabel: 'HEAT 1', current: false, rows },
  { sessionNum: 4, roundLabel: 'FEATURE', current: true, rows },
];

// The name matters only for practice sessions: a race called a warm-up stays a race. Case, outer
// blanks and a number after the word do not matter, but 'Warmups' is another word.
test.each([
  ['practice', 'Warmup', 'warmup'],
  ['practice', ' WARM-UP 2', 'warmup'],
  ['practice', 'warm up', 'warmup'],
  ['practice', 'Warmups', 'practice'],
  ['race', 'Warm-up race', 'race'],
  ['unknown', 'Testing', 'other'],
] as const)('a %s named "%s" counts as %s', (kind, label, sessionClass) => {
  expect(sessionClassOf(kind, label)).toBe(sessionClass);
});

test('operators choose among the finished sessions; the last one that counted is the usual choice', () => {
  // Session 4 is live, so it is not among the choices, though both lists hold it.
  const choices = resultChoices(roundResults, sessionResults, 4);
  expect(choices.map(({ label, sessionClass }) => [label, sessionClass])).toEqual([
    ['PRACTICE', 'practice'],
    ['QUALIFY', 'qualifying'],
    ['HEAT 1', 'race'],
    ['Warm-up', 'warmup'],
  ]);
  // The warm-up is the latest finished session, but the usual choice passes over it to the heat.
  expect(previousSessionNum(choices)).toBe(2);
  // With a session number given, the search goes on before it: from 2 to 1, then 0, then nothing.
  expect(previousSessionNum(choices, 2)).toBe(1);
  expect(previousSessionNum(choices, 1)).toBe(0);
  expect(previousSessionNum(choices, 0)).toBeNull();
});

// A pick or latch counts only for the event on air, here 7. One that names the live session, or a
// session in neither list, shows no result.
test.each<[string, Partial<PickedResultsInput>, string | null]>([
  ['nothing picked', {}, null],
  ['a pick', { pick: { subSessionId: 7, sessionNum: 1 } }, 'QUALIFY'],
  ['a round before its session', { pick: { subSessionId: 7, sessionNum: 2 } }, 'HEAT 1'],
  ['a pick of another event', { pick: { subSessionId: 6, sessionNum: 1 } }, null],
  ['the race that just ended', { latch: { subSessionId: 7, sessionNum: 2 } }, 'HEAT 1'],
  ['the live session held', { latch: { subSessionId: 7, sessionNum: 4 } }, null],
  ['a session without results', { pick: { subSessionId: 7, sessionNum: 9 } }, null],
])('a board with %s shows %s', (_, fields, label) => {
  const event = { pick: null, subSessionId: 7, sessionNum: 4, roundResults, sessionResults };
  // The fields of a case replace those of the shared event. Null stands for a board that shows no
  // finished session.
  expect(pickedResults({ ...event, ...fields })?.label ?? null).toBe(label);
});

test('cars finish behind the one ahead of them on the same lap, overall and in class', () => {
  // The rows are out of order, as intervals must follow the positions and not the list. The last
  // row has no lapsDown and gets no finish record.
  const finished = [
    resultRow(4, { lapsDown: 0, gapToWinnerSec: 9, classId: 2 }),
    resultRow(1, { lapsDown: 0, gapToWinnerSec: 0, lapsComplete: 30, lastLapDeleted: true }),
    resultRow(2, { lapsDown: 1, gapToWinnerSec: 20, classId: 2 }),
    resultRow(3, { lapsDown: 1, gapToWinnerSec: 24.5 }),
    resultRow(5, { lapsDown: 0, gapToWinnerSec: 12, classId: 2, dsq: true }),
    resultRow(6),
  ];
  const finishes = officialFinishes(finished);
  const intervals = finished.map((row) => {
    const finish = finishes.get(row);
    return finish && [finish.intervalSec, finish.classIntervalSec];
  });
  // In the order of the list above. Third place is 24.5 - 20 = 4.5 s behind second, both a lap
  // down. Fourth follows a car on another lap, overall and in class, so both of its intervals are
  // null. Fifth is 12 - 9 = 3 s behind fourth in both counts.
  expect(intervals).toEqual([[null, null], [null, null], [null, null], [4.5, null], [3, 3], undefined]);
  const cars = resultRowsAsStandings(finished);
  expect(cars[1]).toMatchObject({ lapsCompleted: 30, gapToLeaderSec: 0, trackLoc: 'not-in-world' });
  expect(cars[1]?.lastLapDeleted).toBe(true);
  // The disqualified car loses its place in the standings but keeps its interval, which comes from
  // the position in the result row.
  expect(cars[4]).toMatchObject({ carFlag: 'dsq', intervalSec: 3 });
  expect(cars[5]).not.toHaveProperty('finish');
});

test('lapped cars of a finished race are as far apart as they were at the line', () => {
  // Without a gap to the winner, the times at the line are all there is to go by.
  const home = (position: number, homeAtSec: number) =>
    resultRow(position, { lapsDown: 2, gapToWinnerSec: null, classId: 2, homeAtSec });
  // The last one was second at the line, and got a penalty.
  const slow = [home(5, 900), home(6, 905.5), home(7, 902)];
  const finishes = officialFinishes([resultRow(1, { lapsDown: 0, gapToWinnerSec: 0 }), ...slow]);
  // 905.5 - 900 gives 5.5 s. The last car crossed at 902, before the one now ahead of it, so no
  // interval can be told.
  expect(slow.map((row) => finishes.get(row)?.classIntervalSec)).toEqual([null, 5.5, null]);
});

test('drivers of a finished session are found in the live field by their membership, then by their car', () => {
  // The first row has another car index than its live driver, so only the membership can join
  // them. The second has no membership and goes by car number. The third shares just the car index
  // 0 with a live car, which must not count as a match.
  const cars = resultRowsAsStandings([
    resultRow(1, { carIdx: 5, custId: 101, country: 'DE' }),
    resultRow(2, { carIdx: 0, custId: 0, carNumber: '1' }),
    resultRow(3, { carIdx: 0, custId: 999, carNumber: '33' }),
    // Another driver sits in the car now.
    resultRow(4, { carIdx: 0, custId: 998, carNumber: '1', driverName: 'Pole Sitter' }),
  ]);
  const live = [
    simCar(0, { team: 'Apex', country: 'NL' }),
    simCar(1, { custId: 101, team: 'Blitz', division: 'Pro' }),
  ];
  const known = withLiveDriverInfo(cars, live);
  // What the result knows stays: 'DE', and the memberships 999 and 998. A match by number with
  // another driver in the car gives the team but not the country, which belongs to the person.
  expect(known.map(({ team, country, custId }) => [team, country, custId])).toEqual([
    ['Blitz', 'DE', 101],
    ['Apex', 'NL', 100],
    [null, null, 999],
    ['Apex', null, 998],
  ]);
  expect(known[3]?.driverName).toBe('Pole Sitter');
  expect(known[0]?.division).toBe('Pro');
});

test('each class has its podium, without the disqualified', () => {
  // Car 4 is listed before car 5 but placed behind it in class, so the groups must be sorted. Car
  // 7 is unplaced and its class gets no podium.
  const cars = [
    simCar(0, { position: 3, classId: 1, classPosition: 1 }),
    simCar(1, { position: 1, classId: 2, classPosition: 1 }),
    simCar(2, { position: 2, classId: 2, classPosition: 2, carFlag: 'dsq' }),
    simCar(3, { position: 4, classId: 2, classPosition: 3 }),
    simCar(4, { position: 6, classId: 2, classPosition: 5 }),
    simCar(5, { position: 5, classId: 2, classPosition: 4 }),
    simCar(6, { position: 7, classId: 2, classPosition: 6 }),
    simCar(7, { position: 999, classId: 3 }),
  ];
  const podiums = podiumGroups(cars).map(({ classId, cars: best }) => [
    classId,
    best.map((car) => car.carIdx),
  ]);
  // Class 2 comes first as its winner is first overall, ahead of car 0 in third. The disqualified
  // car 2 leaves its step to the next, so cars 1, 3 and 5 stand there.
  expect(podiums).toEqual([
    [2, [1, 3, 5]],
    [1, [0]],
  ]);
});

test('qualifying is placed anew by best lap', () => {
  // Null and 0 both mean no lap. The two cars with 61 keep the order in which they came.
  const laps = [null, 62, 61, 0, 61];
  const cars = laps.map((bestLapTimeSec, carIdx) => simCar(carIdx, { bestLapTimeSec, classId: carIdx % 2 }));
  const placed = orderByBestLap(cars, false);
  // Even and odd indices form the two classes, so car 1 is third overall but first in its class.
  // Cars without a lap go last and are unplaced, 999.
  expect(placed.map((car) => [car.carIdx, car.position, car.classPosition])).toEqual([
    [2, 1, 1],
    [4, 2, 2],
    [1, 3, 1],
    [0, 999, 999],
    [3, 999, 999],
  ]);
  // In a race the order and places stay as they came.
  expect(orderByBestLap(cars, true)).toEqual(cars);
  expect(fastestPlacedCar(cars)?.carIdx).toBe(2);
  expect(fastestPlacedCar([simCar(0)])).toBeNull();
});

test('a car on the podium tells how far it was behind the winner of its class', () => {
  // The winner of this class is itself two laps down, so laps must be counted from it and not from
  // the overall winner.
  const home = (carIdx: number, lapsDown: number, patch: Partial<SimCar>) =>
    simCar(carIdx, {
      classId: 2,
      lapsCompleted: 40 - lapsDown,
      finish: { status: 'finished', lapsDown, gapToWinnerSec: null } as FinishRecord,
      ...patch,
    });
  // As they stood at the flag, 4.1 and 9.5 s apart; at the line they were 8.2 s and a lap behind.
  const cars = [
    home(0, 2, { gapToLeaderSec: 160 }),
    home(1, 2, { gapToLeaderSec: 164.1, classIntervalSec: 8.2 }),
    home(2, 3, { gapToLeaderSec: 169.5, classIntervalSec: 90 }),
  ];
  const words = { decimals: 1, winner: 'WINNER', lapsDown: (laps: number) => `${laps} LAP` };
  const moment = { isNonRace: false };
  const texts = cars.map((car, index) =>
    podiumResultText(behindClassWinner(cars[0] ?? car, car, cars, moment), index, words),
  );
  // Car 1 is on the winner's lap and shows its interval at the line, 8.2, not 164.1 - 160 = 4.1.
  // Car 2 is 3 - 2 = 1 lap down, which goes before its seconds.
  expect(texts).toEqual(['WINNER', '+8.2', '1 LAP']);
  const [pole, second] = [60, 60.5].map((bestLapTimeSec) => simCar(0, { bestLapTimeSec }));
  // 60.5 - 60 is half a second, written with the three decimals asked for.
  expect(podiumLapText(second ?? simCar(0), 1, pole, 3, 'POLE')).toBe('+0.500');
  // A car without a best lap has no distance to tell, so the text is empty.
  expect(podiumLapText(simCar(2), 1, pole, 3, 'POLE')).toBe('');
});

test('who is out has no place on the podium, unless best laps decide', () => {
  // One car has left the world without a finish record, the other has a record that says retired.
  // The cases below treat the two differently.
  const gone = simCar(1, { trackLoc: 'not-in-world' });
  const retired = simCar(2, { finish: { status: 'retired' } as FinishRecord });
  const field = [simCar(0), gone, retired];
  const shown = (session: BoardSession) =>
    podiumGroups(field, (car) => isOutOfRace(car, session))[0]?.cars.map((car) => car.carIdx);
  expect(shown({ picked: null, sessionKind: 'race' })).toEqual([0]);
  // While the field is forming nobody counts as out, not even a car with a retired record.
  expect(shown({ picked: null, sessionKind: 'race', isForming: true })).toEqual([0, 1, 2]);
  expect(shown({ picked: null, sessionKind: 'qualifying' })).toEqual([0, 1, 2]);
  // Nobody of a finished race is on the road any more.
  expect(shown({ picked: { kind: 'race' }, sessionKind: 'practice' })).toEqual([0, 1]);
  // The kind of the picked session decides, not that of the live one: a picked practice goes by
  // best laps although a race is running.
  expect(shown({ picked: { kind: 'practice' }, sessionKind: 'race' })).toEqual([0, 1, 2]);
});

test('only a qualifying has a pole', () => {
  // The translator returns the key itself, so the test reads which word was chosen without its
  // wording.
  const word = (session: BoardSession) => fastestWord((key) => key, isQualifyingBoard(session));
  expect(word({ picked: null, sessionKind: 'qualifying' })).toBe('overlay.pole');
  expect(word({ picked: null, sessionKind: 'practice' })).toBe('overlay.leader');
  // The live session is a qualifying, but the board shows a practice, so its fastest car is called
  // the leader.
  expect(word({ picked: { kind: 'practice' }, sessionKind: 'qualifying' })).toBe('overlay.leader');
});
