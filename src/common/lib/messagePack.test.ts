/*
 * Checks the hand-written MessagePack writer and reader against each other and against a general
 * library in both directions. Since both keep their buffer and position between calls, several
 * tests make a second call to show that an earlier message or a failure leaves no trace.
 */
import { decode, encode } from '@msgpack/msgpack';
import { expect, test } from 'vitest';
import { encodeMessagePack } from './messagePack.ts';
import { readMessagePack } from './readMessagePack.ts';

/**
 * Values on both sides of each change of form: 127 fits the head byte, 128 needs two more bytes,
 * 65_536 four, and 2 ** 32 is written as a float.
 */
const numbers = [0, 127, 128, 255, 256, 65_535, 65_536, 2 ** 32 - 1, 2 ** 32, 2 ** 53, 0.1, Number.NaN];
/**
 * 'é' takes two bytes, so sixteen of them pass the check for short texts by length, yet need the
 * longer head for 32 bytes.
 */
const texts = ['', 'x'.repeat(31), 'x'.repeat(32), 'é'.repeat(16), 'Räikkönen 🏁', 'x'.repeat(70_000)];

// The negatives leave out 0, because -0 arrives as 0 and `toEqual` tells the two apart.
test.each<[string, unknown]>([
  ['numbers', [...numbers, ...numbers.slice(1).map((value) => -value)]],
  ['texts', [...texts, null, true, false]],
  ['empty lists and records', [[], {}, Object.groupBy([], String)]],
  ['long lists', [Array(15).fill(1), Array(16).fill(1), Array(70_000).fill(1)]],
  ['long records', [15, 16, 70_000].map((size) => Object.fromEntries(Array(size).fill(1).entries()))],
])('%s arrive as they were', (_, value) => {
  expect(decode(encodeMessagePack(value))).toEqual(value);
  expect(readMessagePack(encodeMessagePack(value))).toEqual([value]);
  // The library picks compact forms that our writer doesn't use, such as one byte after the head
  // for 128.
  expect(readMessagePack(encode(value)), 'as others write them').toEqual([value]);
});

test('undefined fields stay absent, and one message never spoils the next', () => {
  const first = encodeMessagePack({ theme: undefined, seq: 1, list: [undefined] });
  // Encoded before the first is decoded: both use one buffer, so the first survives only as a
  // copy.
  const second = encodeMessagePack({ seq: 2 });
  expect(decode(first)).toStrictEqual({ seq: 1, list: [null] });
  // Twenty undefined fields and a real one: the head has to announce 1, not 21.
  const sparse = Object.fromEntries([...Array(20).entries(), ['last', 1]]);
  expect(decode(encodeMessagePack(sparse))).toStrictEqual({ last: 1 });
  expect(second).toEqual(encode({ seq: 2 }));
});

test('throws for what can not be sent, and works on', () => {
  const loop: Record<string, unknown> = {};
  loop.self = loop;
  expect(() => encodeMessagePack(loop)).toThrow('nested too deep');
  expect(() => encodeMessagePack({ run: () => 1 })).toThrow("A function can't be sent");
  expect(() => encodeMessagePack([new Date()])).toThrow('Only plain records');
  expect(decode(encodeMessagePack('ok'))).toBe('ok');
});

test.each<[string, Uint8Array]>([
  ['cut off in a text', encodeMessagePack({ name: 'Räikkönen' }).subarray(0, -2)],
  ['cut off in a list', encodeMessagePack([1, 2, 3]).subarray(0, -1)],
  ['a date', encode({ at: new Date() })],
  ['bytes', encode(new Uint8Array(3))],
  ['a key that would change the record itself', new Uint8Array([0x81, ...encode('__proto__'), 0x80])],
  ['endless nesting', new Uint8Array(100_000).fill(0x91)],
])('refuses %s, and works on', (_, message) => {
  // The failed read stops midway; the next one has to start from its own first byte.
  expect(() => readMessagePack(message)).toThrow();
  expect(readMessagePack(encodeMessagePack('ok'))).toEqual(['ok']);
});
