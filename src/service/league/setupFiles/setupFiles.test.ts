/*
 * Sends set-ups between machines by way of a real file. `openMachine` starts a runtime with
 * folders and settings of its own and catches the handlers that the part registers, so `leave` and
 * `arrive` run the export and import just as the bridge would. Machines opened with the same path
 * share that one file: what one writes, the other reads. The tests then compare the answers with
 * what the receiving settings hold, for pictures, leagues, looks, bare profiles and spoilt files.
 */
import { readdirSync, readFileSync, truncateSync, writeFileSync } from 'node:fs';
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import type { SetupBridge } from '#common/domain/bridge/setups.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { bumperRoutes } from '../../hub/server/bumperMedia.ts';
import { numberArtRoutes } from '../../hub/server/numberArt.ts';
import { foldersIn } from '../../lib/folders.ts';
import type { BridgeCaller, BridgeServer, Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { setupFilesPart } from './setupFilesPart.ts';

/** One machine; its operator saves to `file` and chooses it. */
async function openMachine(file: string) {
  const folders = foldersIn(tempFolder());
  // The pictures are written straight into these folders, so they have to exist first.
  await Promise.all([folders.carnum, folders.bumpers].map((folder) => mkdir(folder)));
  const { runtime } = await openRuntime({
    routes: () => [numberArtRoutes(folders.carnum), bumperRoutes({ folder: folders.bumpers })],
  });
  const { settings } = runtime;
  const saved: string[] = [];
  // Filled by `register` below; `leave` and `arrive` look it up at each call and so get the
  // registered handlers.
  let handlers: Handlers<SetupBridge> = {};
  const bridge = {
    register(slice: Handlers<SetupBridge>) {
      handlers = slice;
    },
  };
  const links = { dataScopes: { list: async () => ['default'] } };
  // Only these three dependencies are given; the casts hide the rest of the room from the type
  // check.
  const part = setupFilesPart({ folders, settings, links } as unknown as RoomDeps);
  part.register?.(bridge as unknown as BridgeServer, runtime);
  // Stands in for the window: both dialogs answer at once with the one file, and the suggested
  // name is noted but not used for the path.
  const caller = {
    window: async () => ({
      openFile: async () => ({ path: file, name: 'file' }),
      async saveFile({ suggestedName, data }: { suggestedName: string; data: string }) {
        writeFileSync(file, data);
        saved.push(suggestedName);
        return { saved: suggestedName };
      },
    }),
  } as unknown as BridgeCaller;
  return {
    folders,
    settings,
    saved,
    leave: (name: string, options = {}) => handlers.exportSeriesProfileBundle?.(caller, name, options),
    arrive: () => handlers.importSeriesProfileBundle?.(caller),
  };
}

const picture = (colour: string) =>
  sharp({ create: { width: 64, height: 64, channels: 4, background: colour } })
    .png()
    .toBuffer();
const NAME = 'Spring Cup / Round 1';

/** A set-up with a drawn number, a logo, a film and a picture that is gone. */
async function openLeague() {
  const file = join(tempFolder(), 'league.json');
  const home = await openMachine(file);
  const { folders, settings } = home;
  writeFileSync(join(folders.carnum, 'seven.png'), await picture('red'));
  writeFileSync(join(folders.bumpers, 'my logo.png'), await picture('blue'));
  writeFileSync(join(folders.bumpers, 'film.mp4'), '');
  // Sets the length to 64 GiB without writing that much, so the film is far too large to be read
  // into a bundle.
  truncateSync(join(folders.bumpers, 'film.mp4'), 2 ** 36);
  // Two of the four can travel. `my%20logo.png` has to be decoded to find the file with a space in
  // its name; `..%2Fsettings.json` has no plain slash, so it passes for a reference, but decoded
  // it leads out of the folder.
  const byProfileNumber = {
    'p:7': '/assets/carnum/seven.png',
    'p:8': '/assets/bumper/my%20logo.png',
    'p:9': '/assets/bumper/film.mp4',
    'p:10': '/assets/bumper/..%2Fsettings.json',
  };
  const { theme, sceneConfig } = settings.get();
  const ovalPylon = { ...sceneConfig.ovalPylon, numberArt: { byProfileNumber } };
  // A camera id that must not show up in the exported file unless it is asked for.
  const driverCams = { 12: { streamId: 'private' } };
  const look = { theme, sceneConfig: { ...sceneConfig, ovalPylon, driverCams } };
  settings.saveSeriesProfile({ name: NAME, savedAt: '', ...look, localStorage: {} });
  return { file, home };
}

test('a league travels to another machine with its pictures, and replaces nothing there', async () => {
  const { file, home } = await openLeague();
  expect(await home.leave(NAME)).toEqual({ ok: true, name: NAME, assets: 2, skipped: 2 });
  expect(home.saved).toEqual(['Spring_Cup_Round_1.qor-setup.json']);
  // `leave` was called without options, so the camera ids stay at home.
  expect(readFileSync(file, 'utf8')).not.toContain('private');

  const other = await openMachine(file);
  // The second arrival finds the name taken and gets the next free number instead of replacing the
  // first.
  for (const name of [NAME, `${NAME} 2`]) {
    // The film and the outside path are still references in the profile, so the import counts the
    // same two as skipped.
    expect(await other.arrive()).toEqual({ ok: true, name, assets: 2, skipped: 2 });
  }
  const pictures =
    other.settings.getSeriesProfile(NAME)?.sceneConfig.ovalPylon.numberArt.byProfileNumber ?? {};
  // Each listing is an array put into a string below. Two files in a folder would give "a,b" and
  // fail the comparison, so this also proves that importing the same pictures twice stores them
  // once.
  const stored = [other.folders.carnum, other.folders.bumpers].map((folder) => readdirSync(folder));
  expect([pictures['p:7'], pictures['p:8']]).toEqual([
    `/assets/carnum/${stored[0]}`,
    `/assets/bumper/${stored[1]}`,
  ]);
});

test('a league from another machine has championships and tables of its own here', async () => {
  const { file, home } = await openLeague();
  const setup = home.settings.getSeriesProfile(NAME);
  // Renamed since it was made.
  const league = { id: 'spring-cup', name: 'Summer Cup', dataScope: 'default' };
  home.settings.saveSeriesProfile({ ...setup, league });
  await home.leave(NAME);
  const other = await openMachine(file);
  // One after the other, as each import picks its name from the set-ups already there. The last
  // one brings the file back to the machine it came from.
  for (const machine of [other, other, home]) await machine.arrive();
  const leagueOf = ({ settings }: typeof home, name: string) => settings.getSeriesProfile(name)?.league;
  // The id stays, but the data goes into a scope called after the present name, "Summer Cup", and
  // not into the `default` scope that the other machine already uses. Both arrivals share it.
  const own = { ...league, dataScope: 'summer-cup' };
  expect([NAME, `${NAME} 2`].map((name) => leagueOf(other, name))).toEqual([own, own]);
  // At home the league is known, so it keeps its own scope.
  expect(leagueOf(home, `${NAME} 2`)).toEqual(league);
});

test('leagues that were called alike, for want of letters in their names, stay apart', async () => {
  const { file, home } = await openLeague();
  const setup = home.settings.getSeriesProfile(NAME);
  const other = await openMachine(file);
  const here = { id: 'league', name: '日本GT', dataScope: 'league' };
  other.settings.saveSeriesProfile({ ...setup, name: 'Here', league: here });
  // Saves under the same name each time, so only the league's name differs between the arrivals.
  // The set-up is looked up by the name in the answer, since from the second one on it has a
  // number.
  const arriveAs = async (name: string) => {
    home.settings.saveSeriesProfile({ ...setup, league: { ...here, name } });
    await home.leave(NAME);
    const arrived = await other.arrive();
    return arrived?.ok ? other.settings.getSeriesProfile(arrived.name)?.league : null;
  };
  // Same id and same name: this is the league that is already here.
  expect(await arriveAs('日本GT')).toEqual(here);
  const apart = await arriveAs('Кубок');
  // Same id but another name: it gets a longer id and a scope of its own, so the two leagues'
  // tables don't mix.
  expect(apart?.id).toMatch(/^league-.{4,}/);
  expect(apart?.dataScope).not.toBe(here.dataScope);
  // Arriving again, it must find the league made for it a moment ago and not start a third.
  expect(await arriveAs('Кубок')).toEqual(apart);
});

test('the look of a set-up stays what it is, and goes on in the stored one only where that is the very same and nobody’s', async () => {
  const file = join(tempFolder(), 'league.json');
  const [home, other] = await Promise.all([openMachine(file), openMachine(file)]);
  const { theme, sceneConfig } = home.settings.get();
  const look = { ...theme, customThemeId: 'night', colors: { accent: '#123456' } };
  home.settings.saveSeriesProfile({ name: NAME, savedAt: '', theme: look, sceneConfig, localStorage: {} });
  await home.leave(NAME);
  const arrive = async () => {
    const answer = await other.arrive();
    return answer?.ok ? other.settings.getSeriesProfile(answer.name)?.theme : null;
  };
  const ofItsOwn = { ...look, customThemeId: expect.stringMatching(/^look-/) };
  // The same look in the form in which a published one is stored: under `id`, with the theme it
  // builds on as `base`.
  const stored = { ...look, id: 'night', base: theme.themeId };
  other.settings.themes.published.save(stored);
  // The stored look is identical and no set-up uses it yet, so the id `night` may stay.
  expect(await arrive()).toEqual(look);
  // Now the first arrival uses `night`, so each further one gets a look with a new id; otherwise
  // editing one set-up's look would change the other's.
  const [again, oncemore] = [await arrive(), await arrive()];
  expect([again, oncemore]).toEqual([ofItsOwn, ofItsOwn]);
  expect(again?.customThemeId).not.toBe(oncemore?.customThemeId);
  // With this set-up gone nobody uses `night` any more, which leaves the differing stored look as
  // the only reason for a new id.
  other.settings.deleteSeriesProfile(NAME);
  other.settings.themes.published.save({ id: 'night' });
  expect(await arrive()).toEqual(ofItsOwn);
});

test('a file with a set-up alone comes in without a league, and one of something else changes nothing', async () => {
  const { file, home } = await openLeague();
  const league = { id: 'cup', name: 'Cup', dataScope: 'cup' };
  // A blank name, to be replaced by the default one, and a league that must not come along.
  const profile = { ...home.settings.getSeriesProfile(NAME), name: ' ', league };
  const other = await openMachine(file);
  const arrive = (content: unknown) => {
    // Starts with a byte order mark, which `JSON.parse` alone would refuse.
    writeFileSync(file, `\uFEFF${JSON.stringify(content)}`);
    return other.arrive();
  };
  const name = 'Imported profile';
  expect(await arrive({ _format: 'qor-tv-series-profile', _version: 1, profile })).toMatchObject({ name });
  // Set between the two imports: a bare profile brings no classes, so the second must take over
  // the names that this machine has by then.
  other.settings.setClassNames({ 4: 'Gold' });
  expect(await arrive(profile)).toMatchObject({ name: `${name} 2` });
  expect(other.settings.getSeriesProfile(`${name} 2`)?.classes).toEqual({ names: { 4: 'Gold' }, colors: {} });
  expect(other.settings.getSeriesProfile(name)?.league).toBeUndefined();
  // An empty theme is refused just as a missing one would be, though the rest of that profile is
  // complete.
  for (const wrong of [null, [], {}, { ...profile, theme: {} }]) {
    expect(await arrive(wrong)).toEqual({ ok: false, error: 'not a setup file' });
  }
  // Only the two good files have left a set-up.
  expect(other.settings.listSeriesProfiles()).toHaveLength(2);
});

// Each case spoils the bumper picture of a good bundle in its own way and names the reason
// expected. The false type is noticed when the bytes are compared with it, before anything is
// uploaded; the huge picture still begins like a PNG and is refused only on storing.
test.each<[string, (asset: { mime: string; data: string }) => unknown, string]>([
  ['under a false name', (asset) => Object.assign(asset, { mime: 'image/jpeg' }), 'not what it claims to be'],
  [
    'that would fill the memory',
    (asset) => {
      const bytes = Buffer.from(asset.data, 'base64');
      // Width and height stand at bytes 16 and 20 of a PNG. The file stays small but now claims
      // 60,000 by 60,000 pixels, which would take some 14 GB at four bytes each.
      bytes.writeUInt32BE(60_000, 16);
      bytes.writeUInt32BE(60_000, 20);
      asset.data = bytes.toString('base64');
    },
    'could not be stored (picture_too_large)',
  ],
])('a file with a picture %s changes nothing', async (_name, spoil, reason) => {
  const { file, home } = await openLeague();
  await home.leave(NAME);
  const bundle = JSON.parse(readFileSync(file, 'utf8'));
  spoil(bundle.assets.find(({ kind }: { kind: string }) => kind === 'bumper'));
  writeFileSync(file, JSON.stringify(bundle));
  const other = await openMachine(file);
  expect(await other.arrive()).toEqual({ ok: false, error: expect.stringContaining(reason) });
  // Neither case may leave a set-up behind.
  expect(other.settings.listSeriesProfiles()).toEqual([]);
});
