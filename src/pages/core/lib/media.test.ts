/*
 * Checks the helpers behind pictures, cameras, links, motion and names as plain functions: values
 * go in, and addresses, orders or states come out, with no page drawn. Where time matters, for
 * failed pictures and the camera's connection, it is passed in as a number, so no test waits or
 * needs a fake clock. Results that must be the very same object are compared with `toBe`, the
 * others by content.
 */
import { expect, test } from 'vitest';
import { canvasOffAir, docCanvas, isCanvasSize } from '../../../common/document/format/canvas.ts';
import { type CamConnection, camAtRest, camConnection, camRetryMs, readCamMessage } from './camConnection.ts';
import { tvCameraGroup } from './cameraGroups.ts';
import { camViewLink, streamIdOfLink } from './camViewLink.ts';
import { BLANK_IMAGE, carAssetUrl, carImageKey, carImageUrl, missTracker } from './carImage.ts';
import { crewCamsOf } from './crewCams.ts';
import { socialLinks } from './driverProfiles.ts';
import { demoDriverProfiles, headshotUrl } from './headshot.ts';
import { leagueScheduleTitle } from './leagueSchedule.ts';
import { overlayDisplayName } from './overlayName.ts';
import { scaleMs, scaleTransition } from './useSceneMotion.ts';
import { orderedIds } from './useStoredList.ts';

test("a car's picture changes its address with the paint", () => {
  const car = { carIdx: 4, custId: 31, paintUrl: null };
  // Without a paint `p` is 0. With one it is a hash in base 36, so a new paint makes a new address
  // and the browser can't answer with the picture it has cached for the old one.
  expect(carImageUrl(car)).toBe('http://localhost:7878/assets/car/4?cust=31&p=0');
  // The known FNV-1a value of "foobar", 0xbf9cf968.
  expect(carImageUrl({ ...car, paintUrl: 'foobar' })).toContain(`&p=${(0xbf9cf968).toString(36)}`);
  expect(carAssetUrl({ carRenderOverrides: { 31: 'assets/art/a.png' } }, car)).toBe(
    'http://localhost:7878/assets/art/a.png',
  );
  // A `custId` of 0 identifies nobody, so the key falls back to the car's index; the prefixes c
  // and i keep the two kinds of number apart.
  expect([car, { carIdx: 4, custId: 0 }].map(carImageKey)).toEqual(['c31', 'i4']);
  expect(BLANK_IMAGE).toMatch(/^data:image/);
});

test('a picture that fails is left alone for longer each time, half an hour at most', () => {
  const misses = missTracker();
  const minutes = (count: number) => count * 60_000;
  // The picture fails again at time 0 in each turn, and the wait doubles: 5, 10, 20, then 30
  // minutes instead of 40. The end is exclusive: one millisecond before it the picture still
  // waits, at the full time it may be tried.
  const waits = [5, 10, 20, 30, 30].map((wait) => {
    misses.failed('a', 0);
    return [misses.isWaiting('a', minutes(wait) - 1), misses.isWaiting('a', minutes(wait))];
  });
  expect(waits).toEqual(Array(5).fill([true, false]));
  misses.loaded('a');
  expect(misses.isWaiting('a', 0)).toBe(false);
});

test('drivers are found where they say, and nowhere unsafe', () => {
  // A handle works with or without its @. The plain http address and the blank entry give no link
  // at all.
  const socials = { youtube: '@kestering', discord: 'http://discord.example/x', x: ' ', tiktok: 'lap' };
  expect(socialLinks({ socials }).map(({ label, url }) => [label, url])).toEqual([
    ['YouTube', 'https://www.youtube.com/@kestering'],
    ['TikTok', 'https://www.tiktok.com/@lap'],
  ]);
  expect(headshotUrl(31, 'a/b')).toBe('http://localhost:7878/assets/headshot/31?v=a%2Fb');
  // No address without a whole, positive driver number and a version.
  expect([headshotUrl(0, 'a'), headshotUrl(31, ''), headshotUrl(1.5, 'a')]).toEqual([null, null, null]);
  // Drivers 4 and 7 get no profile, so whoever shows the demo must cope with a driver who has
  // none.
  expect(Object.keys(demoDriverProfiles([1, 2, 3, 4, 5, 6, 7]))).toEqual(['1', '2', '3', '5', '6']);
});

test('the crew is shown in the order asked for, without those who have no camera', () => {
  const member = (id: string, streamId: string) => ({ id, role: '', name: id, cam: { streamId } });
  // There are two ways to have no camera: the stream "none", and no `cam` at all.
  const crew = [member('a', 'one'), member('b', 'none'), member('c', 'two'), { role: '', name: 'd' }];
  const names = (ids?: string[]) => crewCamsOf(crew, ids).map(({ name }) => name);
  expect(names()).toEqual(['a', 'c']);
  // The ids set the order; an unknown one and a member without a camera are passed over and leave
  // no gap.
  expect(names(['c', 'gone', 'b', 'a'])).toEqual(['c', 'a']);
});

// TV1 is preferred even when TV2 stands before it, other names are matched whatever their case,
// and without a TV group there is no answer.
test.each([
  [['Cockpit', 'TV2', 'TV1'], 'TV1'],
  [['Nose', 'tv static'], 'tv static'],
  [['Nose'], undefined],
])('of the groups %j the picture from the side is %s', (names, name) => {
  expect(tvCameraGroup(names.map((group, num) => ({ num, name: group })))?.name).toBe(name);
});

