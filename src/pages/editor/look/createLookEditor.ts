import equal from 'fast-deep-equal';
import { customThemeChange } from '#common/domain/themes/themeChanges.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { patched } from '#common/lib/patched.ts';
import { getOverlayHubClient, onServiceBack } from '../../core/live/pageClient.ts';
import { getSceneStore } from '../../core/scene/sceneStore.ts';
import { currentThemeState } from '../../core/theme/pageTheme.ts';
import { onLeagueChange } from '../../core/windows/leagueChanges.ts';
import { windowNews } from '../../core/windows/windowNews.ts';
import { loadLeagueSnapshot, noLeagues } from '../../settings/setups/leagues.ts';
import { chooseEditedLeague, readEditedLeague } from '../../settings/setups/useLeagues.ts';
import { editorApi } from '../api/editorApi.ts';
import { type Answer, getJson, mayLeave } from '../api/requests.ts';
import { addStep, endStep, type History, redoStep, startHistory, undoStep } from '../state/history.ts';
import type { BundleTheme, CustomTheme, LookDraft } from '../state/look.ts';
import { notify } from '../state/notice.ts';
import { registerOpenWork } from '../state/openWork.ts';
import { createStore } from '../state/store.ts';
import type { LookEditor, LookState, PublishFailure } from './lookEditor.ts';
import { lookFault, lookFaultKey } from './lookFault.ts';
import { type Asked, type FoundLook, type LookSituation, lookFor } from './lookFor.ts';
import { mergeLooks } from './mergeLooks.ts';
import { publishReferencedDrafts } from './publishReferenced.ts';
import { freeName, wholeLook } from './record.ts';
import { saveDropsIn } from './saveDrops.ts';
import { stagedPatch } from './staged.ts';
import { keepStaged, onStagedElsewhere, readStaged } from './stagedStore.ts';
import { themeArrived } from './themeArrived.ts';
import { withoutSent, withTheirs } from './withoutSent.ts';
import './lookTexts.ts';

/** After a change, so that a name isn't saved letter by letter. */
const saveDelayMs = 800;
/** Other windows may store the look at the same moment, but hardly three times in a row. */
const MAX_TRIES = 3;

/** The ids of looks that other windows have stored. */
const lookNews = windowNews<string>('qor.studio.savedLooks');

/** Before the service has told its own. */
const noLists: LookState['lists'] = { ready: false, drafts: [], saved: [], bundled: [], leagues: noLeagues };

