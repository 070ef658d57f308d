/*
 * Runs the incident watch against a simulated race and checks the rows and causes it gives for
 * cautions, finishes and rulings. A helper lays a case's changes over the simulator's ticks, hands
 * the result to one watch and collects what it says for the graphics on air. The session has to be
 * entered before the standings are followed, because without one the watch returns early. The
 * cases then read the collected causes or the rows left in the watch, newest first.
 */
import { expect, test } from 'vitest';
import type { CautionCause } from '#common/domain/live/payloads.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { incidentPresets } from '#common/race/incidents/incidentTuning.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { MockSimulator } from '../../sim/mock/simulator.ts';
import { createIncidentWatch, watchSession, watchStandings } from './incidentWatch.ts';

interface Watching {
  event: 'oval' | 'road';
  seed?: number;
  /** Session second at which the page is opened. */
  from?: number;
  until: number;
  /**
   * Fields laid over a tick before the watch sees it. The time of the yellow is still taken from
   * the simulator's own flag, not from a flag set here.
   */
  change?: (tick: SimState) => Partial<SimState>;
}

/** A made-up race in which two cars touch and the caution comes six seconds later. */
function watchRace({ event, seed = 1, from = 0, until, change = () => ({}) }: Watching) {
  const mock = new MockSimulator({
    log: { debug() {}, error() {} },
    // This clock stands still. The watch gets its wall time from the session second instead, so
    // that its holds and grace times pass as the race runs.
    now: () => 1_700_000_000_000,
    event,
    seed,
    cars: 26,
    start: 'green',
  });
  const watch = createIncidentWatch();
  const said: { sec: number; cause: CautionCause | null }[] = [];
  let yellowAt: number | null = null;
  // Ticks before this second never reach the watch, though a yellow among them is still noted.
  let next = from;
  mock.on('tick', (tick) => {
    if (tick.flag === 'caution') yellowAt ??= tick.sessionTime;
    if (tick.sessionTime < next) return;
    // The watch gets no more than about four looks in a session second, however fine the ticks
    // are.
    next = tick.sessionTime + 0.24;
    const state = { ...tick, ...change(tick) };
    watchSession(watch, state);
    const { cause } = watchStandings(watch, {
      cars: state.cars,
      sessionTime: state.sessionTime,
      flag: state.flag,
      stages: state.stageResults.length,
      wallTime: tick.sessionTime * 1000,
      settings: { mode: 'auto', profile: event, trackType: event, tuning: incidentPresets[event].cfg },
    });
    // Null is news too: it takes a cause off the air, while undefined changes nothing. Before the
    // yellow the difference is minus Infinity, so a search for zero or more passes over it.
    if (cause !== undefined) said.push({ sec: tick.sessionTime - (yellowAt ?? Infinity), cause });
  });
  mock.advance(until);
  return { watch, said, crash: mock.weekend.race?.happened.find(({ kind }) => kind === 'contact') };
}

const timeout = 60_000;
const blankFinish = { lapsDown: 0, gapToWinnerSec: 0, intervalSec: 0, classIntervalSec: 0, source: '' };

test.each([
  ['oval', 1],
  ['oval', 2],
  ['road', 1],
  ['road', 3],
] as const)('the %s race %i names the car that brought the caution out', { timeout }, (event, seed) => {
  const { watch, said, crash } = watchRace({ event, seed, until: 365 });
  // The first news from the yellow on must already name a car: a null there has no car index and
  // fails the check below.
  const first = said.find(({ sec }) => sec >= 0);
  expect([crash?.carIdx, crash?.otherCarIdx]).toContain(first?.cause?.carIdx);
  expect(first?.sec).toBeLessThan(2);
  // Its own line tells of the caution: there is no second one.
  expect(watch.rows.filter(({ kind, causedCaution }) => causedCaution || kind === 'caution')).toHaveLength(1);
});

test('nobody has brought out the caution at the end of a stage', { timeout }, () => {
  const stageResults = [{ stage: 1, endLap: 8, top: [] }];
  const { watch, said } = watchRace({
    event: 'oval',
    until: 365,
    // It ends just before the yellow.
    change: ({ sessionTime }) => (sessionTime > 320 ? { stageResults } : {}),
  });
  // Nulls may be said, as each new caution clears the cause before it; only a named car would be
  // wrong.
  expect(said.filter(({ cause }) => cause)).toEqual([]);
  expect(watch.rows.find(({ kind }) => kind === 'caution')).toMatchObject({ carIdx: -1 });
});

test('a service that starts during the caution leaves the cause on air alone', { timeout }, () => {
  // The first look finds the caution already out. With no flag before it, the watch neither clears
  // the cause nor adds a marker.
  const { said } = watchRace({ event: 'road', from: 365, until: 400 });
  expect(said).toEqual([]);
});

