/*
 * These tests render the tower through the same frame and override contexts each time and read
 * what stands in the page. Tower lays a test's patches over the demo payloads and the default
 * scene, field supplies three cars, and textOf reads one element. They cover the band's wording,
 * the winner's card, name forms, the room for makes and the striping of rows. Later states go
 * through update on the same rendered tower, so they also exercise the change from one state to
 * the next.
 */
import { expect, test } from 'vitest';
import type { LiveDataPayload, SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { themedSelectors } from '../../../core/theme/sceneRules.ts';
import { OpenWheelTower } from './OpenWheelTower.tsx';

interface Moment {
  cars: readonly StandingsCar[];
  live?: Partial<LiveDataPayload>;
  session?: Partial<SessionPayload>;
  tower?: Partial<Leaderboard>;
  config?: Partial<SceneConfig>;
}

function Tower({ cars, live, session, tower, config }: Moment) {
  const { liveData, session: demoSession } = demoTopicPayload;
  const payloads = {
    ...demoTopicPayload,
    standings: { cars: [...cars] },
    liveData: { ...liveData, ...live },
    session: { ...demoSession, ...session },
  };
  // The config patch comes last and replaces whole top-level keys. A test that passed its own
  // leaderboard there would lose the tower patch and the defaults merged above it.
  const scene = {
    ...defaultSceneConfig,
    overlayThemes: { leaderboard: 'qor-open-wheel' },
    leaderboard: { ...defaultSceneConfig.leaderboard, ...tower },
    ...config,
  };
  return (
    <SceneConfigOverrideContext value={scene}>
      <LiveDataOverrideContext value={payloads}>
        <OverlayFrame overlayKey="leaderboard">
          <OpenWheelTower />
        </OverlayFrame>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

/**
 * The patch goes to all three cars alike, so a finish or a number given here also belongs to the
 * second and third car.
 */
const field = (patch: Partial<StandingsCar> = {}) =>
  [0, 1, 2].map((carIdx) =>
    simCar(carIdx, { driverName: 'Jan van der Molen', classIntervalSec: 62.3, ...patch }),
  );
const textOf = (host: HTMLElement, selector: string) => host.querySelector(selector)?.textContent;

test('the band tells the safety car, when it comes in, and how the field lines up', () => {
  const { host, update } = show(<Tower cars={field()} live={{ flag: 'caution', cautionCount: 3 }} />);
  expect(textOf(host, '.ow-band')).toBe('Safety carCaution 3');
  // With countedFromLap at 9 the band leaves out the count, although the live data still says 3
  // cautions.
  const raceStats = {
    ...demoTopicPayload.session.raceStats,
    countedFromLap: 9,
  } as SessionPayload['raceStats'];
  update(<Tower cars={field()} live={{ flag: 'caution', cautionCount: 3 }} session={{ raceStats }} />);
  expect(textOf(host, '.ow-band')).toBe('Safety car');
  update(<Tower cars={field()} live={{ flag: 'caution' }} session={{ oneToGreen: true, paceMode: 3 }} />);
  // textContent joins neighbouring elements without a space, hence "carending" and "endingThis".
  expect(textOf(host, '.ow-band')).toBe('Safety carendingThis lap · Double file');
});

test('the winner’s card tells how he won; without a number his place stands for it', () => {
  const home = (lapsDown: number) =>
    ({
      status: 'finished',
      lapsDown,
      gapToWinnerSec: null,
      classIntervalSec: null,
    }) as StandingsCar['finish'];
  // The blank number is trimmed to nothing, so the card falls back to P1. The margin is read from
  // the car in second place, which shares this finish: one lap down gives "+1 lap".
  const cars = field({ carNumber: ' ', startPosition: 4, finish: home(1) });
  const { host } = show(
    <Tower
      cars={cars}
      live={{ flag: 'checkered' }}
      session={{ racePhase: 'checkered', raceDistanceCompleted: 40 }}
    />,
  );
  const number = host.querySelector<HTMLElement>('.ow-win-number');
  expect([number?.textContent, number?.dataset.fallback]).toEqual(['P1', '1']);
  expect([...host.querySelectorAll('.ow-win-stats span > span')].map((stat) => stat.textContent)).toEqual([
    'From P4',
    '40 laps',
    'Won by +1 lap',
  ]);
  // Three cars, one of them told by the card in place of its row, leave two rows.
  expect(host.querySelectorAll('.ow-row')).toHaveLength(2);
});

test('names are codes until the operator picks a form; long ones stand whole', async () => {
  await loadThemeSheet('qor-open-wheel');
  const driverName = 'Maximiliane von Müller-Westernhagen';
  const { host, update } = show(<Tower cars={field()} />);
  expect(textOf(host, '.ow-name')).toBe('MOL');
  update(
    <Tower
      cars={field({ driverName, tyreCompound: 'S', carPath: 'porsche992rgt3' })}
      tower={{ showMfr: true }}
      config={{ overlayNameFormats: { leaderboard: 'fullname' } }}
    />,
  );
  // Widths measured before the fonts are in would belong to a fallback font.
  await document.fonts.ready;
  const middles = [...host.querySelectorAll<HTMLElement>('.ow-middle')];
  expect(middles).toHaveLength(3);
  // scrollWidth and clientWidth are whole numbers, so one pixel of difference may be rounding and
  // doesn't count as cut off.
  expect(middles.filter((cell) => cell.scrollWidth > cell.clientWidth + 1)).toEqual([]);
});

test('makes take room only where a car has one', () => {
  const [first, ...others] = field({ carId: 0, carPath: 'formula' });
  const rowsWithMakes = (cars: readonly StandingsCar[]) =>
    show(<Tower cars={cars} tower={{ showMfr: true }} />).host.querySelectorAll('.ow-row[data-mfr="1"]')
      .length;
  // A car with id 0 and the path "formula" yields no make, so no row keeps room for one. A single
  // Porsche below is enough to give the room to all three rows, which keeps their columns in line.
  expect(rowsWithMakes([...others])).toBe(0);
  expect(rowsWithMakes([{ ...(first as StandingsCar), carPath: 'porsche992rgt3' }, ...others])).toBe(3);
});

test('a theme finds every other row, wherever its car stands in the page', () => {
  // The places run against carIdx: 3, 2, 1. Slots stand in the page by carIdx, so the stripe has
  // to follow the index a row is given, not its place among the elements.
  const cars = field().map((car, index) => ({ ...car, position: 3 - index, classPosition: 3 - index }));
  const { host } = show(<Tower cars={cars} />);
  const [even = ''] = themedSelectors('leaderboard', 'row:even', { themeId: 'qor-open-wheel' });
  expect([...host.querySelectorAll(even)].map((row) => row.querySelector('.ow-pos')?.textContent)).toEqual([
    '2',
  ]);
});
