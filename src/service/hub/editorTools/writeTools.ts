// Tools that change drafts, and the made-up race in which they are tried. None puts anything on air.

import { docLanguages } from '#common/document/format/document.ts';
import { assetPrefix } from '#common/document/format/elements.ts';
import { isDeeper, MAX_DOCUMENT_DEPTH } from '#common/document/isDeeper.ts';
import { mediaLibraryLimits } from '#common/domain/mediaLibrary.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { untitledIn } from '#common/templates/untitledIn.ts';
import type { DesignRecord } from '../../settings/designs.ts';
import { isHugePicture } from '../images/isHugePicture.ts';
import { written } from '../server/designStore.ts';
import { graphicChanges } from '../server/graphicChanges.ts';
import { parseMockOverrides } from '../server/mockState.ts';
import type { Reply } from '../server/replies.ts';
import type { EditorTool, ToolContext, ToolResult } from './contracts.ts';
import { findDraft, textOf } from './drafts.ts';
import { restorePictures } from './keptPictures.ts';

/**
 * A constant so that each tool below can carry the mark by shorthand. `tools/list` adds the hint
 * about operator feedback to the tools that have it.
 */
const mutating = true;

export const writeTools: readonly EditorTool[] = [
  {
    name: 'create_overlay',
    description:
      'Makes a new overlay draft, empty or from a template. An unknown template answers with the list of all.',
    inputSchema: {
      type: 'object',
      properties: {
        template: { type: 'string', description: 'Id of the template. Default: "blank".' },
        name: { type: 'string' },
      },
    },
    mutating,
    async run(args, context) {
      // The library is large, and hardly any show needs it.
      const { createOverlayFromTemplate, findTemplate, templateRegistry } = await import(
        '#common/templates/registry.ts'
      );
      const entry = findTemplate(textOf(args, 'template') || 'blank');
      // The refusal carries the whole list, so the model can choose again without a tool for
      // listing templates.
      if (!entry) {
        const templates = templateRegistry.map(({ id, category, purpose }) => ({ id, category, purpose }));
        return { ok: false, error: 'template_unknown', payload: { templates } };
      }
      // Only a language that documents know is taken over from the broadcast; any other falls back
      // to English.
      const language = docLanguages.find((known) => known === context.language()) ?? 'en';
      // Some templates show data from tables of their own. Those are staged before the overlay is
      // saved, with their texts in the same language; a text that has no translation appears as
      // its key.
      if (entry.customData) {
        const { templateTexts } = await import('#common/templates/templateTexts.ts');
        const texts = templateTexts(language);
        await addTables(
          context,
          entry.customData((key) => texts[key] ?? key),
        );
      }
      const overlay = createOverlayFromTemplate(
        entry,
        textOf(args, 'name') || untitledIn[language],
        language,
      );
      // No base revision is passed, as a new draft has no earlier state that the model could have
      // read.
      return saveOverlay(context, { ...overlay });
    },
  },
  {
    name: 'update_overlay',
    description:
      'Changes an overlay draft. Fields that you leave out stay as they are; `elements` replaces all elements. With the `updatedAt` that you read, nobody’s newer work is written over.',
    inputSchema: {
      type: 'object',
      properties: {
        overlay: { type: 'object', description: 'The draft as get_overlay gives it, or part of it.' },
      },
      required: ['overlay'],
    },
    mutating,
    run(args, context) {
      const { overlay } = args;
      if (!isRecord(overlay)) return { ok: false, error: 'overlay_required' };
      // The id inside the document comes first, then one beside it, and with neither `findDraft`
      // chooses the default. A model may thus send back just what it read.
      const stored = findDraft('graphics', textOf(overlay, 'id') || textOf(args, 'overlayId', 'id'), context);
      if (!stored) return { ok: false, error: 'not_found' };
      const assets = 'assets' in overlay ? { assets: withData(overlay.assets, stored.assets) } : {};
      // The order decides. What was sent covers what was stored, the refilled assets cover the
      // bare ones that were sent, and the stored id comes last so that an update can't turn into
      // another draft. The merge is one level deep: a sent `box` or `elements` replaces the old
      // one whole.
      const changed = { ...stored, ...overlay, ...assets, id: stored.id };
      // The base is the `updatedAt` that was sent, not that of `changed`. The latter falls back to
      // the stored one, which would hide that the model had named no revision.
      return saveOverlay(context, changed, overlay.updatedAt);
    },
  },
  {
    name: 'delete_overlay',
    description: 'Moves an overlay draft to the trash, from which the operator can take it back.',
    inputSchema: { type: 'object', properties: { id: { type: 'string' } }, required: ['id'] },
    mutating,
    // There is no default here, unlike in the other overlay tools: a deletion has to name its
    // draft and can't fall on whatever the operator has open.
    async run(args, { designs }) {
      const id = textOf(args, 'id', 'overlayId');
      if (!id) return { ok: false, error: 'id_required' };
      if (!designs.store.graphics.draft.get(id)) return { ok: false, error: 'not_found', draftId: id };
      return resultOf(await graphicChanges(designs).removeGraphic(id, { draft: true }), id);
    },
  },
  {
    name: 'add_asset',
    description: `Puts an image into an overlay draft. An image element shows it with the source "${assetPrefix}<id>".`,
    inputSchema: {
      type: 'object',
      properties: {
        overlayId: { type: 'string', description: 'Default: the one open in the editor.' },
        name: { type: 'string', description: 'The image’s id is made from it.' },
        dataUrl: { type: 'string', description: 'PNG, JPEG or WebP as a base64 data URL, at most 256 KiB.' },
      },
      required: ['dataUrl'],
    },
    mutating,
    async run(args, context) {
      const draft = findDraft('graphics', textOf(args, 'overlayId'), context);
      if (!draft) return { ok: false, error: 'not_found' };
      const dataUrl = textOf(args, 'dataUrl');
      // Takes what follows the first comma. Without a comma `indexOf` gives -1, so the slice
      // starts at 0 and the whole text is decoded. Node passes over characters that are not base64
      // and doesn't throw, so it is left to the later checks to refuse bad data.
      const picture = Buffer.from(dataUrl.slice(dataUrl.indexOf(',') + 1), 'base64');
      if (await isHugePicture(picture, mediaLibraryLimits.side)) return { ok: false, error: 'image_invalid' };
      const assets = Array.isArray(draft.assets) ? draft.assets.filter(isRecord) : [];
      const name = nameSlug(textOf(args, 'name'), 'image');
      let id = name;
      // Ids are unique within a draft, since elements name their image by them. If `logo` is taken
      // the next is `logo-2`, then `logo-3`; numbering starts at 2 because the bare name counts as
      // the first.
      for (let n = 2; assets.some((asset) => asset.id === id); n++) id = `${name}-${n}`;
      // The picture check above is awaited, and the operator may save in the meantime. With the
      // revision that was read as base, such a save leads to a conflict and isn't overwritten.
      const saved = await saveOverlay(
        context,
        { ...draft, assets: [...assets, { id, dataUrl }] },
        draft.updatedAt,
      );
      return saved.ok ? { ...saved, payload: { ...saved.payload, assetId: id } } : saved;
    },
  },
  {
    name: 'update_theme_draft',
    description: 'Changes a theme draft. Fields that you leave out stay as they are.',
    inputSchema: {
      type: 'object',
      properties: {
        theme: { type: 'object', description: 'The draft as get_theme_draft gives it, or part of it.' },
      },
      required: ['theme'],
    },
    mutating,
    async run(args, context) {
      const { theme } = args;
      // The depth is checked first because `restorePictures` calls itself for each level, and a
      // document nested deeply enough would exhaust the stack.
      if (!isRecord(theme) || isDeeper(theme, MAX_DOCUMENT_DEPTH))
        return { ok: false, error: 'theme_required' };
      const stored = findDraft('themes', textOf(theme, 'id') || textOf(args, 'id'), context);
      if (!stored) return { ok: false, error: 'not_found' };
      const { store, checkLook, refreshDesigns } = context.designs;
      const draftId = String(stored.id);
      // A theme sent without `updatedAt` is not compared at all and is laid over the latest state.
      const isStale = theme.updatedAt !== undefined && theme.updatedAt !== stored.updatedAt;
      if (isStale) return { ok: false, error: 'revision_conflict', draftId };
      // Pictures are put back before the merge, so the look is checked with real data and not with
      // the word that stood for it. The merge is shallow: sending `colors` with only an accent
      // replaces all stored colours, while a `brand` that is left out stays. The stored id wins
      // over a sent one.
      const checked = checkLook({ ...stored, ...(restorePictures(theme, stored) as object), id: draftId });
      if (!checked.ok) return { ok: false, error: checked.error, draftId };
      // What is saved is the value that the check returned, not the merged input, and the answer
      // takes its `updatedAt` from there too.
      store.themes.draft.save(checked.value);
      refreshDesigns();
      const { updatedAt } = checked.value;
      // Overlay results carry no `kind`; this mark tells the caller that the id belongs to a
      // theme.
      return { ...resultOf(await written(store, { updatedAt }), draftId), kind: 'theme' };
    },
  },
  {
    name: 'set_mock_state',
    description:
      'Steers the made-up race, to see a design at other moments. Works only while no simulator is connected.',
    inputSchema: {
      type: 'object',
      properties: {
        patch: {
          type: 'object',
          description:
            'flag, startLight, racePhase, countdown {mode, remaining}, penalty {carIdx, flag}, focusedCarIdx, fastestCarIdx, pitCarIdx, pacing, oneToGreen, singleClass, stress {longName, shortName, bigNumber, nullTiming, noTeam, slowLap}',
        },
        clear: { type: 'string', description: 'Key to set free again; "" for all.' },
        fieldSize: { type: 'number', description: 'Number of cars.' },
      },
    },
    // The steps run in a fixed order: clear, patch, then field size. One call with `clear: ""` and
    // a patch therefore starts from a free race and ends with just the overrides of the patch.
    run({ patch, clear, fieldSize }, { mockField }) {
      if (!mockField) return { ok: false, error: 'mock_unavailable' };
      // Tested by type, as the empty string is a real request. Blank text frees all overrides, any
      // other text the one key that it names.
      if (typeof clear === 'string') {
        if (clear.trim()) mockField.clearOverride(clear.trim());
        else mockField.clearAllOverrides();
      }
      if (isRecord(patch)) mockField.setOverrides({ ...parseMockOverrides(patch) });
      // Negative numbers and NaN are passed over without an error, and 22.9 becomes 22.
      if (typeof fieldSize === 'number' && fieldSize >= 0) mockField.setFieldSize(Math.floor(fieldSize));
      // Read back from the mock field and not echoed from the arguments, so the model sees what
      // has really taken effect, including overrides from earlier calls.
      return {
        ok: true,
        payload: { overrides: mockField.getOverrides(), fieldSize: mockField.getFieldSize() },
      };
    },
  },
];

