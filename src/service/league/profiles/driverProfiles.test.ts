/*
 * Runs the profile resolver on a temporary folder, with an invented backend and a clock that
 * stands still until a test moves it. The injected functions read the shared world object at each
 * call, so a test changes the answer, photo, league or time there, calls noteField, and awaits
 * whenIdle before it looks at the snapshot and the files. Opening twice on one folder acts as a
 * restart, because both services use the same cache file and photos.
 */
import { hash } from 'node:crypto';
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { HostedReply } from '../hosted/contracts.ts';
import { openDriverProfiles } from './driverProfileResolver.ts';
import { findHeadshotFile } from './headshots.ts';
import { readDriverProfile } from './readProfiles.ts';

const MINUTE = 60_000;
const field = [{ custId: 7 }];
/**
 * The first three bytes are how a JPEG starts, which is enough for the text behind them to be
 * stored as a .jpg.
 */
const jpeg = (text: string) => Buffer.concat([Buffer.from([0xff, 0xd8, 0xff]), Buffer.from(text)]);
const ann = jpeg('ann');
/**
 * The hash is that of the bytes passed in, so a download is kept only if world.photo holds the
 * same ones. The address is never reached, as the injected request answers in its place.
 */
const photoOf = (bytes: Buffer) => ({ hash: hash('sha256', bytes), url: 'https://photos.test/a' });
const body = (fields: object): HostedReply => ({ ok: true, body: { ...fields } });

function setUp(folder = tempFolder()) {
  // The clock starts at exactly ten minutes: 600000 - 0 isn't more than FRESH_MS, so the first
  // noteField doesn't look for absent drivers yet.
  const world = {
    clock: 10 * MINUTE,
    league: 'one' as string | null,
    enabled: true,
    photo: ann,
    answer: body({}) as HostedReply | Promise<HostedReply>,
    asked: [] as object[],
    warnings: [] as string[],
    onUpdate() {},
  };
  const photos = join(folder, 'headshots');
  const open = () =>
    openDriverProfiles({
      hosted: {
        async call(_name, question) {
          world.asked.push(question);
          // Read at the time of the call. A promise put here holds the reply back until the test
          // resolves it.
          return world.answer;
        },
      },
      isEnabled: () => world.enabled,
      leagueId: () => world.league,
      storage: jsonFileStorage(join(folder, 'profile-cache.json')),
      folder: photos,
      // Wrapped, so that a test can replace world.onUpdate after the service was opened.
      onUpdate: () => world.onUpdate(),
      onWithdrawn() {},
      log: { info() {}, warn: (line) => world.warnings.push(line) },
      now: () => world.clock,
      request: async () => new Response(new Uint8Array(world.photo)),
    });
  return { world, open, photos, files: () => readdir(photos).catch(() => []) };
}

test('a photo stands beside its profile, outlasts a restart, and goes with its files when it is withdrawn', async () => {
  const { world, open, photos, files } = setUp();
  world.answer = body({
    profiles: { 7: { displayName: ' Ann\u0007 ', nationality: 'ger' } },
    photos: { 7: photoOf(ann) },
    leagueContext: { 7: { stubTeam: 'Red', stubCarNumber: '#07' } },
  });
  const first = await open();
  first.noteField(field);
  await first.whenIdle();
  const { hash: photoHash } = photoOf(ann);
  expect(first.snapshot()).toEqual({ 7: { displayName: 'Ann', nationality: 'DE', photoHash } });
  expect(first.leagueContext().get(7)).toEqual({ stubTeam: 'Red', stubCarNumber: '07' });
  expect(findHeadshotFile(photos, 7, photoHash)).toMatch(/\.jpg$/);

  const second = await open();
  expect(second.snapshot()).toEqual(first.snapshot());
  // The cached entry has age 0, below ten minutes, so driver 7 is marked as attempted and no
  // second question goes out.
  second.noteField(field);
  expect(world.asked).toHaveLength(1);

  // Eleven minutes are more than FRESH_MS: the attempted drivers are forgotten and the entry is
  // old enough to be asked for again.
  world.clock += 11 * MINUTE;
  world.answer = body({ profiles: { 7: { displayName: 'Ann' } } });
  second.noteField(field);
  await second.whenIdle();
  expect(second.snapshot()).toEqual({ 7: { displayName: 'Ann' } });
  expect(second.leagueContext().size).toBe(0);
  expect(await files()).toEqual([]);
});

test('a new photo takes the place of the old one on the card, never nothing in between', async () => {
  const { world, open, files } = setUp();
  const service = await open();
  const seen: (string | undefined)[] = [];
  world.onUpdate = () => {
    const photoHash = service.snapshot()[7]?.photoHash;
    // Updates come several times for one reply, so only changes are noted. The first is undefined,
    // because the resolver reports a reply before it fetches the photo.
    if (seen.length === 0 || seen.at(-1) !== photoHash) seen.push(photoHash);
  };
  for (const photo of [ann, jpeg('newer')]) {
    world.photo = photo;
    world.answer = body({ photos: { 7: photoOf(photo) } });
    // The clock doesn't move here, so without this the second round would skip driver 7 as already
    // attempted.
    service.revalidate();
    service.noteField(field);
    await service.whenIdle();
  }
  expect(seen).toEqual([undefined, photoOf(ann).hash, photoOf(jpeg('newer')).hash]);
  expect(await files()).toHaveLength(1);
});

