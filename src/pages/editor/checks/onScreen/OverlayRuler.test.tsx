/*
 * Draws OverlayRuler for one overlay, with a look set through the session, and reads the height
 * from a component beside it that shares the measurements.
 */
import { expect, test } from 'vitest';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { OverlayRuler, useMeasuredOverlays } from './OverlayRuler.tsx';

/**
 * Gives 0 while nothing is measured, so polling can begin at once.
 */
function Height() {
  return <output>{Math.round(useMeasuredOverlays().leaderboard?.h ?? 0)}</output>;
}

test('a tower is measured in the look on air, also before the canvas has a race', async () => {
  const theme = { ...defaultThemeState, themeId: 'hollin' };
  getOverlayHubClient().injectPayload('session', { ...demoTopicPayload.session, theme });
  show(
    <>
      <OverlayRuler keys={['leaderboard']} />
      <Height />
    </>,
  );
  // That of the recommended look ends at about 600 px.
  const height = () => Number(document.querySelector('output')?.textContent);
  // A measurement in the recommended look would stay below this limit and fail.
  await expect.poll(height, { timeout: 20_000 }).toBeGreaterThan(700);
});
