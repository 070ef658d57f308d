/*
 * Checks the exact text of each key, since callers compare keys as strings, and that
 * `eventOfSession` can take a `sessionKey` apart again.
 */
import { expect, test } from 'vitest';
import type { SessionKind } from '../domain/enums.ts';
import {
  epochSessionKey,
  eventOfSession,
  historySessionKey,
  impressionSessionKey,
  sessionKey,
} from './sessionKeys.ts';

/**
 * Has neither a service id nor a track, so `sessionKey` gives null until a row patches one in.
 */
const session = {
  subSessionId: 0,
  sessionNum: 0,
  sessionKind: 'race' as SessionKind,
  trackId: 0,
  trackName: '',
};

// A positive `subSessionId` is enough even for an unknown kind; offline keys need a kind and a
// track, whose name is trimmed.
test.each([
  [{ subSessionId: 123, sessionNum: 2, sessionKind: 'unknown' as const }, '123:2'],
  [{ sessionNum: 2, trackId: 47, trackName: 'Oval' }, 'offline:47:2'],
  [{ sessionNum: 2, trackId: 47, eventEpoch: 1 }, 'offline:47:2:1'],
  [{ trackName: ' Oval ' }, 'offline:Oval:0'],
  [{ trackName: '  ' }, null],
  [{ trackId: 47, sessionKind: 'unknown' as const }, null],
])('%j is the session %s', (patch, key) => expect(sessionKey({ ...session, ...patch })).toBe(key));

test('the other keys name a session without a server, too', () => {
  expect(historySessionKey(session)).toBe('0:0');
  expect(epochSessionKey({ subSessionId: 5, sessionNum: 2 })).toBe('5:0:2');
  expect(epochSessionKey({ subSessionId: 5, sessionNum: 2, eventEpoch: 3 })).toBe('5:3:2');
  expect(impressionSessionKey(undefined, null)).toBe('');
  expect(impressionSessionKey(undefined, 2)).toBe('0:2');
});

// The session number is cut out and the epoch stays: '123:2:1' becomes '123:1', while '123:2'
// becomes '123'.
test.each([
  ['123:0', '123:2', true],
  ['123:0:1', '123:2:1', true],
  ['offline:47:0', 'offline:47:2', true],
  ['offline:47:0:1', 'offline:47:2:1', true],
  ['123:2', '123:2:1', false],
  ['123:2', '124:2', false],
])('sessions %s and %s are of one event: %s', (a, b, isSame) => {
  expect(eventOfSession(a) === eventOfSession(b)).toBe(isSame);
});
