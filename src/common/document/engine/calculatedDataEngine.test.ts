/*
 * Drives the calculated data engine with made-up race states and a clock that the tests move by
 * hand. Tables and a first state go in through setDefinitions, later states through update, and
 * results are read from the engine's snapshot or from what it published. The tests cover pacing,
 * reading across tables, drivers without a car, limits with their warnings, and the memory of past
 * laps. One test leaves the engine out and evaluates a compiled plan directly.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { emptySimState, type SimCar, type SimState } from '../../domain/live/simState.ts';
import type { StandingsTable } from '../../league/points/types.ts';
import { compileCollections } from '../calc/compileCollections.ts';
import type { CalculatedSnapshot, CustomDataCollection, CustomDataField } from '../data/types.ts';
import { CalculatedDataEngine } from './calculatedDataEngine.ts';
import { raceSourcesOf } from './raceSources.ts';
import { evaluateForSubject } from './subjects.ts';

const source = (key: string) => ({ kind: 'source', key });
const calculated = (
  id: string,
  calculation: unknown,
  more: Partial<CustomDataField> = {},
): CustomDataField => ({
  id: `cd-${id}`,
  name: id,
  type: 'number',
  unit: 'count',
  calculation,
  ...more,
});
/**
 * The id follows from the scope, so a test can hold one table per scope, and `value` finds it by
 * that name.
 */
const table = (
  scope: CustomDataCollection['scope'],
  fields: CustomDataField[],
  rows: CustomDataCollection['rows'] = {},
): CustomDataCollection => ({ id: `cd-${scope}`, name: scope, scope, fields, rows });

/**
 * The cars get customer ids from 100 upwards in the order given, which is how the tests address
 * them. The track id must not be 0, as that stands for no session.
 */
function race(cars: Partial<SimCar>[] = [], more: Partial<SimState> = {}): SimState {
  const field = cars.map((car, i) => simCar(i, car));
  return { ...emptySimState(), trackId: 47, sessionKind: 'race', cars: field, ...more };
}

/**
 * Builds an engine around one set of tables and collects all it sends and warns. Time stands still
 * until `after` moves it, so the pacing can be tested without waiting.
 */
function start(...collections: CustomDataCollection[]) {
  let now = 0;
  const sent: CalculatedSnapshot[] = [];
  const warnings: unknown[] = [];
  const engine = new CalculatedDataEngine((snapshot) => sent.push(snapshot), {
    now: () => now,
    warn: (message, fields) => warnings.push([message, fields]),
  });
  // A test that defines the tables again to signal a change has to pass a higher revision.
  const define = (state: SimState | null, revision = 1) =>
    engine.setDefinitions({ revision, collections }, state);
  /** Lets the time pass and gives what is then published. */
  const after = (ms: number, state: SimState | null) => {
    // The clock moves before the update, so the engine sees the new state at the later time.
    now += ms;
    const before = sent.length;
    engine.update(state);
    return sent.slice(before);
  };
  const value = (scope: string, row: string | number, field: string) => {
    const entry = engine.snapshot().values[`cd-${scope}`]?.[row]?.[`cd-${field}`];
    // An error wins over the value, which lets tests compare with 'missing' directly. An entry
    // that doesn't exist gives undefined.
    return entry && (entry.error ?? entry.value);
  };
  return { engine, define, after, value, sent, warnings };
}

test('works out at most five times a second and tells only news', () => {
  const { define, after, value, sent } = start(
    table('driver', [calculated('place', source('driver.position'))]),
  );
  define(race([{ position: 1 }]));
  expect(value('driver', 100, 'place')).toBe(1);
  // Only 100 ms have passed since the definitions were set, so the new place has to wait.
  expect(after(100, race([{ position: 2 }]))).toEqual([]);
  // Now 200 ms are reached and the waiting change goes out as a single snapshot.
  expect(after(100, race([{ position: 2 }]))).toHaveLength(1);
  // There is time enough to work out again, but the speed isn't read by any field, so the result
  // is the same and nothing is sent.
  expect(after(200, race([{ position: 2, speedKph: 1 }]))).toEqual([]);
  // New definitions are published at once, without time passing.
  define(race([{ position: 3 }]), 2);
  expect(sent.at(-1)).toEqual({
    definitionRevision: 2,
    values: { 'cd-driver': { '100': { 'cd-place': { value: 3 } } } },
  });
});

