import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { Calls } from '#common/domain/bridge/bridgeTypes.ts';
import type { ChampionshipBridge } from '#common/domain/bridge/championships.ts';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';
import { startSheetStandIn } from '../../../../tests/lib/sheetStandIn.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { emptyLeagueData } from '../../document/store/leagueChampionshipFile.ts';
import { foldersIn } from '../../lib/folders.ts';
import { championshipBuilder } from '../../race/model/championship.ts';
import { openSettings } from '../../settings/store.ts';
import type { BridgeServer } from '../../shell/bridge/server.ts';
import { joinRooms } from '../../shell/joinRooms.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { createMockSimulator } from '../../sim/mock/createMockSimulator.ts';
import { FIRST_CUST_ID } from '../../sim/mock/drivers.ts';
import { identityPart } from '../identity/identityPart.ts';
import { seasonPart } from '../season/seasonPart.ts';
import { sheetsPart } from './sheetsPart.ts';

/**
 * The first test searches the log for this text as a plain substring, so a line with a longer word
 * around it would fail too.
 */
const PASSWORD = 'word';
/**
 * A function, because the tests change the rows in place and each night needs its own. Four
 * drivers and one earlier result give the `drivers: 4, rounds: 1` of the import.
 */
const tabs = () => ({
  Roster: [
    ['custId', 'car', 'driver', 'team'],
    ...[0, 1, 2, 3].map((index) => [FIRST_CUST_ID + index, String(index + 1), `Driver ${index}`, 'Red']),
  ],
  Results: [
    ['roundKey', 'round', 'date', 'custId', 'car', 'driver', 'finish'],
    ['one', 'Saltmere', '2026-05-01', FIRST_CUST_ID, '1', 'Driver 0', 1],
  ],
  Schedule: [
    ['round', 'date', 'name'],
    [1, 'May 1', 'Saltmere'],
  ],
});