/** `base`: the revision that the change was made from; none counts as the latest. */
async function saveOverlay(
  { designs }: ToolContext,
  overlay: DesignRecord,
  base?: unknown,
): Promise<ToolResult> {
  const id = String(overlay.id);
  // Checks walk it before they measure it.
  if (isDeeper(overlay, MAX_DOCUMENT_DEPTH)) return { ok: false, error: 'too_large', draftId: id };
  // The base is filed under the draft's id, because the save takes a list of overlays. With no
  // base the map stays empty, and there is no revision to compare with.
  const bases = base === undefined ? {} : { [id]: base };
  return resultOf(await graphicChanges(designs).save([overlay], bases, false), id);
}

/**
 * Turns a reply of the editor's own routes into a tool result. Of the `revisions`, which are keyed
 * by id, only that of this draft is kept, as `updatedAt`, ready to be sent with the next update;
 * other fields of the body pass into the payload. Anything but `ok: true` counts as a refusal.
 */
function resultOf({ body }: Reply, draftId: string): ToolResult {
  const { ok, error, revisions, ...payload } = body as DesignRecord;
  const updatedAt = isRecord(revisions) ? { updatedAt: revisions[draftId] } : {};
  return ok === true
    ? { ok, payload: { id: draftId, ...updatedAt, ...payload }, draftId }
    : { ok: false, error: String(error), draftId };
}

