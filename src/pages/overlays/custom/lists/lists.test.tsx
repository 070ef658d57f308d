/*
 * Mounts lists and running strips inside a graphic, feeds them payloads through the page's hub
 * client, and checks the rows that come out: their text, order, font size and animations. `tell`
 * and `pit` inject cars and pit stops synchronously, while `air` mounts one repeater and hands
 * back readers that query the page anew at each call, so a test can compare before and after. The
 * client is shared by the whole module, which is why the plain field is told again before each
 * test. Real layout and real animations are needed, as sizes and running animations are read back
 * from the browser.
 */
import { flushSync } from 'react-dom';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { RepeaterElement } from '#common/document/format/elements.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { preparePage } from '../../../core/page/lazyPage.ts';
import { Graphic } from '../core/Graphic.tsx';
import { elementLoaders } from '../elements/registry.ts';
import { type StandIn, StandInContext } from '../StandInContext.ts';

const client = getOverlayHubClient();
const { session, standings, director, liveData } = demoTopicPayload;
/**
 * Six cars whose number equals their place, so a row's text says at once which car it is. Last
 * laps run from 90 to 95 seconds, which the popout test reads as 1:30.000 and 1:31.000 for the
 * first two.
 */
const field = standings.cars.slice(0, 6).map((car, index) => ({
  ...car,
  position: index + 1,
  carNumber: String(index + 1),
  lastLapTimeSec: 90 + index,
}));

beforeAll(async () => {
  const { repeater, ticker, dataText, text } = elementLoaders;
  // The elements are loaded before the first test, so that no test has to wait for them when it
  // mounts.
  for (const load of [repeater, ticker, dataText, text]) await preparePage(load);
});
beforeEach(() => tell(field));

/** Cars in their new order. */
function tell(cars: readonly StandingsCar[], patch: ScenePatch = {}) {
  // Flushed, so that a mounted list has taken in all three payloads when `tell` returns.
  flushSync(() => {
    client.injectPayload('session', { ...session, sceneConfig: mergeSceneConfig(defaultSceneConfig, patch) });
    client.injectPayload('director', { ...director, focusedCarIdx: field[0]?.carIdx ?? null });
    // Places are counted from the order of the array and car numbers stay, so passing cars 2, 1, 3
    // puts number 2 in place 1.
    const placed = cars.map((car, index) => ({ ...car, position: index + 1 }));
    client.injectPayload('standings', { ...standings, cars: placed });
  });
}

/**
 * Numbers count from 1 and the field from 0: `inOrder(2, 1)` gives `field[1]`, `field[0]`. A
 * number without a car is dropped.
 */
const inOrder = (...numbers: number[]) => numbers.flatMap((number) => field[number - 1] ?? []);

const topOf = (row: HTMLElement) => Number.parseFloat(row.style.top);

/**
 * The field's name is also the cell's id, so a row with the same field twice must give the cells
 * ids of their own.
 */
const cell = (fieldName: string, x: number) => ({
  id: fieldName,
  type: 'dataText' as const,
  frame: { x, y: 0, w: 80, h: 20 },
  binding: { scope: 'car' as const, field: fieldName, selector: { type: 'row' as const } },
  format: 'plain' as const,
});

/**
 * Mounts a standings list with four rows of car numbers. What is passed in `more` is spread last
 * and wins over these defaults, even over the type, which is how a test gets a ticker.
 */
async function air(more: Partial<RepeaterElement>, standIn: StandIn | null = null) {
  const list = {
    id: 'list',
    type: 'repeater',
    frame: { x: 0, y: 0, w: 200, h: 120 },
    list: { type: 'standingsAll' },
    rowCount: 4,
    rowHeight: 20,
    row: [cell('carNumber', 0)],
    ...more,
  };
  const def = { id: 'g', slug: 'g', name: 'g', box: { w: 400, h: 200 }, elements: [list] };
  const { host } = show(
    <StandInContext value={standIn}>
      <Graphic def={def as unknown as GraphicDoc} />
    </StandInContext>,
  );
  await rendered();
  // Sorted by their top edge, because the order of the nodes need not be the order on screen. Rows
  // that are leaving still count until they are taken out.
  const rows = () =>
    [...host.querySelectorAll<HTMLElement>('[data-row-index]')].sort((a, b) => topOf(a) - topOf(b));
  return {
    host,
    rows,
    texts: () => rows().map((row) => row.textContent),
    // Entrances and exits are CSS animations here, so whatever else runs on a row is its glide to
    // another place.
    moving: () => rows().filter((row) => row.getAnimations().some((one) => !(one instanceof CSSAnimation))),
  };
}

