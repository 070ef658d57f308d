/*
 * Covers the way of a league's past from the backend's answer to the names on screen: following
 * and saving it, sorting out unusable entries, making one up and renaming its drivers. The tests
 * of the manager use a real file in a temporary folder and a clock that moves only when told to,
 * so a second manager on the same path plays the restart. The others call plain functions and
 * compare what comes back.
 */
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import { careerStats } from '#common/race/leagueHistoryStats.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import { createLeagueHistoryManager } from './leagueHistoryManager.ts';
import { mockLeagueHistory } from './mockLeagueHistory.ts';
import { normalizeLeagueHistory } from './normalizeLeagueHistory.ts';
import type { HistoryPull } from './pullLeagueHistory.ts';
import { withNamesOnAir } from './withNamesOnAir.ts';

const MINUTE = 60_000;

function follow(path: string) {
  // Changed by the tests between ticks: the manager asks for both anew each time.
  const world = { clock: 100 * MINUTE, league: 'one' as string | null };
  const shown: LeagueHistory[] = [];
  const asked: unknown[][] = [];
  let answer: HistoryPull = { ok: false, error: 'unreachable', status: null };
  const manager = createLeagueHistoryManager({
    leagueId: () => world.league,
    async pull(...question) {
      asked.push(question);
      return answer;
    },
    publish: (history) => shown.push(history),
    storage: { ...jsonFileStorage(path), clear: () => rm(path) },
    log: { info() {}, warn() {} },
    now: () => world.clock,
  });
  return {
    world,
    asked,
    shown,
    // Sets the answer for this and later ticks, moves the clock, ticks once and waits for the work
    // to end. One tick either enters a league or pulls, never both. The result is the last history
    // published, which may stem from an earlier tick.
    async tick(next = answer, afterMs = 5000) {
      answer = next;
      world.clock += afterMs;
      manager.tick();
      await manager.whenIdle();
      return shown.at(-1);
    },
  };
}

const full: HistoryPull = { ok: true, unchanged: false, version: 'v1', history: mockLeagueHistory('x', 4) };

test('past races are there after a restart before anybody was asked, and stay while the backend is away', async () => {
  const path = join(tempFolder(), 'league-history.json');
  const first = follow(path);
  // The first tick only enters the league and finds no file; the second one pulls.
  expect(await first.tick()).toMatchObject({ status: 'loading', leagueId: 'one' });
  expect(await first.tick(full)).toMatchObject({ status: 'ready', leagueId: 'one' });

  const second = follow(path);
  const saved = await second.tick();
  // Equal in full, the times of fetching and checking included.
  expect(saved).toEqual(first.shown.at(-1));
  expect(second.asked).toEqual([]);
  // Too many requests isn't a refusal: the copy stays, marked as an error, and the next try waits
  // the usual ten minutes.
  expect(await second.tick({ ok: false, error: '429', status: 429 })).toEqual({ ...saved, status: 'error' });
  // Only five seconds later, so nothing is asked and the list below still has one entry. That one
  // names the saved version, which lets the backend answer that nothing has changed.
  await second.tick();
  expect(second.asked).toEqual([['one', 'v1']]);
  // Eleven minutes exceed the wait. The copy was marked stale, so its confirmation is published.
  expect(await second.tick({ ok: true, unchanged: true }, 11 * MINUTE)).toMatchObject({ status: 'ready' });
  // It is large: pages that have it don't get it again.
  await second.tick({ ok: true, unchanged: true }, 11 * MINUTE);
  // The saved copy, the error and the recovery; the second confirmation adds nothing.
  expect(second.shown).toHaveLength(3);
});

