/*
 * Mounts the analysis overlays in a real document and feeds them through the shared hub client, as
 * a live session would. Each case describes moments of a race; the race helper turns one into a
 * session and standings payload and waits until the page has settled. Time is faked, so holds,
 * page turns and retries are driven by advancing the clock and then sending the moment again. The
 * client outlives a single test, so what one has sent is still there when the next begins.
 */
import { MotionGlobalConfig } from 'motion/react';
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { OverlayFrame } from '../../../core/frame/OverlayFrame.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { Movers } from './Movers.tsx';
import { OnesToWatch } from './OnesToWatch.tsx';
import { PositionChart } from './PositionChart.tsx';

const client = getOverlayHubClient();

beforeEach(() => {
  MotionGlobalConfig.skipAnimations = true;
  // Animation frames are not in the list and stay real; the race helper waits for them and would
  // hang otherwise.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
});

// Takes back the stubbed fetch as well, so that the answers of one test do not reach the next.
afterEach(() => {
  MotionGlobalConfig.skipAnimations = false;
  vi.unstubAllGlobals();
});

interface Moment {
  settings?: ScenePatch;
  /**
   * Laid over the demo session last, so it can also replace the kind of session and the phase that
   * race sets.
   */
  session?: Partial<SessionPayload>;
  /** Places of the cars, which have started in the order of their numbers. */
  places?: readonly number[];
  names?: readonly string[];
  /** Of so many cars each, one behind the other; absent = one for all. */
  carsInClass?: number;
  lapsCompleted?: number;
}

/**
 * What a moment leaves out returns to its default and is not carried over from the one before. A
 * test that needs the same settings has to send them again.
 */
async function race({
  settings = {},
  session = {},
  places = [1, 2, 3, 4, 5, 6],
  names = [],
  carsInClass = places.length,
  lapsCompleted = 0,
}: Moment): Promise<void> {
  // With three cars in a class, cars 1 to 3 are GT1 and 4 to 6 are GT2. The class place comes from
  // the overall one, so 5th overall is 1 + 4 % 3 = 2nd in class; this holds as long as the classes
  // do not mix on the road.
  const cars = places.map((position, index) =>
    simCar(index, {
      position,
      classId: 1 + Math.floor(index / carsInClass),
      className: `GT${1 + Math.floor(index / carsInClass)}`,
      classPosition: 1 + ((position - 1) % carsInClass),
      startPosition: index + 1,
      lapsCompleted,
      driverName: names[index] ?? `Car${index + 1}`,
    }),
  );
  // Both payloads go out in one flush, so the overlay is not left standing with new settings and
  // old places.
  flushSync(() => {
    client.injectPayload('session', {
      ...demoTopicPayload.session,
      sceneConfig: mergeSceneConfig(defaultSceneConfig, settings),
      sessionKind: 'race',
      racePhase: 'racing',
      ...session,
    });
    client.injectPayload('standings', { cars });
  });
  // Several rounds, because an effect or a measurement after one render can cause another.
  for (let frame = 0; frame < 3; frame++) {
    await rendered();
    await new Promise((done) => requestAnimationFrame(done));
  }
  await rendered();
}

