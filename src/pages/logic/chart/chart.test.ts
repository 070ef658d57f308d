/*
 * Checks the geometry of the lap chart and the series drawn in it. The plot tests turn laps and
 * places into ticks and coordinates that can be worked out by hand. The series tests cover which
 * laps, cars and pit stops get onto the chart, and the places won along a line.
 */
import { expect, test } from 'vitest';
import type { PitLogEntry } from '#common/domain/live/raceRecords.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { type ChartBox, chartBounds, chartPoint, niceTicks, polylinePoints, scaleChartBox } from './plot.ts';
import {
  type ChartLaps,
  chartCars,
  chartLastLap,
  chartNet,
  pitMarkers,
  seriesPoints,
} from './positionSeries.ts';

// From 1 to 37 with 6 ticks the raw step is 36 / 5 = 7.2, which rounds up to 10; both ends are
// added to the multiples of 10. From 1 to 3 the step would be 0.5, but it never goes below one
// whole lap or place.
test.each([
  [1, 37, 6, [1, 10, 20, 30, 37]],
  [0, 20, 5, [0, 5, 10, 15, 20]],
  [1, 3, 6, [1, 2, 3]],
  [3, 3, 5, [3]],
  [3, Number.NaN, 5, [3]],
])('from %s to %s, about %s ticks', (min, max, count, ticks) =>
  expect(niceTicks(min, max, count)).toEqual(ticks),
);

test('the line runs from the grid to the last lap, the best place at the top', () => {
  const box: ChartBox = { w: 900, h: 400, pad: { l: 50, r: 50, t: 20, b: 20 } };
  const points = [
    { lap: 0, pos: 5 },
    { lap: 10, pos: 1 },
    { lap: 20, pos: 3 },
  ];
  const bounds = chartBounds([{ points }]);
  if (!bounds) throw new Error('no bounds');
  // Lap 10 of 0 to 20 is halfway across the 800 units between the pads: 50 + 400 = 450. Place 3 of
  // 1 to 5 is halfway down the 360: 20 + 180 = 200.
  expect(polylinePoints(points, bounds, box)).toBe('50.0,380.0 450.0,20.0 850.0,200.0');
  // Doubled pads leave 400 - 80 = 320 units of height, so the last place is at 40 + 320 = 360.
  expect(polylinePoints(points.slice(0, 1), bounds, scaleChartBox(box, 2))).toBe('100.0,360.0');
  const alone = { lap: 4, pos: 2 };
  // A range of zero would divide by zero, so the point goes to the middle of the box.
  expect(chartPoint(alone, { minLap: 4, maxLap: 4, minPos: 2, maxPos: 2 }, box)).toEqual({ x: 450, y: 200 });
  expect(chartBounds([{ points: [] }])).toBeNull();
});

/**
 * The index in `pos` is the lap. Lap 2 has no place and is missing from every result, while lap 0
 * stays even when the range begins later.
 */
const track = { start: 4, pos: [4, 3, null, 2, 1, 1], cls: [2, 2, 2, 1, 1, 1] };
test.each<[Partial<ChartLaps>, number[]]>([
  [{}, [0, 1, 3, 4, 5]],
  [{ anchorLap: 3 }, [0, 3, 4, 5]],
  [{ fromLap: 4 }, [0, 4, 5]],
  [{ toLap: 3 }, [0, 1, 3]],
  [{ lastLap: 4.7 }, [0, 1, 3, 4]],
])('with %j the chart has the laps %j', (laps, shown) => {
  const all = { anchorLap: 0, fromLap: null, toLap: null, lastLap: 40 };
  expect(seriesPoints(track, 'overall', { ...all, ...laps }).map(({ lap }) => lap)).toEqual(shown);
});

test('stops stand on the line of their car', () => {
  const points = [
    { lap: 3, pos: 2 },
    { lap: 6, pos: 9 },
  ];
  const stops = [2, 5, 6, 7].map((entryLap) => ({ carIdx: 1, entryLap }) as PitLogEntry);
  const markers = pitMarkers(
    [{ carIdx: 1, colorIndex: 2, points }],
    [...stops, { ...stops[1], carIdx: 3 } as PitLogEntry],
  );
  // The stop on lap 5 takes place 2 from lap 3, the last point before it. Laps 2 and 7 lie outside
  // the line, and car 3 has no line at all.
  expect(markers).toEqual([
    { key: '1:5', colorIndex: 2, lap: 5, pos: 2 },
    { key: '1:6', colorIndex: 2, lap: 6, pos: 9 },
  ]);
});

test('the chart finds its cars', () => {
  const cars = ['7', '12', '0'].map((carNumber, carIdx) =>
    simCar(carIdx, { carNumber, lapsCompleted: carIdx }),
  );
  // Leading zeros and spaces don't matter, the order asked for is kept, and "07" doesn't add car 7
  // twice. An empty number doesn't match car 0.
  expect(chartCars(['012', ' 7', '', '07', '99', '0'], cars).map((car) => car.carIdx)).toEqual([1, 0, 2]);
  expect([chartLastLap(undefined, cars), chartLastLap(1, cars), chartLastLap(null, [])]).toEqual([2, 1, 0]);
});

test('the places won are those that the line tells', () => {
  const points = [5, 4, 7].map((pos, lap) => ({ lap, pos }));
  // The net is the first place minus the last, 5 - 7 = -2; without the point of lap 0 there is
  // none.
  expect([chartNet(points), chartNet(points.slice(0, 2)), chartNet(points.slice(1))]).toEqual([-2, 1, null]);
});
