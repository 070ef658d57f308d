/*
 * Builds small fields from a distance and a few marks for each car, lets the code under test
 * rewrite the places, and compares the resulting order of car indexes. The index is also the
 * starting order, so "0 1 2" means that nothing has moved.
 */
import { expect, test } from 'vitest';
import type { SimCar } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { placeStoppedCars } from './stoppedCars.ts';

/** In the simulator's order; the number is how far each has driven. */
function orderOf(...cars: [way: number, has?: 'stopped', patch?: Partial<SimCar>][]) {
  const field = cars.map(([way, , patch], carIdx) =>
    simCar(carIdx, { lapDistPct: way, position: carIdx + 1, classId: carIdx % 2, ...patch }),
  );
  const hasStopped = ({ carIdx }: SimCar) => cars[carIdx]?.[1] === 'stopped';
  placeStoppedCars(field, hasStopped, (car) => car.lapDistPct);
  // The places are written into the cars themselves, while the array keeps its order.
  const ordered = field.toSorted((a, b) => a.position - b.position);
  return ordered.map(({ carIdx }) => carIdx).join(' ');
}

const inLane = { onPitRoad: true };
/**
 * At 0.3 against 0.1 this car would be far enough ahead to have passed; its location alone keeps
 * it behind.
 */
const gone = { trackLoc: 'not-in-world' } as const;

test.each<[string, string, Parameters<typeof orderOf>]>([
  ['nobody has stopped', '0 1 2', [[0.1], [0.2], [0.3]]],
  ['who stops falls behind all that pass', '1 2 0 3', [[0.1, 'stopped', inLane], [0.3], [0.2], [0.05]]],
  [
    'who has passed only him is ahead of nobody else on the road',
    '2 0 1 3',
    [[0.2, 'stopped', inLane], [0.1], [0.3], [0.05]],
  ],
  [
    'also the leader, when the field has left the pits before',
    '2 1 0',
    [
      [0.1, 'stopped'],
      [0.2, 'stopped'],
      [0.3, 'stopped'],
    ],
  ],
  ['beside each other they keep their order', '0 1', [[0.1, 'stopped'], [0.1005]]],
  [
    'in the lane nobody passes',
    '0 1',
    [
      [0.1, 'stopped', inLane],
      [0.12, 'stopped', inLane],
    ],
  ],
  [
    'but who comes in a lap later has',
    '1 0',
    [
      [0.1, 'stopped', inLane],
      [0.95, 'stopped', inLane],
    ],
  ],
  [
    'a car that has left passes nobody',
    '0 1',
    [
      [0.1, 'stopped'],
      [0.3, undefined, gone],
    ],
  ],
])('%s', (_, order, cars) => {
  expect(orderOf(...cars)).toBe(order);
});