/** Saves the look 800 ms after a change. Until one is asked for, "the look" is open. */
export function createLookEditor(first?: CustomTheme): LookEditor {
  const begin = (look: CustomTheme): Omit<LookState, 'lists'> => ({
    history: startHistory({ look, staged: readStaged(look.id) }),
    saving: { kind: 'saved', at: Date.now() },
    tried: null,
    drops: null,
  });
  const store = createStore<LookState>({
    ...begin(first ?? onAirAlone()),
    lists: noLists,
  });
  /** What the service has, or what a new look began with. */
  let stored = store.get().history.now.look;
  /** When it was stored, as the service says. */
  let storedAt = stored.updatedAt ?? '';
  /** The service may have it, though its answer was lost. */
  let lastSent = stored;
  /** How often somebody has said which look is to be open. */
  let asks = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let lastRequest: Promise<unknown> = Promise.resolve();
  let lastFollowed: Promise<unknown> = Promise.resolve();

  const now = () => store.get().history.now;
  const update = (change: Partial<LookState>) => store.set({ ...store.get(), ...change });
  const others = () => {
    const { drafts, saved } = store.get().lists;
    return [...drafts, ...saved];
  };

  function show(look: CustomTheme) {
    clearTimeout(timer);
    stored = look;
    storedAt = look.updatedAt ?? '';
    update(begin(look));
  }

  function setHistory(history: History<LookDraft>) {
    const before = now();
    update({ history, tried: null });
    if (history.now.staged !== before.staged) {
      keepWaiting();
      // What waits is found again by its look.
      if (!find(history.now.look.id)) storeAsItIs();
    }
    if (history.now.look !== before.look || history.now.look !== stored) saveSoon();
  }

  /** Also without a change it is the operator's own from now on. */
  function storeAsItIs() {
    stored = { ...stored };
  }

  function saveSoon() {
    clearTimeout(timer);
    update({ saving: { kind: 'unsaved' } });
    timer = setTimeout(() => void save(), saveDelayMs);
  }

  /** Tells so when the browser has no room left: otherwise a restart would lose what waits without a word. */
  function keepWaiting(): boolean {
    const isKept = keepStaged(now().look.id, now().staged);
    if (!isKept) update({ saving: { kind: 'error', error: 'storage_full' } });
    return isKept;
  }

  let isRehearsal = false;
  function change(next: LookDraft, mark?: string) {
    if (isRehearsal) return update({ tried: next });
    const { history } = store.get();
    const fault = next.look === history.now.look ? null : lookFault(next.look);
    if (fault !== null && lookFault(history.now.look) === null) {
      notify(lookFaultKey(fault), { fault });
      return;
    }
    setHistory(addStep(history, next, mark));
  }

  /** Requests go one after another, so that an older look never comes last. */
  function inTurn<T>(send: () => Promise<T>): Promise<T> {
    const answer = lastRequest.then(send);
    lastRequest = answer.catch(() => {});
    return answer;
  }

  const save = () => inTurn(saveNow);
  async function saveNow(): Promise<Answer> {
    let tries = 0;
    while (now().look !== stored) {
      clearTimeout(timer);
      update({ saving: { kind: 'saving' } });
      const sent = now().look;
      lastSent = sent;
      const answer = await editorApi.saveDraft(sent, storedAt);
      if (!answer.ok && answer.error === 'revision_conflict' && tries < MAX_TRIES) {
        tries += 1;
        await reloadLists();
        continue;
      }
      if (!answer.ok) {
        update({ saving: { kind: 'error', error: answer.error } });
        return answer;
      }
      stored = sent;
      storedAt = revisionIn(answer) ?? storedAt;
      noteStored('drafts', { ...sent, updatedAt: storedAt });
      lookNews.tell(sent.id);
      update({ drops: saveDropsIn(answer) });
    }
    if (!keepWaiting()) return { ok: false, error: 'storage_full' };
    update({ saving: { kind: 'saved', at: Date.now() } });
    return { ok: true };
  }

  function noteStored(list: 'drafts' | 'saved', look: CustomTheme) {
    const { lists } = store.get();
    update({ lists: { ...lists, [list]: [...lists[list].filter(({ id }) => id !== look.id), look] } });
  }

  const find = (id: string) => others().find((look) => look.id === id);

  function situation(): LookSituation {
    const { lists } = store.get();
    return {
      ...lists,
      live: currentThemeState(),
      open: now().look,
      edited: readEditedLeague(lists.leagues),
    };
  }

  /** Of the league that is edited, or else the one on air. */
  function theLook(): Asked {
    const { edited, leagues } = situation();
    return edited === null || edited === leagues.liveId ? { for: 'air' } : { for: 'league', id: edited };
  }

  async function whichLook(asked?: Asked): Promise<FoundLook | null> {
    await Promise.all([reloadLists(), themeArrived()]);
    // Without the service nothing can be chosen: the open one can still be looked at.
    return store.get().lists.ready ? lookFor(asked ?? theLook(), situation()) : null;
  }

  async function isSafe(): Promise<boolean> {
    const isLeft = mayLeave(await save());
    if (!isLeft) notify('control.te.staysOpen', { name: now().look.name });
    return isLeft;
  }

  /** Only once the open look is safe. Who is asked for another one in the meantime opens that. */
  async function open(asked?: Asked, isKept = false): Promise<CustomTheme | null> {
    asks += 1;
    const mine = asks;
    const found = (await isSafe()) && (await whichLook(asked));
    // Somebody may have gone on typing.
    if (!found || !(await isSafe()) || mine !== asks) return null;
    if (found.look.id !== now().look.id) show(found.look);
    if (found.league !== null) chooseEditedLeague(found.league);
    if (!isKept) return found.look;
    storeAsItIs();
    await save();
    return found.look;
  }

  const reloadLists = async () => void (await readLists());
  async function readLists(): Promise<Answer> {
    const [leagues, drafts, saved, bundled] = await Promise.all([
      loadLeagueSnapshot().catch(() => noLeagues),
      getJson<{ drafts: readonly CustomTheme[] }>('/drafts'),
      getJson<{ themes: readonly CustomTheme[] }>('/themes'),
      getJson<{ themes: readonly BundleTheme[] }>('/bundle-themes'),
    ]);
    if (!drafts.ok) return drafts;
    if (!saved.ok) return saved;
    if (!bundled.ok) return bundled;
    update({
      lists: { ready: true, leagues, drafts: drafts.drafts, saved: saved.themes, bundled: bundled.themes },
    });
    // Asked twice at once, it would keep two copies.
    lastFollowed = lastFollowed.then(followOtherWindows);
    await lastFollowed;
    return { ok: true };
  }

  /** Shows what another window has made of this look. Where both have changed the same, both versions stay. */
  async function followOtherWindows() {
    const { look } = now();
    const theirs = store.get().lists.drafts.find(({ id }) => id === look.id);
    if (!theirs || (theirs.updatedAt ?? '') <= storedAt) return;
    if (look === stored) {
      const mine = find(versionId(look, storedAt));
      show(theirs);
      if (mine) notify('control.te.otherWindowStays', { name: theirs.name, copy: mine.name });
      return;
    }
    const theirTime = theirs.updatedAt ?? storedAt;
    if ([stored, lastSent, look].some((known) => isSameVersion(known, theirs))) {
      storedAt = theirTime;
      return;
    }
    const merged = mergeLooks(stored, look, theirs);
    if (merged && lookFault(merged) === null) {
      stored = theirs;
      storedAt = theirTime;
      // An undo may not take back what somebody else has done.
      update({ history: startHistory({ look: merged, staged: now().staged }), tried: null });
      return saveSoon();
    }
    const id = versionId(look, theirTime);
    const kept = find(id);
    const copy = kept ?? { ...theirs, id, name: freeName(theirs.name, others()) };
    if (!kept && !(await editorApi.saveDraft(copy)).ok) return;
    storedAt = theirTime;
    noteStored('drafts', copy);
    notify('control.te.otherWindow', { name: look.name, copy: copy.name });
  }

  const saveNewest = () =>
    inTurn(async () => {
      const known = await readLists();
      if (!known.ok) return known;
      // A new one without a change can leave the studio, too.
      if (!find(now().look.id)) storeAsItIs();
      return saveNow();
    });

  async function applyLive(): Promise<readonly PublishFailure[]> {
    // An undo of what is changed from now on may not take back what viewers have.
    update({ history: asPublished(endStep(store.get().history)) });
    return inTurn(async () => {
      const draft = await saveNow();
      // While it was saved, something of another window may have come in.
      const { look, staged } = now();
      const failed = (error: string) => [{ docId: look.id, docName: look.name, error }];
      if (!draft.ok) return failed(draft.error);
      const saved = await editorApi.saveTheme(look);
      if (!saved.ok) return failed(saved.error);
      noteStored('saved', { ...look, updatedAt: revisionIn(saved) ?? storedAt });
      const failures = await publishReferencedDrafts(look);
      const client = getOverlayHubClient();
      if (!client.setTheme(customThemeChange(currentThemeState(), look))) return failed('network');
      const patch = stagedPatch(getSceneStore().read(), staged);
      if (Object.keys(patch).length > 0 && !client.setSceneConfig(patch)) return failed('network');
      update({ history: withoutSent(store.get().history, staged) });
      keepWaiting();
      return failures;
    });
  }

  registerOpenWork({
    save: async () => mayLeave(await save()),
    isAtRisk: () => store.get().saving.kind !== 'saved',
  });
  onServiceBack(() => {
    if (store.get().saving.kind === 'error') void save();
    void reloadLists();
  });
  onStagedElsewhere(() => {
    const { look, staged } = now();
    const theirs = readStaged(look.id);
    if (!isSame(theirs, staged)) update({ history: withTheirs(store.get().history, theirs), tried: null });
  });
  lookNews.hear((id) => void (id === now().look.id && reloadLists()));
  // Windows of other machines tell nothing.
  addEventListener('focus', () => void reloadLists());
  onLeagueChange((change) => void (change !== 'roster' && reloadLists()));
  if (!first) {
    void whichLook().then((found) => {
      if (found && asks === 0 && now().look === stored) show(found.look);
    });
  }

  return {
    get: store.get,
    subscribe: store.subscribe,
    get draft() {
      return now().look;
    },
    edit(edit, mark) {
      const { look, staged } = now();
      const next = typeof edit === 'function' ? edit(look) : patched(look, edit);
      if (next !== look) change({ look: next, staged }, mark);
    },
    stage(staged, mark) {
      if (staged !== now().staged) change({ look: now().look, staged }, mark);
    },
    tryOut: (change) => update({ tried: change?.(now()) ?? null }),
    rehearse(press) {
      update({ tried: null });
      if (!press) return;
      isRehearsal = true;
      try {
        press();
      } finally {
        isRehearsal = false;
      }
    },
    undo: () => setHistory(undoStep(store.get().history)),
    redo: () => setHistory(redoStep(store.get().history)),
    open,
    whichLook,
    reloadLists,
    discard: () =>
      inTurn(async () => {
        const { look } = now();
        clearTimeout(timer);
        const answer = await editorApi.deleteDraft(look.id);
        if (!answer.ok) return answer;
        keepStaged(look.id, {});
        const { lists } = store.get();
        update({ lists: { ...lists, drafts: lists.drafts.filter(({ id }) => id !== look.id) } });
        const next = lookFor({ look: look.id }, situation()) ?? lookFor(theLook(), situation());
        if (next) show(next.look);
        return answer;
      }),
    save,
    saveNewest,
    applyLive,
  };
}

