/*
 * Checks the track helpers on a small sample track, and runs new and full tracks through `faultOf`
 * inside a graphic made from a template. The expected numbers pin down the least gap of 10 ms, the
 * rounding and the limits at both ends.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { type KeyframeTrack, keyframeRest } from '#common/document/format/motion.ts';
import { createOverlayFromTemplate, templateRegistry } from '#common/templates/registry.ts';
import { faultOf } from '../../doc/check.ts';
import {
  addKey,
  canAddKey,
  endsAway,
  freeProps,
  newTrack,
  removeKey,
  setInsetSide,
  setKeyTime,
} from './tracks.ts';

const props = Object.keys(keyframeRest) as KeyframeTrack['prop'][];
/**
 * The ways between its keys take 100 and 900 ms, so a new key belongs in the second one.
 */
const x: KeyframeTrack = {
  prop: 'x',
  keys: [
    { t: 0, v: -100 },
    { t: 100, v: 40 },
    { t: 1000, v: 0 },
  ],
};

test('the service takes new tracks, filled up to the last key', () => {
  const [template] = templateRegistry;
  if (!template) throw new Error('No template');
  const doc = createOverlayFromTemplate(template, 'keyed');
  // Calls itself until `canAddKey` says no. It ends only because `addKey` finds a wide enough gap
  // each time; if it handed back the same track, this would go on without end.
  const filled = (track: KeyframeTrack): KeyframeTrack => (canAddKey(track) ? filled(addKey(track)) : track);
  const withTracks = (keyframes: readonly KeyframeTrack[]): GraphicDoc => ({
    ...doc,
    elements: doc.elements.map((element, index) => (index === 0 ? { ...element, keyframes } : element)),
  });
  // A raw background, to see that the colour track ends in the layer's own colour and not in a
  // token.
  const dark = { type: 'panel', style: { backgroundRaw: '#101418' } } as const;
  const tracks = freeProps([]).map((prop) => newTrack(prop, dark));
  expect(tracks.map(({ prop }) => prop)).toEqual(props);
  // Null means that no fault was found, once for tracks of two keys and once for filled ones.
  expect([tracks, tracks.map(filled)].map((all) => faultOf(withTracks(all)))).toEqual([null, null]);
  expect(endsAway(tracks)).toBe(false);
  expect(tracks.find(({ prop }) => prop === 'color')?.keys.at(-1)?.v).toEqual({ raw: '#101418' });
});

test.each<[index: number, ms: number, expected: number[]]>([
  [1, 400.4, [0, 400, 1000]],
  [1, 5000, [0, 990, 1000]],
  [0, -50, [0, 100, 1000]],
  [2, 99_999, [0, 100, 10_000]],
])('key %i goes to %i ms, but not past its neighbours', (index, ms, expected) => {
  expect(setKeyTime(x, index, ms).keys.map(({ t }) => t)).toEqual(expected);
});

test('a new key stands halfway, where the layer passes anyway; two keys are the least', () => {
  // 100 + 900 / 2 is 550, and halfway from 40 to 0 is 20.
  expect(addKey(x).keys[2]).toEqual({ t: 550, v: 20 });
  const two = removeKey(x, 1);
  // `toBe` asks for the very same object, not just an equal one.
  expect(removeKey(two, 0)).toBe(two);
  // Without its last key the track ends at 40, away from rest.
  expect(endsAway([removeKey(x, 2)])).toBe(true);
});

test('something is left between two cuts', () => {
  // The top takes 60 of 99, which leaves 39 of the wanted 80.
  expect(setInsetSide({ t: 60, r: 0, b: 0, l: 0 }, 'b', 80)).toEqual({ t: 60, r: 0, b: 39, l: 0 });
});
