/*
 * Renders real overlays with the studio's theme and places, fed with made-up race data, and
 * compares where their parts end up on the page. Each overlay goes through placesOf, which puts it
 * into its frame and hands back a function that measures. The tests first poll until the expected
 * parts are there and only then compare the rectangles.
 */
import type { ComponentType } from 'react';
import { expect, test } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { studioPlaces, studioTheme } from '#common/domain/scene/studioPlaces.ts';
import { intersects, type Rect } from '#common/lib/rects.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { ForcedOverlay } from '../../../core/frame/ForcedOverlay.tsx';
import { FullSamplesContext } from '../../../core/frame/FullSamplesContext.ts';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { rectOf } from '../../../core/frame/rectOf.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { LowerThird } from '../../../overlays/graphics/driver/LowerThird.tsx';
import { PitPopup } from '../../../overlays/timing/session/PitPopup.tsx';
import { Leaderboard } from '../../../overlays/timing/tower/Leaderboard.tsx';

const config = {
  ...defaultSceneConfig,
  features: { 'driver-card': true, 'pit-popup': true },
  overlayThemes: { leaderboard: studioTheme },
  layout: studioPlaces,
};
/**
 * Twelve cars with the first one in focus.
 */
const race = {
  ...demoTopicPayload,
  standings: { cars: Array.from({ length: 12 }, (_, idx) => simCar(idx)) },
  director: { ...demoTopicPayload.director, focusedCarIdx: 0 },
};

/**
 * Gives a function instead of the rectangles, because the overlays draw later than show returns:
 * each call queries and measures the page anew.
 */
function placesOf(key: string, Overlay: ComponentType, part: string): () => readonly Rect[] {
  const { host } = show(
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext value={race}>
        <FullSamplesContext value={true}>
          <OverlayFrame overlayKey={key}>
            <ForcedOverlay overlayKey={key}>
              <Overlay />
            </ForcedOverlay>
          </OverlayFrame>
        </FullSamplesContext>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>,
  );
  // An element for which rectOf gives nothing drops out here, so the counts in the tests are of
  // measured parts alone.
  return () => [...host.querySelectorAll(part)].flatMap((element) => rectOf(element) ?? []);
}

test('in the recommended places the widest driver card leaves all pit stops in sight', async () => {
  const cards = placesOf('driver-card', LowerThird, '.driver-home');
  const stops = placesOf('pit-popup', PitPopup, '.pit-place');
  // The card's drawing comes by itself.
  await expect.poll(() => [cards().length, stops().length]).toEqual([1, 4]);
  // Keeps the stops that a card overlaps, so a failure prints the rectangles concerned.
  expect(stops().filter((stop) => cards().some((card) => intersects(card, stop)))).toEqual([]);
});

test('nor does it cover a tower that few rows leave at its full width', async () => {
  const cards = placesOf('driver-card', LowerThird, '.driver-home');
  const rows = placesOf('leaderboard', Leaderboard, '.pylon-row, .pos-chevron');
  // The rows have to be there before the comparison: Math.max of an empty list is -Infinity, and
  // any card would lie to the right of that.
  await expect.poll(() => [cards().length, rows().length > 8]).toEqual([1, true]);
  // The card must begin beyond the rightmost edge of all rows and chevrons: a row at 20 with a
  // width of 300 asks for more than 320.
  expect(cards()[0]?.x).toBeGreaterThan(Math.max(...rows().map(({ x, w }) => x + w)));
});
