/*
 * Renders the lower third with the norvane theme on demo payloads and checks the driver card in a
 * real layout. The first test feeds in a driver profile and league fields and expects the figures
 * to appear and to fit their row. The second lets the card's time run out and expects it to leave
 * the document.
 */
import { expect, test, vi } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { LowerThird } from '../driver/LowerThird.tsx';

test('the figures of the league stand beside the others, as large as there is room', async () => {
  // Has to be there before the card is measured, as the widths below depend on the styles.
  await loadThemeSheet('norvane');
  const { session, standings, director } = demoTopicPayload;
  const car = standings.cars.find(({ carIdx }) => carIdx === director.focusedCarIdx);
  const custId = car?.custId ?? 0;
  const profile = {
    hometown: 'Castrelle am oberen See',
    favTrack: 'Tarrowdale Speedway',
    sponsor: 'Ostrand Tools',
  };
  const fields = (['hometown', 'favTrack', 'sponsor', 'team'] as const).map((key) => ({
    source: 'profile' as const,
    key,
  }));
  const scene = {
    ...defaultSceneConfig,
    overlayThemes: { 'driver-card': 'norvane' },
    norvaneLeagueData: { driverCard: fields },
  };
  // Profiles are looked up by custId, so this one is filed under that of the car in focus.
  const payloads = { ...demoTopicPayload, session: { ...session, driverProfiles: { [custId]: profile } } };
  const { host } = show(
    <SceneConfigOverrideContext value={scene}>
      <LiveDataOverrideContext value={payloads}>
        <OverlayFrame overlayKey="driver-card">
          <LowerThird />
        </OverlayFrame>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>,
  );
  // Caption and value are neighbouring elements, so their texts join without a space. The wait
  // covers the league figures, which are loaded lazily.
  await vi.waitFor(() => expect(host.textContent).toContain('HOMETOWNCastrelle'));
  // The driver has named no team.
  expect(host.textContent).not.toContain('TEAM');
  await vi.waitFor(() => {
    // A missing row gives null, which fails the comparison and makes waitFor try again. One pixel
    // is allowed because both widths are rounded.
    const row = host.querySelector<HTMLElement>('.nv-dc-cells');
    expect(row && row.scrollWidth - row.clientWidth).toBeLessThanOrEqual(1);
  });
});

test('once its time is over, the card is no longer there, so that nothing says that it is on air', async () => {
  await loadThemeSheet('norvane');
  // Only these two are faked; animation frames go on as usual, so the card can still animate.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { host } = show(
    <SceneConfigOverrideContext
      value={{ ...defaultSceneConfig, overlayThemes: { 'driver-card': 'norvane' } }}
    >
      <LiveDataOverrideContext value={demoTopicPayload}>
        <LowerThird />
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>,
  );
  const card = () => host.querySelector('.nv-dc');
  await vi.waitFor(() => expect(card()).not.toBeNull());
  // As long as HOLD_MS in NorvaneCard.tsx; if that grows, this has to grow with it.
  vi.advanceTimersByTime(12_000);
  // The hold is over, but the card only goes when its exit animation has ended, and that is
  // awaited in real time.
  vi.useRealTimers();
  await vi.waitFor(() => expect(card()).toBeNull());
});
