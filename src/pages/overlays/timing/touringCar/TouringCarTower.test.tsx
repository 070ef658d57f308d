/*
 * Draws the tower with real style sheets and fonts and measures or reads what comes out. Scene
 * settings and live data are put in through override contexts, so each test changes a few fields
 * of a demo race. The tests cover the fit of the rows, the words in them, and which statistics may
 * pop out.
 */
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { TouringCarTower } from './TouringCarTower.tsx';

/**
 * The patch replaces whole fields of the leaderboard settings. A nested one such as "popout" must
 * therefore be passed complete, with its defaults spread in.
 */
function draw(cars: readonly StandingsCar[], tower: Partial<Leaderboard> = {}) {
  const config = {
    ...defaultSceneConfig,
    overlayThemes: { leaderboard: 'supercars' },
    leaderboard: { ...defaultSceneConfig.leaderboard, ...tower },
  };
  return show(
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext value={{ ...demoTopicPayload, standings: { cars: [...cars] } }}>
        <OverlayFrame overlayKey="leaderboard">
          <TouringCarTower />
        </OverlayFrame>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>,
  ).host;
}

const rowsOf = (host: HTMLElement) => [...host.querySelectorAll<HTMLElement>('[data-slot="row"]')];
/**
 * The patch comes last, so it can replace even the long name and the interval.
 */
const field = (count: number, patch: Partial<StandingsCar> = {}) =>
  Array.from({ length: count }, (_, index) =>
    simCar(index, { driverName: 'Maximiliane von Müller-Westernhagen', intervalSec: 62.34, ...patch }),
  );

const sizeOf = (host: HTMLElement, cell: string) =>
  Number.parseFloat(getComputedStyle(host.querySelector(cell) as HTMLElement).fontSize);

test('fits the picture with every number of rows; long names fit their rows, and gaps are as small as these', async () => {
  await loadThemeSheet('supercars');
  const sizes: unknown[] = [];
  // 0 falls back to the usual 24 rows, 17 is taken as it is, and 60 is clamped to 40. The rows are
  // then 21, 29 and 21 px high: 504 / 40 gives 12, which the lower bound lifts to 21.
  for (const maxRows of [0, 17, 60]) {
    const host = draw(field(60), { maxRows });
    await document.fonts.ready;
    // Both widths are rounded to whole pixels, so a difference of one doesn't count as a cut.
    const cut = rowsOf(host).filter(({ children }) =>
      [...children].some(
        (cell) => cell.matches('.air-name, .air-num') && cell.scrollWidth > cell.clientWidth + 1,
      ),
    );
    // Comparing texts instead of a count makes a failure name the rows that are cut.
    expect(cut.map(({ textContent }) => textContent)).toEqual([]);
    sizes.push([
      rowsOf(host).length,
      (host.querySelector<HTMLElement>('.sct-tower')?.offsetHeight ?? 0) <= 984,
      sizeOf(host, '.sct-row > .air-num') < sizeOf(host, '.sct-row > .air-plate'),
    ]);
  }
  expect(sizes).toEqual([
    [24, true, true],
    [17, true, true],
    [40, true, true],
  ]);
});

test('a row tells the place, the surname, the interval, and beside it the pits', () => {
  const cars = [
    simCar(0, { driverName: 'Kim van der Molen' }),
    simCar(1, { driverName: 'Ana Ruiz', intervalSec: 1.234, onPitRoad: true, pitTimeSec: 12.34 }),
    simCar(2, { driverName: 'Jo Li', position: 999, classPosition: 999, intervalSec: 3 }),
  ];
  // Joins the cells in document order. The stopwatch has no slot, so it adds no word.
  const words = (host: HTMLElement) =>
    rowsOf(host).map((row) =>
      [...row.querySelectorAll('[data-slot]')].map(({ textContent }) => textContent).join(' '),
    );
  // The first row has the heading word in place of an interval, 1.234 becomes +1.2, and 12.34 s in
  // the pits becomes 12.3s. Position 999 gives a dash for the place and for the interval, although
  // 3 s are set.
  expect(words(draw(cars))).toEqual(['1 1 van der Molen SPLIT', '2 2 Ruiz +1.2 12.3s', '— 3 Li —']);
  // With the columns swapped the leader's cell comes from the gap text, and without the timer the
  // pit cell falls back to its word.
  expect(words(draw(cars, { pitTimer: false, swapGapInt: true }))).toEqual([
    '1 1 van der Molen LEADER',
    '2 2 Ruiz — PIT',
    '— 3 Li —',
  ]);
});

test('no statistic pops out that the rows have no words for', () => {
  const headed = (held: 'last' | 'pitRoad') => {
    // The cars do have a pit road value, so a missing label comes from the rule in "isToldInRow"
    // and not from missing data.
    const cars = field(3, { lastLapTimeSec: 90, pitRoadDelta: 2 });
    const host = draw(cars, { popout: { ...defaultSceneConfig.leaderboard.popout, held } });
    return host.querySelector('[data-slot="popoutLabel"]') !== null;
  };
  expect([headed('last'), headed('pitRoad')]).toEqual([true, false]);
});
