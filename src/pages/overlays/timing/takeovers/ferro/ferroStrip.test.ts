/*
 * Checks the two models of the strip without rendering anything. The cases start from the demo
 * payloads and override just the fields that matter, with the first demo car turned into a leader
 * whose name and team are known.
 */
import { expect, test } from 'vitest';
import { demoTopicPayload } from '../../../../core/live/demoPayloads.ts';
import { ferroChequeredModel, ferroSafetyCarModel } from './ferroStripModels.ts';

const { session, standings } = demoTopicPayload;
const [car] = standings.cars;
if (!car) throw new Error('there are no cars');
const winner = { ...car, position: 1, driverName: 'Ada Lind', team: 'Lind Racing' };
const nameOf = ({ driverName }: typeof car) => driverName;
const decimals = { gap: 1, lapTime: 3 };

// Both the session's total and its remaining laps are null, so the scheduled 10 is what limits the
// leader's lap 12.
test('beyond its distance the race is on its last lap', () => {
  const late = { ...session, sessionLapsScheduled: 10, sessionLapsTotal: null, sessionLapsRemaining: null };
  const model = ferroSafetyCarModel(late, [{ ...winner, lap: 12 }], nameOf);
  expect(model).toMatchObject({ lap: 10, total: 10, leader: { name: 'Ada Lind' }, field: 1 });
});

test.each([
  ['a gap without its plus', { gapToLeaderSec: 0.4 }, '0.4'],
  ['laps down', { finish: { status: 'finished', lapsDown: 1 } }, '+1L'],
  ['no forecast while the second is on his way', { finish: { status: 'running' }, gapToLeaderSec: 3 }, null],
  ['nothing behind one who is out', { finish: { status: 'retired' }, gapToLeaderSec: 3 }, null],
])('the margin is %s', (_, second, margin) => {
  // `finish` is cleared before the case is spread in, so that one from the demo data can't decide
  // the result. The index and the position come last and keep this car distinct and second.
  const other = { ...car, finish: undefined, ...second, carIdx: 99, position: 2 } as typeof car;
  const home = { ...winner, finish: { status: 'finished', lapsDown: 0 } } as typeof car;
  // Each case runs twice with the same second car: behind a first one that is home it gives the
  // margin, behind one that isn't it has to give null.
  const marginTo = (first: typeof car) =>
    ferroChequeredModel(session, [first, other], [], nameOf, decimals).margin;
  // The first may still be caught.
  expect([marginTo(home), marginTo(winner)]).toEqual([margin, null]);
});

// Here `nameOf` answers with the team, so "Lind Racing" must stay whole and not be split at its
// space like a driver's name.
test('a team that is shown in place of its driver has no first name', () => {
  const model = ferroChequeredModel(session, [winner], [], (one) => one.team ?? '', decimals);
  expect(model.winner).toMatchObject({ first: '', last: 'Lind Racing' });
});

// The phase is the same both times and only the finish differs, which shows that the chequered
// flag alone makes no winner.
test('the first car has won once it is home', () => {
  const under = (first: typeof car) =>
    ferroChequeredModel({ ...session, racePhase: 'checkered' }, [first], [], nameOf, decimals).isWon;
  const finish = { status: 'finished', lapsDown: 0 } as typeof car.finish;
  expect([
    under({ ...winner, finish: undefined } as typeof car),
    under({ ...winner, finish } as typeof car),
  ]).toEqual([false, true]);
});

// With no completed distance the laps come from the fallback. Under the flag with 10 to go the
// race is one of 40 - 10 + 1 = 31 laps; while racing, the laps to go change nothing.
test.each([
  ['checkered', 0, 40],
  ['checkered', 10, 31],
  ['racing', 10, 40],
] as const)(
  'in the phase "%s" with %i laps to go the race is one of %i',
  (racePhase, sessionLapsRemaining, laps) => {
    const flagged = { sessionLapsScheduled: 40, sessionLapsTotal: 40, sessionLapsRemaining };
    const ended = { ...session, ...flagged, racePhase, raceDistanceCompleted: null } as const;
    expect(ferroChequeredModel(ended, [winner], [], nameOf, decimals).laps).toBe(laps);
  },
);
