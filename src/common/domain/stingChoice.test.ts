/*
 * Checks which sting a moment gets and whether it may play, on scene configs made by laying small
 * patches over the defaults. The choice is tested first, for a replay and for green, then the
 * switches that arm a sting. The preset tk-crt isn't set up here, so these tests need it among the
 * default takeover presets.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from './scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from './scene/sceneConfig.ts';
import { isStingArmed, overlayStings, stingForMoment } from './stingChoice.ts';

const designs = [{ id: 'd1', durationMs: 1000, coverStartMs: 200, coverEndMs: 600 }];
const items = [
  { id: 'clip', role: 'sting', mediaUrl: '/clip.webm' },
  { id: 'advert', role: 'ad', mediaUrl: '/ad.webm' },
];
const configWith = (patch: object) =>
  mergeSceneConfig(defaultSceneConfig, { stings: { designs }, media: { items }, ...patch });

test.each([
  [null, 'builtin:replay'],
  ['tk-crt', 'takeover:tk-crt'],
  ['tk-deleted', 'builtin:replay'],
  ['design:d1', 'design:d1'],
  ['design:deleted', 'builtin:replay'],
])('into a replay with %s plays %s', (replayTakeover, id) => {
  // This stings key replaces the one in configWith whole, so designs is given again; without it
  // design:d1 would fall back to the band.
  expect(stingForMoment(configWith({ stings: { designs, replayTakeover } }), 'replay')).toBe(id);
});

test.each([
  ['band', 'builtin:green'],
  ['takeover:tk-crt', 'takeover:tk-crt'],
  ['design:d1', 'design:d1'],
])('at green with the style %s plays %s', (style, id) => {
  expect(stingForMoment(configWith({ flagStings: { moments: { green: { style } } } }), 'green')).toBe(id);
});

test('a sting plays only while its switches are on and what it names exists', () => {
  const armed = (config: ReturnType<typeof configWith>) =>
    [
      'builtin:replay',
      'builtin:green',
      'takeover:tk-crt',
      'takeover:x',
      'design:d1',
      'clip',
      'advert',
      'builtin:x',
    ].filter((id) => isStingArmed(config, id));
  expect(armed(configWith({}))).toEqual(['builtin:replay', 'takeover:tk-crt', 'design:d1', 'clip']);
  // Flag stings are decided before popups.stings is looked at, so builtin:green stays armed while
  // that switch is off.
  expect(armed(configWith({ popups: { stings: false }, flagStings: { enabled: true } }))).toEqual([
    'builtin:green',
  ]);
  const noGreen = configWith({ flagStings: { enabled: true, moments: { green: { enabled: false } } } });
  expect(isStingArmed(noGreen, 'builtin:green')).toBe(false);
  // Only an explicit false disarms a moment, so the other two stay, in the order of FLAG_MOMENTS.
  expect(overlayStings(noGreen, 'flag-stings')).toEqual(['caution', 'checkered']);
});
