/*
 * Checks which paths are reported when the merged scene doesn't hold what a patch asked for. Each
 * row has a label, a patch and the expected paths; the patch is merged into the default scene and
 * then compared with the result.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from './mergeSceneConfig.ts';
import { refusedSettings } from './refusedSettings.ts';
import { defaultSceneConfig } from './sceneConfig.ts';

const url = 'data:image/png;base64,AA==';
// Asking for null or false is never reported, so "dock: null" adds no path of its own. A number
// may move by less than 1, which lets 99.6 be rounded.
test.each<[string, object, string[]]>([
  ['a word that the setting has not', { ovalPylon: { towerStyle: 'nope' } }, ['ovalPylon.towerStyle']],
  ['a fraction for a time', { zebSafetyCar: { deployed: { since: 1.5 } } }, ['zebSafetyCar.deployed.since']],
  ['a text that is cut', { ovalPylon: { seriesText: 'x'.repeat(81) } }, ['ovalPylon.seriesText']],
  ['a number out of bounds', { ovalPylon: { dock: null, flagHoldSec: 99 } }, ['ovalPylon.flagHoldSec']],
  ['an item that drops out', { media: { adBreak: ['a', ''] } }, ['media.adBreak']],
  ['a setting that there is not', { ovalPylon: { colour: 'red' } }, ['ovalPylon.colour']],
  [
    'what is taken, cleared or rounded',
    {
      ...{ features: { grid: true }, language: 'de', broadcastTeam: null },
      ovalPylon: { sponsorLogo: { url, scalePct: 99.6 }, stageLaps: [5, 10] },
    },
    [],
  ],
])('tells %s', (_what, patch, paths) => {
  const refused = refusedSettings(patch, mergeSceneConfig(defaultSceneConfig, patch));
  expect(refused.map(({ path }) => path)).toEqual(paths);
});
