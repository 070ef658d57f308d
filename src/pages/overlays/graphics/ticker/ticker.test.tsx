/*
 * Runs the ticker in a real layout, with standings, session and columns fed through override
 * contexts, and checks what is on air: the texts of an entry, the order of the entries and how far
 * the strip has moved. Most cases render once and then call `update` with changed cars, to
 * separate what may change at once (names, gaps, places) from what has to wait until it is out of
 * sight (the order). Orders settle on a timer and widths through a resize observer, so such checks
 * poll or let frames pass first.
 */
import { expect, test, vi } from 'vitest';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoCars } from '../../../core/live/demoField.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { retimedCurrentTimeMs } from './retime.ts';
import { Ticker } from './Ticker.tsx';

/**
 * Car 0 leads and each car is a second further back. Places run from 1 to 20, so `21 - position`
 * turns the field round.
 */
const field = Array.from({ length: 20 }, (_, index) =>
  simCar(index, { driverName: `Ada Quirell${index}`, gapToLeaderSec: index, bestLapTimeSec: 80 + index }),
);

/**
 * `patch` is spread last, so it can replace the race that is running by default. The cars are
 * copied, so each call hands over a new list even for the same field.
 */
function onAir(
  cars: readonly StandingsCar[],
  columns: SceneConfig['ticker']['columns'] = ['pos', 'name', 'gap'],
  patch: Partial<SessionPayload> = {},
) {
  const { session } = demoTopicPayload;
  return (
    <SceneConfigOverrideContext value={{ ...defaultSceneConfig, ticker: { columns } }}>
      <LiveDataOverrideContext
        value={{
          standings: { cars: [...cars] },
          session: { ...session, sessionKind: 'race', racePhase: 'racing', ...patch },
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

/**
 * Throws instead of returning nothing, so that a crawl that never started can't pass as one that
 * stands still.
 */
function crawlOf(host: HTMLElement) {
  const run = host.querySelector<HTMLElement>('.ticker-run');
  const [animation] = run?.getAnimations() ?? [];
  if (!run || !animation) throw new Error('Nothing crawls');
  return { run, animation };
}

test('the crawl keeps its place in pixels when its content gets wider', () => {
  // Half way through the third loop of 1000 px, which becomes 1250 px wide.
  expect(retimedCurrentTimeMs(25_000, 10_000, 1000, 1250, 12_500)).toBe(2 * 12_500 + 5000);
  // 9999 ms is 999.9 px into the loop, more than the new 500 px. The result stops 1 ms before the
  // end of the first loop instead of skipping into the second.
  expect(retimedCurrentTimeMs(9999, 10_000, 1000, 500, 5000)).toBe(4999);
  // A negative time is handed back as it came: there is no distance to keep.
  expect(retimedCurrentTimeMs(-1, 10_000, 1000, 500, 5000)).toBe(-1);
});

test('a driver who has taken over has no last lap yet', () => {
  const [first = simCar(0)] = field;
  // There is a lap time of 81.5 s, so the dash can only come from the team mate's flag. The
  // deleted mark must not strike the dash through either.
  const taken = { ...first, lastLapTimeSec: 81.5, lapsCompleted: 9, lastLapByTeamMate: true } as const;
  const { host } = show(onAir([{ ...taken, lastLapDeleted: true }], ['name', 'last']));
  expect(host.querySelector('[data-entry]')?.textContent).toMatch(/Quirell0—$/);
  expect(host.querySelector('s')).toBeNull();
});

test('the lap time beside a gap to the pole is the one that it is measured by', () => {
  const cars = [simCar(0, { bestLapTimeSec: 80, lastLapTimeSec: 91 })];
  // `valueText` gives "last" the last lap in each kind of session, so the change to the best lap
  // in qualifying is made outside it.
  const textIn = (sessionKind: SessionPayload['sessionKind']) =>
    show(onAir(cars, ['name', 'last'], { sessionKind })).host.querySelector('[data-entry]')?.textContent;
  expect(textIn('qualifying')).toMatch(/1:20\.000$/);
  expect(textIn('race')).toMatch(/1:31\.000$/);
});

test.each(['practice', 'qualifying'] as const)(
  'in %s a car without a lap says so, and has no place',
  (sessionKind) => {
    // Place 14 is given on purpose: it is the missing lap that hides it, not a missing place.
    const cars = [simCar(0, { driverName: 'Bo Tamsin', position: 14, bestLapTimeSec: null })];
    const { host } = show(onAir(cars, ['pos', 'name', 'gap'], { sessionKind }));
    expect(host.querySelector('[data-entry]')?.textContent).toBe('Bo TamsinNO TIME');
  },
);

test('before its first lap a car has no dashes in place of figures', () => {
  const practice = onAir(
    [simCar(0, { driverName: 'Bo Tamsin', position: 999 })],
    ['pos', 'name', 'last', 'best'],
    {
      sessionKind: 'practice',
    },
  );
  expect(show(practice).host.querySelector('[data-entry]')?.textContent).toBe('Bo Tamsin');
});

test('entries in sight stay where they are while figures that have passed get longer', async () => {
  const { host, update } = show(onAir(field));
  const { run, animation } = crawlOf(host);
  // The run holds two copies and one loop moves one of them, hence half its width at 62 px per
  // second. A precision of -1 allows a difference of up to 5 ms.
  await vi.waitFor(() =>
    expect(animation.effect?.getTiming().duration).toBeCloseTo((run.scrollWidth / 2 / 62) * 1000, -1),
  );
  // Paused, the run can only move when its time is set anew.
  animation.pause();
  const entry = run.querySelector<HTMLElement>('[data-entry="0 0 8"]');
  // Puts the left edge of car 8 about 6 px out of the picture, so car 9 is the first whole entry,
  // the one `shiftAt` goes by.
  animation.currentTime = ((entry?.offsetLeft ?? 0) / 62) * 1000 + 100;
  const before = entry?.getBoundingClientRect().left ?? 0;
  const width = run.scrollWidth;
  // Only cars 0 to 5 get longer texts. They all stand before car 8, so without a correction they
  // would push it to the right.
  update(onAir(field.map((car) => (car.carIdx < 6 ? { ...car, gapToLeaderSec: 1000 + car.carIdx } : car))));
  await vi.waitFor(() => expect(run.scrollWidth).toBeGreaterThan(width + 100));
  // Resize observers report after the frame callbacks, so the second callback comes once the first
  // frame has been laid out and corrected.
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  expect(Math.abs((entry?.getBoundingClientRect().left ?? 0) - before)).toBeLessThan(2);
});

test('what has yet to come into the picture takes the order of now; what is in it stays', async () => {
  const { host, update } = show(onAir(field));
  const { run, animation } = crawlOf(host);
  await vi.waitFor(() =>
    expect(animation.effect?.getTiming().duration).toBeCloseTo((run.scrollWidth / 2 / 62) * 1000, -1),
  );
  animation.pause();
  const names = () => [...host.querySelectorAll('[data-slot="driverName"]')].map((name) => name.textContent);
  const strip = run.parentElement?.getBoundingClientRect().right ?? 0;
  const inSight = () =>
    [...host.querySelectorAll('[data-entry]')].filter((entry) => entry.getBoundingClientRect().left < strip);
  const before = inSight();
  expect(before.length).toBeGreaterThan(3);
  // The first twenty names are the first copy, the rest the second one.
  const order = names().slice(0, 20);
  const turned = order.toReversed();
  // The first one has left, too.
  update(onAir(field.slice(1).map((car) => ({ ...car, position: 21 - car.position }))));
  // Texts follow the live cars at once while the order stands: car 0 is gone and has a dash, car 1
  // went from place 2 to 19.
  expect(places(host).slice(0, 2)).toEqual(['—', 'P19']);
  // Nothing of the second copy has been seen, so it takes the new order whole, without car 0. That
  // happens at the next look, hence the poll.
  await expect.poll(() => names().slice(-19)).toEqual(turned.slice(0, -1));
  expect(inSight()).toEqual(before);
  const first = names().slice(0, -19);
  expect(first.slice(0, before.length)).toEqual(order.slice(0, before.length));
  expect(new Set(first).size).toBe(first.length);
  // The new leader follows right after the settled entries. One more than those in sight may be
  // settled, as 93 px beyond the edge count as seen.
  expect(first.indexOf('Ada Quirell19')).toBeLessThan(before.length + 2);
});

test('whoever takes over a car stands beside its gap at once, also in the middle of the picture', () => {
  const { host, update } = show(onAir(field));
  const entry = host.querySelector<HTMLElement>('[data-entry="0 0 2"]');
  expect(entry?.textContent).toBe('P3Ada Quirell2+2.0');
  const relief = { driverName: 'Bo Tamsin', gapToLeaderSec: 9, classColor: '#40c0f0' };
  // The places stay the same, so only the texts and the colour of the entry may change, and
  // without waiting for a look.
  update(onAir(field.map((car) => (car.carIdx === 2 ? { ...car, ...relief } : car))));
  expect(entry?.textContent).toBe('P3Bo Tamsin+9.0');
  expect(entry?.style.getPropertyValue('--cls')).toBe('#40c0f0');
});

test('the cars of a new session are there with it, also while nothing changes on the grid', async () => {
  const { host, update } = show(onAir(field));
  update(onAir(field.slice(0, 2), undefined, { sessionNum: 7, racePhase: 'pre' }));
  await expect.poll(() => places(host)).toEqual(['P1', 'P2', 'P1', 'P2']);
});

test('a field whose session was told before it takes the place of the former one', () => {
  const { host, update } = show(onAir(field));
  update(onAir(field, undefined, { sessionNum: 7 }));
  // 18 of the 20 cars shown are missing here, more than half, so `isOtherField` replaces both
  // copies although the session number is no longer new.
  update(onAir(field.slice(0, 2), undefined, { sessionNum: 7 }));
  expect(places(host)).toEqual(['P1', 'P2', 'P1', 'P2']);
});

test('a ticker that comes back runs in the order of now', async () => {
  const { host, update } = show(onAir(field.slice(0, 3)));
  const name = () => host.querySelector('[data-slot="driverName"]')?.textContent;
  const before = name();
  await new Promise(requestAnimationFrame);
  host.style.display = 'none';
  // Lets the observer report a width of 0. Without that report, coming back would not count as
  // coming into sight.
  await new Promise(requestAnimationFrame);
  await new Promise(requestAnimationFrame);
  update(onAir(field.slice(0, 3).map((car, index) => ({ ...car, position: 3 - index }))));
  expect(name()).toBe(before);
  host.style.display = '';
  // After the first frame, not the second one.
  await new Promise(requestAnimationFrame);
  // The observer runs after the callbacks of this frame and a timer after the observer, so the new
  // order must be there by now.
  await new Promise((resolve) => setTimeout(resolve));
  // The places are live, so the old order would read P3, P2, P1.
  expect(places(host)).toEqual(['P1', 'P2', 'P3', 'P1', 'P2', 'P3']);
  expect(name()).not.toBe(before);
});

test('three cars fill the strip all the time', async () => {
  const { host } = show(onAir(field.slice(0, 3)));
  const { run } = crawlOf(host);
  const strip = run.parentElement?.clientWidth ?? 0;
  // The field is repeated until a copy fills the strip: 400 px in a strip of 1900 px would need 5
  // rounds. The lower limit of 1000 px keeps a strip without a width from passing.
  await expect
    .poll(() => [...run.children].every((copy) => copy.clientWidth >= strip && strip > 1000))
    .toBe(true);
});

test('invented cars give way at once', () => {
  const { host, update } = show(onAir(demoCars));
  // The session stays the same, so it is the change from demo cars to others that replaces the
  // order.
  update(onAir(field.slice(0, 2)));
  expect(places(host)).toEqual(['P1', 'P2', 'P1', 'P2']);
});
