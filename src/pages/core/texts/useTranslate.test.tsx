/*
 * Renders the same cell twice, once under the broadcast's language and once under an override,
 * then changes the broadcast. Payloads are injected into the page's shared client, which
 * `useLanguage` listens to.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../live/demoPayloads.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { SceneConfigOverrideContext } from '../scene/SceneConfigOverrideContext.ts';
import { useFormatLocale, useTranslate } from './useTranslate.ts';

test('follows the language of the broadcast, and of a preview of its own', async () => {
  const speak = (language: 'en' | 'de') =>
    getOverlayHubClient().injectPayload('session', {
      ...demoTopicPayload.session,
      sceneConfig: { ...defaultSceneConfig, language },
    });
  // The client outlives the test, so its language is set back.
  onTestFinished(() => speak('en'));
  const Cell = () => `${useTranslate()('overlay.noTime')} ${useFormatLocale()} `;
  speak('en');
  const { host } = show(
    <>
      <Cell />
      <SceneConfigOverrideContext value={{ ...defaultSceneConfig, language: 'es' }}>
        <Cell />
      </SceneConfigOverrideContext>
    </>,
  );
  // A catalogue gathers the texts of all folders.
  const shows = (text: string) => vi.waitFor(() => expect(host.textContent).toBe(text), { timeout: 10_000 });
  // Spanish words arrive later than the first render, so the text is polled.
  await shows('NO TIME en-GB S/TIEMPO es-ES ');
  speak('de');
  // Only the first cell changes; the override wins over the session.
  await shows('O. ZEIT de-DE S/TIEMPO es-ES ');
});
