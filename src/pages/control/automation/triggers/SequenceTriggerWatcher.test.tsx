/*
 * Feeds session and live payloads to the mounted watcher and takes a call of `setSceneConfig` as
 * the sign that a sequence was fired. The simulator goes away and returns with the same white flag
 * and fastest lap, which must fire nothing; then a quicker lap must fire once and a slower one not
 * at all.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { SequenceTriggerWatcher } from './SequenceTriggerWatcher.tsx';

afterEach(() => void vi.restoreAllMocks());

test('a simulator that comes back brings no sequence for what was there before', async () => {
  const client = getOverlayHubClient();
  const changed = vi.spyOn(client, 'setSceneConfig').mockReturnValue(true);
  const sceneConfig = mergeSceneConfig(defaultSceneConfig, {
    sequences: [{ id: 's', name: 'S', shows: ['battle'] }],
    triggers: (['fastestLap', 'white'] as const).map((event) => ({ event, enabled: true, sequenceId: 's' })),
  });
  const race = {
    ...demoTopicPayload.session,
    sceneConfig,
    sessionKind: 'race',
    racePhase: 'racing',
  } as const;
  const fastestLap = { carIdx: 1, timeSec: 80 };
  const tell = async (session: object, liveData: object) => {
    // Both topics land in one render. If the session came back a render earlier, the old flag
    // `none` would be seen first and `white` would look like a change.
    flushSync(() => {
      client.injectPayload('session', { ...race, ...session });
      client.injectPayload('liveData', { ...demoTopicPayload.liveData, ...liveData });
    });
    await rendered();
  };
  // The lap is copied, so each payload carries a new object and only a comparison by value finds
  // it the same.
  const lastLap = () => tell({}, { flag: 'white', fastestLap: { ...fastestLap } });
  // Told before the watcher mounts, so its first look already finds flag and lap and only
  // remembers them.
  await lastLap();
  show(<SequenceTriggerWatcher />);
  await rendered();
  await tell({ sessionKind: 'unknown', racePhase: 'unknown' }, { flag: 'none', fastestLap: null });
  await lastLap();
  expect(changed).not.toHaveBeenCalled();
  // 79 is less than the remembered 80, so this one counts, while the flag is still no news.
  await tell({}, { flag: 'white', fastestLap: { ...fastestLap, timeSec: 79 } });
  expect(changed).toHaveBeenCalledOnce();
  // That lap was taken away, or its car has left.
  await tell({}, { flag: 'white', fastestLap: { carIdx: 2, timeSec: 81 } });
  expect(changed).toHaveBeenCalledOnce();
});
