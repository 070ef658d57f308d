/*
 * Checks how places become unique and free of holes, and when the start window is open.
 * repairPositions returns a list and copies the cars it moves, so its input can be used again;
 * renumberPositions writes into the cars. The start window keeps state from call to call, so the
 * order of those calls matters.
 */
import { expect, test, vi } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { type PositionSource, renumberPositions, repairPositions } from './positionRepair.ts';
import { inStartWindow, newStartWindow } from './startWindow.ts';

/**
 * The index in the list becomes the car index.
 */
const field = (...places: [position: number, classPosition: number][]) =>
  places.map(([position, classPosition], carIdx) => simCar(carIdx, { position, classPosition }));
/**
 * Without sources all cars have the same priority, and the later tie breaks decide.
 */
const none = new Map<number, PositionSource>();

test('gives every place to one car and reports what moved', () => {
  const onRepair = vi.fn();
  // Overall, car 1 moves to 2 and pushes car 2 on to 3. In class, place 2 is free, so car 1 takes
  // it and car 2 stays on 3. The places of 999 aren't contested, however many cars have them.
  const cars = field([1, 1], [1, 1], [2, 3], [999, 999]);
  const repaired = repairPositions(cars, none, null, { onRepair });
  expect(repaired.map((car) => [car.position, car.classPosition])).toEqual([
    [1, 1],
    [2, 2],
    [3, 3],
    [999, 999],
  ]);
  expect(onRepair.mock.calls[0]?.[0]).toMatchObject({
    contested: [
      { scope: 'overall', number: 1, carIdxs: [0, 1] },
      { scope: 'class', classId: 1, number: 1, carIdxs: [0, 1] },
    ],
    moves: [
      { scope: 'overall', carIdx: 1, from: 1, to: 2 },
      { scope: 'class', carIdx: 1, from: 1, to: 2 },
      { scope: 'overall', carIdx: 2, from: 2, to: 3 },
    ],
  });
  // List order doesn't matter: with no place held twice the same array comes back.
  const sound = field([2, 2], [1, 1]);
  expect(repairPositions(sound, none, null, {})).toBe(sound);
});

test('a contested place goes to the better source, then to who held it, then to who is further', () => {
  const places = (cars: readonly { position: number }[]) => cars.map((car) => car.position);
  // Only the overall place is contested. With nothing else to tell them apart, the lower car index
  // would win, so each result of [2, 1] shows that its own rule decided.
  const cars = field([1, 1], [1, 2]);
  const sources = new Map<number, PositionSource>([
    [0, 'held'],
    [1, 'telemetry'],
  ]);
  expect(places(repairPositions(cars, sources, null, {}))).toEqual([2, 1]);
  const before = new Map([[1, { position: 1, classPosition: 2 }]]);
  expect(places(repairPositions(cars, none, before, {}))).toEqual([2, 1]);
  // The fold puts car 1 a hundredth of a lap ahead.
  const options = { progressTieBreak: true, lineFolds: new Map([[1, 0.01]]) };
  expect(places(repairPositions(cars, none, null, options))).toEqual([2, 1]);
});

test('closes holes but leaves cars without a place alone', () => {
  // Overall 2 and 5 become 1 and 2, in class 2 and 4 do. A second run finds nothing to close.
  const cars = field([2, 2], [5, 4], [999, 999]);
  expect(renumberPositions(cars)).toBe(true);
  expect(cars.map((car) => [car.position, car.classPosition])).toEqual([
    [1, 1],
    [2, 2],
    [999, 999],
  ]);
  expect(renumberPositions(cars)).toBe(false);
});

test('the start window opens at each green and never in a replay', () => {
  const window = newStartWindow();
  const at = (sessionTime: number, racePhase: 'pre' | 'racing', liveEdge = true) =>
    inStartWindow(window, { liveEdge, sessionKey: '1:2', isRace: true, racePhase, sessionTime });
  // The first racing tick is at 2 s: 14.9 s later the window is open, 15 s later it is closed.
  expect([at(1, 'pre'), at(2, 'racing'), at(16.9, 'racing'), at(17, 'racing')]).toEqual([
    false,
    true,
    true,
    false,
  ]);
  // A new green opens the window again and the scored cars are forgotten; away from the live edge
  // it is closed even 1 s after the green.
  window.scored.add(4);
  expect([at(50, 'pre'), at(60, 'racing'), at(61, 'racing', false)]).toEqual([false, true, false]);
  expect(window.scored.size).toBe(0);
});