/** The last lap of a made-up race, or all of it, in a championship that a spreadsheet keeps. `isReal`: it outlasts the run. */
async function raceNight(start = 'white', { folder = tempFolder(), isReal = false } = {}) {
  const sheet = await startSheetStandIn(tabs());
  onTestFinished(sheet.stop);
  const lines: string[] = [];
  // The fields are written out with the line, so a token that is logged in a field is found as
  // well.
  const note = (line: string, fields?: object) => void lines.push(`${line} ${JSON.stringify(fields)}`);
  const log = { debug: note, info: note, warn: note, error: note };
  const settings = await openSettings({
    settings: join(folder, 'settings.json'),
    designs: join(folder, 'designs'),
    log,
    secretBox: { available: () => false, encrypt: () => null, decrypt: () => null },
  });
  const simulator = createMockSimulator({
    log,
    port: 0,
    profileFolder: folder,
    mode: 'demo',
    cars: 4,
    start,
  });
  // Without a `mockField` the race passes for a real one, which `isReal` needs for a finish that
  // is kept across a restart.
  const deps = {
    log,
    links: {},
    settings,
    folders: foldersIn(folder),
    simulator: isReal ? { ...simulator, mockField: null } : simulator,
    env: { mockHeat: null, mockCars: null },
    usage: { noteOutcome() {}, trackEvent() {} },
    hosted: { mock: false },
    account: { onChange() {} },
  } as unknown as RoomDeps;
  const parts = [identityPart(deps), await seasonPart(deps), sheetsPart(deps)];
  const room = joinRooms(
    parts.map(({ services = {}, ...others }) => ({ ...others, runtime: { league: services } })),
    log,
  );
  const { runtime } = await openRuntime({ settings, simulator, ...room.runtime });
  // From here on time passes only through `race.advance`, which keeps the number of seconds exact.
  await simulator.telemetry.stop();
  // Stands in for the bridge: whatever the parts register is gathered here by name.
  const handlers: Record<string, (caller: null, ...args: unknown[]) => unknown> = {};
  room.register(
    { register: (some: object) => Object.assign(handlers, some) } as unknown as BridgeServer,
    runtime,
  );
  // Turns `ask.name(...)` into a call of the handler with a null caller. A name that nobody
  // registered gives undefined instead of throwing. The proxy answers to `then` as well, so `ask`
  // itself must not be awaited.
  const ask = new Proxy({} as Calls<ChampionshipBridge>, {
    get:
      (_none, name: string) =>
      async (...args: unknown[]) =>
        handlers[name]?.(null, ...args),
  });
  return {
    sheet,
    settings,
    runtime,
    ask,
    lines,
    race: simulator.telemetry,
    sync: () => room.runtime.league?.sync?.(),
    /** The simulator gives the cars these places after the flag. */
    place(custIds: readonly number[]) {
      const field = runtime.lastFinish();
      if (!field) throw new Error('no finish');
      // Places follow the order of the ids: [7, 5] puts 7 first and 5 second. A car that isn't in
      // the list gets place 0.
      const cars = field.cars.map((car) => ({ ...car, position: custIds.indexOf(car.custId) + 1 }));
      room.runtime.league?.followFinish?.({ ...field, cars });
    },
    /** The service is started anew, and finds the race in its cool-down lap. */
    async meetAgain() {
      const field = runtime.lastFinish();
      if (field) room.runtime.league?.captureFinish?.(field, { isMetAgain: true });
      // Lets work that the capture has started get its turn before the test goes on.
      await new Promise((resolve) => setImmediate(resolve));
    },
    /** Takes the league's workbook in; finishes are written into it from now on. */
    async writeInto() {
      await ask.importChampionshipWorkbook(sheet.url, PASSWORD);
      const id = settings.getActiveChampionshipId();
      const { config, rounds } = settings.getAllChampionships()[id] ?? emptyChampionshipStore();
      // Finishes are pushed by themselves only in this mode, so it is set after the import.
      const link = { ...config.sheet, mode: 'readwrite' };
      settings.saveChampionshipById(id, { config: { ...config, sheet: link }, rounds });
      return id;
    },
  };
}

