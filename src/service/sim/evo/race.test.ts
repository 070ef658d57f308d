import { expect, test } from 'vitest';
import type { SimState } from '#common/domain/live/simState.ts';
import { fastestCar } from '#common/race/carTables.ts';
import { EvoStandIn } from '../../../../tests/lib/evoStandIn.ts';
import { EvoPages, type Reading } from './pages.ts';
import { EvoRace } from './race.ts';

const log = { debug: () => {} };

test('the order of the field is worked out once the shown car has driven a lap', () => {
  const simulator = new EvoStandIn();
  const { weekend } = simulator;
  const pages = new EvoPages(simulator.shared());
  const race = new EvoRace({ log, restore: null, configure: () => {} });
  const fieldSizes = new Set<number>();
  // Mismatches are gathered rather than thrown, so that a failure shows how they develop over the
  // race.
  const wrong: string[] = [];
  let last: SimState | null = null;
  for (let ms = 1_000_000; ; ms += 100) {
    simulator.step();
    if (weekend.isOver) break;
    const reading = pages.read();
    const state = reading && race.read(reading, ms);
    if (!state) throw new Error('nothing was read');
    fieldSizes.add(state.cars.length);
    last = state;
    if (state.racePhase === 'pre') {
      const grid = state.cars.toSorted((a, b) => (a.startPosition ?? 0) - (b.startPosition ?? 0));
      expect(grid.map(({ carIdx }) => carIdx)).toEqual(weekend.racers.map(({ carIdx }) => carIdx));
    }
    if (!weekend.race || state.racePhase === 'pre') continue;
    const places = state.cars.map((car) => car.position).sort((a, b) => a - b);
    // Sorted places have to be exactly 1, 2, 3 and so on; a gap or a place given twice shows up
    // here.
    if (places.some((place, i) => place !== i + 1)) wrong.push(`${weekend.time}: places ${places}`);
    for (const racer of weekend.racers) {
      const car = state.cars.find(({ carIdx }) => carIdx === racer.carIdx);
      // A car that is missing from the state counts as -9 laps, so it is reported instead of
      // passing for one with 0 laps.
      if (Math.abs((car?.lapsCompleted ?? -9) - weekend.run.times.laps(racer)) > 0) {
        wrong.push(
          `${weekend.time}: laps of ${racer.carIdx}: ${car?.lapsCompleted}, ${weekend.run.times.laps(racer)}`,
        );
      }
    }
  }
  // A Set keeps the order of first sight: one car was known at first, then all twelve.
  expect([...fieldSizes]).toEqual([1, 12]);
  expect(wrong.slice(0, 20)).toEqual([]);
  const order = last?.cars.toSorted((a, b) => a.position - b.position).map(({ carIdx }) => carIdx);
  expect(order).toEqual(weekend.run.times.order.map(({ carIdx }) => carIdx));
  // "ö" and "ß" are single bytes in latin1, the encoding in which the pages are read.
  expect(last?.cars.map(({ driverName }) => driverName)).toContain('Jörg Größer');
  // Only those of the shown car are told.
  expect(last?.cars.filter(({ bestLapTimeSec }) => bestLapTimeSec !== null)).toHaveLength(1);
  expect(fastestCar(last?.cars ?? [])).toBeNull();
});

test('a car that has left stays in the order, out of the world; one that was shown goes on with its laps', () => {
  const simulator = new EvoStandIn();
  const pages = new EvoPages(simulator.shared());
  const race = new EvoRace({ log, restore: null, configure: () => {} });
  let ms = 1_000_000;
  // Moves everything on by one tick; `change` can replace parts of the reading before the race
  // sees it.
  const next = (change: (reading: Reading) => Partial<Reading> = () => ({})) => {
    simulator.step();
    ms += 100;
    const reading = pages.read();
    if (!reading) throw new Error('nothing was read');
    return race.read({ ...reading, ...change(reading) }, ms).cars;
  };
  // Ticks until the whole field is known, as before that there is no car 12 to follow.
  while (next().length < 12);
  const placeOf = (cars: SimState['cars']) => cars.find(({ carNumber }) => carNumber === '12');

  const { lapDistPct: pct = 0, lapsCompleted = 0 } = placeOf(next()) ?? {};
  // Read without a step, so this is still the picture of the last tick.
  const id = pages.read()?.cars.at(-1)?.id ?? '';
  // For one tick the last car is the shown one, in the same spot but with three laps more than
  // reckoned. The next tick shows the usual car again, and the corrected count has to stay.
  next(({ shown }) => ({ focused: id, shown: { ...shown, pct, laps: lapsCompleted + 3 } }));
  expect(placeOf(next())).toMatchObject({ trackLoc: 'on-track', lapsCompleted: lapsCompleted + 3 });

  // The last car is cut from the reading, as if it had left the session.
  const left = placeOf(next(({ cars }) => ({ cars: cars.slice(0, -1) })));
  expect(left).toMatchObject({ trackLoc: 'not-in-world', lapsCompleted: lapsCompleted + 3 });
});