test('rows glide to their new places; those that drop out leave first, and others come in their place', async () => {
  const slide = { kind: 'slide', durationMs: 300 } as const;
  const { rows, texts, moving } = await air({ rowMotion: 'reflow', rowEnter: slide, rowExit: slide });
  expect(texts()).toEqual(['1', '2', '3', '4']);
  // The node of car 2 is kept to show later that the row itself moved up, and was not built again
  // with the same text.
  const [, second] = rows();
  const entrances = () =>
    rows().flatMap((row) => row.getAnimations().filter((one) => one instanceof CSSAnimation));
  // The entrances from mounting are ended here, or they would be counted among those that the new
  // order starts.
  for (const entrance of entrances()) entrance.finish();
  tell(inOrder(2, 1, 3, 5, 4, 6));
  await rendered();
  // Five rows for a list of four: car 4 has lost its place to car 5 but is still on its way out.
  expect(texts()).toEqual(['2', '1', '3', '5', '4']);
  expect(rows()[0]).toBe(second);
  // Car 3 keeps its place and so does not glide; 5 comes in and 4 goes out, which is not gliding
  // either.
  expect(moving().map(({ textContent }) => textContent)).toEqual(['2', '1']);
  // One is the entrance of car 5, the other the exit of car 4, as both are CSS animations.
  expect(entrances()).toHaveLength(2);
  const [enter] = rows()[3]?.getAnimations() ?? [];
  // The newcomer waits at least the 300 ms that the exit takes, so the two are not drawn over each
  // other.
  expect(enter?.effect?.getTiming().delay).toBeGreaterThanOrEqual(300);
  // Ending the exit by hand spares the wait; the row is taken out some time after, hence the
  // polling below.
  for (const exit of rows()[4]?.getAnimations() ?? []) exit.finish();
  await vi.waitFor(() => expect(texts()).toEqual(['2', '1', '3', '5']));
});

test('the names of a list stand in one size, which one very long name makes little smaller', async () => {
  const name = { ...cell('driverName', 0), fit: 'shrink', style: { fontSize: 16 } } as const;
  // Cars beyond the names given are called Li Wu, so that just the second row differs.
  const called = (...names: string[]) =>
    tell(field.map((car, index) => ({ ...car, driverName: names[index] ?? 'Li Wu' })));
  called('Li Wu', 'Bo Lo');
  const { rows } = await air({ row: [name] });
  // A set of the computed sizes: one entry means that the rows agree.
  const sizes = () => [
    ...new Set(rows().map((row) => getComputedStyle(row.querySelector('[data-el]') as Element).fontSize)),
  ];
  expect(sizes()).toEqual(['16px']);
  called('Li Wu', 'WWWWWWWW');
  // The new size comes later than the payload. Without waiting for a change first, the check for
  // one common size would pass at once with the old 16px.
  await vi.waitFor(() => expect(sizes()).not.toEqual(['16px']));
  await expect.poll(sizes).toHaveLength(1);
  called('Li Wu', 'WWWWWWWWWW');
  // Two more letters bring the short names down to 12px as well, three quarters of the 16 they
  // began with.
  await expect.poll(sizes).toEqual(['12px']);
});

test('names that only had no room in the font before are as large as ever in the next one', async () => {
  // Narrow letters: in a monospace font each is as wide as a W, in a proportional one they need
  // far less room.
  tell(field.map((car) => ({ ...car, driverName: 'Illi Filli' })));
  const { host, rows } = await air({
    row: [{ ...cell('driverName', 0), fit: 'shrink', style: { fontSize: 16 } }],
  });
  const size = () => getComputedStyle(rows()[0]?.querySelector('[data-el]') as Element).fontSize;
  const setIn = (fontFamily: string) => {
    Object.assign((host.querySelector('.custom-overlay') as HTMLElement).style, { fontFamily });
    // Switching between generic families loads no font, so the browser would not send this event
    // by itself.
    document.fonts.dispatchEvent(new Event('loadingdone'));
  };
  setIn('monospace');
  await expect.poll(size).not.toBe('16px');
  setIn('sans-serif');
  // The size must be measured afresh from 16px; a size carried over from the monospace font would
  // keep the names small.
  await expect.poll(size).toBe('16px');
});

