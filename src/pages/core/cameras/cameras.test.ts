/*
 * Checks the rules behind the cameras without rendering anything: which crew members and camera
 * groups are picked, how a relay address is built and read back, and how a connection's state
 * follows from its events. Times and the relay's origin are passed in, so neither a clock nor the
 * deployment's settings matter.
 */
import { expect, test } from 'vitest';
import { type CamConnection, camAtRest, camConnection, camRetryMs, readCamMessage } from './camConnection.ts';
import { tvCameraGroup } from './cameraGroups.ts';
import { camViewLink, lacksVideoRelay, streamIdOfLink } from './camViewLink.ts';
import { crewCamsOf } from './crewCams.ts';

test('the crew is shown in the order asked for, without those who have no camera', () => {
  const member = (id: string, streamId: string) => ({ id, role: '', name: id, cam: { streamId } });
  const crew = [member('a', 'one'), member('b', 'none'), member('c', 'two'), { role: '', name: 'd' }];
  const names = (ids?: string[]) => crewCamsOf(crew, ids).map(({ name }) => name);
  expect(names()).toEqual(['a', 'c']);
  // An id that nobody has and a member without a camera both drop out, and the rest keep the order
  // of the ids, not of the crew.
  expect(names(['c', 'gone', 'b', 'a'])).toEqual(['c', 'a']);
});

// An exact "TV1" wins even when another TV group comes first; otherwise the first name that starts
// with "tv" in any case is taken.
test.each([
  [['Cockpit', 'TV2', 'TV1'], 'TV1'],
  [['Nose', 'tv static'], 'tv static'],
  [['Nose'], undefined],
])('of the groups %j the picture from the side is %s', (names, name) => {
  expect(tvCameraGroup(names.map((group, num) => ({ num, name: group })))?.name).toBe(name);
});

const relay = 'https://relay.example';

test("a camera's address carries only what the relay may be told", () => {
  // Of the two codecs the second fails its pattern and leaves the first in place. `noaudio` and
  // `push` aren't on the list, and the room decodes to "a b", whose space isn't allowed.
  const link = { streamId: 'abc', params: 'quality=0&codec=vp9&codec=evil;&noaudio=0&push=x&room=a%20b' };
  const query = (options?: object) => new URL(camViewLink(link, options, relay)?.url ?? relay).search;
  expect(query()).toBe('?view=abc&cleanoutput=1&autoplay=1&noaudio=1&quality=0&codec=vp9');
  // The link's quality 0 is below the cap of 2 and is raised to it.
  expect(query({ muted: false, qualityCap: 2 })).toBe(
    '?view=abc&cleanoutput=1&autoplay=1&quality=2&codec=vp9',
  );
  const local = { streamId: 'abc', source: 'local' as const, local: { deviceId: 'd', label: '' } };
  const others = [null, { streamId: 'none' }, { streamId: '' }, { streamId: 'a b' }, local];
  expect(others.map((other) => camViewLink(other, {}, relay))).toEqual(Array(5).fill(null));
  // Without a relay the operator is told so, but not where no stream is asked for.
  expect([link, { streamId: 'mock' }, ...others].map((one) => lacksVideoRelay(one, ''))).toEqual([
    ...[true, false, false, false, false, true, false],
  ]);
  expect(lacksVideoRelay(link, relay)).toBe(false);
});

test.each([
  ['https://www.relay.example/?push=bad%20id&v=abc', 'abc'],
  ['https://relay.example/?push=abc', 'abc'],
  ['https://relay.example.evil.example/?view=abc', null],
  ['abc', null],
])('the stream in "%s" is %s', (text, id) => expect(streamIdOfLink(text, relay)).toBe(id));

test('a camera counts as lost when it says so or falls silent', () => {
  const after = (...events: [Parameters<typeof camConnection>[1]['kind'], number][]): CamConnection =>
    events.reduce((state, [kind, now]) => camConnection(state, { kind, now }), camAtRest);
  expect(after(['mount', 0], ['connected', 10])).toEqual({ status: 'live', lastSeenMs: 10, failures: 0 });
  // The ping moves the last sign of life to 7000, so the tick sees 1000 ms of silence. Without it,
  // as in the next case, the same tick meets the limit of 8000 exactly, and that already counts as
  // lost.
  expect(after(['mount', 0], ['ping', 7000], ['tick', 8000]).status).toBe('connecting');
  expect(after(['mount', 0], ['tick', 8000])).toMatchObject({ status: 'offline', failures: 1 });
  // A new mount keeps the count of failures, which gives 2 here; the second "disconnected" finds
  // the status already offline and adds nothing.
  const lostTwice = after(['mount', 0], ['error', 1], ['mount', 2], ['disconnected', 3], ['disconnected', 4]);
  expect(lostTwice).toMatchObject({ status: 'offline', failures: 2 });
  expect([1, 2, 3, 4, 5, 9].map(camRetryMs)).toEqual([5000, 10_000, 20_000, 40_000, 60_000, 60_000]);
  expect(
    [
      { action: 'view-connection', value: true },
      { action: 'push-connection', value: 1 },
      { action: 'end-view-connection' },
      { stats: {} },
      'text',
    ].map(readCamMessage),
  ).toEqual(['connected', 'disconnected', 'disconnected', 'ping', null]);
});
