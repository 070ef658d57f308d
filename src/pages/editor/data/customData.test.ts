// The editing of tables against the service's own rules: no typed cell is lost, and none lands with another league.
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CustomDataAction, CustomDataState } from '#common/document/data/customDataState.ts';
import type { CustomCellValue, CustomDataCollection } from '#common/document/data/types.ts';
import {
  editCustomData,
  loadCustomData,
  retryCustomData,
  runCustomDataAction,
  saveCustomData,
  switchCustomDataScope,
} from './customData.ts';
import { customData, type Tables } from './customDataStore.ts';
import { canPutBack, discardParked, putBackParked } from './parkedTables.ts';

/**
 * One table whose fields stay the same, so that tests differ only in rows: member id, then field
 * id, then value.
 */
const drivers = (rows: Record<string, Record<string, CustomCellValue>>): CustomDataCollection[] => [
  {
    id: 'cd-d',
    name: 'Drivers',
    scope: 'driver',
    fields: [
      { id: 'cd-nick', name: 'Nickname', type: 'text' },
      { id: 'cd-stars', name: 'Stars', type: 'number' },
    ],
    rows,
  },
];

/** Answers as the service does: by revision, for the league that is named, else for the live one. */
let leagues: Record<string, CustomDataState>;
let live: string;
let isAway: boolean;
/** Happens between the page's question and the service's answer. */
let meanwhile: (() => void) | null;

/**
 * Takes a change only from whoever knows the latest revision, and each accepted one adds 1.
 * "stage" replaces the draft; anything else copies the draft to live and keeps the old live tables
 * as `previous`.
 */
function change(league: string, action: CustomDataAction) {
  const state = leagues[league] as CustomDataState;
  if (action.expectedRevision !== state.revision) return { ok: false, error: 'revision_conflict' };
  const revision = state.revision + 1;
  const next =
    action.type === 'stage'
      ? { ...state, revision, draft: action.collections }
      : { ...state, revision, live: { revision, collections: [...state.draft] }, previous: state.live };
  leagues[league] = next;
  return { ok: true, state: next };
}

/**
 * Asks with the league's current revision and so gets through, which leaves the page one revision
 * behind.
 */
const stageElsewhere = (league: string, collections: Tables) =>
  change(league, { type: 'stage', expectedRevision: leagues[league]?.revision ?? 0, collections });
const cells = (league = live) => leagues[league]?.draft[0]?.rows;
const working = () => customData.get().working as Tables;

beforeEach(async () => {
  const first = { 101: { 'cd-nick': 'Ace', 'cd-stars': 1 }, 102: { 'cd-nick': 'Bee' } };
  const state = {
    schemaVersion: 4 as const,
    revision: 3,
    live: { revision: 0, collections: [] },
    previous: null,
  } satisfies Partial<CustomDataState>;
  leagues = { one: { ...state, draft: drivers(first) }, two: { ...state, draft: drivers({}) } };
  live = 'one';
  isAway = false;
  meanwhile = null;
  vi.stubGlobal('fetch', async (address: string, request?: RequestInit) => {
    if (isAway) throw new TypeError('Failed to fetch');
    const happens = meanwhile;
    // Cleared before it runs, so that a request made by the hook itself doesn't set it off again.
    // It runs before the league is looked up, and the answer already reflects what it changed.
    meanwhile = null;
    happens?.();
    // A request that names no league gets the one that is live at this moment, not when the page
    // last asked.
    const league = new URL(address).searchParams.get('scope') ?? live;
    if (!leagues[league]) return Response.json({ ok: false, error: 'invalid_scope' });
    const answer = request?.body
      ? change(league, JSON.parse(String(request.body)))
      : { ok: true, state: leagues[league] };
    return Response.json({ ...answer, scope: league });
  });
  // The store outlives a test. Switching to null while null is shown would return at once, so the
  // way leads through a league that doesn't exist; what is parked on the way is thrown out before
  // league "one" is read afresh.
  await switchCustomDataScope('nowhere');
  for (const { id } of customData.get().parked) discardParked(id);
  await switchCustomDataScope(null);
});
// Also when a test fails before it restores the timers itself.
afterEach(() => vi.useRealTimers());

test('what is typed is stored by itself, and meets what another window has stored', async () => {
  vi.useFakeTimers();
  editCustomData(drivers({ ...working()[0]?.rows, 101: { 'cd-nick': 'Ace!', 'cd-stars': 1 } }));
  // Takes the league from revision 3 to 4, so a write that still expects 3 is refused. Both
  // changes must survive, cell by cell: the nickname from here, the 5 stars from there.
  stageElsewhere('one', drivers({ 101: { 'cd-nick': 'Ace', 'cd-stars': 5 }, 102: { 'cd-nick': 'Bee' } }));
  // Longer than the save delay of 1500 ms; nothing here calls the save directly.
  await vi.advanceTimersByTimeAsync(2000);
  vi.useRealTimers();
  await vi.waitFor(() => expect(customData.get().dirty).toBe(false));
  expect(cells()).toEqual({ 101: { 'cd-nick': 'Ace!', 'cd-stars': 5 }, 102: { 'cd-nick': 'Bee' } });
  expect(working()[0]?.rows).toEqual(cells());
});

test('what is typed while the service is away waits for it', async () => {
  isAway = true;
  editCustomData(drivers({ 101: { 'cd-nick': 'Late' } }));
  expect(await saveCustomData()).toBe(false);
  // Still dirty, or the second save would return true without sending anything.
  expect(customData.get()).toMatchObject({ dirty: true, busy: false, fault: { error: 'network' } });
  isAway = false;
  expect(await saveCustomData()).toBe(true);
  expect(cells()).toEqual({ 101: { 'cd-nick': 'Late' } });
});