test('cars change places in a running strip without coming in again', async () => {
  const strip = { type: 'ticker', itemWidth: 40, speedPxPerSec: 60, maxItems: 6 };
  const row = [{ ...cell('carNumber', 0), enter: { kind: 'fade', durationMs: 300 } }];
  const { host } = await air({ ...strip, row } as unknown as Partial<RepeaterElement>);
  // Picked by the name of the animation, so that the running of the strip itself is not taken for
  // an entrance.
  const entrances = () =>
    host
      .getAnimations({ subtree: true })
      .filter((one) => one instanceof CSSAnimation && one.animationName.startsWith('qor-enter'));
  // There must be entrances to begin with, or the empty list at the end would prove nothing.
  expect(entrances()).not.toEqual([]);
  for (const entrance of entrances()) entrance.finish();
  tell(inOrder(2, 1, 3, 4, 5, 6));
  await rendered();
  expect(host.querySelector('[data-ticker-item="0"]')?.textContent).toBe('2');
  expect(entrances()).toEqual([]);
});

const stop = { custId: 0, entryLap: 1, exitLap: 1, laneSec: 20, boxSec: 5, green: true, cycleSeq: null };
/** Stops of these cars, the newest last. */
function pit(...carNumbers: string[]) {
  // The car's index is simply its number, and a number may come twice: such stops differ by their
  // place in the log alone.
  const pitLog = carNumbers.map((carNumber) => ({ ...stop, carIdx: Number(carNumber), carNumber }));
  flushSync(() => client.injectPayload('session', { ...session, pitLog }));
}
const ofRecord = (fieldName: string) => ({
  ...cell(fieldName, 0),
  binding: { scope: 'item', field: fieldName } as const,
});

test('a new record comes in alone, and moves the others on', async () => {
  // Car 2 has two equal stops, so a record cannot be recognised by its car.
  pit('1', '2', '2');
  const slide = { kind: 'slide', durationMs: 300 } as const;
  const list = { type: 'pitStops' } as const;
  const { rows, texts, moving } = await air({
    list,
    row: [ofRecord('carNumber')],
    rowMotion: 'reflow',
    rowEnter: slide,
  });
  const entrances = () =>
    rows().flatMap((row) => row.getAnimations().filter((one) => one instanceof CSSAnimation));
  for (const entrance of entrances()) entrance.finish();
  pit('1', '2', '2', '1');
  await rendered();
  expect(texts()).toEqual(['1', '2', '2', '1']);
  // The texts read the same from both ends, so it is the movement that tells where the new stop
  // went: one row comes in and three move on, hence it stands on top.
  expect([entrances().length, moving().length]).toEqual([1, 3]);
});

test.each(['left', 'right'])(
  'to the %s, a running strip stays where it is read when a newer stop comes',
  async (direction) => {
    pit('1', '2', '3');
    const row = [ofRecord('carNumber')];
    const list = { type: 'pitStops' };
    const strip = { type: 'ticker', itemWidth: 40, gap: 0, speedPxPerSec: 10, maxItems: 6, direction };
    const { host } = await air({ ...strip, list, row } as unknown as Partial<RepeaterElement>);
    const node = host.querySelector<HTMLElement>('[data-ticker-strip]');
    const [run] = node?.getAnimations() ?? [];
    run?.pause();
    // Three items of 40px make a cycle of 120px, which takes 12 s at 10 px per second. To the
    // left, 4.5 s give -45px; to the right the strip starts at -120px and 7.5 s bring it to the
    // same -45px.
    if (run) run.currentTime = direction === 'left' ? 4500 : 7500;
    // `m41` is the horizontal shift in the computed matrix, rounded because the browser may give
    // fractions.
    const left = () => node && Math.round(new DOMMatrix(getComputedStyle(node).transform).m41);
    expect(left()).toBe(-45);
    pit('1', '2', '3', '4');
    await rendered();
    // The newest stop goes in front and pushes the others 40px along. The strip jumps from -45 to
    // -85 to make up for it, so the item being read does not move.
    expect(left()).toBe(-85);
  },
);

test('the last row of a list moves out, too', async () => {
  const { texts, rows } = await air({ rowExit: { kind: 'slide', durationMs: 300 }, emptyText: 'Nobody' });
  tell([]);
  await rendered();
  // The cars are gone from the data, yet their rows stay until the exits have ended.
  expect(texts()).toEqual(['1', '2', '3', '4']);
  for (const row of rows()) for (const exit of row.getAnimations()) exit.finish();
  await rendered();
  expect(texts()).toEqual([]);
});

