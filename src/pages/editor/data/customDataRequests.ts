// Reads and stores the tables that are edited: one request after another, each for the league that was shown when it was
// asked for. What others have changed meanwhile is joined with what is typed here.
import equal from 'fast-deep-equal';
import type { CustomDataAction, CustomDataState } from '#common/document/data/customDataState.ts';
import { validateCollections } from '#common/document/data/validateCollections.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { editorApi } from '../api/editorApi.ts';
import type { Answer } from '../api/requests.ts';
import { customData, updateCustomData } from './customDataStore.ts';
import { mergeTables } from './mergeTables.ts';
import { storableTables } from './storableTables.ts';

/** Another one with each league: what is still on its way for an earlier one comes to nothing. */
let visit = 0;
let lastRequest: Promise<unknown> = Promise.resolve();
let waiting = 0;

/** False: it came to nothing. */
export function inTurn(request: () => Promise<boolean>): Promise<boolean> {
  const mine = visit;
  waiting += 1;
  updateCustomData({ busy: true });
  const answer = lastRequest.then(async () => {
    if (mine !== visit) return false;
    const isDone = await request();
    if (mine !== visit) return false;
    waiting -= 1;
    if (waiting === 0) updateCustomData({ busy: false });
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
  updateCustomData({ fault: { error, ...(path !== undefined && { path }) } });
  return false;
}

/** What is edited stays. Runs within `inTurn`. */
export async function readStored(): Promise<boolean> {
  updateCustomData({ fault: null });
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
    updateCustomData({ stored: null, working: null, dirty: false, fault: null });
  }
  updateCustomData({ league });
  adopt(answer.state);
  return true;
}

/** The tables as the service has them now, with what is typed here. */
function adopt(state: CustomDataState): void {
  const { dirty, working, stored } = customData.get();
  const merged = dirty && working && stored ? mergeTables(stored.draft, working, state.draft) : state.draft;
  const isStored = !dirty || equal(merged, state.draft);
  updateCustomData({ stored: state, working: keepSame(working, merged), dirty: !isStored });
}

function send(action: CustomDataAction): Promise<Answer<{ state: CustomDataState }> | null> {
  return ask(editorApi.updateCustomData(action, customData.get().league ?? undefined));
}

/** Other windows may store something at the same moment, but hardly three times in a row. */
const MAX_TRIES = 3;

/** Stores what is typed. Runs within `inTurn`. */
export async function stage(): Promise<boolean> {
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
      updateCustomData({
        stored: answer.state,
        // A cell that kept the tables off the air still does.
        fault: isWhole || fault?.error !== 'cell_type_invalid' ? null : fault,
        ...(isStored && { working: keepSame(working, answer.state.draft), dirty: false }),
      });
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

/** "commit" stores what is typed, then puts it on air; "restore" brings back what was on air before. Runs within `inTurn`. */
export async function changeLive(type: 'commit' | 'restore'): Promise<boolean> {
  const { working, stored } = customData.get();
  if (!working || !stored) return false;
  updateCustomData({ fault: null });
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
  if (answer.error === 'revision_conflict') await readStored();
  return noteFault(answer);
}

const MAX_PARKED = 5;
let parkedIds = 0;

/** Keeps what the service doesn't have: the tables of another league take its place. */
function park(): void {
  const { dirty, working, stored, league, fault, parked } = customData.get();
  if (!dirty || !working) return;
  parkedIds += 1;
  const entry = {
    ...{ id: parkedIds, league, working, saved: stored?.draft ?? [] },
    // Without a fault it is what could not be stored: a cell that can't be read.
    error: fault?.error ?? validateCollections(working)?.error ?? 'busy',
  };
  updateCustomData({ parked: [...parked, entry].slice(-MAX_PARKED) });
}

/** Makes room for the tables of another league; null: the live one. */
export function leaveLeague(scope: string | null): void {
  park();
  visit += 1;
  waiting = 0;
  lastRequest = Promise.resolve();
  updateCustomData({
    stored: null,
    working: null,
    busy: false,
    dirty: false,
    fault: null,
    league: null,
    scope,
  });
}
