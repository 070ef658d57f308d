import { expect, test, vi } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { themeList } from '#common/domain/themes/registry.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { Leaderboard } from '../tower/Leaderboard.tsx';
import { PylonVideoWipe } from './wipes/PylonVideoWipe.tsx';

interface Moment {
  theme?: string;
  cars: readonly StandingsCar[];
  pylon?: Partial<OvalPylon>;
}

function Tower({ theme = 'oval-pylon', cars, pylon }: Moment) {
  const config = {
    ...defaultSceneConfig,
    overlayThemes: { leaderboard: theme },
    ovalPylon: { ...defaultSceneConfig.ovalPylon, ...pylon },
  };
  return (
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext value={{ ...demoTopicPayload, standings: { cars: [...cars] } }}>
        <OverlayFrame overlayKey="leaderboard">
          <Leaderboard />
        </OverlayFrame>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

const names = ['Ana Hernández-Villalobos', 'Maximiliane von Müller-Westernhagen', 'Soo Kim'];
const field = (count: number, patch: Partial<StandingsCar> = {}) =>
  Array.from({ length: count }, (_, index) =>
    simCar(index, {
      carNumber: String(246 + index),
      driverName: names[index % 3],
      gapToLeaderSec: 62.34,
      ...patch,
    }),
  );
const rowsOf = (host: HTMLElement) => [...host.querySelectorAll<HTMLElement>('.pylon-row:not(.empty)')];
/** Where the text of a cell is painted. */
function inkOf(row: HTMLElement, cell: string): DOMRect {
  const text = document.createRange();
  text.selectNodeContents(row.querySelector(cell) ?? row);
  return text.getBoundingClientRect();
}
/** The code of the look is fetched first. */
const drawn = (check: () => void) => vi.waitFor(check, { timeout: 10_000 });

test('in every theme names, numbers and gaps stand whole beside each other, and the driver’s card has its place', async () => {
  const themes = themeList.filter(({ id }) => isPylonFamilyTheme(id));
  await Promise.all(themes.map(({ id }) => loadThemeSheet(id)));
  const faults: string[] = [];
  for (const { id } of themes) {
    for (const towerStyle of ['classic', 'broadcast'] as const) {
      const { host } = show(<Tower theme={id} cars={field(60)} pylon={{ towerStyle }} />);
      await drawn(() => expect(rowsOf(host)).toHaveLength(20));
      await document.fonts.ready;
      await drawn(() =>
        expect(host.querySelector('.pylon-tower')?.getBoundingClientRect().bottom).toBeLessThan(872),
      );
      for (const row of rowsOf(host).slice(1, 3)) {
        const [plate, name, value] = ['.pp-numart', '.pp-name-text', '.pp-val'].map((cell) =>
          inkOf(row, cell),
        );
        if (!(plate && name && value) || plate.right > name.left || name.right > value.left)
          faults.push(`${id}, ${towerStyle}: ${row.textContent}`);
      }
      host.remove();
    }
  }
  expect(faults).toEqual([]);
});

test('a row glides to its new place, in the same element', async () => {
  const [first, second] = field(2) as [StandingsCar, StandingsCar];
  const { host, update } = show(<Tower cars={[first, second]} />);
  await drawn(() => expect(rowsOf(host)).toHaveLength(2));
  const [row] = rowsOf(host);
  const top = () => row?.getBoundingClientRect().top ?? 0;
  const before = top();
  update(
    <Tower
      cars={[
        { ...second, position: 1 },
        { ...first, position: 2 },
      ]}
    />,
  );
  expect(row?.isConnected).toBe(true);
  expect(top() - before).toBeLessThan(10);
  await vi.waitFor(() => expect(top() - before).toBeGreaterThan(35));
});

test('a card in the dock takes the place of rows, and gives it back', async () => {
  const dock = { ...defaultSceneConfig.ovalPylon.dock, items: ['fastestLaps' as const] };
  const cars = field(20, { bestLapTimeSec: 31.2 });
  const { host, update } = show(<Tower cars={cars} pylon={{ dock: { ...dock, held: 'fastestLaps' } }} />);
  await drawn(() => expect(host.querySelector('.pylon-dock [data-slot="card"]')).toBeTruthy());
  await vi.waitFor(() => expect(rowsOf(host).length).toBeLessThan(18));
  expect(host.querySelector('.pylon-dock')?.getBoundingClientRect().bottom).toBeLessThan(872);
  update(<Tower cars={cars} pylon={{ dock }} />);
  await vi.waitFor(() => expect(rowsOf(host)).toHaveLength(20));
});

test('a video of a moment that can’t be played is told, so that the rows come back', async () => {
  const onFail = vi.fn();
  const videos = { caution: { url: 'data:video/mp4;base64,AAAA', durationMs: 4000 } };
  const { host } = show(
    <PylonVideoWipe state={{ kind: 'yellow', phase: 'enter' }} videos={videos} onFail={onFail}>
      rows
    </PylonVideoWipe>,
  );
  expect(host.textContent).toBe('');
  await vi.waitFor(() => expect(onFail).toHaveBeenCalledWith(videos.caution.url));
});
