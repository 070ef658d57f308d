/*
 * Renders the race information, a fact panel, the championship and the season schedule with
 * prepared scene and live data, and calls the functions behind them directly where no DOM is
 * needed. Timers and Date are faked for each test, so their time passes just when a test moves it.
 * Renders are awaited before and after such a step, as the cards set timers while they render and
 * show the result in the next render.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { CommonMost } from '../../../core/frame/CommonMost.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { type SceneStore, SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { LeagueSchedule } from './LeagueSchedule.tsx';
import { RaceInfo } from './RaceInfo.tsx';
import { FactPanel, widestWords } from './raceInfoFacts.tsx';
import { isSameDriver, SeriesStandings } from './SeriesStandings.tsx';
import { scheduleLayout } from './scheduleLayout.ts';
import { readTable, standingsPath } from './useSeriesStandings.ts';

// Whatever isn't in the list, such as requestAnimationFrame and queueMicrotask, keeps running in
// real time.
beforeEach(
  () =>
    void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] }),
);
afterEach(() => vi.useRealTimers());

/**
 * Mounts RaceInfo over a small store in memory. active comes last in the merge, so the card starts
 * switched on whatever the caller passes.
 */
async function openInfo(raceInfo: ScenePatch['raceInfo'], others: ScenePatch = {}) {
  const changes = listeners<void>();
  // read, change and isOn share this variable, so isOn sees it when the card switches itself off
  // through the store.
  let config: SceneConfig = mergeSceneConfig(defaultSceneConfig, {
    ...others,
    raceInfo: { ...raceInfo, active: true },
  });
  const store: SceneStore = {
    read: () => config,
    subscribe: changes.subscribe,
    change(patch) {
      // The new config has to be in place before the listeners are called, as they may read it at
      // once.
      config = mergeSceneConfig(config, patch);
      changes.emit();
      return true;
    },
  };
  const { session } = demoTopicPayload;
  const { host } = show(
    <SceneStoreContext value={store}>
      <LiveDataOverrideContext value={{ session, standings: { cars: [simCar(1), simCar(2)] } }}>
        <RaceInfo />
      </LiveDataOverrideContext>
    </SceneStoreContext>,
  );
  // The first wait lets pending renders set their timers before the clock moves; the second brings
  // what those timers changed into the DOM.
  const after = async (ms: number) => {
    await rendered();
    vi.advanceTimersByTime(ms);
    await rendered();
  };
  // A step of 0 ms settles the first render without using up any of the card's time.
  await after(0);
  return { host, store, after, isOn: () => config.raceInfo.active };
}

test('race information turns its pages and switches itself off after its time', async () => {
  const rows = ['airTemp', 'trackTemp', 'skies', 'format', 'entries'] as const;
  const { host, after, isOn } = await openInfo({ holdSec: 10, bandCells: 2, rows });
  // A set keeps each pager text once, so its size is the number of different pages seen. It starts
  // with the page shown before any time has passed.
  const pages = new Set([host.querySelector('.ri-pager')?.textContent]);
  // Ten steps of 970 ms make 9700 ms, just short of the 10 s in holdSec; the 300 ms after the loop
  // reach them exactly.
  for (let at = 0; at < 9700; at += 970) {
    await after(970);
    pages.add(host.querySelector('.ri-pager')?.textContent);
  }
  expect(pages.size).toBeGreaterThan(1);
  expect(isOn()).toBe(true);
  await after(300);
  expect(isOn()).toBe(false);
});

test('a partner’s billboard comes near the end and decides when the card leaves', async () => {
  const partners = [{ id: 'p', name: 'Partner', logo: 'media/p.png', knockout: false }];
  // The billboard starts at 6 s and stays 4 s, so the card has to last 10 s although its own
  // holdSec is 3.
  const billboard = { enabled: true, partnerId: 'p', afterSec: 6, holdSec: 4 };
  const { host, after, isOn } = await openInfo(
    { holdSec: 3, presetId: 'venue', venue: { ...defaultSceneConfig.raceInfo.venue, billboard } },
    {
      partners,
    } as ScenePatch,
  );
  // The checks fall at 5.9, 6.1, 9.9 and 10.1 s: just before and after the billboard comes, and
  // just before and after the card leaves.
  await after(5900);
  expect(host.querySelector('.ri-billboard')).toBeNull();
  await after(200);
  expect(host.querySelector('.ri-billboard')).not.toBeNull();
  await after(3800);
  expect(isOn()).toBe(true);
  await after(200);
  expect(isOn()).toBe(false);
});

