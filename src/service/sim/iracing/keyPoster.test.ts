/*
 * Checks the path from a key or a chat line to the window messages, with a fake window that
 * records what it is given and answers as the test tells it. The second test lets the loading of
 * the window fail. The last one checks by itself how the figures of a broadcast are packed into
 * the two parameters of a message.
 */
import { expect, test, vi } from 'vitest';
import { createKeyPoster } from './keyPoster.ts';
import { commandParameters, type PostResult, type WindowMessage } from './window.ts';

test('keys and letters become what a keyboard would send, and the window tells whether it takes them', async () => {
  const window = { result: 'ok' as PostResult, got: [] as WindowMessage[] };
  const load = vi.fn(async () => ({
    post(messages: readonly WindowMessage[]) {
      window.got.push(...messages);
      return window.result;
    },
    // A made-up scan code, easy to find again: Enter, 0x0d, gives 0x0e, which stands in bits 16
    // and up of 0x000e0001.
    scanCodeOf: (key: number) => key + 1,
  }));
  const keys = createKeyPoster({ log: { warn() {} }, load });
  expect(load).not.toHaveBeenCalled();
  expect(keys.status()).toEqual({ blocked: false, handleResolved: false });

  expect(await keys.typeLine('ñ!')).toBe('ok');
  // Letting a key go sets the highest bit, which makes the number negative in JavaScript; >>> 0
  // shows it unsigned. The splice empties the record for the next check.
  const got = () => window.got.splice(0).map(({ message, first, second }) => [message, first, second >>> 0]);
  expect(got()).toEqual([
    [0x102, 0xf1, 1],
    [0x102, 0x21, 1],
    [0x100, 0x0d, 0x000e0001],
    [0x101, 0x0d, 0xc00e0001],
  ]);
  keys.post(0x41, 'alt');
  // post answers nothing to wait for, so the test waits until the four messages have arrived.
  await vi.waitFor(() => expect(window.got).toHaveLength(4));
  expect(got()).toEqual([
    [0x104, 0x12, 0x20130001],
    [0x104, 0x41, 0x20420001],
    [0x105, 0x41, 0xe0420001],
    [0x101, 0x12, 0xc0130001],
  ]);

  window.result = 'denied';
  expect(await keys.typeLine('')).toBe('denied');
  expect(keys.status()).toEqual({ blocked: true, handleResolved: true });
  window.result = 'missing';
  expect(await keys.typeLine('')).toBe('missing');
  // A missing window tells nothing about permission, so blocked stays as the last refusal left it.
  expect(keys.status()).toEqual({ blocked: true, handleResolved: false });
});

test('a machine without such windows refuses all keys, and says so once', async () => {
  const warn = vi.fn();
  const keys = createKeyPoster({ log: { warn }, load: () => Promise.reject(new Error('no')) });
  expect(await Promise.all([keys.typeLine('a'), keys.typeLine('b')])).toEqual(['missing', 'missing']);
  expect(warn).toHaveBeenCalledOnce();
});

// The command takes the low 16 bits and the first figure the high ones: 5 and 1 give 0x10005, and
// -2 becomes 0xfffe. Two further figures share the second parameter, 9 | 1 << 16; a single one has
// all of it, as 216,000 wouldn't fit into 16 bits.
test.for([
  ['one figure', 5, [1], [0x10005, 0]],
  ['the leader, a camera group and a camera', 0, [-2, 9, 1], [0xfffe0000, 0x10009]],
  ['a frame after an hour', 4, [0, 216_000], [4, 216_000]],
  ['rewind', 3, [-16, 0], [0xfff00003, 0]],
] as const)('%s', ([, command, figures, [first, second]]) => {
  expect(commandParameters(command, figures)).toEqual({ first, second });
});