/** Images come back without the data that `get_overlay` leaves out. */
function withData(assets: unknown, stored: unknown): unknown {
  // What is no list is handed on unchanged, for the check of the document to judge.
  if (!Array.isArray(assets)) return assets;
  const known = Array.isArray(stored) ? stored.filter(isRecord) : [];
  // The list that was sent decides: an image left out of it is gone, and the order is the
  // sender's. An entry without `dataUrl` is replaced by the whole stored one with the same id,
  // which also drops the `type` and `bytes` that were added for reading. An entry with data of its
  // own, or with an unknown id, stays as sent.
  return assets.map((asset) =>
    isRecord(asset) && asset.dataUrl === undefined
      ? (known.find(({ id }) => id === asset.id) ?? asset)
      : asset,
  );
}

/** Next to the operator's own; those that he has stay as they are. */
async function addTables({ tables }: ToolContext, collections: readonly { id: string }[]): Promise<void> {
  // Without readable tables there is nothing to add to, and the overlay is made without them.
  const current = tables?.get();
  if (!current?.ok) return;
  const { draft, revision } = current.state;
  // Compared by id alone, so making a second overlay from the same template adds no table twice
  // and leaves the rows that the operator has filled in.
  const added = collections.filter(({ id }) => !draft.some((table) => table.id === id));
  // The operator's tables are sent along with the new ones, and the revision is the one at which
  // they were read, so the change is tied to the state that it was built from.
  if (added.length > 0)
    await tables?.apply({ type: 'stage', expectedRevision: revision, collections: [...draft, ...added] });
}
