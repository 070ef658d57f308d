/*
 * Readies the test page and, after each test, unmounts what was shown before emptying the body,
 * restores real timers and drops the stored drafts.
 */
import './patience.ts';
import { afterEach, vi } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { guessFirstScene } from '../../src/pages/core/scene/firstScene.ts';
import { clearShown } from './show.tsx';

guessFirstScene(defaultSceneConfig);

afterEach(() => {
  clearShown();
  vi.useRealTimers();
  document.body.replaceChildren();
  // Test files share one browser.
  for (const key of Object.keys(localStorage)) if (key.startsWith('qor.draft.')) localStorage.removeItem(key);
});