const relay = 'https://relay.example';

test("a camera's address carries only what the relay may be told", () => {
  const link = { streamId: 'abc', params: 'quality=0&codec=vp9&codec=evil;&noaudio=0&push=x&room=a%20b' };
  const query = (options?: object) => new URL(camViewLink(link, options, relay)?.url ?? relay).search;
  // `push`, `room` and the malformed second codec are dropped. `noaudio=1` comes from the muting
  // that is on by default, not from the link, whose own `noaudio=0` has no say.
  expect(query()).toBe('?view=abc&cleanoutput=1&autoplay=1&noaudio=1&quality=0&codec=vp9');
  // The cap lifts the link's quality number from 0 to 2.
  expect(query({ muted: false, qualityCap: 2 })).toBe(
    '?view=abc&cleanoutput=1&autoplay=1&quality=2&codec=vp9',
  );
  const local = { streamId: 'abc', source: 'local' as const, local: { deviceId: 'd', label: '' } };
  const others = [null, { streamId: 'none' }, { streamId: '' }, { streamId: 'a b' }, local];
  expect(others.map((other) => camViewLink(other, {}, relay))).toEqual(Array(5).fill(null));
});

// The host must match as a whole, apart from a leading www; one that merely begins with the
// relay's name is refused. An id with a space is skipped, and the next parameter that holds a
// usable one counts.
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
  // Silence is counted from the last sign of life: the ping at 7000 leaves only 1000 ms at the
  // tick. Without it, the next case has 8000 ms of silence and is offline.
  expect(after(['mount', 0], ['ping', 7000], ['tick', 8000]).status).toBe('connecting');
  expect(after(['mount', 0], ['tick', 8000])).toMatchObject({ status: 'offline', failures: 1 });
  // Mounting again keeps the count of failures, and a second "disconnected" in a row adds nothing:
  // one failure from the error, one from the first loss.
  const lostTwice = after(['mount', 0], ['error', 1], ['mount', 2], ['disconnected', 3], ['disconnected', 4]);
  expect(lostTwice).toMatchObject({ status: 'offline', failures: 2 });
  // The pause doubles from 5 seconds and stops at 60, where the fifth would be 80.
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

test('a slower pace stretches every kind of motion', () => {
  // At twice the length a spring needs a quarter of the stiffness and half the damping. Its
  // damping ratio then stays the same (10 / (2 × √100) = 5 / (2 × √25) = 0.5), so it swings alike,
  // only slower.
  expect(scaleTransition({ type: 'spring', stiffness: 100, damping: 10 }, 2)).toEqual({
    type: 'spring',
    stiffness: 25,
    damping: 5,
  });
  const mixed = { duration: 0.3, ease: [0, 1, 0, 1], x: { type: 'spring', visualDuration: 0.4 } };
  // Durations are scaled at every depth, 0.3 to 0.375 and 0.4 to 0.5, while the curve in `ease`
  // has no time in it and stays.
  expect(scaleTransition(mixed, 1.25)).toEqual({
    duration: 0.375,
    ease: [0, 1, 0, 1],
    x: { type: 'spring', visualDuration: 0.5 },
  });
  expect(scaleTransition(mixed, 1)).toBe(mixed);
  // 333 × 0.8 = 266.4 is rounded to whole milliseconds; a pace of 0 leaves the time as it was
  // instead of wiping the motion out.
  expect([scaleMs(333, 0.8), scaleMs(333, 0)]).toEqual([266, 333]);
});

test('a picture for social media stays off air', () => {
  // A size with a further key is refused, as is one that is too small.
  expect([{ w: 1080, h: 1350 }, { w: 1080, h: 1350, d: 1 }, { w: 5, h: 5 }, null].map(isCanvasSize)).toEqual([
    true,
    false,
    false,
    false,
  ]);
  expect(docCanvas({ canvas: { w: '5' } })).toEqual({ w: 1920, h: 1080 });
  const portrait = { canvas: { w: 1080, h: 1920 } };
  const square = { canvas: { w: 1080, h: 1080 }, canvasOnAir: true };
  // The portrait goes on air only with its flag; the square stays off air in spite of it.
  expect([{}, portrait, { ...portrait, canvasOnAir: true }, square].map(canvasOffAir)).toEqual([
    false,
    true,
    false,
    true,
  ]);
});

test('names and orders of the overlays', () => {
  // This translator returns the key and its variables, so the tests see which text was chosen.
  const t = (key: string, vars?: object) => key + (vars ? JSON.stringify(vars) : '');
  expect(overlayDisplayName('grid', undefined, t)).toBe('overlay.name.grid');
  expect(overlayDisplayName('custom:a', 'Mine', t)).toBe('control.ob.yours{"name":"Mine"}');
  expect(overlayDisplayName('gone', undefined, t)).toBeNull();
  const stored = ['b', 'a', 'old'];
  // Stored ids come first in their stored order, the unknown "old" falls out, and the new c goes
  // to the end.
  expect(orderedIds(stored, ['a', 'b', 'c'], true)).toEqual(['b', 'a', 'c']);
  expect(orderedIds(stored, ['a', 'b'], false)).toBe(stored);
  const league = {
    leagueId: '',
    seasonId: '',
    seasonName: '',
    leagueName: ' Harbour ',
    hasLogo: false,
    timeZone: '',
  };
  expect(leagueScheduleTitle({ title: ' ', fromLeague: league }, { brand: { focusTeam: null } })).toBe(
    'Harbour',
  );
});