test('a league’s sheet gives standings and calendar and has the finish once; nonsense from it changes nothing', async () => {
  const { sheet, settings, runtime, ask, lines, race, sync } = await raceNight();
  const calendar = () => runtime.hub.meta.sceneConfig.leagueSchedule;
  // The operator's own calendar. It has to come back at the end, when the championship with the
  // sheet is deleted.
  const own = [{ round: 1, date: 'ours', completed: false }];
  runtime.hub.setSceneConfig({ leagueSchedule: { rounds: own } });
  expect(await ask.importChampionshipWorkbook(sheet.url, 'wrong')).toEqual({
    ok: false,
    error: 'unauthorized',
  });
  expect(await ask.importChampionshipWorkbook(sheet.url, PASSWORD)).toMatchObject({
    ok: true,
    created: 1,
    championships: [{ drivers: 4, rounds: 1 }],
  });
  // No token this time, and the championship of the first import is found again: updated, not
  // created twice.
  expect(await ask.importChampionshipWorkbook(sheet.url)).toMatchObject({ created: 0, updated: 1 });
  const id = settings.getActiveChampionshipId();
  const kept = settings.getAllChampionships()[id];
  if (!kept) throw new Error('no championship');

  // The last answer is well formed but has no rows. Taking it would wipe the four drivers that are
  // stored.
  for (const nonsense of [
    '<html>',
    '[]',
    '{"ok":true,"snapshot":{}}',
    '{"ok":true,"snapshot":{"roster":[],"results":[]}}',
  ]) {
    sheet.answer = nonsense;
    expect(await ask.syncChampionshipSheet(id), nonsense).toMatchObject({ ok: false });
    // The very same object, not just an equal one: nothing was saved at all.
    expect(settings.getAllChampionships()[id]).toBe(kept);
  }
  // The sheet's error repeats the token, which must not reach whoever asked.
  sheet.answer = `{"ok":false,"error":"no such question: token=${PASSWORD}"}`;
  expect(JSON.stringify(await ask.testChampionshipSheet(sheet.url, '', ''))).not.toContain(PASSWORD);
  // The source is published while the race runs, so one more second is needed before the failed
  // syncs show as 'stale'.
  race.advance(1);
  expect(runtime.hub.meta.championshipSheetSource?.state).toBe('stale');
  sheet.answer = null;

  settings.saveChampionshipById(id, {
    ...kept,
    config: { ...kept.config, sheet: { ...kept.config.sheet, mode: 'readwrite' } },
  });
  for (let seconds = 0; seconds < 120; seconds += 1) race.advance(1);
  // Leaves out the header and the earlier result. Four drivers finish, so four rows are to follow,
  // and a second push would make it eight.
  const results = () => sheet.tabs.Results?.slice(2) ?? [];
  // The push is followed by a sync, which brings the race back as the second round beside 'one'.
  await vi.waitFor(() => expect(settings.getChampionship()?.rounds).toHaveLength(2), { timeout: 25_000 });
  expect(results()).toHaveLength(4);
  expect(await ask.getPendingCapture()).toBeNull();
  // The sheet has the round already, so asking by hand adds nothing.
  expect(await ask.pushChampionshipSheetNow(id)).toEqual({ ok: true, appended: 0 });
  expect(results()).toHaveLength(4);
  race.advance(1);
  expect(runtime.hub.meta.championshipSheetSource).toMatchObject({
    state: 'ready',
    lastPush: { result: 'pushed' },
  });
  expect(lines.filter((line) => line.includes(PASSWORD))).toEqual([]);

  sync();
  await vi.waitFor(() =>
    expect(calendar()).toMatchObject({ fromSheet: true, rounds: [{ name: 'Saltmere' }] }),
  );
  // With no championship left there is no sheet to take a calendar from.
  settings.deleteChampionship(id);
  sync();
  expect(calendar()).toMatchObject({ fromSheet: false, rounds: own });
});

// The live projection gives way to the round read from the sheet. Equal points before and after
// show that the race is neither lost nor counted twice in between.
test('the points of drivers and teams stand on air as before when the sheet has the race', async () => {
  const { sheet, settings, runtime, race, writeInto } = await raceNight('green');
  // Added before the import, so that the earlier result names a team of its own, apart from the
  // roster's 'Red'.
  sheet.tabs.Results?.[0]?.push('led', 'fl', 'team');
  // He has changed his team since.
  sheet.tabs.Results?.[1]?.push('', '', 'Blue');
  sheet.tabs.Points = [
    ['position', 'points'],
    [1, 25],
    ['leadalap', 3],
    ['fl', 5],
  ];
  await writeInto();
  runtime.refreshChampionship();
  const build = championshipBuilder();
  // Built from the state and meta that are published, as standings on air are, and empty until
  // there are any.
  const points = () => {
    const state = runtime.hub.publisher.latestState();
    const { standings } = (state && build(state, runtime.hub.meta)) ?? {};
    const rows = standings ? [...standings.drivers, ...standings.teams] : [];
    return rows.map(({ displayName, projectedPoints }) => [displayName, projectedPoints]);
  };
  while (runtime.hub.meta.subsessionFinishes.length === 0) race.advance(1);
  const atTheFlag = points();
  // Red's 36 is the whole race: 25 for the win, the 'leadalap' 3 twice and the 'fl' 5. Blue's 25
  // is the earlier round, which stays with the team named in its row.
  expect(atTheFlag).toEqual([
    ['Ciro Kestering', 28],
    ['Aled Abernoth', 25],
    ['Dag Pellworth', 5],
    ['Bram Farrowmere', 3],
    ['Red', 36],
    ['Blue', 25],
  ]);
  // The race goes on while the sheet answers: what waits for its next second comes then.
  await vi.waitFor(
    () => {
      race.advance(1);
      expect(settings.getChampionship()?.rounds).toHaveLength(2);
    },
    { timeout: 25_000 },
  );
  race.advance(1);
  expect(points()).toEqual(atTheFlag);
});

