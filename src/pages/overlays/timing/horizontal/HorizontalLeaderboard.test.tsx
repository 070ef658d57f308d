// As on every page, the building blocks come before the graphic's own sheet.
import '../../../core/theme/sheets/qor-broadcast.css';
import { expect, test } from 'vitest';
import type { RacePhase } from '#common/domain/enums.ts';
import type { HorizontalLeaderboard as Settings } from '#common/domain/scene/horizontalLeaderboard.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { HorizontalLeaderboard } from './HorizontalLeaderboard.tsx';

/** `untimedIdx`: of a practice, in which this car has no lap yet. */
function draw(
  count: number,
  settings: Partial<Settings>,
  theme = 'qor-broadcast',
  untimedIdx?: number,
  racePhase: RacePhase = 'racing',
): HTMLElement {
  // Places run from 1 and the last car gets 0, so seven cars have the places 1 to 6 and one
  // without. All of them share one long name and one best lap time, apart from the car at
  // `untimedIdx`.
  const cars = Array.from({ length: count }, (_, index) =>
    simCar(index, {
      // The last one has no place yet.
      position: index === count - 1 ? 0 : index + 1,
      startPosition: index === 2 ? 5 : index + 1,
      driverName: 'Alejandro Hernández-Villalobos',
      carNumber: String(246 + index),
      classIntervalSec: 62.34,
      bestLapTimeSec: index === untimedIdx ? null : 103.102,
    }),
  );
  // The drawn settings lie over the defaults, so a test names just the ones it is about.
  const config = {
    ...defaultSceneConfig,
    overlayThemes: { 'horizontal-leaderboard': theme },
    horizontalLeaderboard: { ...defaultSceneConfig.horizontalLeaderboard, ...settings },
  };
  // Without `untimedIdx` the demo session is taken as it is and `racePhase` has no effect. A test
  // that needs another phase has to pass an index too.
  const session =
    untimedIdx === undefined
      ? demoTopicPayload.session
      : { ...demoTopicPayload.session, sessionKind: 'practice' as const, racePhase };
  return show(
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext value={{ ...demoTopicPayload, session, standings: { cars } }}>
        {/* The frame fills the nearest element with a transform: the picture. */}
        <div style={{ width: 1920, height: 1080, transform: 'scale(1)' }}>
          <OverlayFrame overlayKey="horizontal-leaderboard">
            <HorizontalLeaderboard />
          </OverlayFrame>
        </div>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>,
  ).host;
}

test('a short page keeps the width of its row, and who has no place comes last', () => {
  const rows = (host: HTMLElement) =>
    [...host.querySelectorAll('.hlb-row')].map((row) => [
      [...row.querySelectorAll('[data-slot="position"]')].map(({ textContent }) => textContent).join(' '),
      row.querySelectorAll(':scope > [aria-hidden]').length,
    ]);
  // Five cars stay and two are left for a page of five, so that row is filled up with three hidden
  // cells. The seventh car has place 0 and reads as a dash behind the sixth.
  expect(rows(draw(7, { topCount: 5, bottomCount: 5 }))).toEqual([
    ['1 2 3 4 5', 0],
    ['6 —', 3],
  ]);
  // A `topCount` of 0 still keeps one car in the upper row. The page then holds the other one,
  // which is the last and so has no place.
  expect(rows(draw(2, { topCount: 0, bottomCount: 1 }))).toEqual([
    ['1', 0],
    ['—', 0],
  ]);
});

test('outside races a place comes with the first lap', () => {
  // The car at index 1 is second but has no lap, so it loses its figure and moves behind the
  // third. The car at index 3 has place 0 and ends as a dash as well.
  const places = draw(4, { topCount: 4 }, undefined, 1).querySelectorAll('[data-slot="position"]');
  expect([...places].map(({ textContent }) => textContent)).toEqual(['1', '3', '—', '—']);
});

test('once practice is over, the strip says so', () => {
  const cap = draw(4, {}, undefined, 1, 'cooldown').querySelector('.hlb-cap');
  expect(cap?.textContent).toBe('End of practice');
});

/** One theme for each font. */
const themes = [...new Map(themeList.map(({ id, font }) => [font, id])).values()];

test('long names and times fit their cells in every font, however many there are', async () => {
  // The sheets have to be there before anything is drawn, as the widths measured below depend on
  // their rules and fonts.
  await Promise.all(themes.map(loadThemeSheet));
  const cut: string[] = [];
  for (const id of themes) {
    for (const count of [5, 10]) {
      const host = draw(20, { topCount: count, bottomCount: count, metric: 'best' }, id);
      // Browsers fetch a font once some text uses it, so the wait comes after drawing and before
      // measuring.
      await document.fonts.ready;
      const cells = host.querySelectorAll<HTMLElement>('.air-name, .air-num, .air-pos');
      for (const cell of cells) {
        // Both widths are rounded to whole pixels, hence one pixel of tolerance.
        if (cell.scrollWidth > cell.clientWidth + 1) cut.push(`${id}: ${cell.textContent} of ${count}`);
      }
      host.remove();
    }
  }
  // The twenty cars carry the same name, so the set keeps one line for each text that was cut.
  expect([...new Set(cut)]).toEqual([]);
});