test('a driver reads the broadcast, the team and the class', () => {
  const field = (scope: string, id: string) => ({
    kind: 'field',
    collectionId: `cd-${scope}`,
    fieldId: `cd-${id}`,
  });
  const stored = { id: 'cd-bonus', name: 'Bonus', type: 'number', unit: 'count', defaultValue: 1 } as const;
  const { define, value } = start(
    table('driver', [
      calculated('sum', {
        kind: 'math',
        op: 'add',
        left: field('team', 'twice'),
        right: field('broadcast', 'laps'),
      }),
    ]),
    table(
      'team',
      [
        stored,
        calculated('twice', {
          kind: 'math',
          op: 'add',
          left: field('team', 'bonus'),
          right: field('team', 'bonus'),
        }),
      ],
      { blue: { 'cd-bonus': 10 } },
    ),
    table('broadcast', [calculated('laps', source('session.lapsTotal'))]),
  );
  define(race([{ team: ' Blue ' }, { team: 'Red' }, { team: null }], { sessionLapsTotal: 100 }));
  // ' Blue ' finds the row 'blue': 10 + 10 from the team and 100 laps make 120. Red has no row and
  // the third car no team, so both use the default bonus: 1 + 1 + 100 = 102.
  expect([100, 101, 102].map((custId) => value('driver', custId, 'sum'))).toEqual([120, 102, 102]);
  // A team that is racing gets calculated values even without a saved row.
  expect([value('team', 'blue', 'twice'), value('team', 'red', 'twice')]).toEqual([20, 2]);
  // Without a track there is no session to read.
  define(race([{}], { sessionLapsTotal: 100, trackId: 0 }), 2);
  // The missing lap count carries over into the driver's sum, though the team's part could still
  // be worked out.
  expect([value('broadcast', 'broadcast', 'laps'), value('driver', 100, 'sum')]).toEqual([
    'missing',
    'missing',
  ]);
});

test('a row that is named is read without a car', () => {
  const stored = { id: 'cd-bonus', name: 'Bonus', type: 'number', unit: 'count' } as const;
  const bonus = { kind: 'field', collectionId: 'cd-team', fieldId: 'cd-bonus' };
  const compiled = compileCollections([
    table('team', [stored, calculated('same', bonus)], { blue: { 'cd-bonus': 10 } }),
  ]);
  // Besides stopping the test early, this narrows the result so that `plan` can be used below.
  if (!compiled.ok) throw new Error(compiled.issue.code);
  const sources = raceSourcesOf(null, { championship: null, profiles: null });
  const subject = { car: null, custId: null, row: { scope: 'team', key: 'blue' } } as const;
  const results = evaluateForSubject({ plan: compiled.plan, cars: [], race: sources }, subject);
  // Results of a single subject are keyed by table and field id, joined by a slash.
  expect(results.get('cd-team/cd-same')).toEqual({ ok: true, value: 10 });
});

test('saved drivers who are not racing have their championship, but no car', () => {
  const fields = [
    calculated('place', source('driver.position')),
    calculated('points', source('championship.confirmedPoints')),
  ];
  // Driver 100 is the one car of the race; driver 7 exists only as a saved row.
  const { engine, define, after, value } = start(table('driver', fields, { '7': {}, '100': {} }));
  define(race([{}]));
  engine.setChampionship({ drivers: [{ custId: 7, confirmedPoints: 55 }] } as StandingsTable);
  // A full interval passes, so that the championship set just before is part of the results.
  after(200, race([{}]));
  expect([value('driver', 7, 'place'), value('driver', 7, 'points')]).toEqual(['missing', 55]);
  // A driver without a championship entry has 'missing' points, not 0.
  expect([value('driver', 100, 'place'), value('driver', 100, 'points')]).toEqual([1, 'missing']);
});

