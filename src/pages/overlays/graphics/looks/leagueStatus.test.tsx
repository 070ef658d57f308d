/*
 * Mounts the status strip with demo payloads under one theme at a time and checks how the Zeb and
 * Norvane looks react to the state of the show. Each test renders once, then updates the same
 * mounted tree with one setting changed, so a difference in the picture can come only from that
 * setting. The looks settle after the first render, which is why the first check after each render
 * or update waits.
 */
import { expect, test, vi } from 'vitest';
import type { TopicPayloads } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { StatusStrip } from '../flags/StatusStrip.tsx';

interface Moment {
  theme: string;
  config?: Partial<SceneConfig>;
  live?: Partial<TopicPayloads>;
}

/**
 * The scene goes in twice, as the scene override and inside the session payload, so both sources
 * agree. Because `sceneConfig` and `overlayThemes` are spread last, neither `live` nor `config`
 * can replace the theme under test.
 */
function Strip({ theme, config, live }: Moment) {
  const scene = { ...defaultSceneConfig, ...config, overlayThemes: { status: theme } };
  const session = { ...demoTopicPayload.session, ...live?.session, sceneConfig: scene };
  return (
    <SceneConfigOverrideContext value={scene}>
      <LiveDataOverrideContext value={{ ...demoTopicPayload, ...live, session }}>
        <OverlayFrame overlayKey="status">
          <StatusStrip />
        </OverlayFrame>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

/**
 * With green in the live data, a caution on the board can come only from the safety car called by
 * hand.
 */
const green = { liveData: { ...demoTopicPayload.liveData, flag: 'green' as const } };

test('the Zeb scoreboard follows the safety car that is called by hand, where the operator wants it', async () => {
  await loadThemeSheet('zeb');
  // The call bears the key of the same demo session that the strip shows.
  const key = sessionKey(demoTopicPayload.session);
  const calls = (mirror: boolean): Partial<SceneConfig> => ({
    zebSafetyCar: { ...defaultSceneConfig.zebSafetyCar, mirror, deployed: { since: 5, session: key } },
    statusStrip: { ...defaultSceneConfig.statusStrip, showSponsor: true },
  });
  const { host, update } = show(<Strip theme="zeb" config={calls(true)} live={green} />);
  await vi.waitFor(() => expect(host.querySelector('.zeb-sb')?.getAttribute('data-flag')).toBe('caution'));
  // Without sponsors of the operator the league's own mark stands there.
  expect(host.querySelector('.zeb-sb-bay img')).toBeTruthy();
  // The safety car is still deployed here; only `mirror` has changed.
  update(<Strip theme="zeb" config={calls(false)} live={green} />);
  await vi.waitFor(() => expect(host.querySelector('.zeb-sb')?.getAttribute('data-flag')).toBe('none'));
});

test('the Norvane bar marks replays, unless that part is switched off', async () => {
  const { director } = demoTopicPayload;
  // Spread level by level, since `live` replaces the whole director payload and the other director
  // fields must survive.
  const replay = { director: { ...director, replay: { ...director.replay, state: 'playing' as const } } };
  const { host, update } = show(<Strip theme="norvane" live={replay} />);
  await vi.waitFor(() => expect(host.textContent).toContain('NORVANE REPLAY'));
  expect(host.querySelector('.nv-frame[data-lit]')).toBeTruthy();
  // The frame doesn't count: the bar would be a hair in a source of its own.
  expect(measureOverlay(host)?.h).toBeLessThan(100);
  // The replay goes on playing, so its mark can vanish only through the switched-off part.
  update(<Strip theme="norvane" live={replay} config={{ norvaneCards: { off: ['bugBar.replay'] } }} />);
  await vi.waitFor(() => expect(host.textContent).not.toContain('REPLAY'));
  // Neither the frame nor the live mark may step in for the missing replay mark.
  expect([host.querySelector('.nv-frame'), host.querySelector('.nv-bug-live')]).toEqual([null, null]);
});
