/*
 * Renders the tower inside its overlay frame with made-up standings and checks what a viewer would
 * read: places won and lost, the battle tab, parts switched off and names that fit. A wrapper
 * component feeds the cars, live data and scene config of one moment through two override
 * contexts, and updating it plays the next moment. The tower stays mounted between such updates,
 * so what it remembers of places and fights carries over, and the first two tests depend on that.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import type { LiveDataPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { NorvaneTower } from './NorvaneTower.tsx';

interface Moment {
  cars: readonly StandingsCar[];
  live?: Partial<LiveDataPayload>;
  config?: Partial<SceneConfig>;
}

/**
 * Both merges are shallow and the case comes last: a `live` field replaces the demo one, and a
 * `config` with its own `overlayThemes` would drop the theme set here.
 */
function Tower({ cars, live, config }: Moment) {
  const payloads = {
    ...demoTopicPayload,
    standings: { cars: [...cars] },
    liveData: { ...demoTopicPayload.liveData, ...live },
  };
  return (
    <SceneConfigOverrideContext
      value={{ ...defaultSceneConfig, overlayThemes: { leaderboard: 'norvane' }, ...config }}
    >
      <LiveDataOverrideContext value={payloads}>
        <OverlayFrame overlayKey="leaderboard">
          <NorvaneTower />
        </OverlayFrame>
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

/**
 * The order of the arguments is the running order: `order(2, 0, 1)` puts car 2 in place 1, car 0
 * in place 2 and car 1 in place 3.
 */
const order = (...cars: number[]) => cars.map((carIdx, index) => simCar(carIdx, { position: index + 1 }));
const changes = (host: HTMLElement) =>
  [...host.querySelectorAll('.row')].map((row) => row.querySelector('.dlt.on')?.textContent ?? '').join();

test('places won and lost stand in their rows for five seconds, even without new data', async () => {
  vi.useFakeTimers();
  const { host, update } = show(<Tower cars={order(0, 1, 2)} />);
  await rendered();
  update(<Tower cars={order(2, 0, 1)} />);
  await rendered();
  // Car 2 went from place 3 to 1 and won two; cars 0 and 1 lost one each. The cells show no sign,
  // so the single `.d-up` tells the winner apart.
  expect(changes(host)).toBe('2,1,1');
  expect(host.querySelectorAll('.d-up')).toHaveLength(1);
  // The timer redraws through React state; `flushSync` commits that before the next line reads the
  // DOM.
  flushSync(() => vi.advanceTimersByTime(4900));
  expect(changes(host)).toBe('2,1,1');
  flushSync(() => vi.advanceTimersByTime(200));
  await rendered();
  expect(changes(host)).toBe(',,');
});

test('a fight stays in the picture while it goes on, though another one is closer by now', async () => {
  vi.useFakeTimers();
  const gaps = (...secs: number[]) => secs.map((sec, carIdx) => simCar(carIdx, { intervalSec: sec }));
  const { host, update } = show(<Tower cars={gaps(0, 0.3, 0.4)} />);
  const told = () => host.querySelector('.nv-lb')?.textContent;
  expect(told()).toBe('BATTLE0.30s');
  update(<Tower cars={gaps(0, 0.35, 0.1)} />);
  // The pair behind is at 0.10 s now, yet the tab keeps the pair it already told and only
  // refreshes its gap.
  expect(told()).toBe('BATTLE0.35s');
  update(<Tower cars={gaps(0, 0.8, 0.1)} />);
  // At 0.8 s the first pair no longer fights, so the tab moves to the other one at once.
  expect(told()).toBe('BATTLE0.10s');
  update(<Tower cars={gaps(0, 0.2, 0.3)} />);
  expect(told()).toBe('BATTLE0.30s');
  vi.advanceTimersByTime(5000);
  update(<Tower cars={gaps(0, 0.2, 0.3)} />);
  // Five seconds later the same gaps give the closer pair, so the hold on a fight is limited in
  // time.
  expect(told()).toBe('BATTLE0.20s');
  update(<Tower cars={gaps(0, 0.2, 0.3)} live={{ flag: 'caution' }} />);
  expect(told()).toBeUndefined();
});

test('the operator’s switches take parts away; the last lap shows as such', async () => {
  const cars = order(0, 1, 2);
  const { host, update } = show(<Tower cars={cars} live={{ flag: 'white' }} />);
  expect(host.querySelector('.twA-flag')?.textContent).toBe('FINAL LAP');
  expect(host.querySelector('.twA-lap')?.textContent).toBe('LAP40/40');
  const off = ['tower.battle', 'tower.flag', 'tower.footer', 'tower.number', 'tower.series'];
  update(<Tower cars={cars} config={{ norvaneCards: { off } }} />);
  expect(host.querySelector('.twA-flag, .twA-foot, .num, .twA-series, .twA-battle')).toBeNull();
});

test('long names stand whole beside long gaps', async () => {
  await loadThemeSheet('norvane');
  const driverName = 'Maximiliane von Müller-Westernhagen';
  const cars = order(0, 1, 2).map((car) => ({
    ...car,
    driverName,
    carNumber: '246',
    intervalSec: 62.34,
  }));
  const { host } = show(<Tower cars={cars} live={{ fastestLap: { carIdx: 1, timeSec: 80 } }} />);
  // Widths measured before the fonts have loaded would be those of a fallback font.
  await document.fonts.ready;
  const cells = [...host.querySelectorAll<HTMLElement>('.nm, .gap')];
  // Three names and three gaps. Without this count, a selector that finds nothing would pass the
  // next check.
  expect(cells).toHaveLength(6);
  expect(cells.filter((cell) => cell.scrollWidth > cell.clientWidth + 1)).toEqual([]);
});

test('the first name of an Arabic driver stands at the right, where his name begins', async () => {
  await loadThemeSheet('norvane');
  const cars = order(0).map((car) => ({ ...car, driverName: 'سارة العتيبي' }));
  const { host } = show(<Tower cars={cars} />);
  // A missing part gives NaN, which fails the comparison instead of passing as 0.
  const leftOf = (part: string) => host.querySelector(part)?.getBoundingClientRect().left ?? Number.NaN;
  expect(leftOf('.fn')).toBeGreaterThan(leftOf('.ln'));
});