test('what is too much is cut and said once', () => {
  // The ids 1000 to 1299 keep clear of those of the 70 cars, which run from 100 to 169.
  const rows = Object.fromEntries(Array.from({ length: 300 }, (_, i) => [1000 + i, {}]));
  const { engine, define, after, warnings } = start(
    table('driver', [calculated('place', source('driver.position'))], rows),
  );
  const cars = Array.from({ length: 70 }, () => ({}));
  define(race(cars));
  // The second round is just as much over the limits, yet must not add another warning.
  after(200, race(cars));
  // Object.keys lists such ids in rising order, so the cars come before the saved drivers.
  const drivers = Object.keys(engine.snapshot().values['cd-driver'] ?? {}).map(Number);
  expect(engine.snapshot().truncated).toBe(true);
  // Of the cars the first 64 stay, ending with 163, and of the saved drivers the first 256, from
  // 1000 to 1255.
  expect([drivers.length, drivers[63], drivers[64], drivers.at(-1)]).toEqual([64 + 256, 163, 1000, 1255]);
  expect(warnings).toEqual([
    [
      'custom-data: calculated fields cover only the first saved drivers who are not racing in these driver tables',
      { revision: 1, tables: [{ collectionId: 'cd-driver', drivers: 300 }], cap: 256 },
    ],
  ]);
});

test('the broadcast alone is never cut', () => {
  const { engine, define } = start(table('broadcast', [calculated('laps', source('session.lapsTotal'))]));
  // 70 cars would be too many for a driver table, but here no field is worked out per car.
  define(race(Array.from({ length: 70 }, () => ({}))));
  expect(engine.snapshot().truncated).toBeUndefined();
});

test('fields of a newer version are named once, tables that do not compile give nothing', () => {
  const { engine, define, warnings } = start(table('broadcast', [calculated('new', { kind: 'median' })]));
  define(null);
  // The same revision again must not repeat the warning.
  define(null);
  expect(warnings).toEqual([
    [
      'custom-data: calculated fields use a newer calculation function and show no value',
      { revision: 1, fields: ['cd-broadcast/cd-new'] },
    ],
  ]);
  // An expression without a kind doesn't compile. The engine doesn't throw but takes over the
  // revision with no values, so those of the old tables are gone.
  engine.setDefinitions({ revision: 2, collections: [table('broadcast', [calculated('bad', {})])] }, null);
  expect(engine.snapshot()).toEqual({ definitionRevision: 2, values: {} });
});

test('laps are remembered as they ended', () => {
  const lap = (lapsBack: number) => ({ kind: 'previousLap', source: 'driver.lastLapTimeSec', lapsBack });
  // An average needs all its laps: with fewer than two known in a row it gives 'not_enough_laps',
  // not the mean of what there is.
  const average = { kind: 'lapAverage', source: 'driver.lastLapTimeSec', laps: 2 };
  const fields = [calculated('one', lap(1)), calculated('two', lap(2)), calculated('average', average)];
  const { define, after, value } = start(
    table(
      'driver',
      fields.map((field) => ({ ...field, unit: 'seconds' as const })),
    ),
  );
  const at = (lapsCompleted: number, lastLapTimeSec: number, more: Partial<SimState> = {}) =>
    race([{ lapsCompleted, lastLapTimeSec }], more);
  const laps = () => ['one', 'two', 'average'].map((field) => value('driver', 100, field));

  // Sets the starting point. The lap that had already ended, with its time of 90, isn't
  // remembered, which is why 'two' is still missing after the next one.
  define(at(1, 90));
  after(200, at(2, 91));
  expect(laps()).toEqual([91, 'missing', 'not_enough_laps']);
  // The count comes first, the new time a moment later.
  after(200, at(3, 91));
  // The third lap was first noted with the old time of 91. The 93 that follows 200 ms later
  // corrects it, so the laps are 93 and 91 and their average is 92.
  after(200, at(3, 93));
  expect(laps()).toEqual([93, 91, 92]);
  // Long after the line a change belongs to the lap under way.
  after(200, at(4, 93));
  // Ten seconds after the line the 99 no longer replaces the 93 of lap four.
  after(10_000, at(4, 99));
  expect(laps()).toEqual([93, 93, 93]);
  // One of these two laps went unseen.
  after(200, at(6, 95));
  // The count jumped from 4 to 6, so 95 belongs to lap six and lap five stays a gap. The older
  // times don't move up to fill it.
  expect(laps()).toEqual([95, 'missing', 'not_enough_laps']);
  // A replay that is playing shows other laps, so neither its count nor its time of 50 may enter
  // the memory.
  after(200, at(7, 50, { replay: { ...emptySimState().replay, state: 'playing' } }));
  expect(laps()).toEqual([95, 'missing', 'not_enough_laps']);
  // A new event epoch, with the count back at 0, clears the memory; the 95 still shown is not
  // taken for a lap of the new event.
  after(200, at(0, 95, { eventEpoch: 1 }));
  expect(laps()).toEqual(['missing', 'missing', 'not_enough_laps']);
});
