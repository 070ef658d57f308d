import type { GraphicDoc } from '#common/document/format/document.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { getOverlayHubClient, onServiceBack } from '../../core/live/pageClient.ts';
import { addTexts } from '../../core/texts/translate.ts';
import { editorApi } from '../api/editorApi.ts';
import type { Answer } from '../api/requests.ts';
import { newFault } from '../doc/check.ts';
import { activeElement, type Selection } from '../doc/elements.ts';
import { tidyGraphic } from '../doc/tidy.ts';
import { addStep, endStep, type History, redoStep, startHistory, undoStep } from '../state/history.ts';
import { notify } from '../state/notice.ts';
import { registerOpenWork } from '../state/openWork.ts';
import type { SaveState } from '../state/saving.ts';
import { createStore } from '../state/store.ts';
import type { BuilderController, GraphicState } from './builder.ts';
import { notePublished, noteSavedDraft } from './designs.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

/** After a change, so that a word isn't saved letter by letter. */
const saveDelayMs = 800;

/** Saves the draft 800 ms after a change. */
export function createBuilder(first: GraphicDoc): BuilderController {
  const store = createStore<GraphicState>({
    history: startHistory(first),
    tried: null,
    selection: { ids: [] },
    hiddenIds: new Set(),
    saving: { kind: 'saved', at: Date.now() },
  });
  /** What the service has, or what a new graphic began with. */
  let stored = first;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let lastRequest: Promise<unknown> = Promise.resolve();

  const draft = () => store.get().history.now;
  const update = (change: Partial<GraphicState>) => store.set({ ...store.get(), ...change });
  const setSaving = (saving: SaveState) => update({ saving });

  function setHistory(history: History<GraphicDoc>, selection: Selection) {
    const isNew = history.now !== draft();
    update({ history, selection: present(history.now, selection), tried: null });
    if (isNew) saveSoon();
  }

  function saveSoon() {
    clearTimeout(timer);
    setSaving({ kind: 'unsaved' });
    timer = setTimeout(() => void save(), saveDelayMs);
  }

  /** Requests go one after another: each is based on what the one before has stored. */
  function inTurn(send: () => Promise<Answer>): Promise<Answer> {
    const answer = lastRequest.then(send);
    lastRequest = answer;
    return answer;
  }

  const save = () =>
    inTurn(async () => {
      while (draft() !== stored) {
        clearTimeout(timer);
        setSaving({ kind: 'saving' });
        const sent = draft();
        const answer = await editorApi.saveOverlayDraft(sent);
        if (!answer.ok) {
          setSaving({ kind: 'error', error: answer.error });
          return answer;
        }
        stored = sent;
        noteSavedDraft(sent);
      }
      setSaving({ kind: 'saved', at: Date.now() });
      return { ok: true };
    });

  function publish(): Promise<Answer> {
    // An undo of what is typed from now on may not take back what viewers have.
    update({ history: endStep(store.get().history) });
    const sent = draft();
    return inTurn(async () => {
      const answer = await editorApi.publishOverlay(sent, { checkBase: true });
      if (!answer.ok) return answer;
      stored = sent;
      notePublished(sent);
      getOverlayHubClient().setSceneConfig({ features: { [graphicKey(sent.id)]: true } });
      if (draft() === sent) setSaving({ kind: 'saved', at: Date.now() });
      else saveSoon();
      return { ok: true };
    });
  }

  registerOpenWork({
    save: async () => (await save()).ok,
    isAtRisk: () => store.get().saving.kind !== 'saved',
  });
  onServiceBack(() => {
    if (store.get().saving.kind === 'error') void save();
  });

  return {
    get: store.get,
    subscribe: store.subscribe,
    get draft() {
      return draft();
    },
    change(edit, mark) {
      const { history, selection } = store.get();
      const edited = edit(history.now, selection);
      if ('refused' in edited) {
        notify(edited.refused, edited.vars);
        return false;
      }
      const next = 'doc' in edited ? edited : { doc: edited, selection };
      const doc = next.doc === history.now ? next.doc : tidyGraphic(next.doc, history.now);
      const fault = newFault(history.now, doc);
      if (fault) {
        notify('control.builder.changeRefused', { fault });
        return false;
      }
      setHistory(addStep(history, doc, mark), next.selection);
      return doc !== history.now;
    },
    tryOut(edit) {
      const { history, selection, tried } = store.get();
      const edited = edit?.(history.now, selection) ?? null;
      if (!edited || 'refused' in edited) return update({ tried: null });
      const next = 'doc' in edited ? edited.doc : edited;
      if (next !== tried) update({ tried: next === history.now ? null : next });
    },
    select(ids, listId) {
      // What is typed into the next element is another step.
      const history = endStep(store.get().history);
      update({ history, selection: { ids, ...(listId !== undefined && { listId }) } });
    },
    setHidden: (hiddenIds) => update({ hiddenIds }),
    undo: () => setHistory(undoStep(store.get().history), store.get().selection),
    redo: () => setHistory(redoStep(store.get().history), store.get().selection),
    save,
    publish,
  };
}

/** The selection without what isn't in the graphic any more. */
function present(doc: GraphicDoc, selection: Selection): Selection {
  const ids = selection.ids.filter((id) => activeElement(doc, { ...selection, ids: [id] }));
  return ids.length === selection.ids.length ? selection : { ...selection, ids };
}
