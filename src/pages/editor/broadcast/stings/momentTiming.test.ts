/*
 * Checks how cutTiming judges the cut of a replay, by building a scene from patches and comparing
 * the result. The cases cover the armed and unarmed wipe, a long rewind, a different sting on the
 * wipe and a design that leaves a part open.
 */
import { expect, test } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { cutTiming } from './momentTiming.ts';

/**
 * Covers the picture from 500 to 1200 ms of its 1800 ms.
 */
const design = { id: 'doors', durationMs: 1800, coverStartMs: 500, coverEndMs: 1200 };
const tunnel: ScenePatch = { stings: { replayTakeover: 'tk-tunnel' } };
const doors: ScenePatch = { stings: { replayTakeover: 'design:doors', designs: [design] } };
const wipe = (stingId: string, rewindSec = 6): ScenePatch => ({
  media: { replaySting: { armed: true, stingId, rewindSec } },
});

// biome-ignore format: one case a line
test.each([
  ['hides the cut behind its cover', [tunnel, wipe('takeover:tk-tunnel')], { state: 'hidden', isArmed: true, other: null }],
  ['no longer hides it after a long rewind', [tunnel, wipe('takeover:tk-tunnel', 30)], { state: 'seen' }],
  ['comes after the cut while the wipe is off', [tunnel], { isArmed: false }],
  ['comes after it also when the wipe has none', [tunnel, { media: { replaySting: { armed: true } } }], { isArmed: false, state: 'hidden' }],
  ['gives way to the one that is set for the wipe', [tunnel, wipe('takeover:tk-crt')], { other: 'takeover:tk-crt' }],
  ['hides nothing when it leaves a part open', [doors, wipe('design:doors')], { state: 'open', cover: null }],
])('a sting %s', (_, patches, expected) => {
  // Patches are merged in order over the defaults, so a later one builds on those before it.
  const config = patches.reduce<typeof defaultSceneConfig>(mergeSceneConfig, defaultSceneConfig);
  // Only the fields named in a case are compared. The callback reports "doors" as the one design
  // that leaves a part open.
  expect(cutTiming(config, 'replay', (id) => id !== 'doors')).toMatchObject(expected);
});

test('a band hides no cut', () => {
  expect(cutTiming(defaultSceneConfig, 'replay', () => true)).toBeNull();
});
