/*
 * Checks that the counters behind one-off actions don't fall below the stored ones when a patch
 * from an outdated copy arrives. Each case merges its patch into `stored`, hands both
 * configurations to the guard and reads one path of the result.
 */
import { expect, it } from 'vitest';
import { guardSceneConfig } from './guard.ts';
import { mergeSceneConfig } from './mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from './sceneConfig.ts';

const stored = mergeSceneConfig(defaultSceneConfig, {
  stings: { fire: { id: 'builtin:live', nonce: 7 } },
  morvat: { fire: 4 },
  sequenceFire: { moves: [], nonce: 2 },
});

// Against the stored nonce 7, a fire with 3 gives way to the whole stored fire, a different one
// with 7 is raised to 8, and 8 passes unchanged. Null passes too.
it.each<[string, ScenePatch, string, unknown]>([
  [
    'an old copy fires nothing again',
    { stings: { fire: { id: 'x', nonce: 3 } } },
    'stings.fire',
    { id: 'builtin:live', nonce: 7 },
  ],
  [
    'two pages fire at once',
    { stings: { fire: { id: 'x', nonce: 7 } } },
    'stings.fire',
    { id: 'x', nonce: 8 },
  ],
  ['the next fire', { stings: { fire: { id: 'x', nonce: 8 } } }, 'stings.fire', { id: 'x', nonce: 8 }],
  ['a cleared fire', { stings: { fire: null } }, 'stings.fire', null],
  ['a counter from an old copy', { morvat: { fire: 1 } }, 'morvat.fire', 4],
  ['a section put back to its defaults', { morvat: null }, 'morvat.fire', 4],
  ['a fire at the top level', { sequenceFire: { moves: [], nonce: 1 } }, 'sequenceFire.nonce', 2],
])('fires never go back: %s', (_, patch, path, value) => {
  const guarded = guardSceneConfig(stored, mergeSceneConfig(stored, patch));
  expect(guarded).toHaveProperty(path, value);
});

it('hands on a configuration without an old fire as it is', () => {
  const merged = mergeSceneConfig(stored, { units: 'imperial' });
  // `toBe` demands the same object, not an equal copy.
  expect(guardSceneConfig(stored, merged)).toBe(merged);
});