test('a list that leaves takes its rows along as they stand', async () => {
  const slow = { kind: 'fade', durationMs: 900 };
  const binding = { scope: 'session', field: 'flag' };
  const visible = { all: [{ binding, op: 'eq', value: 'caution' }] };
  const flag = (now: string) =>
    flushSync(() => client.injectPayload('liveData', { ...liveData, flag: now } as typeof liveData));
  // The flag must be set before mounting, as the list shows only under caution.
  flag('caution');
  const row = [{ ...cell('carNumber', 0), enter: slow }];
  const { host, texts } = await air({ visible, row, exit: slow } as unknown as Partial<RepeaterElement>);
  flag('green');
  await rendered();
  expect(texts()).toEqual(['1', '2', '3', '4']);
  // The one animation is the exit of the list. The four cells were still fading in, and their own
  // fades would be counted here if they went on.
  expect(host.getAnimations({ subtree: true })).toHaveLength(1);
});

test('the rows of a large table all have their place at once, and are filled from the top', async () => {
  // All cars carry number 7 and differ by index only, so a full row of 30 cells reads as 30
  // sevens.
  const cars = Array.from({ length: 40 }, (_, index) => ({ ...field[0], carIdx: index, carNumber: '7' }));
  tell(cars as StandingsCar[]);
  const row = Array.from({ length: 30 }, (_, index) => ({ ...cell('carNumber', index), id: `c${index}` }));
  const { texts } = await air({ rowCount: 40, row });
  const whole = '7'.repeat(30);
  const first = texts();
  const filled = first.filter(Boolean).length;
  expect(filled).toBeLessThan(40);
  // The filled rows must be an unbroken run from the top. With 10 filled, the other 30 are already
  // there but empty.
  expect(first).toEqual([...Array(filled).fill(whole), ...Array(40 - filled).fill('')]);
  await vi.waitFor(() => expect(texts()).toEqual(Array(40).fill(whole)));
});

test('a list that follows the tower turns its pages, and has as many rows', async () => {
  // The clock is faked before mounting, so that the timer which turns the pages is a fake one too.
  vi.useFakeTimers();
  const leaderboard = { maxRows: 3, cycleBottom: true, cycleTopRows: 1, cyclePageMs: 5000 };
  tell(field, { leaderboard });
  const { texts } = await air({ followLeaderboardRows: true });
  expect(texts()).toEqual(['1', '2', '3']);
  // Flushed, because the timer changes state outside of any event. Car 1 stays and the two other
  // rows go from 2 and 3 to 4 and 5.
  flushSync(() => vi.advanceTimersByTime(5000));
  await rendered();
  expect(texts()).toEqual(['1', '4', '5']);
});

test.each(['column', 'swap'] as const)('a held statistic pops out: %s', async (style) => {
  const popout = { style, stats: ['last' as const] };
  // The lap ends furthest right, at 180px against 80px, so it is the value that the swap style
  // replaces.
  const { host, texts } = await air({ rowCount: 2, popout, row: [cell('carNumber', 0), cell('lap', 100)] });
  const laps = texts();
  tell(field, { leaderboard: { popout: { held: 'last' } } });
  await rendered();
  expect(host.querySelector('[data-popout-part="label"]')?.textContent).toMatch(/last/i);
  const values = [...host.querySelectorAll('[data-popout-part="value"]')].map((value) => value.textContent);
  // A column leaves the rows as they were and puts the times beside them. A swap puts the time in
  // place of the lap, so number 1 and 1:30.000 read together as 11:30.000.
  if (style === 'column') expect([texts(), values]).toEqual([laps, ['1:30.000', '1:31.000']]);
  else expect(texts()).toEqual(['11:30.000', '21:31.000']);
  const cars = field.map((car, index) => (index === 1 ? { ...car, lastLapDeleted: true as const } : car));
  tell(cars, { leaderboard: { popout: { held: 'last' } } });
  await rendered();
  // Only the second car's lap is deleted, so only its time is struck through.
  expect([...host.querySelectorAll('s')].map(({ textContent }) => textContent)).toEqual(['1:31.000']);
});

