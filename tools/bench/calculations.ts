/*
 * Measures how long the engine for calculated fields takes, against the 200 ms between two of its
 * updates. One engine is given its definitions once and then follows a race that is made up from
 * nothing but a time; a second one is handed the definitions again in each round. Every round
 * times three things on the same state: setting the definitions, an update with cars that have
 * moved, and an update with that state repeated. The medians are printed as milliseconds, as a
 * share of the interval, and as a ratio to the first of the three. The clock is a plain variable,
 * so no round waits for real time to pass.
 */
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { CalculatedDataEngine } from '#common/document/engine/calculatedDataEngine.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { simCar } from '../../tests/lib/simCar.ts';
import { median } from '../median.ts';

export const name =
  'As many calculated fields as there may be, for 60 cars and 256 drivers who are not racing';

/** The engine works them out this often. */
const budgetMs = 200;
const runs = 200;

export async function run(): Promise<void> {
  let now = 0;
  // Both engines read the same `now`, which moves only in `update`.
  const open = () => new CalculatedDataEngine(() => {}, { now: () => now, warn: () => {} });
  const engine = open();
  const newcomer = open();
  const definitions = { revision: 1, collections: driverTables() };
  // The clock has to go on by a whole interval before each update, or the engine would see no time
  // pass between two of them.
  const update = (state: SimState) => {
    now += budgetMs;
    engine.update(state);
  };

  engine.setDefinitions(definitions, raceAt(0));
  // Counted from what the engine gives back, not from the definitions, so the printed number shows
  // how much it really worked out.
  const rows = Object.values(engine.snapshot().values['cd-drivers'] ?? {});
  const cells = rows.reduce((count, row) => count + Object.keys(row).length, 0);
  // In turns: other programs disturb all three alike.
  const spent = { everything: [] as number[], racing: [] as number[], standing: [] as number[] };
  for (let i = 1; i <= runs; i++) {
    // A fifth of a second of racing per round, which is one interval.
    const state = raceAt(i / 5);
    spent.everything.push(timed(() => newcomer.setDefinitions(definitions, state)));
    spent.racing.push(timed(() => update(state)));
    // The very state of the line before: only the clock has moved on. Swapping the two would turn
    // this into the measurement of moving cars.
    spent.standing.push(timed(() => update(state)));
  }
  // The median, so that a few disturbed rounds don't shift the result.
  const everything = median(spent.everything);
  console.log(`  ${cells} values`);
  // Measured against itself, so its ratio is 1.00 and the other two can be read beside it.
  report('all of them anew', everything, everything);
  report('the cars have moved on', median(spent.racing), everything);
  report('nothing has changed', median(spent.standing), everything);
}

/**
 * 10 ms would be 5.0 % of the interval.
 */
function report(what: string, ms: number, of: number): void {
  const share = ((ms / budgetMs) * 100).toFixed(1);
  console.log(
    `  ${what}: ${ms.toFixed(2)} ms, ${share} % of the time there is, ratio ${(ms / of).toFixed(2)}`,
  );
}

function timed(run: () => void): number {
  const start = performance.now();
  run();
  return performance.now() - start;
}

/** Every kind of work: sums, words, places among the cars and in the table, earlier laps, gaps. */
function driverTables(): CustomDataCollection[] {
  const lap = { kind: 'source', key: 'driver.lastLapTimeSec' };
  const best = { kind: 'source', key: 'driver.bestLapTimeSec' };
  const bonus = { collectionId: 'cd-bonus', fieldId: 'cd-bonus' };
  const points = { kind: 'source', key: 'championship.confirmedPoints' };
  const none = { kind: 'literal', value: 0, unit: 'count' };
  const average = { kind: 'lapAverage', source: 'driver.lastLapTimeSec', laps: 3 };
  // A driver without points counts with 0, so the sum with the bonus has two numbers to add.
  const total = { kind: 'fallback', value: points, otherwise: none };
  const calculations: Pick<CustomDataField, 'type' | 'unit' | 'calculation'>[] = [
    {
      type: 'number',
      unit: 'seconds',
      calculation: { kind: 'math', op: 'subtract', left: lap, right: best },
    },
    {
      type: 'number',
      unit: 'count',
      calculation: { kind: 'rank', source: 'driver.speedKph', over: 'class', order: 'desc' },
    },
    {
      type: 'number',
      unit: 'count',
      calculation: { kind: 'math', op: 'add', left: { kind: 'field', ...bonus }, right: total },
    },
    {
      type: 'text',
      calculation: {
        kind: 'format',
        as: 'lapTime',
        value: { kind: 'fallback', value: average, otherwise: lap },
      },
    },
    { type: 'number', unit: 'count', calculation: { kind: 'tableRank', ...bonus, order: 'desc' } },
    { type: 'number', unit: 'seconds', calculation: { kind: 'gap', to: 'ahead' } },
    {
      type: 'number',
      unit: 'seconds',
      calculation: { kind: 'aggregate', op: 'average', source: 'driver.bestLapTimeSec', over: 'field' },
    },
  ];
  // The seven calculations take turns over 32 fields, so the first four of them come five times
  // and the others four times. The spread stands last, and its type replaces "text".
  const fields: CustomDataField[] = Array.from({ length: 32 }, (_, i) => ({
    id: `cd-${i}`,
    name: `Field ${i}`,
    type: 'text',
    ...calculations[i % calculations.length],
  }));
  // Drivers 100 to 499 share 50 different bonuses, eight drivers to each, so ranking the table has
  // to deal with ties.
  const rows = Array.from({ length: 400 }, (_, i) => [100 + i, { 'cd-bonus': i % 50 }]);
  const stored: CustomDataField = { id: 'cd-bonus', name: 'Bonus', type: 'number', unit: 'count' };
  // The rows are empty because nothing is stored in this table: its fields are all calculated.
  const ids = Object.fromEntries(rows.map(([custId]) => [custId, {}]));
  return [
    { id: 'cd-bonus', name: 'Bonus', scope: 'driver', fields: [stored], rows: Object.fromEntries(rows) },
    { id: 'cd-drivers', name: 'Drivers', scope: 'driver', fields, rows: ids },
  ];
}

/**
 * Depends on the time alone, so every run of the benchmark goes through the same race.
 */
function raceAt(time: number): SimState {
  return {
    ...emptySimState(),
    trackId: 1,
    sessionKind: 'race',
    sessionTime: time,
    cars: Array.from({ length: 60 }, (_, i) => {
      // Car 50 laps in 91 s with a best of 90 s. Speeds climb and wrap round at 240 km/h: car 59
      // has 209 at the start and 154 after 5 s, so the ranking by speed keeps changing.
      const ownLapSec = 90 + i / 50;
      return simCar(i, {
        speedKph: 150 + ((time * 7 + i) % 90),
        lapsCompleted: Math.floor(time / ownLapSec),
        lastLapTimeSec: ownLapSec,
        bestLapTimeSec: ownLapSec - 1,
        gapToLeaderSec: i,
        intervalSec: 1 + Math.sin(time + i) / 2,
      });
    }),
  };
}