test('ones to watch: a place swapped back and forth changes nothing, one that lasts does after the hold', async () => {
  const settings: ScenePatch = { onesToWatch: { count: 1, pool: 1, holdSec: 20, minMove: 1 } };
  // Car4 has come from 4th to 1st and has won 3, the most; Car6 has won 2.
  const before = { settings, places: [2, 3, 5, 1, 6, 4] };
  // The race of another test may still be there, and its driver would be held.
  await race({ ...before, session: { racePhase: 'pre' } });
  const { host } = show(
    <OverlayFrame overlayKey="ones-to-watch">
      <OnesToWatch />
    </OverlayFrame>,
  );
  const names = () => [...host.querySelectorAll('[data-slot="driverName"]')].map((name) => name.textContent);
  // Now Car6 has won 4, from 6th to 2nd, and Car4 still 3.
  const after = { settings, places: [3, 4, 5, 1, 6, 2] };
  await race(before);
  expect(names()).toEqual(['Car4']);
  await race(after);
  expect(names()).toEqual(['Car4']);
  // 16 seconds are within the hold of 20; the 5 that follow bring it to 21, and the list may
  // change.
  vi.advanceTimersByTime(16_000);
  await race(after);
  expect(names(), 'the list is held').toEqual(['Car4']);
  vi.advanceTimersByTime(5000);
  await race(after);
  expect(names()).toEqual(['Car6']);
  // Car6 is back where it started and loses its place at once, without waiting for the hold. Car5
  // has won 4 and takes over.
  await race({ settings, places: [2, 3, 4, 5, 1, 6] });
  expect(names(), 'it has stopped, and won nothing any more').toEqual(['Car5']);
  await race({ ...after, session: { racePhase: 'pre' } });
  expect(names(), 'nobody has moved before the start').toEqual([]);
});

/**
 * A pool of four shown two at a time makes two pages.
 */
const pagesOfTwo = { source: 'swing', count: 2, pool: 4, minMove: 1, showRank: true } as const;
/**
 * Reads each cell as rank and name, such as "3 Car2", so that one comparison covers the order and
 * the count.
 */
const watchCells = (host: HTMLElement) =>
  [...host.querySelectorAll('.otw-cell')].map((cell) =>
    ['position', 'driverName']
      .map((slot) => cell.querySelector(`[data-slot="${slot}"]`)?.textContent)
      .join(' '),
  );

test('ones to watch: a page keeps its cars and counts on from the one before, whoever has won more meanwhile', async () => {
  const settings: ScenePatch = { onesToWatch: { ...pagesOfTwo, holdSec: 300, rotateSec: 8 } };
  // The size of the move counts, not its direction: Car6 +5, Car1 and Car2 -4 each, Car5 +3. The
  // better placed of the equal two comes first.
  const before = { settings, places: [5, 6, 3, 4, 2, 1] };
  await race({ ...before, session: { racePhase: 'pre' } });
  const { host } = show(
    <OverlayFrame overlayKey="ones-to-watch">
      <OnesToWatch />
    </OverlayFrame>,
  );
  const cells = () => watchCells(host);
  await race(before);
  expect(cells()).toEqual(['1 Car6', '2 Car1']);
  vi.advanceTimersByTime(8000);
  await race(before);
  expect(cells()).toEqual(['3 Car2', '4 Car5']);
  // Car5 has now won 4 and Car2 lost 3. The long hold keeps the pool, and the page keeps its two
  // cars, but they change order within it.
  const after = { settings, places: [3, 5, 4, 6, 1, 2] };
  await race(after);
  expect(cells()).toEqual(['3 Car5', '4 Car2']);
  vi.advanceTimersByTime(8000);
  await race(after);
  // The turn is the moment when the new order counts across pages, so Car5 moves to the first one.
  expect(cells()).toEqual(['1 Car5', '2 Car6']);
});

test('ones to watch: a page that never turns shows the first of each new list', async () => {
  const settings: ScenePatch = { onesToWatch: { ...pagesOfTwo, holdSec: 20, rotateSec: 0 } };
  const before = { settings, places: [5, 6, 3, 4, 2, 1] };
  await race({ ...before, session: { racePhase: 'pre' } });
  const { host } = show(
    <OverlayFrame overlayKey="ones-to-watch">
      <OnesToWatch />
    </OverlayFrame>,
  );
  await race(before);
  expect(watchCells(host)).toEqual(['1 Car6', '2 Car1']);
  // Car5 has won 4 and Car2 lost 4, which puts them ahead of Car6 and Car1 once the 20 seconds are
  // over.
  const after = { settings, places: [2, 6, 3, 4, 1, 5] };
  await race(after);
  vi.advanceTimersByTime(21_000);
  await race(after);
  expect(watchCells(host)).toEqual(['1 Car5', '2 Car2']);
});

