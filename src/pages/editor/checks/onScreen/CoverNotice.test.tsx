/*
 * Draws CoverNotice over designs and a scene that each test sets up, and checks how it ends: by
 * giving up when nothing can be measured, and with a toast whose button takes the covered graphic
 * off. In both tests fetch answers 503, so the graphics can only be those put into `designs`.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { newProfileScene } from '#common/domain/scene/newProfileScene.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { type SceneStore, SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { currentToasts } from '../../../core/ui/toasts.ts';
import { designs } from '../../graphic/designs.ts';
import { CoverNotice } from './CoverNotice.tsx';

// Fake timers and stubbed globals outlast a test unless they are put back.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('on a computer without a quiet moment nothing is measured for ever beside the show', async () => {
  // The callback is never called and the timeout option is ignored, so no Ruler starts to draw and
  // only the timer in Notice can end the wait.
  vi.stubGlobal('requestIdleCallback', () => 0);
  vi.stubGlobal('fetch', async () => new Response('', { status: 503 }));
  // Only timeouts are faked: the wait can be stepped through while promises and frames go on by
  // themselves.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const doc = { id: 'mine', name: 'Mine', elements: [] } as unknown as GraphicDoc;
  designs.set({ ready: true, drafts: [], published: [doc] });
  const sceneConfig = { ...defaultSceneConfig, features: { leaderboard: true } };
  getOverlayHubClient().injectPayload('session', { ...demoTopicPayload.session, sceneConfig });
  const onDone = vi.fn();
  show(<CoverNotice docIds={['mine']} onDone={onDone} />);
  // Its parts are drawn by frames, not by timers.
  await expect.poll(() => vi.getTimerCount()).toBeGreaterThan(0);
  // Nothing is found for a graphic without elements, so the limit of 2 s doesn't apply. After 5 s
  // it still waits; after 35 s it is past the 20 s at which it gives up.
  await vi.advanceTimersByTimeAsync(5000);
  expect(onDone).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(onDone).toHaveBeenCalledOnce();
});

test('whoever calls up a board over graphics of his own can take those off at once', async () => {
  vi.stubGlobal('fetch', async () => new Response('', { status: 503 }));
  // Both panels start at the same corner and are equally high, so the board, 1500 wide, covers the
  // whole tower, 400 wide.
  const graphic = (id: string, w: number) => {
    const panel = { id, type: 'panel', frame: { x: 48, y: 100, w, h: 800 }, style: { fill: '#123' } };
    return { id, name: id, elements: [panel] } as unknown as GraphicDoc;
  };
  designs.set({ ready: true, drafts: [], published: [graphic('tower', 400), graphic('board', 1500)] });
  const keys = ['custom:tower', 'custom:board'];
  let scene = mergeSceneConfig(newProfileScene, {
    features: Object.fromEntries(keys.map((key) => [key, true])),
  });
  // Subscribers are never called, so a change draws nothing again; the test reads `scene` itself.
  const store: SceneStore = {
    read: () => scene,
    subscribe: () => () => {},
    change(patch) {
      scene = mergeSceneConfig(scene, patch);
      return true;
    },
  };
  show(
    <SceneStoreContext value={store}>
      <CoverNotice docIds={['board']} onDone={() => {}} />
    </SceneStoreContext>,
  );
  await expect.poll(() => currentToasts().at(-1)?.text).toBe('board: It overlaps with tower.');
  // The button is there because no `pressed` was given. It takes off what is covered, and the
  // board stays on.
  currentToasts().at(-1)?.action?.onPress();
  expect(keys.map((key) => scene.features[key])).toEqual([false, true]);
});