test('a finish that the sheet took without an answer is not offered once more', async () => {
  const { sheet, ask, race, lines, writeInto } = await raceNight();
  const id = await writeInto();
  // The rows are written, but the answer to this request gets lost, so the push looks failed from
  // here.
  sheet.lost = 'appendResults';
  for (let seconds = 0; seconds < 120; seconds += 1) race.advance(1);
  await vi.waitFor(() => expect(lines.join()).toContain('finish push failed'));
  expect(await ask.getPendingCapture()).not.toBeNull();
  // Reading the sheet shows the round there, 2 with the earlier one, and that settles the pending
  // capture without another push.
  expect(await ask.syncChampionshipSheet(id)).toMatchObject({ ok: true, rounds: 2 });
  expect(await ask.getPendingCapture()).toBeNull();
  expect(await ask.pushChampionshipSheetNow(id)).toEqual({ ok: true, appended: 0 });
});

test('a finish is still there after a restart, for the championship that had the race', async () => {
  const folder = tempFolder();
  const night = await raceNight('white', { folder, isReal: true });
  const first = night.settings.createChampionship('Cup');
  for (let seconds = 0; seconds < 120; seconds += 1) night.race.advance(1);
  await vi.waitFor(async () => expect((await night.ask.getPendingCapture())?.rows).toHaveLength(4));
  // The new championship becomes the active one, and the finish belongs to 'Cup', so nothing is
  // offered.
  night.settings.createChampionship('Other');
  expect(await night.ask.getPendingCapture()).toBeNull();
  // In another league as well there is no such championship, and still it isn't gone.
  const league = night.settings.getLeagueDataSlice();
  await night.settings.replaceLeagueData('away', emptyLeagueData);
  night.settings.createChampionship('Away');
  expect(await night.ask.getPendingCapture()).toBeNull();
  await night.settings.replaceLeagueData('default', league);
  night.settings.selectChampionship(first);
  // The second night reads the same folder, so everything has to be on disk by now.
  await night.settings.flushSave();

  // This race is only at its start and has no finish of its own: the four rows can only come from
  // the night before.
  const day = await raceNight('grid', { folder, isReal: true });
  await vi.waitFor(async () => expect((await day.ask.getPendingCapture())?.rows).toHaveLength(4));
  const { roundId = '' } = (await day.ask.getPendingCapture()) ?? {};
  // Another window has counted an earlier race a moment ago.
  await day.ask.clearPendingCapture('race-1-1');
  expect(await day.ask.getPendingCapture()).not.toBeNull();
  // Only the id of the pending round itself clears it, unlike the other id above.
  await day.ask.clearPendingCapture(roundId);
  expect(await day.ask.getPendingCapture()).toBeNull();
});

