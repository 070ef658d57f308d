/*
 * Plays sender and receiver: changes made from two records are applied to the earlier one, which
 * must then equal the later. Random values test correctness, a field of sixty cars tests size and
 * object identity.
 */
import { expect, test } from 'vitest';
import { decodeFrame, encodeFrame } from '../domain/live/codec.ts';
import { changesBetween, withChanges } from './changes.ts';

/**
 * Both sides of the comparison pass through the codec, so what it does to undefined can't make
 * them differ.
 */
const sent = <T>(value: T): T => decodeFrame(encodeFrame(value)) as T;

test('whatever changed, the other side ends up with the same', () => {
  const any = <T>(items: ArrayLike<T>) => items[Math.floor(Math.random() * items.length)] as T;
  const few = () => Math.floor(Math.random() * 5);
  const many = (make: () => unknown) => Array.from({ length: few() }, make);
  function value(depth: number): unknown {
    if (depth === 0) return any([0, 1, 2.5, '', 'text', true, null, undefined]);
    const record = () =>
      Object.fromEntries(
        many(() => [any(['a', 'b', 'c', 'constructor']), value(depth - 1)]) as [string, unknown][],
      );
    // Numbers from 0 to 4 let cars recur between lists, and twice within one.
    const car = () => ({ ...record(), carIdx: few() });
    return any([() => value(0), () => many(() => value(depth - 1)), record, () => many(car)])();
  }
  const payload = () => ({ a: value(3), b: value(3), c: value(3) });
  let before = payload();
  let there = sent(before);
  for (let round = 0; round < 20_000; round++) {
    // In about half the rounds b stays the same object, which the comparison skips.
    const after = { ...payload(), ...(Math.random() < 0.5 && { b: before.b }) };
    there = withChanges(there, sent(changesBetween(before, after)));
    expect(there).toEqual(sent(after));
    before = after;
  }
});

test('cars that change places cost little, and those that stay as they are stay the same objects', () => {
  const cars = Array.from({ length: 60 }, (_, carIdx) => ({
    carIdx,
    driverName: `Driver ${carIdx}`,
    gap: 0.5,
  }));
  const [first, second, ...others] = cars;
  const before = { cars };
  // The order becomes 1, 0, 2 and so on; only place 0 carries a change, its gap.
  const after = { cars: [{ ...second, gap: 0 }, first, ...others] };
  const changes = changesBetween(before, after);
  expect(encodeFrame(changes).length).toBeLessThan(120);
  const there = withChanges(before, changes);
  expect(there).toEqual(after);
  expect(there.cars.slice(1)).toEqual([first, ...others]);
  for (const [place, car] of there.cars.entries()) if (place > 0) expect(car).toBe(after.cars[place]);
  // A clone shares no object with the original, yet equal content gives empty changes and the
  // record itself comes back.
  expect(withChanges(before, changesBetween(before, structuredClone(before)))).toBe(before);
});
