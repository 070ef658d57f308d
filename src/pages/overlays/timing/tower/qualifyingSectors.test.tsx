/*
 * Renders the hook's answer as a word and compares it with what each case expects. A case is a
 * kind of session and a patch over the default scene settings, which reach the hook through the
 * override context.
 */
import { expect, test } from 'vitest';
import type { SessionKind } from '#common/domain/enums.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { useQualifyingSectors } from './useQualifyingSectors.ts';

function Answer({ kind }: { kind: SessionKind }) {
  return useQualifyingSectors(kind) ? 'sectors' : 'none';
}

/**
 * Leaves `towerSectors` to the defaults, so the first case also holds them to showing sectors.
 */
const called: ScenePatch = { showcaller: { enabled: true } };

test.each<[string, SessionKind, ScenePatch, string]>([
  ['hot laps are called', 'qualifying', called, 'sectors'],
  ['hot laps are not called', 'qualifying', {}, 'none'],
  ['the race runs', 'race', called, 'none'],
  [
    'the operator wants none',
    'qualifying',
    { showcaller: { enabled: true, qualifying: { towerSectors: false } } },
    'none',
  ],
  [
    'the tower has no columns',
    'qualifying',
    { ...called, overlayThemes: { leaderboard: 'oval-pylon' } },
    'none',
  ],
])('sectors in the tower while %s', (_, kind, patch, expected) => {
  // The patch names only what a case changes; an empty one tests the defaults themselves.
  const { host } = show(
    <SceneConfigOverrideContext value={mergeSceneConfig(defaultSceneConfig, patch)}>
      <Answer kind={kind} />
    </SceneConfigOverrideContext>,
  );
  expect(host.textContent).toBe(expected);
});
