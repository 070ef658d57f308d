/*
 * Draws elements one by one, and once a whole sample graphic, and checks the text, styles and
 * attributes that given live data leads to. The payloads go into one hub client that all tests
 * share, so the four demo topics are put back before each test. The element modules are loaded
 * lazily, which is why they are fetched once before the first test. A typical test draws an
 * element, injects changed payloads and reads the same host again; injections after drawing run
 * inside `flushSync`, so the DOM is up to date on the next line.
 */
import { flushSync } from 'react-dom';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { DataTextElement, GraphicElement } from '#common/document/format/elements.ts';
import type { LiveDataPayload, SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { UnseenContext } from '../../../core/frame/frameContexts.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { preparePage } from '../../../core/page/lazyPage.ts';
import { Graphic } from '../core/Graphic.tsx';
import { renderElement } from '../core/renderElement.tsx';
import { elementLoaders } from './registry.ts';

/**
 * The pattern has no wildcard, so the glob yields an object with a single entry keyed by its path;
 * taking the values drops that key.
 */
const [sample] = Object.values(
  import.meta.glob<GraphicDoc>('../../../../../tests/graphics/elements.json', {
    eager: true,
    import: 'default',
  }),
) as [GraphicDoc];
const client = getOverlayHubClient();
const { session, standings, liveData, director } = demoTopicPayload;
/**
 * Simply the first car of the demo standings. Tests give it other positions, so "leader" says
 * nothing about its place in the race.
 */
const [leader] = standings.cars as [StandingsCar];

beforeAll(async () => {
  // With each module ready beforehand, `draw` can be followed at once by reading the DOM, without
  // waiting for a lazy import.
  await Promise.all(Object.values(elementLoaders).map((load) => preparePage(load)));
});
beforeEach(() => {
  // Tests overwrite these topics in the shared client; without the reset a test would start from
  // what the one before it left behind.
  client.injectPayload('session', session);
  client.injectPayload('standings', standings);
  client.injectPayload('liveData', liveData);
  client.injectPayload('director', director);
});

const frame = { x: 0, y: 0, w: 200, h: 40 };
/**
 * The id and frame come before the spread, so a test may replace them. The host stays mounted, and
 * later injections change what it shows.
 */
const draw = (el: object) => show(renderElement({ id: 'a', frame, ...el } as GraphicElement, [])).host;

/**
 * Changes the first car and, if wanted, the session. Each call starts from the demo payloads and
 * not from the call before, so a field that isn't named again falls back to its demo value.
 */
function tell(car: Partial<StandingsCar>, more: Partial<SessionPayload> = {}) {
  flushSync(() => {
    client.injectPayload('session', { ...session, ...more });
    client.injectPayload('standings', { cars: [{ ...leader, ...car }, ...standings.cars.slice(1)] });
  });
}

/**
 * Bound by car index, so the element stays with this car when a test moves it to another position.
 */
const ofLeader = (field: string) => ({
  type: 'dataText',
  binding: { scope: 'car', field, selector: { type: 'byCarIdx', carIdx: leader.carIdx } },
});

// No topics, topics without cars, and a car of which next to nothing is known.
const bare = { ...leader, driverName: '', carNumber: '', sectorTimes: [], tyreCompound: null, country: null };
test.each<[string, object]>([
  ['nothing has arrived', {}],
  ['there are no cars', { session, standings: { cars: [] }, liveData, director }],
  [
    'a car has no values',
    {
      session,
      standings: { cars: [bare] },
      liveData,
      director: { ...director, focusedCarIdx: leader.carIdx },
    },
  ],
])('while %s, no element shows what only programmers read', async (_, topics) => {
  // The client already holds the demo topics at this point, so the rows with missing topics depend
  // on this override.
  const { host } = show(
    <LiveDataOverrideContext value={topics}>
      <Graphic def={sample} />
    </LiveDataOverrideContext>,
  );
  // The sample is given time to show its text element first; otherwise the checks below could pass
  // on an empty host.
  await vi.waitFor(() => expect(host.querySelector('[data-el="el-text"]')).not.toBeNull());
  await rendered();
  expect(host.textContent).not.toMatch(/undefined|null|NaN|Infinity|\[object|overlay\./);
  // The markup also holds attributes and styles, where a bad calculation would show as a width of
  // NaN, for example. "null" is looked for in the visible text only.
  expect(host.innerHTML).not.toMatch(/NaN|undefined/);
  expect(host.querySelector('.scene-error')).toBeNull();
});

// biome-ignore format: one case a line
test.each<[string, Partial<DataTextElement>, string | null]>([
  ['a dash', {}, '<—>'],
  ['its own text', { fallback: { mode: 'text', text: 'none' } }, '<none>'],
  ['what stands around it', { fallback: { mode: 'text', text: '' } }, '<>'],
  ['nothing', { fallback: { mode: 'hide' } }, null],
])('a value that is missing leaves %s', (_, more, expected) => {
  // Null is what counts as missing here, and the prefix and suffix show whether the text around
  // the value stays.
  tell({ lastLapTimeSec: null });
  const host = draw({ ...ofLeader('lastLapTimeSec'), prefix: '<', suffix: '>', ...more });
  // No element at all becomes null, which keeps "hide" apart from an empty fallback text: that one
  // still leaves the element with "<>" in it.
  expect(host.querySelector('[data-el]')?.textContent ?? null).toBe(expected);
});

const ofPenalty = { type: 'dataText', binding: { scope: 'session', field: 'latestPenaltyDriver' } };
// The first expected text is for the driver alone in the field, the second for when a namesake has
// joined: "HOL" turns into "CHO", and a bare surname gets an initial.
test.each([
  ['three letters', { ...ofLeader('driverName'), format: 'abbrev3' }, ['HOL', 'CHO']],
  ['three letters of a penalty', { ...ofPenalty, format: 'abbrev3' }, ['HOL', 'CHO']],
  ['surnames', { ...ofLeader('driverName'), format: 'lastName' }, ['van der Holt', 'C. van der Holt']],
  ['names as the operator wants them', ofLeader('driverName'), ['van der Holt', 'C. van der Holt']],
])('%s tell namesakes apart', (_, el, expected) => {
  const carla = { ...leader, driverName: 'Carla van der Holt' };
  // Needs a car index of its own, or the two drivers would be the same car.
  const sofia = { ...leader, carIdx: 99, driverName: 'Sofia Holt' };
  // The operator's `nameFormat` decides the row without a format of its own. The penalty names the
  // same driver, so that row can expect the same texts.
  client.injectPayload('session', {
    ...session,
    sceneConfig: { ...defaultSceneConfig, nameFormat: 'surname' },
    raceControl: { penalties: [{ ...carla, seq: 1 }] },
  } as unknown as SessionPayload);
  const host = draw(el);
  // Both rounds use the same host. The session isn't sent again, so the name in the penalty has to
  // change because of the standings alone.
  const names = [[carla], [carla, sofia]].map((cars) => {
    flushSync(() => client.injectPayload('standings', { cars }));
    return host.textContent;
  });
  expect(names).toEqual(expected);
});

test('a warm-up is called so, as on the tower, and not practice', () => {
  const binding = { scope: 'session', field: 'sessionKind' };
  const host = draw({ type: 'dataText', binding, format: 'enumLabel' });
  // Both rounds are of the kind "practice"; only the `warmup` flag tells them apart.
  const said = [{}, { warmup: true as const }].map((more) => {
    tell({}, { sessionKind: 'practice', ...more });
    return host.textContent;
  });
  expect(said).toEqual(['PRACTICE', 'WARM-UP']);
});

test('gaps say in words what a race does to them, and nothing before its start', () => {
  // Hiding a missing value makes the state before the start readable as an empty string instead of
  // a dash.
  const host = draw({ ...ofLeader('gapToLeaderSec'), format: 'raceGap', fallback: { mode: 'hide' } });
  tell({ position: 3, classPosition: 3, gapToLeaderSec: 4.24 }, { sessionKind: 'race', racePhase: 'racing' });
  expect(host.textContent).toBe('+4.2');
  tell({ position: 1 }, { sessionKind: 'race', racePhase: 'racing' });
  // The car in front has no gap to give, so whatever stands there must not contain a digit.
  expect(host.textContent).not.toMatch(/\d/);
  tell({ position: 3 }, { sessionKind: 'race', racePhase: 'pre' });
  expect(host.textContent).toBe('');
});

// The same 4.24 seconds reads "+4.2" while a race runs, and "+4.240" in its cooldown or in
// qualifying. A number of decimals chosen in the design wins over both.
test.each([
  ['race', 'racing', 'raceGap', undefined, '+4.2'],
  ['race', 'cooldown', 'raceGap', undefined, '+4.240'],
  ['race', 'cooldown', 'raceGap', 1, '+4.2'],
  ['race', 'racing', 'gap', undefined, '+4.2'],
  ['qualifying', 'racing', 'gap', undefined, '+4.240'],
  ['qualifying', 'racing', 'gap', 1, '+4.2'],
] as const)(
  'in %s, "%s", a %s with %s decimals chosen reads %s',
  (sessionKind, racePhase, format, decimals, text) => {
    const host = draw({ ...ofLeader('gapToLeaderSec'), format, decimals });
    tell({ position: 3, classPosition: 3, gapToLeaderSec: 4.24 }, { sessionKind, racePhase });
    expect(host.textContent).toBe(text);
  },
);

// The second column is the count after the value has gone, and again after it has come back. With
// a dash the element stays and keeps its 3; when hidden it leaves the page, so counting starts
// again at 0.
test.each([
  ['dash', '3'],
  ['hide', '0'],
])('a value flashes when another takes its place, not when it comes or goes: %s', (mode, last) => {
  const host = draw({ ...ofLeader('lastLapTimeSec'), flashOnChange: true, fallback: { mode } });
  const clock = vi.spyOn(performance, 'now');
  // The first number after null doesn't count, the steps to 4, 4.0001 and 5 do: 0, 0, 1, 2, 3.
  // Even a difference of 0.0001 is another value.
  const flashes = [null, 3, 4, 4.0001, 5, null, 6].map((lastLapTimeSec, index) => {
    // A whole second between the steps keeps them from being taken for one running value.
    clock.mockReturnValue(index * 1000);
    tell({ lastLapTimeSec });
    return host.querySelector<HTMLElement>('[data-flash]')?.dataset.flash ?? '0';
  });
  // Tests further down measure real time, so the clock has to run again.
  clock.mockRestore();
  expect(flashes).toEqual(['0', '0', '1', '2', '3', last, last]);
});

// The factor makes the values 1000 to 3200 in the first row, and 1 to 3.2 in the second, where
// several steps are smaller than one whole number.
test.each([
  ['again when it has stood', 1, ['1', '1', '1', '1', '2']],
  ['each time that it is written in another way', 0.001, ['1', '1', '2', '2', '3']],
])('a value that runs flashes once, and %s', (_, perMs, expected) => {
  // Something must be there before the first step, because a value that merely appears doesn't
  // flash.
  tell({ lastLapTimeSec: 0.5 });
  const host = draw({ ...ofLeader('lastLapTimeSec'), format: 'integer', flashOnChange: true });
  const clock = vi.spyOn(performance, 'now');
  // The pauses are 300, 600, 600 and 700 ms. In the first row the number differs at each step, yet
  // only the last pause is long enough for a second flash.
  const flashes = [1000, 1300, 1900, 2500, 3200].map((at) => {
    clock.mockReturnValue(at);
    tell({ lastLapTimeSec: at * perMs });
    return host.querySelector<HTMLElement>('[data-flash]')?.dataset.flash;
  });
  clock.mockRestore();
  expect(flashes).toEqual(expected);
});

test('a deleted lap is struck out, the best one beside it is not', () => {
  const [last, best] = ['lastLapTimeSec', 'bestLapTimeSec'].map((field) => draw(ofLeader(field)));
  // Reads both hosts afresh on each call; undefined means that there is no struck-out text in
  // them.
  const struck = () => [last, best].map((host) => host?.querySelector('s')?.textContent);
  tell({ lastLapTimeSec: 80.5, lastLapDeleted: true });
  expect(struck()).toEqual([expect.stringContaining('20.5'), undefined]);
  // The deletion isn't repeated, so the car is back to its demo state and the line must go.
  tell({ lastLapTimeSec: 80.5 });
  expect(struck()).toEqual([undefined, undefined]);
});

test('numbers roll over whole ones and stop at the right one', async () => {
  tell({ lapsCompleted: 3 });
  const host = draw({ ...ofLeader('lapsCompleted'), format: 'plain', animateValue: 'count' });
  const seen = new Set<string | null>();
  // Gathers each text that the host passes through, not just the last one.
  const watch = new MutationObserver(() => seen.add(host.textContent));
  watch.observe(host, { subtree: true, characterData: true, childList: true });
  tell({ lapsCompleted: 9 });
  // Directly after the new value the old number still stands, as the counting has only begun.
  expect(host.textContent).toBe('3');
  // Counting takes real time, so the wait may last longer than the usual second.
  await vi.waitFor(() => expect(host.textContent).toBe('9'), { timeout: 3000 });
  watch.disconnect();
  // Exactly one digit each time: a step such as "3.4" between 3 and 9 would fail here.
  expect([...seen].every((text) => /^\d$/.test(text ?? ''))).toBe(true);
});

test('a number that runs is never behind its value', async () => {
  tell({ lapsCompleted: 1 });
  const host = draw({ ...ofLeader('lapsCompleted'), format: 'plain', animateValue: 'count' });
  // For 800 ms a new value comes about every 50 ms, so the number is kept running for longer than
  // a single change would need to show it.
  const end = performance.now() + 800;
  let laps = 1;
  while (performance.now() < end) {
    laps += 10;
    tell({ lapsCompleted: laps });
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
  tell({ lapsCompleted: laps + 10 });
  // Read without waiting: after such a run the last value has to be there at once, unlike the
  // single jump from 3 to 9, which is counted out.
  expect(host.textContent).toBe(String(laps + 10));
});

test('no number counts from one car to the next', () => {
  const other = { ...(standings.cars[1] as StandingsCar), lapsCompleted: 9 };
  // Moves the focus, and with it the car behind the `focused` selector, while the standings stay
  // as they are.
  const look = (focusedCarIdx: number) =>
    flushSync(() => client.injectPayload('director', { ...director, focusedCarIdx }));
  client.injectPayload('standings', { cars: [{ ...leader, lapsCompleted: 3 }, other] });
  look(leader.carIdx);
  const binding = { scope: 'car', field: 'lapsCompleted', selector: { type: 'focused' } };
  const host = draw({ type: 'dataText', binding, format: 'plain', animateValue: 'count' });
  expect(host.textContent).toBe('3');
  look(other.carIdx);
  // Read at once: 9 belongs to another car, so counting up from 3 would show laps that neither car
  // has done.
  expect(host.textContent).toBe('9');
});

// 0.504 of a range from 0 to 1 is rounded to 50% of the width. The value 2 lies beyond the range
// and stops at 100% of the height. The other side is full in both.
test.each([
  ['horizontal', 0.504, ['50%', '100%']],
  ['vertical', 2, ['100%', '100%']],
])('a %s bar is as full as its value', (orientation, throttle, expected) => {
  const focusedCar = { ...director.focusedCar, throttle } as NonNullable<typeof director.focusedCar>;
  client.injectPayload('director', { ...director, focusedCar });
  const binding = { scope: 'focusedTelemetry', field: 'throttle' };
  const host = draw({ type: 'progress', binding, orientation, range: { min: 0, max: 1 } });
  // The first div inside the element is the filled part, sized by inline styles.
  const { width, height } = host.querySelector<HTMLElement>('[data-el] > div')?.style ?? {};
  expect([width, height]).toEqual(expected);
});

test('pictures that data names come from the web or this service, not from other machines nearby', () => {
  const binding = { scope: 'car', field: 'teamLogo', selector: { type: 'byCarIdx', carIdx: leader.carIdx } };
  // Puts the logo into the theme's team table under the car's number and draws a new image element
  // each time; null means that no picture was rendered.
  const sourceOf = (logo: string) => {
    const teamTable = { byCarNumber: { [leader.carNumber]: { logo } } };
    tell({}, { theme: { ...session.theme, teamTable } as NonNullable<SessionPayload['theme']> });
    return draw({ type: 'image', binding }).querySelector('img')?.src ?? null;
  };
  expect(sourceOf('https://league.example/logo.png')).toBe('https://league.example/logo.png');
  // A relative path is completed with a server address, so only its end is compared.
  expect(sourceOf('media/logo.png')).toContain('/media/logo.png');
  expect(sourceOf('http://192.168.1.1/reboot')).toBeNull();
});

test('a flag colours its box, and leaves it clear while there is none', () => {
  const host = draw({ type: 'flag' });
  const colour = (flag: LiveDataPayload['flag']) => {
    flushSync(() => client.injectPayload('liveData', { ...liveData, flag }));
    return host.querySelector<HTMLElement>('[data-el]')?.style.backgroundColor;
  };
  // Red comes first, so the second reading also proves that a colour already set is taken away
  // again.
  expect([colour('red'), colour('none')]).toEqual(['var(--race-red)', '']);
});

test('while nobody sees a map its cars stand; when it comes back they are where they are now', () => {
  const map = { id: 'a', type: 'trackMap', frame } as GraphicElement;
  // The context says "unseen", hence the negation. Both states give the same tree, so `update`
  // changes the mounted map and doesn't build a new one.
  const seen = (isSeen: boolean) => <UnseenContext value={!isSeen}>{renderElement(map, [])}</UnseenContext>;
  tell({ lapDistPct: 0.25 });
  const { host, update } = show(seen(true));
  // Looks the dot up again each time and reads its computed transform, which holds its place on
  // the map.
  const place = () => {
    const dot = host.querySelector(`[data-map-car="${leader.carIdx}"]`) as Element;
    return getComputedStyle(dot).transform;
  };
  const first = place();
  update(seen(false));
  tell({ lapDistPct: 0.5 });
  // The car is now at half the lap, but its dot may not move before the map is seen again.
  expect(place()).toBe(first);
  update(seen(true));
  expect(place()).not.toBe(first);
});

test('sectors tell the best of the field, the best of the car, and slower ones', () => {
  const rival = { ...(standings.cars[1] as StandingsCar), sectorTimes: [30, 30, 30] };
  const sectorBests = [29, 32, 31];
  // Uses the `host` declared further down, so it can only be called once the element has been
  // drawn.
  const sectors = (...sectorTimes: (number | null)[]) => {
    const car = { ...leader, sectorTimes, sectorBests };
    flushSync(() => client.injectPayload('standings', { cars: [car, rival] }));
    return [...host.querySelectorAll<HTMLElement>('.sector-seg')].map(({ dataset }) => dataset.status);
  };
  client.injectPayload('standings', { cars: [rival] });
  const host = draw({ type: 'sectors', car: { type: 'byCarIdx', carIdx: leader.carIdx } });
  // The rival has 30 in each sector. 29 beats that, so it is the best of all; 32 is slower than 30
  // but equals the car's own best; a sector without a time has no status.
  expect(sectors(29, 32, null)).toEqual(['overall', 'pb', 'none']);
  // 29.5 would beat the rival's 30, but the car itself has done 29, so it counts as slower. 31
  // equals its own best.
  expect(sectors(29.5, 33, 31)).toEqual(['down', 'down', 'pb']);
});
