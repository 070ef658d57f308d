/*
 * These tests pin down three parts of the track map: reading and placing corners, fitting the
 * track into a panel, and choosing which cars show their names. Each calls a plain function with
 * literal values, so nothing is rendered.
 */
import { expect, test } from 'vitest';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { carsWithNames } from './carsWithNames.ts';
import { readLapPct, withNewCorner } from './corners.ts';
import { mapFrame } from './mapFrame.ts';

test.each([
  ['12.345 %', 0.1235],
  ['150%', 0.9999],
  ['-3', 0],
  ['abc', null],
  ['%', null],
])('"%s" is %s of the lap', (text, lapPct) => expect(readLapPct(text, false)).toBe(lapPct));

test('a new corner stands halfway between the last one and the line', () => {
  const corner = (lapPct: number) => ({ lapPct, name: 'Sluice', dx: 0, dy: 0 });
  expect(withNewCorner([], 'New')[0]?.lapPct).toBe(0.5);
  expect(withNewCorner([corner(0.1), corner(0.9)], 'New')[2]).toMatchObject({ lapPct: 0.95, name: 'New' });
  // Half the way from 0.9999 to the line is 0.99995, which must not be rounded up to 1.
  expect(withNewCorner([corner(0.9999)], 'New').every(({ lapPct }) => lapPct < 1)).toBe(true);
});

test('the whole track has room, whatever the form of the panel', () => {
  const track = { x: 10, y: 0, width: 100, height: 50 };
  // Margins leave 200 × 460 px; the width decides with 100 / 200 = 0.5 units per px, so the view
  // is 120 × 250 units around the track.
  expect(mapFrame(track, { width: 240, height: 500 }, 20)).toEqual({
    viewBox: '0.0 -100.0 120.0 250.0',
    px: 0.5,
  });
  expect(mapFrame(track, { width: 30, height: 500 }, 20)).toBeNull();
});

test('names that would lie over each other give way to the car in the picture and to leaders', () => {
  const place = (carIdx: number, x: number, classPosition = carIdx + 1) => ({
    car: simCar(carIdx, { position: carIdx + 1, classPosition }),
    at: { x, y: 0 },
  });
  const places = [place(0, 0), place(1, 10), place(2, 20), place(3, 100), place(4, 200, 1)];
  // Car 2 keeps its name, so 0 and 1, at most 20 away, lose theirs.
  expect([...carsWithNames(places, 2, 1)]).toEqual([2, 4, 3]);
  const crowd = Array.from({ length: 60 }, (_, index) => place(index, index * 100));
  expect([...carsWithNames(crowd, 7, 1)]).toEqual([7, 0]);
});