test('ones to watch: a list of the operator follows him at once, also where only its order changes', async () => {
  // Sends the car numbers in the order in which they are to be shown.
  const listed = (...manualCars: string[]) =>
    race({ settings: { onesToWatch: { ...pagesOfTwo, source: 'manual', rotateSec: 8, manualCars } } });
  const { host } = show(
    <OverlayFrame overlayKey="ones-to-watch">
      <OnesToWatch />
    </OverlayFrame>,
  );
  await listed('4', '2');
  expect(watchCells(host)).toEqual(['1 Car4', '2 Car2']);
  // The clock has not moved since the first list, so neither the hold nor the turn of the page can
  // have caused the change.
  await listed('2', '4');
  expect(watchCells(host)).toEqual(['1 Car2', '2 Car4']);
});

test('the official chart is asked for when the race is over, until it is complete', async () => {
  // One answer for each request, taken from the front: not ready, incomplete, complete.
  const answers = [
    { ok: false, pending: true },
    { ok: true, complete: false, drivers: [] },
    {
      ok: true,
      complete: true,
      drivers: [{ custId: 100, name: 'Kim Molen', carNumber: '7', laps: [{ lap: 1, pos: 1 }] }],
    },
  ];
  const asked = vi.fn(async () => Response.json(answers.shift()));
  vi.stubGlobal('fetch', asked);
  const { host } = show(
    <OverlayFrame overlayKey="position-chart">
      <PositionChart />
    </OverlayFrame>,
  );
  const ids = { subSessionId: 77, resultsOfficial: false };
  await race({ session: ids });
  // Nothing is fetched while the race still runs, although the session id is already known.
  expect(asked).not.toHaveBeenCalled();
  const over: Moment = { session: { ...ids, racePhase: 'cooldown' } };
  await race(over);
  expect(asked).toHaveBeenCalledTimes(1);
  // The first retry is due after 30 seconds and the second after another 60. Stopping at 59 shows
  // that the wait has really doubled.
  await vi.advanceTimersByTimeAsync(30_000);
  expect(asked).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(59_000);
  expect(asked).toHaveBeenCalledTimes(2);
  await vi.advanceTimersByTimeAsync(1000);
  // Sent again to give the page time to draw the answer that has just come in.
  await race(over);
  expect(host.textContent).toContain('#7 K. Molen');
  // His league has given him another number, and somebody else has got out of his car.
  const car = simCar(0, { carNumber: '70', simCarNumber: '7', custId: 200 });
  flushSync(() => client.injectPayload('standings', { cars: [car] }));
  await rendered();
  // The car is found by its number in the simulator, which is still 7, and shown with the new one.
  // The name stays that of the chart, although another driver id is in the car.
  expect(host.textContent).toContain('#70 K. Molen');
  // Ten minutes are longer than the longest usual wait, so a retry would have shown by now.
  await vi.advanceTimersByTimeAsync(600_000);
  expect(asked).toHaveBeenCalledTimes(3);
});

test('the names below a chart have one size, however long one of them is', async () => {
  const theme = { ...defaultThemeState, themeId: 'qor-contrast' as const };
  const positionChart = { mode: 'compare', drivers: ['1', '2', '3'] } as const;
  const { host } = show(
    <OverlayFrame overlayKey="position-chart">
      <PositionChart />
    </OverlayFrame>,
  );
  // All three cars share one track, since the names are what matters here and not the lines.
  const track = { start: 1, pos: [1, 2, 3], cls: [1, 2, 3], t: [90_000, 90_000] };
  flushSync(() =>
    client.injectPayload('positionHistory', {
      sessionKey: '1:1',
      history: { anchorLap: 0, cars: { 0: track, 1: track, 2: track } },
    }),
  );
  const names = ['Ty Ek', 'Maximilian von Hohenberg-Westerwald', 'Sam Silva'];
  await race({ names, lapsCompleted: 3, settings: { positionChart }, session: { theme } });
  const shown = () => [...host.querySelectorAll<HTMLElement>('li > [data-slot="driverName"]')];
  // The names may appear later than the race helper waits for, so the count is polled before sizes
  // are read.
  await expect.poll(() => shown().length).toBe(3);
  const sizes = shown().map((name) => getComputedStyle(name).fontSize);
  expect(new Set(sizes).size, String(sizes)).toBe(1);
});

