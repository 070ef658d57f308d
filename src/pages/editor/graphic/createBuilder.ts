/*
 * Holds the state of an open graphic and leads its edits into the history, the canvas and the
 * saver. An edit is tidied, fitted and checked before it becomes a step, and a new draft is then
 * reported to the saver. What is only tried stands beside the history and is never saved. Versions
 * from elsewhere become steps too, but are noted as stored, so they aren't sent back. States are
 * told apart by identity: the same object means that nothing has changed.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { onServiceBack } from '../../core/live/pageClient.ts';
import { mayLeave } from '../api/requests.ts';
import { newFault } from '../doc/check.ts';
import type { Edit } from '../doc/edit.ts';
import { activeElement, type Selection } from '../doc/elements.ts';
import { faultProblem } from '../doc/faultProblem.ts';
import { growTexts } from '../doc/growTexts.ts';
import { asTried } from '../doc/place/asTried.ts';
import { refusalOf } from '../doc/problems.ts';
import { tidyGraphic } from '../doc/tidy.ts';
import {
  addStep,
  endStep,
  type History,
  redoStep,
  startHistory,
  undoStep,
  withoutStep,
} from '../state/history.ts';
import { notice, notify } from '../state/notice.ts';
import { registerOpenWork } from '../state/openWork.ts';
import { createStore } from '../state/store.ts';
import type { BuilderController, GraphicState } from './builder.ts';
import { type ConflictingGraphic, noteConflict } from './conflicts.ts';
import { createSaver } from './createSaver.ts';
import { noteOpenDesign } from './designs.ts';
import { noteEditMilestones } from './editMilestones.ts';
import { isSameDesign } from './isSameDesign.ts';
import { dropOwnCopy, keepCopy } from './recoveryCopies.ts';
import { pageRuler } from './textRuler.ts';

/** Those that this window has opened: who comes back to one finds its undo again, and what could not be saved yet. */
const open = new Map<string, BuilderController>();

