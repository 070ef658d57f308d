/*
 * Checks the plain functions behind the OBS setup without drawing anything: the scene file for
 * import, the addresses, the source rows with their order and scale, and the reading of the stored
 * journey. Overlays come from the real registry and settings from the real defaults, so a changed
 * design size or default can fail these tests.
 */
import { expect, test } from 'vitest';
import { overlayRegistry } from '#common/domain/overlays/registry.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { readFirstRunJourney } from './firstRunJourney.ts';
import { obsSceneCollection } from './obsSceneCollection.ts';
import { obsSourceRows, outputScale, sortSources } from './obsSourceRows.ts';
import { obsAddress, withoutKey } from './useObsAddresses.ts';

const url = 'http://127.0.0.1:7878/#/program';

test('the scene that OBS imports shows the program in one transparent source', () => {
  // Fractions on purpose: 1280.4 goes down to 1280 and 720.6 up to 721.
  const collection = obsSceneCollection({ url, width: 1280.4, height: 720.6 });
  const [scene, source] = collection.sources;
  // The scene refers to its source by name and uuid, so these have to agree across the records.
  expect(collection.current_scene).toBe(scene?.name);
  expect(scene?.settings).toMatchObject({
    items: [{ name: source?.name, source_uuid: source?.uuid, id: 1 }],
  });
  expect(source).toMatchObject({
    id: 'browser_source',
    settings: { url, width: 1280, height: 721, css: expect.stringContaining('rgba(0, 0, 0, 0)') },
  });
  // One side of zero is enough to drop both: the height of 720 isn't kept, and the size becomes
  // 1920×1080.
  const unknown = obsSceneCollection({ url, width: 0, height: 720 });
  expect(unknown.sources[1]?.settings).toMatchObject({ width: 1920, height: 1080 });
});

test.each([
  [{ origin: 'http://127.0.0.1:7878', key: null }, url, url],
  [
    { origin: 'http://192.168.1.20:7878', key: 'a+b' },
    'http://192.168.1.20:7878/?key=a%2Bb#/program',
    'http://192.168.1.20:7878/?key=…#/program',
  ],
])('the address for %o, and what everybody may read of it', (target, address, shown) => {
  // The key is encoded, so "+" becomes %2B and isn't read as a space; without a key there is no
  // query at all.
  expect(obsAddress('/program', target)).toBe(address);
  expect(withoutKey(address)).toBe(shown);
});

test('each overlay has a source of its own size, unless it is to be as large as the picture', () => {
  const config = mergeSceneConfig(defaultSceneConfig, { features: { status: true } });
  const overlays = overlayRegistry.filter(({ key }) => ['status', 'grid', 'leaderboard'].includes(key));
  // Stands in for the translator and returns the text key itself.
  const words = (key: string) => key;
  // Only leaderboard has its fit switched off, so its address lacks "?preview"; status has no
  // entry and counts as fitting.
  const rows = obsSourceRows(overlays, config, { leaderboard: false }, words, (route) => `/#${route}`);
  const read = (key: string) => rows.find((row) => row.key === key);
  expect(read('status')).toMatchObject({
    w: 760,
    h: 120,
    url: '/#/overlay/status?preview',
    enabled: true,
    group: 0,
  });
  expect(read('leaderboard')).toMatchObject({ url: '/#/overlay/leaderboard', enabled: false });
  expect(read('grid')).toMatchObject({ group: 1, canFit: true });
  expect(rows.at(-1)).toMatchObject({ isProgram: true, group: 2, canFit: false, url: '/#/program' });
  // The program leads in spite of the highest group number, because isProgram is compared before
  // the size.
  expect(sortSources(rows, 'size').map(({ group }) => group)).toEqual([2, 0, 0, 1]);
  expect(outputScale({ width: 2560, height: 1440 })).toBeCloseTo(4 / 3);
});

const atFirst = { started: true, dismissed: false, done: {} };
// "{" doesn't parse and "7" parses to something that isn't a record, so both count as a first
// start. In a real record only a literal true counts: 1 and "yes" are dropped, and so is the
// unknown step x.
test.each([
  [null, atFirst],
  ['{', atFirst],
  ['7', atFirst],
  [
    '{"started":1,"dismissed":true,"done":{"obs":true,"graphics":"yes","x":true}}',
    { started: false, dismissed: true, done: { obs: true } },
  ],
])('the journey stored as %s', (stored, journey) => {
  expect(readFirstRunJourney(stored)).toEqual(journey);
});