test('movers: a name too long for lists side by side is read whole in wide ones, and these stay', async () => {
  const theme = { ...defaultThemeState, themeId: 'supercars' as const };
  const names = ['Emil Farrowmerington', 'Bram Farrowmerington'];
  // Sent before mounting, so that the overlay has these names and places from its first render on.
  await race({ session: { theme }, names, places: [3, 1, 2, 4, 5, 6] });
  const { host } = show(
    <OverlayFrame overlayKey="movers">
      <Movers />
    </OverlayFrame>,
  );
  const isWide = () => host.querySelector('.mv-list[data-wide]') !== null;
  // Car1 has lost 2 places and Car2 won 1, so there is a long name on either side.
  await race({ session: { theme }, names, places: [3, 1, 2, 4, 5, 6] });
  expect(host.textContent).toContain('Farrowmering');
  expect(host.textContent).not.toContain('…');
  expect(isWide()).toBe(true);
  // The two long names have not moved now, and Car3 and Car4 have short ones. The lists stay wide
  // all the same, so their shape does not jump with each change of place.
  await race({ session: { theme }, names, places: [1, 2, 4, 3, 5, 6] });
  expect(isWide()).toBe(true);
});

test('movers: nobody has his whole name among the initials of namesakes', async () => {
  const theme = { ...defaultThemeState, themeId: 'norvane' as const };
  // Grenholt and Ostrandell occur twice each and need an initial; Ibarzun is alone and would not.
  const names = ['Oskar Grenholt', 'Ivo Ibarzun', 'Joren Ostrandell', 'Bram Grenholt', 'Goran Ostrandell'];
  await race({ session: { theme }, names, places: [3, 1, 2, 5, 4] });
  const { host } = show(
    <OverlayFrame overlayKey="movers">
      <Movers />
    </OverlayFrame>,
  );
  await race({ session: { theme }, names, places: [3, 1, 2, 5, 4] });
  // All five have moved, so the namesakes are on the board and he has to follow their form.
  expect(host.textContent).toContain('I. Ibarzun');
});

test('movers: the same place in two classes is told apart by their names', async () => {
  const { host } = show(
    <OverlayFrame overlayKey="movers">
      <Movers />
    </OverlayFrame>,
  );
  // Reads the first list, the one of the gains, as class and place. A row without a class chip
  // gives undefined.
  const gained = () =>
    [...(host.querySelector('.mv-list')?.querySelectorAll('li') ?? [])].map((row) =>
      ['classChip', 'position'].map((slot) => row.querySelector(`[data-slot="${slot}"]`)?.textContent),
    );
  const places = [2, 1, 3, 5, 4, 6];
  // Car2 and Car5 each move from second to first in their own class, so P1 alone would not tell
  // them apart.
  await race({ places, carsInClass: 3 });
  expect(gained()).toEqual([
    ['GT1', 'P1'],
    ['GT2', 'P1'],
  ]);
  // The card keeps its shape while cars of one class only have moved.
  await race({ places: [2, 1, 3, 4, 5, 6], carsInClass: 3 });
  expect(gained()).toEqual([['GT1', 'P1']]);
  // The same places in a single class: the chips go, and Car5 is fourth instead of first.
  await race({ places });
  expect(gained()).toEqual([
    [undefined, 'P1'],
    [undefined, 'P4'],
  ]);
});
