// Tools that change nothing.
import { assetPrefix, type GraphicElement } from '#common/document/format/elements.ts';
import { customFieldKey } from '#common/domain/data/customFields.ts';
import { dataPointCatalogue } from '#common/domain/data/find.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { DesignRecord } from '../../settings/designs.ts';
import type { EditorTool, ToolContext, ToolResult } from './contracts.ts';
import { describeElement } from './describeElement.ts';
import { findDraft, textOf } from './drafts.ts';
import { hidePictures } from './keptPictures.ts';

/**
 * Shared by the three tools that read an overlay, so that they describe their default in the same
 * words.
 */
const overlayId = {
  type: 'string',
  description: 'Id of the overlay draft. Default: the one open in the editor.',
};

export const readTools: readonly EditorTool[] = [
  {
    name: 'get_editor_focus',
    description: 'What the operator has open in the editor, and all overlay and theme drafts.',
    inputSchema: { type: 'object', properties: {} },
    // Three fields a draft keep the list short. `updatedAt` is among them because the update tools
    // compare it to tell whether a model worked from an old revision.
    run(_args, { session, designs }) {
      const listed = (drafts: readonly DesignRecord[]) =>
        drafts.map(({ id, name, updatedAt }) => ({ id, name, updatedAt }));
      const { graphics, themes } = designs.store;
      return {
        ok: true,
        payload: {
          focus: session.getEditorFocus(),
          overlays: listed(graphics.draft.list()),
          themes: listed(themes.draft.list()),
        },
      };
    },
  },
  {
    name: 'get_overlay',
    description:
      'The whole document of an overlay draft, as update_overlay takes it. Images are named without their data.',
    inputSchema: { type: 'object', properties: { overlayId } },
    // `assets` must come after the spread, or the stored list with its image data would win over
    // the short one.
    run: (args, context) =>
      withOverlay(args, context, (draft) => ({ overlay: { ...draft, assets: namesOfAssets(draft) } })),
  },
  {
    name: 'get_canvas_state',
    description:
      'The elements of an overlay draft with what they show at this moment of the race: bound values, visibility, rows of lists.',
    inputSchema: { type: 'object', properties: { overlayId } },
    run: (args, context) =>
      withOverlay(args, context, ({ id, name, box, anchor, canvas, elements }) => {
        // Taken once for the whole answer, so that all elements are described at the same moment
        // of the race. Without a live state it is null: `live` is then false, and the elements are
        // still listed.
        const live = context.liveState();
        return {
          id,
          name,
          box,
          anchor,
          canvas,
          live: live !== null,
          elements: (elements as GraphicElement[]).map((element) => describeElement(element, live)),
        };
      }),
  },
  {
    name: 'list_assets',
    description: `The images of an overlay draft. An image element shows one with the source "${assetPrefix}<id>".`,
    inputSchema: { type: 'object', properties: { overlayId } },
    run: (args, context) =>
      withOverlay(args, context, (draft) => ({ overlayId: draft.id, assets: namesOfAssets(draft) })),
  },
  {
    name: 'get_theme_draft',
    description: 'The whole document of a theme draft, as update_theme_draft takes it. Images are left out.',
    inputSchema: {
      type: 'object',
      properties: {
        id: { type: 'string', description: 'Id of the theme draft. Default: the one open in the editor.' },
      },
    },
    // The schema offers only `id`, but two other names for it are accepted, since models mix them
    // up with those of other tools. The theme goes out with a word in place of each picture, which
    // `update_theme_draft` turns back into the stored one.
    run(args, context) {
      const theme = findDraft('themes', textOf(args, 'id', 'themeId', 'draftId'), context);
      if (!theme) return { ok: false, error: 'not_found' };
      return { ok: true, payload: { theme: hidePictures(theme) }, draftId: String(theme.id) };
    },
  },
  {
    name: 'list_data_points',
    description:
      'The live values that elements can bind to: {scope, field}. Those of scope "car" need a selector, such as {"type": "focused"}.',
    inputSchema: {
      type: 'object',
      properties: {
        scope: { type: 'string', description: 'Only this scope: car, session, championship …' },
        search: { type: 'string', description: 'Part of the field’s name.' },
      },
    },
    run(args, { tables }) {
      const scope = textOf(args, 'scope');
      const search = textOf(args, 'search').toLowerCase();
      // The operator's own tables may be absent or unreadable. They then add nothing, and the
      // catalogue is still answered.
      const state = tables?.get();
      // Each field of an own table becomes a point like those of the catalogue. A table of scope
      // `broadcast` is bound through `session`, one of any other scope through `car`, and the name
      // is put together from table and field, as in `Teams: Colour`.
      const own = (state?.ok ? state.state.draft : []).flatMap((table) =>
        table.fields.map(({ id, type, name }) => ({
          scope: table.scope === 'broadcast' ? 'session' : 'car',
          field: customFieldKey({ type, collectionId: table.id, fieldId: id }),
          type,
          name: `${table.name}: ${name}`,
        })),
      );
      // Hidden and retired points are kept from the model, so that it doesn't start new bindings
      // on them. `nullable` appears only where it is true, which keeps a long list shorter.
      const known = dataPointCatalogue
        .filter(({ hidden, retired }) => !hidden && !retired)
        .map(({ scope: of, key, valueType, nullable, defaultFormatter }) => ({
          scope: of,
          field: key,
          type: valueType,
          format: defaultFormatter,
          ...(nullable && { nullable }),
        }));
      // An empty scope or search lets everything pass. The scope has to match exactly, the search
      // ignores case: `DRIVER` finds `driverName`. Catalogue points have no `name` here and are
      // found by their key alone, own fields by key or name.
      const points = [...known, ...own].filter(
        (point) =>
          (!scope || point.scope === scope) &&
          `${point.field} ${'name' in point ? point.name : ''}`.toLowerCase().includes(search),
      );
      return { ok: true, payload: { points } };
    },
  },
  {
    name: 'get_operator_feedback',
    description: 'What the operator has told you since your last call, in `operatorFeedback`.',
    inputSchema: { type: 'object', properties: {} },
    // The empty list is the answer when nothing is waiting. The tool itself doesn't touch the
    // session, so it can't use up feedback.
    run: () => ({ ok: true, payload: { operatorFeedback: [] } }),
  },
];

