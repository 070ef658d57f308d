import { afterEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { designs } from '../../graphic/designs.ts';
import { CoverNotice } from './CoverNotice.tsx';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('on a computer without a quiet moment nothing is measured for ever beside the show', async () => {
  vi.stubGlobal('requestIdleCallback', () => 0);
  vi.stubGlobal('fetch', async () => new Response('', { status: 503 }));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const doc = { id: 'mine', name: 'Mine', elements: [] } as unknown as GraphicDoc;
  designs.set({ ready: true, drafts: [], published: [doc] });
  const sceneConfig = { ...defaultSceneConfig, features: { leaderboard: true } };
  getOverlayHubClient().injectPayload('session', { ...demoTopicPayload.session, sceneConfig });
  const onDone = vi.fn();
  show(<CoverNotice docIds={['mine']} onDone={onDone} />);
  // Its parts are drawn by frames, not by timers.
  await expect.poll(() => vi.getTimerCount()).toBeGreaterThan(0);
  await vi.advanceTimersByTimeAsync(5000);
  expect(onDone).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(onDone).toHaveBeenCalledOnce();
});
