/*
 * Checks how AiringsWatcher counts partner impressions by feeding it session payloads and
 * recording the patches it sends. Both the payloads and the recorded patches are merged into one
 * config, so each step builds on the last. The order of the steps matters, since the nonce rises
 * from one firing to the next.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../tests/setup/rendered.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { AiringsWatcher } from './AiringsWatcher.tsx';

const client = getOverlayHubClient();

afterEach(() => vi.restoreAllMocks());

test('an airing counts once for each place of a partner, and anew in each session', async () => {
  let config = mergeSceneConfig(defaultSceneConfig, {
    features: { stings: true },
    partners: ['p', 'q'].map((id) => ({ id, name: id, logo: `/${id}.png`, knockout: false })),
  });
  const [preset] = config.stings.takeoverPresets;
  // Partner p has two places and q has one, so each airing has to add 2 and 1.
  const placed = ['p', 'q', 'p'].map((partnerId) => ({ partnerId, slot: 'corner' as const }));
  const takeoverPresets = preset ? [{ ...preset, id: 'x', sponsors: placed }] : [];
  const tell = (patch: ScenePatch, sessionNum = 1, program = 1) => {
    config = mergeSceneConfig(config, patch);
    const obsSources = { ...demoTopicPayload.session.obsSources, program };
    const about = { subSessionId: 9, sessionNum, obsSources };
    const session = { ...demoTopicPayload.session, ...about, sceneConfig: config };
    // flushSync makes React render each payload before the next arrives; batched together, two
    // firings could look like one.
    flushSync(() => client.injectPayload('session', session));
  };
  const counts: ScenePatch[] = [];
  // Stands in for the hub by merging the counts back into the config. Without that the second
  // airing would start from nothing and never reach 4 and 2.
  vi.spyOn(client, 'setSceneConfig').mockImplementation((patch) => {
    counts.push(patch);
    config = mergeSceneConfig(config, patch);
    return true;
  });
  // This firing is already in the config when the watcher mounts, so it must not count.
  tell({ stings: { takeoverPresets, fire: { id: 'takeover:x', nonce: 3 } } });
  show(<AiringsWatcher />);
  await rendered();
  // Nonces 4 and 6 count. The repeated payload and the built-in sting between them add nothing.
  tell({ stings: { fire: { id: 'takeover:x', nonce: 4 } } });
  tell({});
  tell({ stings: { fire: { id: 'builtin:live', nonce: 5 } } });
  tell({ stings: { fire: { id: 'takeover:x', nonce: 6 } } });
  // A new session alone sends no patch; the firing after it starts again at 2 and 1.
  tell({}, 2);
  tell({ stings: { fire: { id: 'takeover:x', nonce: 7 } } }, 2);
  // Before OBS shows anything, nobody sees it.
  tell({ stings: { fire: { id: 'takeover:x', nonce: 8 } } }, 2, 0);
  expect(counts).toEqual([
    { partnerImpressions: { p: 2, q: 1 }, partnerImpressionsSession: '9:1' },
    { partnerImpressions: { p: 4, q: 2 }, partnerImpressionsSession: '9:1' },
    { partnerImpressions: { p: 2, q: 1 }, partnerImpressionsSession: '9:2' },
  ]);
});
