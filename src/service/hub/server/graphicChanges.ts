// Every change of an operator's graphic, whoever asks for it: checked, dated, and with a way back.
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { dropLoose, looseGraphic } from '../bundles/looseGraphics.ts';
import { type Design, type DesignRouteOptions, nextRevision, revisionOf, written } from './designStore.ts';
import { type Reply, refuse } from './replies.ts';

export function graphicChanges(options: DesignRouteOptions) {
  const {
    store,
    checkGraphic,
    versions,
    ensureClips,
    refreshDesigns,
    isSwitchedOn,
    startOffAir,
    forgetGraphics,
  } = options;

  /** All or none. `bases`: by id, the revision that each was made from. */
  async function save(
    documents: readonly unknown[],
    bases: Readonly<Record<string, unknown>>,
    isPublished: boolean,
  ): Promise<Reply> {
    const valid: Design[] = [];
    for (const document of documents) {
      const checked = checkGraphic(migrateGraphicDoc(document));
      if (!checked.ok) return refuse(422, checked.error);
      valid.push(checked.value);
    }
    const clipError = await ensureClips?.(valid);
    if (clipError) return refuse(422, clipError);
    for (const { id } of valid) {
      if (Object.hasOwn(bases, id) && bases[id] !== undefined && (await isInTrash(id))) {
        return refuse(409, 'in_trash');
      }
    }
    // Only now: somebody may have saved one meanwhile.
    const graphics: Design[] = [];
    for (const graphic of valid) {
      const stored = store.graphics.draft.get(graphic.id);
      const base = Object.hasOwn(bases, graphic.id) ? bases[graphic.id] : undefined;
      if (stored && base !== undefined && base !== revisionOf(stored))
        return refuse(409, 'revision_conflict');
      graphics.push({ ...graphic, updatedAt: nextRevision(stored) });
    }
    for (const graphic of graphics) store.graphics.draft.save(graphic);
    if (isPublished) {
      startOffAir(graphics.map(({ id }) => id));
      for (const graphic of graphics) store.graphics.published.save(graphic);
      refreshDesigns();
      await versions?.recordAll('graphic', graphics);
    }
    return written(store, {
      revisions: Object.fromEntries(graphics.map(({ id, updatedAt }) => [id, updatedAt])),
    });
  }

  /** Saved by a window that still had it open, it would come back without what viewers had of it. */
  async function isInTrash(id: string): Promise<boolean> {
    if (store.graphics.draft.get(id) || store.graphics.published.get(id)) return false;
    return Boolean(await versions?.trashGet('graphic', id));
  }

  async function removeGraphic(id: string, what: { draft?: true; published?: true }): Promise<Reply> {
    const stored = store.graphics.draft.get(id);
    const draft = what.draft ? stored : null;
    const own = what.published ? store.graphics.published.get(id) : null;
    const fromFile = what.published && !own ? looseGraphic(store, id) : null;
    const published = own ?? fromFile;
    // Who deletes it may not know that a hotkey has just shown it. Taking it off air is a step of its own.
    if (what.draft && published && isSwitchedOn(id)) return refuse(409, 'on_air');
    // What viewers had of the operator's own is among its versions since it was published.
    if (fromFile && versions && !(await versions.recordAll('graphic', [fromFile]))) {
      return refuse(500, 'write_failed', { detail: versions.lastWriteError() });
    }
    // A graphic that is only taken off air lives on as its draft.
    const isGone = (draft || published) && (what.draft || !stored);
    // To the trash first: what doesn't get there stays where it is.
    if (isGone && versions && !(await versions.trashAdd('graphic', id, { draft, published }))) {
      return refuse(500, 'write_failed', { detail: versions.lastWriteError() });
    }
    // Somebody has saved it meanwhile: that goes to the trash as well.
    if (store.graphics.draft.get(id) !== stored) return removeGraphic(id, what);
    if (draft) store.graphics.draft.delete(id);
    if (published) {
      forgetGraphics([id]);
      store.graphics.published.delete(id);
      dropLoose(store, id);
      refreshDesigns();
    }
    return written(store);
  }

  return { save, removeGraphic };
}