test('a finish that waits follows its places, whichever championship is on air, and ended when it did', async () => {
  const { settings, runtime, ask, race, place } = await raceNight();
  // This championship has no sheet, so its finish stays pending for the operator.
  const cup = settings.createChampionship('Cup');
  const finishes = () => runtime.hub.meta.subsessionFinishes;
  while (finishes().length === 0) race.advance(1);
  const ended = finishes()[0]?.round.recordedAt ?? '';
  const order = async () => {
    const { rows = [] } = (await ask.getPendingCapture()) ?? {};
    // Sorted by place, because the rows needn't come in that order.
    return rows.toSorted((a, b) => a.finishPos - b.finishPos).map(({ custId }) => custId);
  };
  const first = await order();
  const turned = first.toReversed();
  // With a later end, the round that it was counted as would be of an earlier run.
  await vi.waitFor(() => expect(new Date().toISOString() > ended).toBe(true));
  place(turned);
  expect(await order()).toEqual(turned);
  // New places change the rows only. There is still one finish, with the time at which it first
  // ended.
  expect(finishes()).toMatchObject([{ round: { recordedAt: ended } }]);

  settings.createChampionship('Other');
  // The places change while 'Other' is active. They must reach the finish of 'Cup' all the same,
  // which is asked for only after switching back.
  place(first);
  settings.selectChampionship(cup);
  expect(await order()).toEqual(first);
  // A name that is changed after the flag shows in the rows that still wait.
  runtime.hub.setSceneConfig({ onAirOverrides: { [first[0] ?? 0]: { name: 'Named Since' } } });
  expect((await ask.getPendingCapture())?.rows).toMatchObject([{ driverName: 'Named Since' }, {}, {}, {}]);
});

test('a race that is counted already is not offered again after a restart in its cool-down lap', async () => {
  const { settings, runtime, ask, race, place, meetAgain } = await raceNight();
  settings.createChampionship('Cup');
  const finishes = () => runtime.hub.meta.subsessionFinishes;
  while (finishes().length === 0) race.advance(1);
  const known = finishes();
  const { roundId = '', rows = [] } = (await ask.getPendingCapture()) ?? {};
  const order = rows.toSorted((a, b) => a.finishPos - b.finishPos).map(({ custId }) => custId);

  // Met again before it is counted, the finish still waits and follows its places: whoever was
  // last is now first.
  await meetAgain();
  place(order.toReversed());
  expect((await ask.getPendingCapture())?.rows).toContainEqual(
    expect.objectContaining({ custId: order.at(-1), finishPos: 1 }),
  );
  await ask.clearPendingCapture(roundId);
  // Met again after it was cleared, the same race must stay away, even though its places change
  // once more.
  await meetAgain();
  place(order);
  expect(await ask.getPendingCapture()).toBeNull();
  expect(finishes().map(({ round }) => round.recordedAt)).toEqual(known.map(({ round }) => round.recordedAt));
});

test('a finish that the sheet could not take waits for the operator, who sends it once', async () => {
  const { sheet, settings, ask, race, lines, writeInto } = await raceNight();
  // Skips the header and the first driver, so just one of the four finishers is still in the
  // roster.
  const id = await writeInto();
  // Another league's field.
  for (const row of sheet.tabs.Roster?.slice(2) ?? []) row[0] = Number(row[0]) + 1000;
  for (let seconds = 0; seconds < 120; seconds += 1) race.advance(1);
  await vi.waitFor(() => expect(lines.join()).toContain('only 1 of 4 finishers'));
  // The push was held back before any row was sent, not refused halfway.
  expect(sheet.asked).not.toContain('appendResults');
  expect((await ask.getPendingCapture())?.rows).toHaveLength(4);

  // The operator's word overrides the roster check, and the second call finds the round there
  // already.
  expect(await ask.pushChampionshipSheetNow(id)).toEqual({ ok: true, appended: 4 });
  expect(await ask.pushChampionshipSheetNow(id)).toEqual({ ok: true, appended: 0 });
  expect(await ask.getPendingCapture()).toBeNull();

  const { config, rounds } = settings.getAllChampionships()[id] ?? emptyChampionshipStore();
  const away = { ...config.sheet, url: 'https://sheet.example/exec' };
  settings.saveChampionshipById(id, { config: { ...config, sheet: away }, rounds });
  expect(await ask.pushChampionshipSheetNow(id)).toMatchObject({
    error: 'a simulated race is not sent to a league',
  });
  expect(await ask.testChampionshipSheet('http://sheet.example/exec', PASSWORD)).toMatchObject({
    error: 'that web-app URL is not valid',
  });
});