/** Until the lists are there. */
function onAirAlone(): CustomTheme {
  const live = currentThemeState();
  return wholeLook(live, live.brand.leagueName?.trim() || live.themeId, {
    kind: 'builtin',
    sourceId: live.themeId,
  });
}

/** From now on it is a look of its own, no longer the work on what was on air before it. */
function asPublished({ now, past, future, ...history }: History<LookDraft>): History<LookDraft> {
  const alone = ({ look, staged }: LookDraft) => ({ look: onItsOwn(look), staged });
  return { ...history, now: alone(now), past: past.map(alone), future: future.map(alone) };
}

const onItsOwn = oncePer((look: CustomTheme): CustomTheme => {
  if (!look.derivedFrom?.wasOnAir) return look;
  const { wasOnAir: _, ...derivedFrom } = look.derivedFrom;
  return { ...look, derivedFrom };
});

/** When the service stored it. */
function revisionIn(answer: object): string | undefined {
  return 'updatedAt' in answer && typeof answer.updatedAt === 'string' ? answer.updatedAt : undefined;
}

/** As they are stored: an absent field and one without a value are the same. */
function isSame(a: object, b: object): boolean {
  return equal(JSON.parse(JSON.stringify(a)), JSON.parse(JSON.stringify(b)));
}

/** Under which a version stays when another window's takes its place: every window that meets it keeps the same one. */
const versionId = ({ id }: CustomTheme, storedAt: string) => `${id}-${storedAt.replace(/\D/g, '')}`;

/** Whatever the time at which they were stored. */
function isSameVersion(a: CustomTheme, b: CustomTheme): boolean {
  return isSame({ ...a, updatedAt: undefined }, { ...b, updatedAt: undefined });
}
