/*
 * Draws six overlays with hard names, team names and numbers in three looks, has the page shelve
 * them, then reads every text back from the pictures to see that none is cut, outside its place or
 * too small.
 */
import { expect, test } from 'vitest';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { readTexts } from '../../../../../tools/checks/drawnTexts.ts';
import { CombinationsPage } from './CombinationsPage.tsx';
import { hardField } from './hardRace.ts';

const overlays: readonly OverlayKey[] = [
  'driver-card',
  'onboard-bug',
  'career-card',
  'qualifying-status',
  'hot-lap-cards',
  'driver-cam-card',
];

const LEAST_PX = 10;

test.each([
  ['qor-broadcast', 'michroma'],
  ['qor-daylight', 'poppins'],
  ['tamsar', 'orbitron'],
])(
  'hard names, long numbers and times stand whole in their places, and can be read: %s in %s',
  async (themeId, fontId) => {
    show(<CombinationsPage />);
    const theme = { ...defaultThemeState, themeId, fontId, fontOverride: true };
    // The page sets this global in an effect, so it may not exist right after `show`.
    await expect.poll(() => globalThis.combinations).toBeDefined();
    globalThis.combinations?.draw([{ theme, overlays }], hardField(0));
    const drawn = () => globalThis.combinations?.shelve().map(({ overlay }) => overlay) ?? [];
    // Each poll shelves anew, and `shelve` leaves out pictures with nothing drawn, so six means
    // that all of them show something. This wait and the next fit together into the test's 60
    // seconds.
    await expect.poll(() => drawn().length, { timeout: 30_000 }).toBe(overlays.length);
    const lost = () =>
      readTexts({ pictures: '[data-picture]', drawnBy: 'data-picture', isFramed: true }).flatMap(
        ({ id, text, isCut, isOutside, fontPx }) =>
          isCut || isOutside || fontPx < LEAST_PX ? `${id}: ${text}` : [],
      );
    // Compares with an empty list rather than a count, so a failure names the texts.
    await expect.poll(lost, { timeout: 10_000 }).toEqual([]);
  },
  60_000,
);
