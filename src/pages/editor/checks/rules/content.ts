// What the graphic is made of: whether the service takes it, and whether all that it names is there.
import { missingCustomFields } from '#common/document/data/customFieldRefs.ts';
import { findCustomField } from '#common/document/data/readCustomField.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import { overlaySchemaVersion } from '#common/document/migrateGraphicDoc.ts';
import { customFieldKey } from '#common/domain/data/customFields.ts';
import { goneFontName, isCustomFontId } from '#common/domain/themes/fonts.ts';
import { patched } from '#common/lib/patched.ts';
import { capacityOf, overLimitKinds } from '../../doc/capacity.ts';
import type { ElementRef } from '../../doc/elements.ts';
import { unusedPictures } from '../../doc/pictures.ts';
import { problem } from '../../doc/problem.ts';
import { problemsOf } from '../../doc/problems.ts';
import { type ElementVisit, walkElements } from '../../doc/walk.ts';
import { changeById, fixBy } from '../fixes/mend.ts';
import { NEARLY_FULL } from '../limits.ts';
import type { PreflightRule } from './types.ts';

/**
 * Reports what stands in the way of saving or showing the graphic, or will soon: errors of the
 * document, missing data fields and fonts, a schema that is too new, limits nearly or already
 * passed, unused uploads and blinks that are too fast. The checks read the document and leave it
 * alone; changes are made by the two functions at the end, which run when a mend is applied and
 * look at the document again.
 */
const preflight = 'control.te.preflight.';
const air = 'control.te.check.air.';

/**
 * Leaves the listId key out altogether when there is none, instead of setting it to undefined. The
 * rules of other files use it too, so that their findings point at elements in the same form.
 */
export const refOf = ({ element, listId }: ElementVisit): ElementRef => ({
  id: element.id,
  ...(listId !== undefined && { listId }),
});