test('a caution without an incident has a line of its own', { timeout }, () => {
  const { watch, said } = watchRace({
    event: 'road',
    until: 90,
    // The caution comes out twice, after 80 and again from 84, with white between and no green.
    // The three nulls are for the first look, then one for each caution.
    change: ({ sessionTime: now }) =>
      now > 80 ? { flag: now > 82 && now < 84 ? ('white' as const) : ('caution' as const) } : {},
  });
  // What an earlier one has left on air goes when the page opens, and with each caution.
  expect(said.map(({ cause }) => cause)).toEqual([null, null, null]);
  expect(watch.rows[0]).toMatchObject({ kind: 'caution', carIdx: -1, evidence: [] });
});

test('who slows down first behind the pace car has not caused the caution', { timeout }, () => {
  // The leader lifts a little just before race control calls it.
  const share = (now: number) => (now > 172 ? 0.45 : now > 167 && now < 170 ? 0.8 : 1);
  const { watch } = watchRace({
    event: 'road',
    until: 185,
    // The leader runs at 0.8 of his speed from 167 to 170, and at 0.45 after 172, when the caution
    // is out. A speed of null is left alone: multiplied, it would become 0, a car that stands.
    change: ({ sessionTime: now, cars }) => ({
      ...(now > 170 && { flag: 'caution' }),
      cars: cars.map((car) =>
        car.position === 1 && car.speedKph !== null ? { ...car, speedKph: car.speedKph * share(now) } : car,
      ),
    }),
  });
  expect(watch.rows.find(({ kind }) => kind === 'caution')).toMatchObject({ carIdx: -1 });
});

test('another session keeps the rows, another track drops them', { timeout }, () => {
  const finishes = (track: string) => {
    const { watch } = watchRace({
      event: 'road',
      until: 90,
      // The chequered flag shows from second 20, 50 and 80. The one at 50 adds no row, since its
      // session has a finish already; the one at 80 belongs to session 7. A new track name makes
      // another event, which drops the earlier row.
      change: ({ sessionTime: sec }) => ({
        flag: sec % 30 > 20 ? 'checkered' : 'none',
        ...(sec < 60 ? { trackName: 'Veldmoor' } : { trackName: track, sessionNum: 7 }),
      }),
    });
    return watch.rows.filter(({ kind }) => kind === 'checkered').map(({ lap }) => lap);
  };
  // The leader is in his first lap: he has run none.
  expect([finishes('Veldmoor'), finishes('Elsewhere')]).toEqual([[0, 0], [0]]);
});

test('the incidents of a long race push out no penalty and no caution', () => {
  const { watch } = watchRace({ event: 'road', until: 1 });
  const row = { kind: 'slow', sessionKey: '1:2' } as IncidentRow;
  const decided = [
    { ...row, id: 2, kind: 'dsq' as const },
    { ...row, id: 1, causedCaution: true },
  ];
  // These are 512 rows, 12 over the limit of 500. The oldest ordinary ones go, ids 91 to 102,
  // which leaves 498 from 600 down to 103 and the two rulings behind them.
  watch.rows = [...Array.from({ length: 510 }, (_, at) => ({ ...row, id: 600 - at })), ...decided] as never;
  const settings = {
    mode: 'auto',
    profile: 'road',
    trackType: 'road',
    tuning: incidentPresets.road.cfg,
  } as const;
  watchStandings(watch, { cars: [], sessionTime: 2, flag: 'none', stages: 0, wallTime: 2000, settings });
  const ids = watch.rows.map(({ id }) => id);
  expect([ids.length, ids[0], ...ids.slice(-3)]).toEqual([500, 600, 103, 2, 1]);
});

test('what race control shows a car that is laps down counts by the lap of the race', { timeout }, () => {
  const { watch } = watchRace({
    event: 'oval',
    until: 100,
    change: ({ cars, sessionTime }) => ({
      cars: cars.map((car) =>
        car.position === 26 ? { ...car, lap: 1, ...(sessionTime > 90 && { carFlag: 'meatball' }) } : car,
      ),
    }),
  });
  // The last car is put in lap 1, but its row takes the lap of the car in first position, 3.
  expect(watch.rows.find(({ kind }) => kind === 'meatball')).toMatchObject({ lap: 3 });
});

test('who is disqualified on the cool-down lap has it in the last lap of the race', { timeout }, () => {
  const { watch } = watchRace({
    event: 'oval',
    until: 100,
    change: ({ cars, sessionTime }) => ({
      cars: cars.map((car) => ({
        ...car,
        ...(sessionTime > 155 && { finish: { ...blankFinish, status: 'finished' as const } }),
        ...(sessionTime > 160 && car.carIdx === 0 && { carFlag: 'dsq' as const }),
      })),
    }),
  });
  expect(watch.rows.find(({ kind }) => kind === 'dsq')).toMatchObject({ lap: 2 });
});
