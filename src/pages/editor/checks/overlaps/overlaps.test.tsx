/*
 * Draws pairs of built-in overlays on `OverlapsPage` and expects that no two visible ones
 * intersect, for two themes. All pairs of a theme are drawn in one request, a picture for each,
 * and read back from the DOM. The order of waiting counts: first for the global, then for every
 * box, then for the overlaps to be gone.
 */
import { expect, test } from 'vitest';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { intersects } from '#common/lib/rects.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { measureOverlay } from '../../../core/edit/measureOverlayBox.ts';
import { OverlapsPage } from './OverlapsPage.tsx';

/**
 * The lower overlay, the upper one, and the settings that bring them close to each other.
 */
type Together = readonly [OverlayKey, OverlayKey, ScenePatch?];

test.each<[string, readonly Together[]]>([
  [
    'qor-broadcast',
    [
      ['driver-card', 'pit-popup', { driverCard: { position: 'center' } }],
      ['driver-card', 'pit-popup', { driverCard: { position: 'right', style: 'rake' } }],
      ['driver-card', 'battle', { driverCard: { position: 'right' } }],
      ['booth-cams', 'career-card'],
      ['race-recap', 'fastest-lap', { fastestLaps: { mode: 'board', rows: 10 } }],
    ],
  ],
  [
    // Its tower and what stands beside it reach further.
    'oval-pylon',
    [
      ['leaderboard', 'yazrek-movers', { leaderboard: { focusedClassOnly: false } }],
      ['broadcast-team', 'pit-popup'],
    ],
  ],
])(
  'in %s these have room beside each other, or one gives way',
  async (themeId, all) => {
    show(<OverlapsPage />);
    // The page sets the global in an effect, so it may not be there right after rendering.
    await expect.poll(() => globalThis.overlaps).toBeDefined();
    const pictures = all.map(([below, above, settings = {}]) => ({ overlays: [below, above], settings }));
    globalThis.overlaps?.draw({ ...defaultThemeState, themeId }, pictures, 'normal');
    const frames = () => [...document.querySelectorAll<HTMLElement>('.olp-picture .layout-root')];
    const boxes = () => frames().flatMap((frame) => measureOverlay(frame) ?? []);
    // Two boxes per pair, so five pairs need ten. Without this wait an empty page would pass, as
    // nothing overlaps on it.
    await expect.poll(() => boxes().length, { timeout: 30_000 }).toBe(2 * all.length);
    const overlapping = () =>
      [...document.querySelectorAll('.olp-picture')].flatMap((picture) => {
        // A covered overlay has given way. One box is left then, `other` is undefined and the pair
        // passes.
        const seen = [...picture.querySelectorAll('.layout-root:not([data-covered])')];
        const [one, other] = seen.map(measureOverlay);
        return one && other && intersects(one, other)
          ? seen.map((frame) => frame.getAttribute('data-overlay'))
          : [];
      });
    // Polled, because an overlay may give way only some time after it was measured.
    await expect.poll(overlapping, { timeout: 10_000 }).toEqual([]);
  },
  60_000,
);
