/*
 * Checks two promises of preparing a session: hiding everything is not held up by loading, and a
 * prepared overlay has text in its very first picture. The second runs through each listed theme,
 * preparing first and only then injecting the session and mounting the scene.
 */
import { expect, test } from 'vitest';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { show } from '../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../core/live/pageClient.ts';
import { OverlayScene } from './OverlayScene.tsx';
import { prepareOverlay, sessionPreparer } from './sessionPreparer.ts';

test('hiding all graphics waits for no code', async () => {
  const sceneConfig = { ...defaultSceneConfig, overlaysHidden: true, features: { leaderboard: true } };
  const ready = sessionPreparer()({ ...demoTopicPayload.session, sceneConfig });
  // A timer fires only after pending promise callbacks, so `ready` wins the race if it needs
  // nothing but those. It resolves to undefined, the timer to its text.
  const next = new Promise((done) => setTimeout(done, 0, 'still waits'));
  expect(await Promise.race([ready, next])).toBeUndefined();
});

test.each(['leaderboard', 'status', 'driver-card'] satisfies OverlayKey[])(
  '%s stands there with the first picture of every theme, once that is prepared',
  async (key) => {
    const client = getOverlayHubClient();
    for (const topic of ['standings', 'director', 'liveData'] as const) {
      client.injectPayload(topic, demoTopicPayload[topic]);
    }
    const empty: string[] = [];
    for (const { id } of themeList) {
      const sceneConfig = { ...defaultSceneConfig, features: { [key]: true } };
      const theme = { ...defaultThemeState, themeId: id };
      const session = { ...demoTopicPayload.session, theme, sceneConfig };
      // A busy machine may take longer than a show would wait.
      await prepareOverlay(key, session);
      await sessionPreparer()(session);
      client.injectPayload('session', session);
      const { host, update } = show(<OverlayScene overlayKey={key} source="test" />);
      // Read straight after mounting, without a wait: an overlay still loading its code would have
      // no text here. Collecting the ids lets one failure name all the themes concerned.
      if (!host.textContent) empty.push(id);
      update(null);
    }
    expect(empty).toEqual([]);
  },
);