test('a league that refuses leaves nothing behind; another one starts with what is its own', async () => {
  const path = join(tempFolder(), 'league-history.json');
  const first = follow(path);
  await first.tick();
  await first.tick(full);
  first.world.league = 'two';
  // The file belongs to league one, so it isn't shown for league two. It isn't overwritten either,
  // as this tick doesn't pull, and that is why league one is ready again at once below.
  expect(await first.tick()).toMatchObject({ status: 'loading', leagueId: 'two', races: [] });
  first.world.league = 'one';
  expect(await first.tick()).toMatchObject({ status: 'ready', leagueId: 'one' });
  // Entering a league resets the waiting time, so this tick asks right away. Only a 403 empties
  // what is shown and deletes the file.
  const refused = await first.tick({ ok: false, error: 'FORBIDDEN', status: 403 });
  expect(refused).toMatchObject({ status: 'error', races: [], results: [] });
  expect(await jsonFileStorage(path).read()).toBeUndefined();
  first.world.league = null;
  expect(await first.tick()).toMatchObject({ status: 'empty', leagueId: '' });
});

test('results stay with their race when others are unusable', () => {
  const race = (id: string) => ({ id, seasonId: 's', trackName: id });
  // `race` is a position in the list of races as it was sent, not an id.
  const result = (index: number, custId: number, more = {}) => ({ race: index, custId, finish: 1, ...more });
  // Null and the race without a season drop out, so race b moves from position 3 to 1 and its
  // result has to follow. Of the two results for driver 7 in that race the first one stays. The
  // others point to the dropped race, point past the end, or have no valid finish.
  const history = normalizeLeagueHistory({
    seasons: [{ id: 's', name: 'Spring' }, { id: 's', name: 'Again' }, { name: 'none' }],
    races: [null, race('a'), { id: 'lost' }, race('b')],
    drivers: [{ custId: 7, name: ' Ann ' }, { custId: 0 }],
    results: [
      result(3, 7, { status: 'DNF' }),
      result(3, 7, { finish: 9 }),
      result(2, 7),
      result(7, 7),
      result(1, 8, { finish: 0 }),
    ],
  });
  expect(history).toMatchObject({
    status: 'ready',
    seasons: [{ id: 's', name: 'Spring' }],
    races: [{ id: 'a' }, { id: 'b' }],
    drivers: [{ custId: 7, name: 'Ann' }],
    results: [{ race: 1, custId: 7, finish: 1, status: 'dnf', lapsLed: 0, start: 0 }],
  });
  expect(history.results).toHaveLength(1);
  expect(normalizeLeagueHistory('x')).toMatchObject({ status: 'empty', races: [] });
});

test('a made-up league has a past that its cards can tell of', () => {
  const history = mockLeagueHistory('x');
  const career = careerStats(history, history.drivers[0]?.custId ?? 0, 'all');
  expect(career).toMatchObject({ starts: 12, seasons: 3 });
  // The made-up past already has the form that normalizing gives, so it shows nothing that a real
  // one would lose.
  expect(normalizeLeagueHistory(history)).toEqual(history);
});

test('the past names drivers as the tower does', () => {
  const history = mockLeagueHistory('one', 2);
  const [first, second] = history.drivers.map(({ custId }) => custId) as [number, number];
  const drivers = [
    { custId: first, name: 'Kim Li2' },
    { custId: second, name: 'Bo Ek2' },
  ];
  // Knows only the second driver, so the first one shows what happens without a name on air.
  const nameOf = (custId: number) => (custId === second ? 'Bo von Ek' : undefined);
  const names = (isCleaned: boolean) =>
    withNamesOnAir({ ...history, drivers }, { nameOf, isCleaned }).drivers.map(({ name }) => name);
  // Cleaning takes the digit off "Kim Li2"; a name on air replaces the old one whether names are
  // cleaned or not.
  expect(names(true)).toEqual(['Kim Li', 'Bo von Ek']);
  expect(names(false)).toEqual(['Kim Li2', 'Bo von Ek']);
  // With nothing to change the same object comes back, not a copy.
  expect(withNamesOnAir(history, { nameOf: () => undefined, isCleaned: true })).toBe(history);
});