test('a failure goes with the next try, also when nothing was typed', async () => {
  isAway = true;
  await loadCustomData();
  expect(customData.get()).toMatchObject({ dirty: false, fault: { error: 'network' } });
  isAway = false;
  stageElsewhere('one', drivers({ 101: { 'cd-nick': 'Since' } }));
  // Nothing is dirty, so this reads again instead of storing, and brings in what was staged since.
  await retryCustomData();
  expect(customData.get().fault).toBeNull();
  expect(working()[0]?.rows).toEqual({ 101: { 'cd-nick': 'Since' } });
});

test('letters that come while others are stored are stored next', async () => {
  editCustomData(drivers({ 101: { 'cd-nick': 'A' } }));
  // Runs when "A" is already in the request. The answer to it must neither overwrite "Ab" in the
  // page nor clear `dirty`, or the next save would have nothing to do.
  meanwhile = () => editCustomData(drivers({ 101: { 'cd-nick': 'Ab' } }));
  await saveCustomData();
  expect([cells(), working()[0]?.rows, customData.get().dirty]).toEqual([
    { 101: { 'cd-nick': 'A' } },
    { 101: { 'cd-nick': 'Ab' } },
    true,
  ]);
  await saveCustomData();
  expect(cells()).toEqual({ 101: { 'cd-nick': 'Ab' } });
});

test('a cell that can not be read stays in the page, keeps no other from being stored, and never goes on air', async () => {
  editCustomData(drivers({ 101: { 'cd-nick': 'New', 'cd-stars': 'many' }, 102: {} }));
  await saveCustomData();
  // The stored cell keeps the 1 it had, while the nickname and the emptied row 102 are stored.
  expect(cells()).toEqual({ 101: { 'cd-nick': 'New', 'cd-stars': 1 }, 102: {} });
  expect(working()[0]?.rows[101]).toEqual({ 'cd-nick': 'New', 'cd-stars': 'many' });
  expect(await runCustomDataAction('commit')).toBe(false);
  // The path leads to the cell: first table, row 101, field `cd-stars`.
  expect(customData.get().fault).toEqual({
    error: 'cell_type_invalid',
    path: 'collections.0.rows.101.cd-stars',
  });
  editCustomData(drivers({ 101: { 'cd-nick': 'New', 'cd-stars': 4 } }));
  expect(await runCustomDataAction('commit')).toBe(true);
  expect(leagues.one?.live.collections[0]?.rows).toEqual({ 101: { 'cd-nick': 'New', 'cd-stars': 4 } });
});

test('another league goes live in the middle: what was typed is stored with its own league', async () => {
  editCustomData(drivers({ 101: { 'cd-nick': 'Mine' } }));
  live = 'two';
  // Names no league, so the answer comes from "two" while the page holds edits of "one". They have
  // to reach "one" within this call, long before the save delay is over.
  await loadCustomData();
  expect([cells('one'), cells('two')]).toEqual([{ 101: { 'cd-nick': 'Mine' } }, {}]);
  expect(customData.get()).toMatchObject({ league: 'two', dirty: false, parked: [] });
});

test('whoever comes back to a league while the way to another one still saves stays with its tables', async () => {
  editCustomData(drivers({ 101: { 'cd-nick': 'Mine' } }));
  // Comes while the first switch waits for its save. The scope is still null, so this call returns
  // early, but it has raised the count of switches; the first one sees that and stops before it
  // leaves the league.
  meanwhile = () => void switchCustomDataScope(null);
  await switchCustomDataScope('two');
  editCustomData(drivers({ 101: { 'cd-nick': 'Mine too' } }));
  await saveCustomData();
  expect([cells('one'), cells('two')]).toEqual([{ 101: { 'cd-nick': 'Mine too' } }, {}]);
});

test('a cell that can not be read is the reason why it was left behind', async () => {
  // The switch saves first, but this cell can't be stored, so it is parked under its own error
  // rather than "network".
  editCustomData(drivers({ 101: { 'cd-stars': 'many' } }));
  await switchCustomDataScope('two');
  expect(customData.get().parked).toMatchObject([{ league: 'one', error: 'cell_type_invalid' }]);
});

test('what could not be stored before a switch waits, and comes back into its own league alone', async () => {
  editCustomData(drivers({ ...working()[0]?.rows, 103: { 'cd-nick': 'Lost?' } }));
  isAway = true;
  await switchCustomDataScope('two');
  isAway = false;
  // The read within the switch failed as well, so the tables of "two" are fetched now.
  await loadCustomData();
  const [entry] = customData.get().parked;
  if (!entry) throw new Error('nothing was parked');
  expect(entry).toMatchObject({ league: 'one', error: 'network' });
  expect(canPutBack(entry, customData.get())).toBe(false);
  // Must do nothing while "two" is shown: the entry stays parked and the rows of "one" don't end
  // up there.
  putBackParked(entry.id);
  expect(customData.get().parked).toHaveLength(1);

  stageElsewhere('one', drivers({ 101: { 'cd-nick': 'Since' } }));
  await switchCustomDataScope(null);
  putBackParked(entry.id);
  await saveCustomData();
  // Only the row that was typed, 103, is added to what "one" holds by now. The old nickname "Ace"
  // and row 102 were not edited here, so they don't come back.
  expect(cells('one')).toEqual({ 101: { 'cd-nick': 'Since' }, 103: { 'cd-nick': 'Lost?' } });
  expect([cells('two'), customData.get().parked]).toEqual([{}, []]);
});
