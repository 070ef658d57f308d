/*
 * Renders the career card with a very long driver name and team in three themes and checks that
 * its parts stay inside their boxes and the card. The width then goes from 840 to 1300 and back,
 * which must refit the names without replacing the card's element. Checks wait with `vi.waitFor`,
 * because the fitting may settle only after the render.
 */
import { expect, test, vi } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { shownCars } from '#common/race/shownRace.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { ThemeIdOverrideContext } from '../../../core/theme/ThemeIdOverrideContext.ts';
import { CareerCard } from './CareerCard.tsx';

const driver = simCar(0, {
  driverName: 'Maximilian von Hohenberg-Westerwald',
  team: 'Vandenbossche-Verhaegen Racing',
});
/**
 * Start 14 and finish 28 make a row with two-digit figures and a loss of 14 places, so the note
 * below the track has its full length.
 */
const result = { track: 'Tarrowdale Speedway', start: 14, finish: 28, incidents: 0, irDelta: 0, series: '' };

test.each(['qor', 'qor-mono', 'hollin'])(
  'in %s, long names keep to their part of a narrow card',
  async (theme) => {
    await loadThemeSheet(theme);
    // The driver context has recent form but no career, so the card can only show the form block.
    const payloads = {
      standings: { cars: shownCars([driver], 'race') },
      director: { ...demoTopicPayload.director, focusedCarIdx: 0 },
      session: {
        ...demoTopicPayload.session,
        driverContext: { [driver.custId]: { recentForm: [result, result, result] } },
      },
    };
    // Only the width differs between calls; the tree keeps its shape, so an update reaches the
    // mounted card instead of making a new one.
    const cardOf = (w: number) => (
      <ThemeIdOverrideContext value={theme}>
        <SceneConfigOverrideContext value={{ ...defaultSceneConfig, layout: { 'career-card': { w } } }}>
          <LiveDataOverrideContext value={payloads}>
            <div
              className="lay-themed"
              data-theme={theme}
              style={{ position: 'fixed', inset: 0, width: 1920 }}
            >
              <CareerCard />
            </div>
          </LiveDataOverrideContext>
        </SceneConfigOverrideContext>
      </ThemeIdOverrideContext>
    );
    const { host, update } = show(cardOf(840));
    const keepsToParts = () => {
      // Seven parts are one identity box, three result rows and three track names. The count keeps
      // the checks below from passing on an empty list.
      const parts = [...host.querySelectorAll<HTMLElement>('.career-who, .career-form > li, .career-track')];
      expect(parts).toHaveLength(7);
      // A box whose content is wider than itself has text running over its edge; comparing the
      // texts with an empty list names the culprits when it fails.
      const tooNarrow = parts.filter((part) => part.scrollWidth > part.clientWidth);
      expect(tooNarrow.map(({ textContent }) => textContent)).toEqual([]);
      const card = host.querySelector('.career')?.getBoundingClientRect();
      const ends = parts.map((part) => part.getBoundingClientRect().right);
      // One pixel is allowed for fractions in the measured edges.
      expect(Math.max(...ends)).toBeLessThanOrEqual((card?.right ?? 0) + 1);
    };
    await vi.waitFor(keepsToParts);
    // The operator tries widths on air: the card doesn't leave and come in again with each.
    const nameWidth = () => host.querySelector<HTMLElement>('.career-names')?.scrollWidth ?? 0;
    // The element itself is kept, not a copy, so the last check can tell whether the same card is
    // still there, and there alone.
    const [card, narrow] = [host.querySelector('.career'), nameWidth()];
    update(cardOf(1300));
    await vi.waitFor(() => expect(nameWidth()).toBeGreaterThan(narrow));
    update(cardOf(840));
    await vi.waitFor(keepsToParts);
    expect([...host.querySelectorAll('.career')]).toEqual([card]);
  },
);
