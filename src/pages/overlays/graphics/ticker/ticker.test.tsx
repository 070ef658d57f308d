import { expect, test, vi } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoCars } from '../../../core/live/demoField.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { retimedCurrentTimeMs } from './retime.ts';
import { Ticker } from './Ticker.tsx';

const field = Array.from({ length: 20 }, (_, index) =>
  simCar(index, { driverName: `Ada Quirell${index}`, gapToLeaderSec: index, bestLapTimeSec: 80 + index }),
);

function onAir(
  cars: readonly StandingsCar[],
  columns: SceneConfig['ticker']['columns'] = ['pos', 'name', 'gap'],
) {
  const { session } = demoTopicPayload;
  return (
    <SceneConfigOverrideContext value={{ ...defaultSceneConfig, ticker: { columns } }}>
      <LiveDataOverrideContext
        value={{
          standings: { cars: [...cars] },
          session: { ...session, sessionKind: 'race', racePhase: 'racing' },
        }}
      >
        <Ticker />
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>
  );
}

/** Of both copies, without what is repeated in them. */
const places = (host: HTMLElement) =>
  [...host.querySelectorAll('[data-entry*=" 0 "] [data-slot="position"]')].map(
    ({ textContent }) => textContent,
  );

function crawlOf(host: HTMLElement) {
  const run = host.querySelector<HTMLElement>('.ticker-run');
  const [animation] = run?.getAnimations() ?? [];
  if (!run || !animation) throw new Error('Nothing crawls');
  return { run, animation };
}

test('the crawl keeps its place in pixels when its content gets wider', () => {
  // Half way through the third loop of 1000 px, which becomes 1250 px wide.
  expect(retimedCurrentTimeMs(25_000, 10_000, 1000, 1250, 12_500)).toBe(2 * 12_500 + 5000);
  expect(retimedCurrentTimeMs(9999, 10_000, 1000, 500, 5000)).toBe(4999);
  expect(retimedCurrentTimeMs(-1, 10_000, 1000, 500, 5000)).toBe(-1);
});

test('entries in sight stay where they are while figures that have passed get longer', async () => {
  const { host, update } = show(onAir(field));
  const { run, animation } = crawlOf(host);
  await vi.waitFor(() =>
    expect(animation.effect?.getTiming().duration).toBeCloseTo((run.scrollWidth / 2 / 62) * 1000, -1),
  );
  animation.pause();
  const entry = run.querySelector<HTMLElement>('[data-entry="0 0 8"]');
  animation.currentTime = ((entry?.offsetLeft ?? 0) / 62) * 1000 + 100;
  const before = entry?.getBoundingClientRect().left ?? 0;
  const width = run.scrollWidth;
  update(onAir(field.map((car) => (car.carIdx < 6 ? { ...car, gapToLeaderSec: 1000 + car.carIdx } : car))));
  await vi.waitFor(() => expect(run.scrollWidth).toBeGreaterThan(width + 100));
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  expect(Math.abs((entry?.getBoundingClientRect().left ?? 0) - before)).toBeLessThan(2);
});

test('a new order comes only out of sight; who has left is marked until then', async () => {
  const { host, update } = show(onAir(field.slice(0, 3)));
  expect(places(host)).toEqual(['P1', 'P2', 'P3', 'P1', 'P2', 'P3']);
  const [first, , third] = field;
  if (!first || !third) return expect.unreachable();
  update(
    onAir([
      { ...third, position: 1 },
      { ...first, position: 2 },
    ]),
  );
  expect(places(host)).toEqual(['P2', '—', 'P1', 'P2', '—', 'P1']);
  const endLoop = () =>
    crawlOf(host).run.dispatchEvent(new AnimationEvent('animationiteration', { bubbles: true }));
  // What comes into the picture next is new; what is in it stays.
  endLoop();
  await expect.poll(() => places(host)).toEqual(['P2', '—', 'P1', 'P1', 'P2']);
  endLoop();
  await expect.poll(() => places(host)).toEqual(['P1', 'P2', 'P1', 'P2']);
});

test('a ticker that comes back runs in the order of now', async () => {
  const { host, update } = show(onAir(field.slice(0, 3)));
  const name = () => host.querySelector('[data-slot="driverName"]')?.textContent;
  const before = name();
  await new Promise(requestAnimationFrame);
  host.style.display = 'none';
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  update(onAir(field.slice(0, 3).map((car, index) => ({ ...car, position: 3 - index }))));
  expect(name()).toBe(before);
  host.style.display = '';
  await expect.poll(() => places(host)).toEqual(['P1', 'P2', 'P3', 'P1', 'P2', 'P3']);
  expect(name()).not.toBe(before);
});

test('three cars fill the strip all the time', async () => {
  const { host } = show(onAir(field.slice(0, 3)));
  const { run } = crawlOf(host);
  const strip = run.parentElement?.clientWidth ?? 0;
  await expect
    .poll(() => [...run.children].every((copy) => copy.clientWidth >= strip && strip > 1000))
    .toBe(true);
});

test('invented cars give way at once', () => {
  const { host, update } = show(onAir(demoCars));
  update(onAir(field.slice(0, 2)));
  expect(places(host)).toEqual(['P1', 'P2', 'P1', 'P2']);
});