export const contentRules: readonly PreflightRule[] = [
  {
    id: 'doc-error',
    check: 'document',
    category: 'assets',
    severity: 'blocking',
    // The part is the position after filtering. Of three problems with the blink one in the
    // middle, the others get '0' and '1', so a part can pass to another problem once an earlier
    // one is solved.
    find: ({ doc }) =>
      problemsOf(doc)
        // It has a rule of its own, which mends it.
        .filter(({ key }) => key !== problem('blinkTooFast').key)
        .map(({ items, ...text }, index) => ({
          ...{ part: String(index), text, onAir: { key: `${air}blocked` } },
          ...(items && { items }),
        })),
  },
  {
    id: 'custom-data-missing',
    check: 'data',
    category: 'save',
    severity: 'blocking',
    // Null tables keep the rule from being asked; otherwise find would compare the fields with an
    // empty list.
    applies: ({ context }) => context.tables !== null,
    find({ doc, context: { tables, draftTables } }) {
      const missing = missingCustomFields([doc], tables ?? []);
      if (missing.length === 0) return [];
      // The name is looked up in the drafts first and then in the tables. A field found in neither
      // yields an empty array, which flatMap drops, so names can be shorter than missing.
      const names = missing.flatMap((ref) => {
        const field = { scope: ref.scope, field: customFieldKey(ref) };
        return (
          (findCustomField(field, draftTables) ?? findCustomField(field, tables ?? []))?.field.name ?? []
        );
      });
      // One known name is enough for the text with names, and equal names are written once: A, A
      // and an unnamed field give "A". The unnamed text is for when no name was found.
      const text =
        names.length > 0
          ? { key: 'control.myData.publishMissing', vars: { fields: [...new Set(names)].join(', ') } }
          : { key: 'control.myData.publishMissingUnnamed' };
      return [{ text, onAir: { key: `${air}blocked` } }];
    },
  },
  {
    id: 'schema-too-new',
    check: 'document',
    category: 'save',
    severity: 'blocking',
    // A document without a version counts as 0 and passes as an old one. A version equal to the
    // one supported passes too.
    find: ({ doc: { schemaVersion = 0, name }, overlayKey }) =>
      schemaVersion > overlaySchemaVersion
        ? [
            {
              text: { key: `${preflight}schemaTooNew`, vars: { name } },
              onAir: { key: `${air}schemaTooNew` },
              place: { kind: 'overlay', overlayKey },
            },
          ]
        : [],
  },
  {
    id: 'cap-near',
    check: 'limits',
    category: 'assets',
    severity: 'advisory',
    find: ({ doc }) =>
      (['elements', 'bindings', 'assets'] as const).flatMap((part) => {
        const { used, max } = capacityOf(doc)[part];
        // Reports from the threshold up to and including a full limit: with a max of 100, 100 used
        // is reported and 101 is not. What lies above the limit is the matter of the legacy rule.
        if (used < NEARLY_FULL * max || used > max) return [];
        return [
          {
            part,
            text: { key: `${preflight}capNear.${part}`, vars: { used, max } },
            onAir: { key: `${air}capNear` },
          },
        ];
      }),
  },
  {
    id: 'legacy',
    check: 'limits',
    category: 'assets',
    severity: 'advisory',
    find: ({ doc }) =>
      overLimitKinds(doc).map((part) => ({
        part,
        text: {
          key: `${preflight}legacyCap`,
          labels: { what: `control.builder.capacity.legacy.${part}` },
        },
        onAir: { key: `${air}legacyCap` },
      })),
  },
  {
    id: 'assets-orphaned',
    check: 'uploads',
    category: 'assets',
    severity: 'advisory',
    find({ doc }) {
      const count = unusedPictures(doc).length;
      const text = {
        key: `${preflight}assetsOrphaned`,
        one: `${preflight}assetsOrphanedOne`,
        vars: { count },
      };
      const onAir = { key: `${air}assetsOrphaned` };
      return count > 0 ? [{ text, onAir, mends: [fixBy('removeUnusedUploads', withoutUnused)] }] : [];
    },
  },
  {
    id: 'font-missing',
    check: 'fonts',
    category: 'assets',
    severity: 'advisory',
    find({ doc, context: { fontIds } }) {
      const users = new Map<string, ElementRef[]>();
      for (const visit of walkElements(doc)) {
        const font = visit.element.style?.fontId;
        // The last test has three outcomes: undefined while the list of fonts is not known, true
        // for a font that is there, false for one that is gone. Comparing with false lets just the
        // last through, so an unknown list raises no alarm.
        if (!font || !isCustomFontId(font) || fontIds?.has(font) !== false) continue;
        // Elements are gathered under their font, which gives one finding for a missing font
        // however many texts use it.
        users.set(font, [...(users.get(font) ?? []), refOf(visit)]);
      }
      return [...users].map(([font, items]) => ({
        ...{
          part: font,
          items,
          text: { key: `${preflight}fontMissing`, vars: { font: goneFontName(font) } },
        },
        onAir: { key: `${air}fontMissing` },
      }));
    },
  },
  {
    id: 'blink',
    check: 'blink',
    category: 'motion',
    severity: 'blocking',
    find({ doc }) {
      // A blink with no duration of its own is not reported, nor is one that lasts exactly the
      // lower limit.
      const fast = walkElements(doc).filter(
        ({ element: { emphasis } }) =>
          emphasis?.kind === 'blink' &&
          emphasis.durationMs !== undefined &&
          emphasis.durationMs < motionLimits.blinkMs[0],
      );
      if (fast.length === 0) return [];
      const ids = fast.map(({ element }) => element.id);
      return [
        {
          items: fast.map(refOf),
          mends: [fixBy('slowBlinks', (now) => changeById(now, ids, slowBlink))],
          text: { key: `${preflight}unsafeBlink` },
          onAir: { key: `${air}unsafeBlink` },
        },
      ];
    },
  },
];

/**
 * Tests the element again, since it may have changed between the check and the mend. A missing
 * duration is read as the limit and so is not fast. If the limit were 500, a blink of 200 would
 * become 500, while one of 800 would come back as the same object.
 */
function slowBlink(element: GraphicElement): GraphicElement {
  const [slowest] = motionLimits.blinkMs;
  const { emphasis } = element;
  const isFast = emphasis?.kind === 'blink' && (emphasis.durationMs ?? slowest) < slowest;
  return isFast ? patched(element, { emphasis: { ...emphasis, durationMs: slowest } }) : element;
}

/**
 * Works out the unused pictures afresh from the document it is given, so that one put to use since
 * the check is kept. With nothing to remove, the same document object comes back.
 */
function withoutUnused(doc: GraphicDoc): GraphicDoc {
  const unused = unusedPictures(doc);
  return unused.length === 0
    ? doc
    : patched(doc, { assets: doc.assets?.filter(({ id }) => !unused.includes(id)) });
}