/**
 * Finds the draft, answers `not_found` when there is none, and calls `describe` only with a draft
 * in hand. `draftId` stands beside the payload, so the caller knows which draft was meant even
 * when the model named none.
 */
function withOverlay(
  args: DesignRecord,
  context: ToolContext,
  describe: (draft: DesignRecord) => object,
): ToolResult {
  const draft = findDraft('graphics', textOf(args, 'overlayId', 'id'), context);
  if (!draft) return { ok: false, error: 'not_found' };
  return { ok: true, payload: describe(draft), draftId: String(draft.id) };
}

/** A picture's data would fill the model's memory. */
function namesOfAssets({ assets }: DesignRecord) {
  // A draft whose `assets` is no list counts as having none, and entries that are no records are
  // passed over.
  return (Array.isArray(assets) ? assets.filter(isRecord) : []).map(({ id, dataUrl }) => {
    // The size is worked out from the length, without decoding. For `data:image/png;base64,AAAA`
    // the type is cut from 5 to the semicolon at 14; the length is 26 and the comma is at 21, so 5
    // × 3 / 4 = 3.75, rounded down to 3 bytes. Padding counts as data, so the figure can be up to
    // two bytes too high.
    const data = String(dataUrl);
    return {
      id,
      type: data.slice(5, data.indexOf(';')),
      bytes: Math.floor(((data.length - data.indexOf(',')) * 3) / 4),
    };
  });
}
