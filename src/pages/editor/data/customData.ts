// The operator's own tables while they are edited: one copy for all views of the page. What is typed is stored by itself
// soon after, in the tables of the league to which it belongs, and meets what other windows have changed there.
import equal from 'fast-deep-equal';
import { useEffect } from 'react';
import type { CustomDataAction, CustomDataState } from '#common/document/data/customDataState.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { validateCollections } from '#common/document/data/validateCollections.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { getOverlayHubClient, onServiceBack } from '../../core/live/pageClient.ts';
import { editorApi } from '../api/editorApi.ts';
import type { Answer } from '../api/requests.ts';
import { registerOpenWork } from '../state/openWork.ts';
import { createStore, type Store, useStore } from '../state/store.ts';
import { mergeTables } from './mergeTables.ts';
import { storableTables } from './storableTables.ts';

export type Tables = readonly CustomDataCollection[];

export interface CustomDataEditState {
  /** As the service had it last. */
  readonly stored: CustomDataState | null;
  /** What the operator sees; after a load the stored draft. */
  readonly working: Tables | null;
  readonly busy: boolean;
  /** `working` holds what the service doesn't have. */
  readonly dirty: boolean;
  /** The last failure. `path` leads to the cell or the field: "collections.0.rows.101.cd-points". */
  readonly fault: { readonly error: string; readonly path?: string } | null;
  /** The league whose tables are asked for; null: the live one. */
  readonly scope: string | null;
  /** The league whose tables these are; null until they are known. */
  readonly league: string | null;
  /** What could not be stored before the tables of another league took its place; the latest last. */
  readonly parked: readonly ParkedTables[];
}

export interface ParkedTables {
  readonly id: number;
  readonly league: string | null;
  readonly working: Tables;
  /** What the changes were made on. */
  readonly saved: Tables;
  /** Why they could not be stored. */
  readonly error: string;
}

export const customData: Store<CustomDataEditState> = createStore<CustomDataEditState>({
  stored: null,
  working: null,
  busy: false,
  dirty: false,
  fault: null,
  scope: null,
  league: null,
  parked: [],
});

function update(change: Partial<CustomDataEditState>): void {
  customData.set({ ...customData.get(), ...change });
}

/** Read from the service when nobody has yet. */
export function useCustomData<V>(select: (state: CustomDataEditState) => V): V {
  useEffect(() => {
    followOthers();
    const { stored, busy, fault } = customData.get();
    if (!stored && !busy && !fault) void loadCustomData();
  }, []);
  return useStore(customData, select);
}

const noTables: Tables = [];

/** For pickers of fields, lists and previews: the tables as they are edited. */
export function useTables(): Tables {
  return useCustomData(({ working }) => working ?? noTables);
}

// ---- requests: one after another, each for the league that was shown when it was asked for ----

/** Another one with each league: what is still on its way for an earlier one comes to nothing. */
let visit = 0;
let lastRequest: Promise<unknown> = Promise.resolve();
let waiting = 0;

function inTurn(request: () => Promise<boolean>): Promise<boolean> {
  const mine = visit;
  waiting += 1;
  update({ busy: true });
  const answer = lastRequest.then(async () => {
    if (mine !== visit) return false;
    const isDone = await request();
    if (mine !== visit) return false;
    waiting -= 1;
    if (waiting === 0) update({ busy: false });
    return isDone;
  });
  lastRequest = answer;
  return answer;
}

/** Null when the tables of another league have come up meanwhile. */
async function ask<T>(question: Promise<Answer<T>>): Promise<Answer<T> | null> {
  const mine = visit;
  const answer = await question;
  return mine === visit ? answer : null;
}

function noteFault({ error, path }: { readonly error: string; readonly path?: string }): false {
  update({ fault: { error, ...(path !== undefined && { path }) } });
  return false;
}

/** What is edited stays. */
export async function loadCustomData(): Promise<void> {
  await inTurn(load);
}