test('a fired statistic of which nothing is known stays away, as beside the tower', async () => {
  const stats = ['compound' as const, 'last' as const];
  const { host } = await air({ rowCount: 2, popout: { style: 'column', stats } });
  const fire = async (column: (typeof stats)[number], nonce: number) => {
    const cars = field.map((car) => ({ ...car, tyreCompound: null }));
    tell(cars, { leaderboard: { popout: { fire: { column, nonce } } } });
    await rendered();
    return host.querySelector('[data-popout-part="label"]')?.textContent;
  };
  // Fired one after the other: with no compound known for any car not even the label appears, and
  // the next statistic still comes out.
  expect([await fire('compound', 1), await fire('last', 2)]).toEqual([
    undefined,
    expect.stringMatching(/last/i),
  ]);
});

test('places won pop out as the tower counts them: within the class, or in the whole field', async () => {
  const popout = { style: 'column' as const, stats: ['gained' as const] };
  const { host } = await air({ rowCount: 3, popout });
  // The grid is turned round: the cars now 1 to 6 started 6 to 1, with two classes taking turns.
  // Overall the first three won 5, 3 and 1 places; within its class the third started second and
  // is second.
  const cars = field.map((car, index) => ({
    ...car,
    classId: index % 2,
    classPosition: Math.floor(index / 2) + 1,
    startPosition: 6 - index,
  }));
  const wonBy = async (showClassPos: boolean) => {
    tell(cars, { leaderboard: { popout: { held: 'gained' }, showClassPos } });
    await rendered();
    return [...host.querySelectorAll('[data-popout-part="value"]')].map(({ textContent }) => textContent);
  };
  expect(await wonBy(true)).toEqual(['▲2', '▲2', '—']);
  expect(await wonBy(false)).toEqual(['▲5', '▲3', '▲1']);
});

test('in qualifying the first of another class leads where classes stand apart, not third in one order', async () => {
  // The third car is 0.5 s behind the whole field's best but leads its own class, and the fourth
  // is 1 s behind overall and 0.5 s within the class.
  const cars = [80, 80.2, 80.5, 81].map((bestLapTimeSec, index) => ({
    ...(field[index] as StandingsCar),
    ...{ bestLapTimeSec, gapToLeaderSec: index === 0 ? 0 : bestLapTimeSec - 80, classId: index < 2 ? 1 : 2 },
    ...{
      position: index + 1,
      classPosition: (index % 2) + 1,
      classIntervalSec: [null, 0.2, null, 0.5][index],
    },
  }));
  // Not through `tell`, which would inject the demo session again with its own kind.
  client.injectPayload('session', { ...session, sessionKind: 'qualifying' });
  client.injectPayload('standings', { ...standings, cars });
  const row = [{ ...cell('gapToLeaderSec', 0), format: 'raceGap' as const }];
  const mixed = await air({ row });
  expect(mixed.texts()).toEqual(['LEADER', '+0.200', '+0.500', '+1.000']);
  const apart = await air({ row, groupBy: 'class' });
  expect(apart.texts()).toEqual(['LEADER', '+0.200', 'LEADER', '+0.500']);
});

test('places and points of a championship list count the race together, or neither does', async () => {
  const { championship } = demoTopicPayload;
  // Confirmed and projected order are opposite: driver 1 has rank 1 with 39 points, or rank 3 with
  // 51. Were the two mixed, a row would read 339, which neither expectation allows.
  const drivers = [1, 2, 3].map((rank) => ({
    ...{ custId: rank, displayName: `Driver ${rank}`, moverDelta: 0 },
    ...{ rank: 4 - rank, confirmedRank: rank, confirmedPoints: 40 - rank },
    ...{ projectedRank: 4 - rank, projectedPoints: 50 + rank },
  }));
  const standings = { ...championship?.standings, projected: true, cutLine: null, drivers };
  flushSync(() =>
    client.injectPayload('championship', { ...championship, standings } as typeof championship),
  );
  const cellOf = (name: string, x: number) => ({
    ...cell(name, x),
    binding: { scope: 'championship' as const, field: name, selector: { type: 'row' as const } },
  });
  const list = {
    list: { type: 'championshipStandings' },
    row: [cellOf('rank', 0), cellOf('points', 80)],
  } as Partial<RepeaterElement>;
  expect((await air(list)).texts()).toEqual(['139', '238', '337']);
  const standIn = { overlayKey: 'championship-hero', localYellowsOff: false, countsRace: true } as const;
  expect((await air(list, standIn)).texts()).toEqual(['153', '252', '351']);
});