test('facts below their labels have one size, and so have those beside them', async () => {
  // 'PARTLY CLOUDY' with 13 letters and 'NEW ZEALAND' with 11 are over the 10 of isLongFact. In a
  // panel of 280 px these two stand below their labels and the other three beside them.
  const values = ['21°C', '14 km/h', 'PARTLY CLOUDY', 'NEW ZEALAND', 'Dry'];
  const rows = values.map((value) => ({ id: value, key: 'skies' as const, label: 'Sky', value }));
  const settings = defaultSceneConfig.raceInfo;
  const { host } = show(
    <FactPanel
      {...{ section: 'weather', rows, settings, session: demoTopicPayload.session }}
      {...{ asTiles: false, room: 280, isPaged: false, widest: widestWords(rows) }}
    />,
  );
  await rendered();
  // Compares the two style values that the size is reckoned from, not measured pixels: the same
  // pair means the same size.
  const shares = (of: string) =>
    [...host.querySelectorAll<HTMLElement>(`${of} > dd > span`)].map(
      ({ style }) => `${style.getPropertyValue('--len')} in ${style.getPropertyValue('--room')}`,
    );
  const [below, beside] = [shares('.is-stacked'), shares('div:not(.is-stacked)')];
  expect([below.length, new Set(below).size]).toEqual([2, 1]);
  expect([beside.length, new Set(beside).size]).toEqual([3, 1]);
});

test('under the starting grid the card waits', async () => {
  // The card is active from the start. Nobody switches it on again later: the grid's leaving alone
  // has to bring it.
  const { host, store, after } = await openInfo({ holdSec: 0 }, { grid: { active: true } });
  expect(host.textContent).toBe('');
  store.change({ grid: { active: false } });
  await after(0);
  expect(host.textContent).not.toBe('');
});

// League 7 wins although a series is given too. With league 0 the path needs both a series and a
// class, so either of them at 0 gives null.
test('the league’s championship goes before that of the series; without a class there is none', () => {
  expect(standingsPath(7, 5, 3)).toContain('league-standings?league_id=7&');
  expect(standingsPath(0, 5, 3)).toContain('standings?series_id=5&car_class_id=3&');
  expect([standingsPath(0, 5, 0), standingsPath(0, 0, 3)]).toEqual([null, null]);
});

test('the championship comes once somebody has signed in, and anew with the next race', async () => {
  const standings = (points: number) => ({
    ok: true,
    standings: [{ position: 1, driver: 'A. Berg', points }],
  });
  // Each request takes the next answer: refused, then 50 points, then 75 for the second race. One
  // request too many would bring the 75 too early.
  const answers = [{ ok: false, reason: 'unauthorized' }, standings(50), standings(75)];
  vi.stubGlobal('fetch', async () => Response.json(answers.shift()));
  // The two races differ in subSessionId alone, so that has to be enough for a new request.
  const race = (subSessionId: number) => (
    <LiveDataOverrideContext
      value={{ session: { ...demoTopicPayload.session, leagueId: 7, subSessionId }, standings: { cars: [] } }}
    >
      <SeriesStandings />
    </LiveDataOverrideContext>
  );
  const { host, update } = show(race(1));
  // The async form lets promises settle while the clock moves, which the stubbed fetch and the
  // reading of its JSON need.
  const points = async (ms: number) => {
    await rendered();
    await vi.advanceTimersByTimeAsync(ms);
    await rendered();
    return /50|75/.exec(host.textContent)?.[0];
  };
  // 59 s after the refusal there is still no table; the next second completes the minute and
  // brings the second try.
  expect(await points(59_000)).toBeUndefined();
  expect(await points(1000)).toBe('50');
  update(race(2));
  // The new race doesn't wait for a minute to pass: its points are there after a step of 0 ms.
  expect(await points(0)).toBe('75');
  vi.unstubAllGlobals();
});