/** Saves the draft 800 ms after a change. */
export function createBuilder(first: GraphicDoc): BuilderController {
  // The document that was passed in is ignored here: the known builder may hold newer changes that
  // aren't stored yet.
  const known = open.get(first.id);
  if (known) {
    known.select([]);
    return known;
  }
  const store = createStore<GraphicState>({
    history: startHistory(first),
    tried: null,
    selection: { ids: [] },
    hiddenIds: new Set(),
    saving: { kind: 'saved', at: Date.now() },
  });
  const draft = () => store.get().history.now;
  const update = (change: Partial<GraphicState>) => store.set({ ...store.get(), ...change });
  // `conflicting` is declared further down, so this callback may not run before `createBuilder`
  // has got there. Called while the saver is being created, it would throw.
  const saver = createSaver(draft, (saving) => {
    update({ saving });
    noteConflict(conflicting, saver.isInConflict());
  });

  /** What was selected when a state was left for the next one, and when it was reached: undo and redo bring it back. */
  const leftWith = new WeakMap<GraphicDoc, Selection>();
  const reachedWith = new WeakMap<GraphicDoc, Selection>();
  // An undo or redo that leads nowhere leaves the same draft, and then neither the selection
  // changes nor a save is due.
  function step(history: History<GraphicDoc>, known: WeakMap<GraphicDoc, Selection>) {
    if (history.now !== draft()) setHistory(history, known.get(history.now) ?? store.get().selection);
  }

  function setHistory(history: History<GraphicDoc>, selection: Selection) {
    // Has to be asked before the update, after which `draft()` is already the new state.
    const isNew = history.now !== draft();
    update({ history, selection: present(history.now, selection), tried: null });
    if (isNew) saver.noteChange();
  }

  /** What was stored elsewhere. */
  function goOnWith(doc: GraphicDoc, history: History<GraphicDoc>, mark?: string) {
    const taken = migrateGraphicDoc(doc);
    // Keeps the present object when the design is the same, so that no new state arises from a
    // version that brings nothing new.
    const now = isSameDesign(taken, history.now) ? history.now : taken;
    const { selection } = store.get();
    // Goes past `setHistory`, which would report a change and have the stored version saved once
    // more.
    update({ history: addStep(history, now, mark), selection: present(now, selection), tried: null });
    saver.noteStored(now);
  }
  const take = (doc: GraphicDoc) => goOnWith(doc, store.get().history);
  /** Another window saves bit by bit what is done there. */
  const follow = (doc: GraphicDoc) => goOnWith(doc, withoutStep(store.get().history, 'followed'), 'followed');

  const isPending = () => store.get().saving.kind !== 'saved';
  const endWork = registerOpenWork({
    save: async () => mayLeave(await saver.save()),
    isAtRisk: saver.isAtRisk,
    keep: () => keepCopy(draft()),
  });
  const endRetries = onServiceBack(() => {
    if (store.get().saving.kind === 'error') void saver.save();
  });
  // Leaves the map before it waits for the saver, so whoever opens the graphic meanwhile gets a
  // new builder and not one that is ending.
  async function forget() {
    open.delete(first.id);
    endNews();
    endWork();
    endRetries();
    noteConflict(conflicting, false);
    await saver.end();
  }
  const conflicting: ConflictingGraphic = {
    get draft() {
      return draft();
    },
    take,
    save: saver.save,
    isTrashed: saver.isTrashed,
    resume: saver.resume,
    async forget() {
      await forget();
      dropOwnCopy(draft());
    },
  };
  const endNews = noteOpenDesign(first.id, {
    isPending,
    take,
    follow,
    end: forget,
    noteTrashed: saver.noteTrashed,
    noteRestored: async () => void (saver.isTrashed() && (await saver.resume())),
  });

  /** The changed graphic without loose ends, and with room for its words. */
  const fitted = (doc: GraphicDoc, before: GraphicDoc) =>
    growTexts(tidyGraphic(doc, before), before, pageRuler());

  /** Goes on from there, which may be before the latest step. */
  function changeFrom(history: History<GraphicDoc>, edit: Edit, mark?: string): boolean {
    const { selection } = store.get();
    const edited = edit(history.now, selection);
    if ('refused' in edited) {
      notify(edited.refused, edited.vars);
      return false;
    }
    const next = 'doc' in edited ? edited : { doc: edited, selection };
    // An edit that returns the same document may still change the selection. It needs no fitting,
    // which could otherwise make a new state of it.
    const doc = next.doc === history.now ? next.doc : fitted(next.doc, history.now);
    // A refusal returns before anything is written, so history and selection stay as they were. A
    // box of 0 by 0 ends here, for example.
    const fault = newFault(history.now, doc);
    if (fault) {
      notice.set(refusalOf(history.now, doc) ?? faultProblem(fault));
      return false;
    }
    leftWith.set(history.now, selection);
    setHistory(addStep(history, doc, mark), next.selection);
    // Read from the store again, because `setHistory` has removed ids that aren't in the new
    // document.
    reachedWith.set(doc, store.get().selection);
    if ('note' in next && next.note) notify(next.note);
    noteEditMilestones(history.now, doc);
    // Compared with the state from which the edit started. For `replace` that is the one without
    // the marked step, not the latest draft.
    return doc !== history.now;
  }

  let isRehearsal = false;
  const builder: BuilderController = {
    get: store.get,
    subscribe: store.subscribe,
    get draft() {
      return draft();
    },
    change(edit, mark) {
      // The false tells callers that nothing was made, so that a paste, for instance, doesn't go
      // on to reveal what it only tried.
      if (isRehearsal) {
        builder.tryOut(rehearsed(edit, fitted));
        return false;
      }
      return changeFrom(store.get().history, edit, mark);
    },
    // Starts without the step of this mark, so repeated tries at one thing leave one step instead
    // of a row of them.
    replace: (edit, mark) => changeFrom(withoutStep(store.get().history, mark), edit, mark),
    tryOut(edit) {
      const { history, selection, tried } = store.get();
      const edited = edit?.(history.now, selection) ?? null;
      // A refusal only takes the preview away. No notice appears, since nobody has pressed
      // anything yet.
      if (!edited || 'refused' in edited) return update({ tried: null });
      const next = 'doc' in edited ? edited.doc : edited;
      if (next !== tried) update({ tried: next === history.now ? null : next });
    },
    // Counts only for changes that the press makes before it returns: one that comes after an
    // await is a real change. The flag is lowered even when the press throws, or later changes
    // would merely be tried.
    rehearse(press) {
      if (!press) return builder.tryOut(null);
      isRehearsal = true;
      try {
        press();
      } finally {
        isRehearsal = false;
      }
    },
    select(ids, listId) {
      // What is typed into the next element is another step.
      const history = endStep(store.get().history);
      update({ history, selection: { ids, ...(listId !== undefined && { listId }) } });
    },
    setHidden: (hiddenIds) => update({ hiddenIds }),
    undo: () => step(undoStep(store.get().history), leftWith),
    redo: () => step(redoStep(store.get().history), reachedWith),
    save: saver.save,
    publish() {
      // An undo of what is typed from now on may not take back what viewers have.
      update({ history: endStep(store.get().history) });
      return saver.publish();
    },
  };
  open.set(first.id, builder);
  return builder;
}

/** What a change would make of the graphic, for the canvas as it is. */
const rehearsed =
  (edit: Edit, fitted: (doc: GraphicDoc, before: GraphicDoc) => GraphicDoc): Edit =>
  (doc, selection) => {
    const edited = edit(doc, selection);
    if ('refused' in edited) return edited;
    const next = 'doc' in edited ? edited.doc : edited;
    // Returns the very same object when nothing changes, by which `tryOut` knows that there is
    // nothing to show.
    return next === doc ? doc : asTried(fitted(next, doc), doc);
  };

/** The selection without what isn't in the graphic any more. */
function present(doc: GraphicDoc, selection: Selection): Selection {
  // Each id is looked up alone, within the same list, so one that is missing doesn't take the
  // others with it.
  const ids = selection.ids.filter((id) => activeElement(doc, { ...selection, ids: [id] }));
  // The same object comes back when nothing is missing. `pasteClipboard` compares selections by
  // identity to see whether somebody has gone on.
  return ids.length === selection.ids.length ? selection : { ...selection, ids };
}