test('another league, or one that takes its right back, leaves no name and no photo behind', async () => {
  const { world, open, files } = setUp();
  const full = body({ profiles: { 7: { team: 'Red' } }, photos: { 7: photoOf(ann) } });
  const service = await open();
  world.answer = full;
  service.noteField(field);
  await service.whenIdle();
  expect(await files()).toHaveLength(1);

  // The answer for the first league comes when the second one was chosen.
  let late = (_reply: HostedReply) => {};
  world.answer = new Promise((resolve) => {
    late = resolve;
  });
  service.revalidate();
  service.noteField(field);
  world.league = 'two';
  void service.reset();
  // The drain begun above is still running, so this only queues driver 7 again. That same drain
  // takes him up, and whenIdle waits for it.
  service.noteField(field);
  world.answer = body({ profiles: { 7: { team: 'Blue' } } });
  late(full);
  await service.whenIdle();
  expect(service.snapshot()).toEqual({ 7: { team: 'Blue' } });
  expect(world.asked.at(-1)).toMatchObject({ leagueId: 'two' });
  expect(await files()).toEqual([]);

  // Only a 403 makes the resolver forget everything; other refusals pause it and leave what is
  // known.
  world.answer = { ok: false, error: 'FORBIDDEN', status: 403 };
  service.revalidate();
  service.noteField(field);
  await service.whenIdle();
  expect(service.snapshot()).toEqual({});
});

test('a photo that both leagues have is here after the change from one to the other', async () => {
  const { world, open, photos } = setUp();
  const service = await open();
  world.answer = body({ photos: { 7: photoOf(ann) } });
  for (const league of ['one', 'two']) {
    world.league = league;
    // Deliberately not awaited: the question must wait until the old files are deleted. Otherwise
    // the photo about to go would pass for one that is here, and wouldn't be downloaded again.
    void service.reset();
    service.noteField(field);
    await service.whenIdle();
  }
  const photoHash = service.snapshot()[7]?.photoHash ?? '';
  expect(findHeadshotFile(photos, 7, photoHash)).not.toBeNull();
});

test('who withdraws his photo while others race is gone from the tables as well', async () => {
  const { world, open, files } = setUp();
  world.answer = body({ photos: { 7: photoOf(ann) } });
  const before = await open();
  before.noteField(field);
  await before.whenIdle();

  world.clock += 25 * 60 * MINUTE;
  world.answer = body({});
  const service = await open();
  // Driver 7 isn't in this field, but his entry is 25 hours old, past the limit of 24. So he is
  // queued behind driver 8, and the empty reply takes his photo away.
  service.noteField([{ custId: 8 }]);
  await service.whenIdle();
  expect([service.snapshot(), await files()]).toEqual([{}, []]);
});

test('while the backend is away what is known stays, it is asked once a minute, and told of once', async () => {
  const { world, open } = setUp();
  const service = await open();
  world.answer = body({ profiles: { 7: { team: 'Red' } } });
  service.noteField(field);
  await service.whenIdle();
  world.answer = { ok: false, error: '500', status: 500 };
  service.revalidate();
  // These are 360 rounds of ten seconds. Each refusal pauses for 60 seconds, so one round in six
  // asks: 60 questions, and 61 with the one that was answered before.
  for (let second = 0; second < 3600; second += 10) {
    world.clock += 10_000;
    service.noteField(field);
    await service.whenIdle();
  }
  expect(world.asked.length).toBeLessThanOrEqual(61);
  // A status equal to the last refusal isn't logged again until a good reply comes between.
  expect(world.warnings).toHaveLength(1);
  expect(service.snapshot()).toEqual({ 7: { team: 'Red' } });
  world.answer = body({ profiles: { 7: { team: 'Blue' } } });
  // The last question went out 50 seconds before the loop ended, so its pause has ten seconds
  // left, which this minute covers.
  world.clock += MINUTE;
  service.noteField(field);
  await service.whenIdle();
  expect(service.snapshot()).toEqual({ 7: { team: 'Blue' } });
});

test.each([
  ['another picture than was named', jpeg('eve')],
  ['a page in place of a picture', Buffer.from('<html>')],
  ['more than a photo needs', Buffer.concat([jpeg(''), Buffer.alloc(3 * 1024 * 1024)])],
])('%s is not kept', async (_, bytes) => {
  const { world, open, files } = setUp();
  const named = bytes.length === jpeg('eve').length ? ann : bytes;
  world.answer = body({ photos: { 7: photoOf(named) } });
  world.photo = bytes;
  const service = await open();
  service.noteField(field);
  await service.whenIdle();
  // The reply leaves an entry with neither profile nor photo hash, and the snapshot leaves such
  // drivers out.
  expect([service.snapshot(), await files()]).toEqual([{}, []]);
});

test('a profile holds what fits its fields, whatever is sent', () => {
  const sent = {
    bio: ` one\ntwo ${'x'.repeat(600)}`,
    socials: { twitch: 'ann', myspace: 'old', x: 5 },
    carNumber: '12-3',
    verification: 'trusted',
    claimed: 'yes',
    photoHash: 'a',
  };
  const profile = readDriverProfile(sent);
  expect(profile).toEqual({ bio: expect.stringMatching(/^one\ntwo x+$/), socials: { twitch: 'ann' } });
  // Trimmed, the text has 8 characters before the 600 x, 608 in all, and is cut to 500.
  expect(profile?.bio).toHaveLength(500);
  expect([readDriverProfile({}), readDriverProfile('x')]).toEqual([null, null]);
});