async function load(): Promise<boolean> {
  update({ fault: null });
  const { scope } = customData.get();
  const answer = await ask(editorApi.getCustomData(scope ?? undefined));
  if (!answer) return false;
  if (!answer.ok) return noteFault(answer);
  const league = answer.scope ?? scope;
  const before = customData.get();
  // Another league has gone live: what was typed still belongs to the one before.
  if (before.stored && before.league !== league) {
    if (before.dirty) await stage();
    park();
    update({ stored: null, working: null, dirty: false, fault: null });
  }
  update({ league });
  adopt(answer.state);
  return true;
}

/** The tables as the service has them now, with what is typed here. */
function adopt(state: CustomDataState): void {
  const { dirty, working, stored } = customData.get();
  const merged = dirty && working && stored ? mergeTables(stored.draft, working, state.draft) : state.draft;
  const isStored = !dirty || equal(merged, state.draft);
  update({ stored: state, working: keepSame(working, merged), dirty: !isStored });
}

function send(action: CustomDataAction): Promise<Answer<{ state: CustomDataState }> | null> {
  return ask(editorApi.updateCustomData(action, customData.get().league ?? undefined));
}

/** Other windows may store something at the same moment, but hardly three times in a row. */
const MAX_TRIES = 3;

async function stage(): Promise<boolean> {
  for (let tries = 0; tries < MAX_TRIES; tries++) {
    const { working, stored, dirty, league } = customData.get();
    if (!working || !stored) return false;
    if (!dirty) return true;
    const { tables, isWhole } = storableTables(working, stored.draft);
    const answer = await send({ type: 'stage', expectedRevision: stored.revision, collections: tables });
    if (!answer) return false;
    if (answer.ok) {
      const isLatest = customData.get().working === working;
      const isStored = isLatest && isWhole;
      const { fault } = customData.get();
      update({
        stored: answer.state,
        // A cell that kept the tables off the air still does.
        fault: isWhole || fault?.error !== 'cell_type_invalid' ? null : fault,
        ...(isStored && { working: keepSame(working, answer.state.draft), dirty: false }),
      });
      otherWindows?.postMessage({ league, revision: answer.state.revision });
      return true;
    }
    if (answer.error !== 'revision_conflict') return noteFault(answer);
    const newer = await ask(editorApi.getCustomData(league ?? undefined));
    if (!newer) return false;
    if (!newer.ok) return noteFault(newer);
    adopt(newer.state);
  }
  return noteFault({ error: 'revision_conflict' });
}

// ---- what views do ----

/** After the last letter, so that a word isn't stored letter by letter. */
const SAVE_DELAY_MS = 1500;
let saving: ReturnType<typeof setTimeout> | undefined;

export function editCustomData(working: Tables): void {
  update({ working, dirty: true, fault: null });
  clearTimeout(saving);
  saving = setTimeout(() => void saveCustomData(), SAVE_DELAY_MS);
}

/** Now instead of soon. False: `fault` says why. Cells that can't be read stay in the page. */
export async function saveCustomData(): Promise<boolean> {
  clearTimeout(saving);
  return !customData.get().dirty || inTurn(stage);
}

/** After a failure: also when nothing was typed, and only the latest tables could not be read. */
export function retryCustomData(): Promise<unknown> {
  return customData.get().dirty ? saveCustomData() : loadCustomData();
}

/** "commit" stages what was edited, then puts it on air. False: `fault` says why. */
export function runCustomDataAction(type: 'stage' | 'commit' | 'restore'): Promise<boolean> {
  if (type === 'stage') return saveCustomData();
  return inTurn(async () => {
    const { working, stored } = customData.get();
    if (!working || !stored) return false;
    update({ fault: null });
    if (type === 'commit') {
      const fault = validateCollections(working);
      if (fault) return noteFault(fault);
      if (!(await stage())) return false;
    }
    const expectedRevision = customData.get().stored?.revision ?? 0;
    const answer = await send({ type, expectedRevision });
    if (!answer) return false;
    if (answer.ok) {
      adopt(answer.state);
      return true;
    }
    // Somebody has staged more in between: he may not want it on air yet.
    if (answer.error === 'revision_conflict') await load();
    return noteFault(answer);
  });
}

