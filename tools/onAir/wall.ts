// All built-in graphics that tell of cars, side by side with the race as it is, in one look after the other.
import type { Browser } from 'playwright-core';
import { overlaysOfTheme } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import type { ThemeId } from '#common/domain/themes/registry.ts';
import { type NamedCar, type ShownFact, shownFacts } from './shownFacts.ts';

/** Drawn without their moment they show samples. */
const waitForTheirs: ReadonlySet<OverlayKey> = new Set([
  ...(['fastest-lap', 'fastest-sector', 'hot-lap-cards', 'qualifying-status', 'radio', 'pit-popup'] as const),
  ...(['penalty', 'stewards', 'stayed-out', 'stings', 'flag-stings', 'green-light', 'bumper'] as const),
  ...(['yazrek-season-card', 'yazrek-movers', 'yazrek-next-round', 'yazrek-title-fight'] as const),
  ...(['booth-cams', 'broadcast-team', 'weather-banner', 'flag-board', 'free-pass', 'restart-grid'] as const),
]);

/** What is in sight costs the machine most. */
const hardlySeen = { width: 1920, height: 60 };

export interface Wall {
  /** `isOnGrid`: before the race, when its grid is shown. */
  draw(themeId: ThemeId, isOnGrid: boolean): Promise<void>;
  /**
   * Only the given cars can be recognised, by their names or numbers, so a car left out gets no
   * facts of its own.
   */
  read(cars: readonly NamedCar[]): Promise<ShownFact[]>;
  clear(): Promise<void>;
  photograph(overlay: string, file: string): Promise<void>;
}

export async function openWall(browser: Browser, url: string): Promise<Wall> {
  const page = await browser.newPage({ viewport: hardlySeen, reducedMotion: 'reduce' });
  // Holds for the waits below and for screenshots, but not for `evaluate`, which has no timeout.
  page.setDefaultTimeout(120_000);
  page.on('pageerror', (error) => console.error(error.stack));
  await page.goto(`${url}#/combinations`);
  // Until the page has set its global this gives undefined, and the wait goes on. Drawing earlier
  // would do nothing without an error, because of the `?.` there.
  await page.waitForFunction(() => globalThis.combinations?.isReady());
  return {
    async draw(themeId, isOnGrid) {
      const overlays = overlaysOfTheme(themeId)
        .filter(({ key }) => !waitForTheirs.has(key) && (key !== 'grid' || isOnGrid))
        .map(({ key }) => key);
      const look = { theme: { ...defaultThemeState, themeId }, overlays };
      // The function runs in the page and can't see variables from here, so the look is handed
      // over as an argument.
      await page.evaluate((one) => globalThis.combinations?.drawLive([one]), look);
    },
    // Playwright sends the function as source text, which is why `shownFacts` may not use anything
    // from its module.
    read: (cars) => page.evaluate(shownFacts, cars),
    async photograph(overlay, path) {
      const picture = page.locator(`[data-picture="${overlay}"]`);
      await page.setViewportSize({ width: 1920, height: 1080 });
      // Without the count, a graphic that isn't drawn would hold this up until the timeout; so it
      // just leaves no file. `first` is needed because a locator that matches several elements is
      // refused.
      if ((await picture.count()) > 0) await picture.first().screenshot({ path });
      await page.setViewportSize(hardlySeen);
    },
    clear: () => page.evaluate(() => globalThis.combinations?.drawLive([])),
  };
}
