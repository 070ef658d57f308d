/*
 * Checks that the podium calls the first car leader while the race runs and winner once it is in
 * cooldown, in two themes. Each case renders the podium with the same three cars and changes only
 * theme and phase.
 */
import { expect, test, vi } from 'vitest';
import type { RacePhase } from '#common/domain/enums.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { Podium } from './Podium.tsx';

const cars = [1, 2, 3].map((position) => simCar(position, { position, classPosition: position }));

test.each<[string, RacePhase, string]>([
  ['qor-broadcast', 'racing', 'Leader'],
  ['qor-broadcast', 'cooldown', 'Winner'],
  ['ferro-signal', 'racing', 'Leader'],
  ['ferro-signal', 'cooldown', 'Winner'],
])('brought up before the end, the first car only leads: %s, %s', async (theme, racePhase, word) => {
  // The podium is switched on by hand and not left to the finish, which is how it can stand there
  // while the race is still on.
  const config = mergeSceneConfig(defaultSceneConfig, {
    features: { podium: true },
    podium: { autoAtFinish: false },
    overlayThemes: { podium: theme },
  });
  const session = {
    ...demoTopicPayload.session,
    sessionKind: 'race' as const,
    racePhase,
    roundResults: null,
  };
  const { host } = show(
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext value={{ session, standings: { cars } }}>
        <Podium />
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>,
  );
  // Polls until the text is there. The global match collects each occurrence of either word, so
  // the word must appear exactly once, in this spelling, and the other not at all.
  await vi.waitFor(() => expect(host.textContent?.match(/leader|winner/gi)).toEqual([word]));
});
