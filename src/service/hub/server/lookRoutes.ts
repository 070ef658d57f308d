// Themes and their drafts, fonts, and the operator's own templates.
import { checkComponentRevision, type TemplateRecord } from '#common/document/groups/components.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { listFonts } from '../bundles/bundleParts.ts';
import type { Route } from '../contracts.ts';
import { checkCustomFont } from './checkCustomFont.ts';
import { checkDesign } from './checkDesign.ts';
import {
  answerWith,
  type Design,
  type DesignRouteOptions,
  idIn,
  MAX_DESIGN_BYTES,
  nextRevision,
  revisionOf,
  written,
} from './designStore.ts';
import { getJson, postJson, type Reply, refuse, succeed } from './replies.ts';

export function lookRoutes(options: DesignRouteOptions): Route[] {
  const { store, checkLook, versions, noteScenesReplaced, refreshDesigns } = options;

  // Builds a handler from two parts: `check` judges the value and may change it, `keep` stores
  // what came out. Nothing is stored when the check fails.
  const save =
    (check: typeof checkLook, keep: (design: Design) => unknown) =>
    async (value: unknown): Promise<Reply> => {
      const checked = check(value);
      if (!checked.ok) return refuse(422, checked.error);
      const { value: design, droppedSceneKeys, droppedSlotIds } = checked;
      // Awaited because `keep` may return a promise, as publishing does for its version record.
      // What it resolves to isn't looked at.
      await keep(design);
      // The reply tells the window its new revision, and what the check dropped only if it reports
      // any.
      return written(store, {
        updatedAt: design.updatedAt,
        ...(droppedSceneKeys && { droppedSceneKeys }),
        ...(droppedSlotIds && { droppedSlotIds }),
      });
    };
  // Replaces the `updatedAt` that was sent with the revision that follows the stored draft of the
  // same id. Published looks go through `checkLook` alone and keep the date it gives them.
  const checkDraft: typeof checkLook = (value) => {
    const checked = checkLook(value);
    if (!checked.ok) return checked;
    const updatedAt = nextRevision(store.themes.draft.get(checked.value.id));
    return { ...checked, value: { ...checked.value, updatedAt } };
  };
  const saveDraft = save(checkDraft, (look) => {
    store.themes.draft.save(look);
    refreshDesigns();
  });
  /** Graphics name the revision of a component that they show: it must stay as it is. */
  const checkTemplate: typeof checkLook = (value) => {
    // The stored templates are compared only with a valid design. For an invalid one `error` stays
    // null, and the failed check itself is returned with its own error.
    const checked = checkDesign(value);
    const stored = store.templates.list() as unknown as readonly TemplateRecord[];
    const error = checked.ok ? checkComponentRevision(checked.value, stored) : null;
    return error === null ? checked : { ok: false, error };
  };
  // Serves fonts and templates, which are deleted at once, without the trash that looks go
  // through.
  const remove = (forget: (id: string) => void) => (value: unknown) => {
    const id = idIn(value);
    if (!id) return refuse(400, 'id_required');
    forget(id);
    return written(store);
  };
  /** To the trash first: what doesn't get there stays where it is. */
  const removeLook = (place: 'draft' | 'published') => async (value: unknown) => {
    const id = idIn(value);
    if (!id) return refuse(400, 'id_required');
    // A function and not a value: the draft or theme has to be read anew after each wait.
    const stored = () => (place === 'draft' ? store.themes.draft.get(id) : store.themes.published.get(id));
    // Once more when somebody saves it meanwhile.
    for (let kept = null; versions && kept !== stored(); ) {
      // With A stored, the first round puts A in the trash. If B was saved during that wait,
      // `stored()` no longer equals `kept`, and a second round adds B. The comparison is by
      // identity, so it counts on the store returning the same object until the next save. Without
      // `versions` the loop is skipped and the look is simply deleted.
      kept = stored();
      const isKept = await versions.trashAdd('look', id, { [place]: kept });
      // Leaves before the deletion, so the look is still stored.
      if (!isKept) return refuse(500, 'write_failed', { detail: versions.lastWriteError() });
    }
    // There is no `await` between the last comparison in the loop and this deletion, so no other
    // request can save a look in between that would be lost.
    if (place === 'draft') store.themes.draft.delete(id);
    else store.themes.published.delete(id);
    refreshDesigns();
    return written(store);
  };

  // Lists and single designs are read straight from the store, while writes go through the
  // builders above. The fonts answer is a bare array, in which fonts that the store itself doesn't
  // hold are marked `isBrought`.
  return [
    getJson('/api/editor/drafts', () => succeed({ drafts: store.themes.draft.list() })),
    getJson('/api/editor/draft', answerWith('draft', store.themes.draft.get)),
    postJson(
      '/api/editor/draft',
      (value, query) => {
        // This read, the comparison and the save inside `saveDraft` run without a wait between
        // them, so two windows with the same base can't both pass. An `await` added here would
        // break that.
        const stored = store.themes.draft.get(idIn(value) ?? '');
        // A request without `base` overwrites the draft unasked; an empty one is still compared.
        const base = query.get('base');
        // Another window has stored its own changes since: nobody's are written over.
        if (stored && base !== null && base !== revisionOf(stored)) return refuse(409, 'revision_conflict');
        return saveDraft(value);
      },
      MAX_DESIGN_BYTES,
    ),
    postJson('/api/editor/draft/delete', removeLook('draft')),

    getJson('/api/editor/themes', () => succeed({ themes: store.themes.published.list() })),
    getJson('/api/editor/theme', answerWith('theme', store.themes.published.get)),
    postJson(
      '/api/editor/theme',
      save(checkLook, (look) => {
        store.themes.published.save(look);
        // Counts the scenes that the look overrides: two keys give 2, and a look without such a
        // record gives 0.
        noteScenesReplaced?.(isRecord(look.sceneOverrides) ? Object.keys(look.sceneOverrides).length : 0);
        refreshDesigns();
        // Returned so that `save` waits for the version record before it answers; without
        // `versions` there is nothing to wait for.
        return versions?.record('look', look);
      }),
      MAX_DESIGN_BYTES,
    ),
    postJson('/api/editor/theme/delete', removeLook('published')),
    getJson('/api/editor/last-published', () => succeed({ theme: store.getLastPublishedTheme() })),
    postJson(
      '/api/editor/last-published',
      (value) => {
        // `{ theme: null }` is accepted and stored as null, but a body without `theme` gives
        // undefined and is refused.
        const theme = isRecord(value) ? value.theme : undefined;
        if (theme !== null && !isRecord(theme)) return refuse(422, 'not_an_object');
        store.setLastPublishedTheme(theme);
        return written(store);
      },
      MAX_DESIGN_BYTES,
    ),

    // Pages in OBS read it too.
    getJson('/api/editor/fonts', () => ({
      status: 200,
      body: listFonts(store).map((font) =>
        store.fonts.get(String(font.id)) ? font : { ...font, isBrought: true },
      ),
    })),
    postJson('/api/editor/font', save(checkCustomFont, store.fonts.save)),
    postJson('/api/editor/font/delete', remove(store.fonts.delete)),

    getJson('/api/editor/my-templates', () => succeed({ templates: store.templates.list() })),
    getJson('/api/editor/my-template', answerWith('template', store.templates.get)),
    postJson('/api/editor/my-template', save(checkTemplate, store.templates.save), MAX_DESIGN_BYTES),
    postJson('/api/editor/my-template/delete', remove(store.templates.delete)),
  ];
}
