import { expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { clearMarks, dismissReason, useWaitingMarks } from './availabilityMarks.ts';
import { useNotAvailableReasons } from './useReasons.ts';

const keys = ['sponsors', 'stings'];

function Reasons() {
  const reasonOf = useNotAvailableReasons(keys);
  const waiting = useWaitingMarks();
  return keys.map((key) => `${key}:${reasonOf(key)?.reason ?? '-'}${waiting.has(key) ? '*' : ''}`).join(' ');
}

test('a reason shows once it lasts, goes at once, and stays away when it is dismissed', async () => {
  vi.useFakeTimers();
  const off = { stings: { enabled: false } };
  const content = (patch: ScenePatch) => (
    <LiveDataOverrideContext value={{ session: demoTopicPayload.session }}>
      <SceneConfigOverrideContext value={mergeSceneConfig(defaultSceneConfig, patch)}>
        <Reasons />
      </SceneConfigOverrideContext>
    </LiveDataOverrideContext>
  );
  const { host, update } = show(content({ sponsors: { enabled: true, images: ['/a.png'] } }));
  const after = async (ms: number, patch: ScenePatch) => {
    update(content({ sponsors: { enabled: true, images: ['/a.png'] }, ...patch }));
    await vi.advanceTimersByTimeAsync(ms);
    update(content({ sponsors: { enabled: true, images: ['/a.png'] }, ...patch }));
    return host.textContent;
  };
  try {
    expect(await after(0, {})).toBe('sponsors:- stings:-');
    expect(await after(500, off)).toBe('sponsors:- stings:-');
    expect(await after(500, {})).toBe('sponsors:- stings:-');
    expect(await after(700, off)).toBe('sponsors:- stings:stingsOff');
    // Switched on here: it is marked for as long as it can't show.
    expect(await after(0, { ...off, features: { stings: true, sponsors: true } })).toBe(
      'sponsors:- stings:stingsOff*',
    );
    dismissReason('stings', 'stingsOff');
    expect(await after(0, { ...off, features: { stings: true } })).toBe('sponsors:- stings:-*');
    expect(await after(700, { popups: { stings: false }, features: { stings: true } })).toBe(
      'sponsors:- stings:popupOff*',
    );
    expect(await after(0, { features: { stings: true } })).toBe('sponsors:- stings:-');
    // What was dismissed has been over since.
    expect(await after(700, { ...off, features: { stings: true } })).toBe('sponsors:- stings:stingsOff');
  } finally {
    clearMarks('stings');
    vi.useRealTimers();
  }
});