test('the names of the championship stand in one form: that of the longest', async () => {
  // The short name would fit in full, but it follows the long one into initial and last name.
  const drivers = ['Kim Li', 'Maximilian Alexander de Albuquerque Montalvão'];
  const standings = drivers.map((driver, index) => ({ position: index + 1, driver, points: 50 - index }));
  vi.stubGlobal('fetch', async () => Response.json({ ok: true, standings }));
  const session = { ...demoTopicPayload.session, leagueId: 7 };
  const { host } = show(
    <CommonMost>
      <LiveDataOverrideContext value={{ session, standings: { cars: [] } }}>
        <SeriesStandings />
      </LiveDataOverrideContext>
    </CommonMost>,
  );
  await rendered();
  await vi.advanceTimersByTimeAsync(0);
  await rendered();
  const names = [...host.querySelectorAll('[data-slot="driverName"]')].map((one) => one.textContent);
  expect(names).toEqual(['K. Li', 'M. Montalvão']);
  vi.unstubAllGlobals();
});

// Leagues say position and driver where series say rank and name. readTable gives both the same
// fields, with 0 for a missing id and null for a missing number.
test('tables of leagues and of series read alike; a driver is known by his id or his number', () => {
  const league = { position: 1, driver: 'A. Berg', wins: 2, points: 50, custId: null, carNumber: '12' };
  const series = { rank: 1, name: 'A. Berg', wins: 2, points: 50, custId: 9 };
  const [one] = readTable({ standings: [league], season: { seasonName: 'Cup' } }).rows;
  const [other] = readTable({ standings: [series] }).rows;
  expect(one).toEqual({ pos: 1, name: 'A. Berg', wins: 2, points: 50, custId: 0, carNumber: '12' });
  expect(other).toEqual({ pos: 1, name: 'A. Berg', wins: 2, points: 50, custId: 9, carNumber: null });
  // The league's row has id 0, so the number decides and matches. The series' row has id 9, which
  // differs from 4, and so does the last pair despite its equal numbers.
  expect(one && isSameDriver(one, { custId: 4, carNumber: '12' })).toBe(true);
  expect(other && isSameDriver(other, { custId: 4, carNumber: '12' })).toBe(false);
  expect(isSameDriver({ custId: 9, carNumber: '12' }, { custId: 4, carNumber: '12' })).toBe(false);
  // Standings that aren't a list give an empty table, not an exception.
  expect(readTable({ standings: 'soon' }).rows).toEqual([]);
});

test('a season of any length fits its card, and names have room', () => {
  // 10 and 11 lie on either side of the change from tall to low rows. From there the height is
  // shared: 24 rounds get 30 px each and 40 get 18, which makes 720 px both times.
  for (const count of [1, 10, 11, 24, 40]) {
    const layout = scheduleLayout(count, { names: 31, extras: 12, dates: 12, outlines: true });
    expect(count * layout.rowH).toBeLessThanOrEqual(740);
    expect(layout.name).toBeGreaterThan(110);
  }
  // Long winners' names widen the card to 480 px. Of the 384 px left for texts the date takes 110
  // and the winners 150, so 124 remain for the names.
  const winners = scheduleLayout(6, { names: 24, extras: 35, dates: 14, outlines: false });
  expect(winners.extra).toBeGreaterThan(140);
  expect(winners.name).toBeGreaterThan(110);
});

test('the dates of a season have one size', async () => {
  // The dates have 10, 7 and 10 letters. They are shown as entered, but share one length for their
  // size.
  const dates = ['10.01.2027', '24.1.27', '31. Januar'];
  const rounds = dates.map((date, index) => ({ round: index + 1, name: 'Sylt', date, completed: false }));
  const config = mergeSceneConfig(defaultSceneConfig, { leagueSchedule: { rounds } });
  const { host } = show(
    <SceneConfigOverrideContext value={config}>
      <LeagueSchedule />
    </SceneConfigOverrideContext>,
  );
  await rendered();
  const shown = [...host.querySelectorAll<HTMLElement>('.il-date > span')];
  expect(shown.map(({ textContent }) => textContent)).toEqual(dates);
  expect(new Set(shown.map(({ style }) => style.getPropertyValue('--len'))).size).toBe(1);
});