/** Once they are known; none when they can't be had. */
export async function readTables(): Promise<Tables> {
  if (!customData.get().working) await loadCustomData();
  return customData.get().working ?? noTables;
}

// ---- other leagues, other windows ----

const SWITCH_WAIT_MS = 5000;
const MAX_PARKED = 5;
let switches = 0;
let parkedIds = 0;

/** Shows the tables of a league that isn't live; null: those of the live one. */
export async function switchCustomDataScope(scope: string | null): Promise<void> {
  if (scope === customData.get().scope) return;
  switches += 1;
  const mine = switches;
  // A slow service must not hold up the next league: what isn't stored by then is parked.
  await Promise.race([saveCustomData(), new Promise((resolve) => setTimeout(resolve, SWITCH_WAIT_MS))]);
  if (mine !== switches) return;
  park();
  visit += 1;
  waiting = 0;
  lastRequest = Promise.resolve();
  update({ stored: null, working: null, busy: false, dirty: false, fault: null, league: null, scope });
  await loadCustomData();
}

/** Keeps what the service doesn't have: the tables of another league take its place. */
function park(): void {
  const { dirty, working, stored, league, fault, parked } = customData.get();
  clearTimeout(saving);
  if (!dirty || !working) return;
  parkedIds += 1;
  const entry = {
    ...{ id: parkedIds, league, working, saved: stored?.draft ?? [] },
    error: fault?.error ?? 'busy',
  };
  update({ parked: [...parked, entry].slice(-MAX_PARKED) });
}

export function canPutBack({ league }: ParkedTables, state: CustomDataEditState): boolean {
  return state.stored !== null && league !== null && league === state.league;
}

/** Only what was changed comes back: what others have done since stays. */
export function putBackParked(id: number): void {
  const state = customData.get();
  const entry = state.parked.find((parked) => parked.id === id);
  if (!entry || !state.working || !canPutBack(entry, state)) return;
  discardParked(id);
  editCustomData(mergeTables(entry.saved, entry.working, state.working));
}

export function discardParked(id: number): void {
  update({ parked: customData.get().parked.filter((entry) => entry.id !== id) });
}

/** The tables that somebody would lose. */
export function changedTables({ working, saved }: ParkedTables): Tables {
  return working.filter(
    (table) =>
      !equal(
        table,
        saved.find(({ id }) => id === table.id),
      ),
  );
}

let otherWindows: BroadcastChannel | null = null;

/** What changes the stored tables: another window, another league on air, a service that is there again. */
function followOthers(): void {
  if (otherWindows) return;
  otherWindows = new BroadcastChannel('qor.customData');
  otherWindows.onmessage = ({ data }: MessageEvent<{ league: string | null; revision: number }>) => {
    const { stored, league } = customData.get();
    if (stored && league === data.league && data.revision > stored.revision) void loadCustomData();
  };
  getOverlayHubClient().on('customData', ({ revision }) => {
    if (!customData.get().stored) return;
    void inTurn(async () => {
      const { stored, scope } = customData.get();
      return scope !== null || stored?.live.revision === revision || load();
    });
  });
  onServiceBack(() => {
    const { stored, dirty, busy, fault } = customData.get();
    const isOld = !stored || fault?.error === 'network';
    if (dirty || (isOld && !busy)) void retryCustomData();
  });
}

// Whoever goes to another page of the editors takes the tables along: only a window that closes loses them.
registerOpenWork({
  save: () => saveCustomData().then(() => true),
  isAtRisk: () => customData.get().dirty || customData.get().parked.length > 0,
});
