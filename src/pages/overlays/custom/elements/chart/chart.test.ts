/*
 * Covers the chart from the choice of cars to the spacing of labels. Selection, colours, points
 * per metric, the limit on points and the sample race are checked as plain data, without drawing
 * anything. One small history of two cars serves the cases for single metrics, while the other
 * tests build their own.
 */
import { expect, test } from 'vitest';
import type { ChartElement } from '#common/document/format/elements.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PositionHistory } from '#common/domain/live/raceRecords.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { spread } from './ChartDrawing.tsx';
import { chartField, listCars } from './chartCars.ts';
import { chartData, sampleHistory, seriesPoints } from './chartData.ts';

const cars = (count: number, lastLap: number) =>
  Array.from({ length: count }, (_, carIdx) => ({ carIdx, label: '', colour: '', lastLap }));

test('too many points cost the oldest laps, of all cars alike', () => {
  const places = Array.from({ length: 31 }, () => 3);
  const tracks = cars(10, 30).map(({ carIdx }) => [carIdx, { start: 1, pos: places, cls: places }]);
  const history = { anchorLap: 0, cars: Object.fromEntries(tracks) };
  const field = { cars: cars(10, 30), leaderIdx: 0 };
  // Ten cars cost 10 points a lap, so 125 points pay for 12 whole laps, 19 to 30; the 5 left over
  // aren't spent on part of lap 18.
  const data = chartData({ metric: 'position', maxPoints: 125 }, history, field);
  expect(data).toMatchObject({ minLap: 19, maxLap: 30 });
  expect(data?.series.map(({ points }) => points.length)).toEqual(Array(10).fill(12));
  // Even one lap costs more than 3 points, yet the newest is kept.
  expect(chartData({ metric: 'position', maxPoints: 3 }, history, field)).toMatchObject({ minLap: 30 });
});

/**
 * Times are in hundredths of a second and begin with lap 3, so the null of car 1 belongs to lap 5.
 */
const history: PositionHistory = {
  anchorLap: 3,
  lapTimeFromLap: 3,
  cars: {
    1: { start: 1, pos: [1, 2, 1, 1, 1, null], cls: [1], t: [9000, 9000, null, 9000] },
    2: { start: 2, pos: [2, 1, 2, 2, 2, 2], cls: [1], t: [9100, 9050, 9000, 9000] },
  },
};

// biome-ignore format: one case a line
test.each<[string, Pick<ChartElement, 'metric' | 'lapWindow'>, number[][]]>([
  ['places of laps that nobody saw are left out', { metric: 'position' }, [[0, 2], [3, 2], [4, 2], [5, 2]]],
  ['the start always shows', { metric: 'position', lapWindow: 1 }, [[0, 2], [5, 2]]],
  ['a gap ends with the first lap that the leader has no time for', { metric: 'gapToFirst' }, [[3, 1], [4, 1.5]]],
  ['lap times', { metric: 'lapTime', lapWindow: 2 }, [[5, 90], [6, 90]]],
])('%s', (_, el, expected) => {
  // Car 2 is measured against car 1. It loses 100 hundredths on lap 3 and 50 on lap 4, which adds
  // up to 1 and then 1.5 s; on lap 5 car 1 has no time and the gap ends.
  const points = seriesPoints(el, history, { carIdx: 2, lastLap: 5 }, history.cars[1]);
  expect(points.map(({ lap, value }) => [lap, value])).toEqual(expected);
});

test('charts show the cars that they name, in their order', () => {
  const field = ['7', '12', '3', '40'].map(
    (carNumber, carIdx) => ({ carIdx, carNumber, position: carIdx < 3 ? carIdx + 1 : 0 }) as StandingsCar,
  );
  const numbers = (list: ChartElement['cars'], anchor?: number) =>
    listCars(list, field, anchor).map(({ carNumber }) => carNumber);
  // A leading zero doesn't matter, and a number that no car has is skipped.
  expect(numbers({ type: 'chosen', carNumbers: ['040', '99', '7'] })).toEqual(['40', '7']);
  // Only one car is left behind the anchor, so asking for three gives just that one.
  expect(numbers({ type: 'focusedRivals', ahead: 1, behind: 3 }, 1)).toEqual(['7', '12', '3']);
  // The anchor has position 0 and isn't among the running cars, so there are no rivals to show.
  expect(numbers({ type: 'focusedRivals', ahead: 1, behind: 1 }, 3)).toEqual([]);
});

test('a design shows lines before the first race', () => {
  const field = { cars: cars(3, 12), leaderIdx: 0 };
  expect(chartData({ metric: 'gapToFirst' }, sampleHistory(field.cars), field)?.series).toHaveLength(3);
});

test('labels of close lines keep apart, within the chart', () => {
  // 11 is too close to 10 and moves down to 20, while 50 has room and stays.
  expect(spread([10, 11, 50], 10, 100)).toEqual([10, 20, 50]);
  // Here the lower limit wins, and the upper labels give way upwards.
  expect(spread([95, 98, 99], 10, 100)).toEqual([80, 90, 100]);
});

test('lines of one class have a colour each, and keep it when places change', () => {
  const coloursOf = (...order: number[]) => {
    const field = order.map(
      (carIdx, place) =>
        ({ carIdx, carNumber: `${carIdx}`, position: place + 1, classColor: '#fff' }) as StandingsCar,
    );
    // Without a session there is no team table, and the cars don't differ in class, so each colour
    // has to come from the car's own choice.
    const context = { standings: { cars: field } } as unknown as BindingContext;
    const { cars: shown } = chartField({ cars: { type: 'topN', n: 10 }, palette: 'team' }, context);
    return Object.fromEntries(shown.map(({ carIdx, colour }) => [carIdx, colour]));
  };
  const colours = coloursOf(3, 13, 1, 2);
  expect(new Set(Object.values(colours)).size).toBe(4);
  // The same cars in another order: colours may depend on the car index but not on the place.
  expect(coloursOf(2, 1, 13, 3)).toEqual(colours);
});
