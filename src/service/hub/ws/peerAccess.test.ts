/*
 * Runs mayChange over a table of callers, each with the key "secret" set and once more with no
 * key, where the loopback address alone may pass.
 */
import type { IncomingMessage } from 'node:http';
import { expect, test } from 'vitest';
import { mayChange } from './peerAccess.ts';

// The wrong key is one character short because timingSafeEqual throws on unequal lengths: the case
// also shows that digests are compared, not the keys.
test.each([
  ['this machine', '127.0.0.1', '/ws', {}, true],
  ['another machine', '192.168.1.9', '/ws?src=app', {}, false],
  ['another machine with the key', '192.168.1.9', '/ws?src=app&key=secret', {}, true],
  ['another machine with the header', '192.168.1.9', '/x', { 'x-qor-key': 'secret' }, true],
  ['a wrong key', '192.168.1.9', '/ws?key=secre', {}, false],
])('who may change things: %s', (_, remoteAddress, url, headers, expected) => {
  const request = { socket: { remoteAddress }, url, headers } as unknown as IncomingMessage;
  expect(mayChange(request, 'secret')).toBe(expected);
  expect(mayChange(request, undefined)).toBe(remoteAddress === '127.0.0.1');
});
