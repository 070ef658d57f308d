// Whether words have room, and are large enough.
import { docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { DataTextElement, RepeaterElement } from '#common/document/format/elements.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import type { Rect } from '#common/lib/rects.ts';
import { type AnyText, isText } from '../../doc/place/textRoles.ts';
import { type ElementVisit, visitsOf, walkElements } from '../../doc/walk.ts';
import { fitNames, halfOf, shrinkNames, shrinkTexts } from '../fixes/fitTexts.ts';
import { SMALLEST_TEXT_PX } from '../limits.ts';
import { refOf } from './content.ts';
import { counted, isCutBy, placed } from './places.ts';
import { longName, longSample } from './samples.ts';
import type { PreflightContext, PreflightRule } from './types.ts';

const air = 'control.te.check.air.';

/**
 * Each rule gathers every element it objects to into a single finding, and answers with an empty
 * list when there is none.
 */
export const textRules: readonly PreflightRule[] = [
  {
    id: 'overflow-names',
    check: 'names',
    category: 'layout',
    severity: 'advisory',
    find({ doc, context }) {
      // A missing `fit` counts as 'clip'. `name-room` takes the same cut names with any other
      // `fit`, so one name is never reported by both rules.
      const cut = cutNames(doc, context).filter(({ element: { fit = 'clip' } }) => fit === 'clip');
      if (cut.length === 0) return [];
      const ids = cut.map(({ element }) => element.id);
      return [
        {
          text: counted('nameOverflow', cut.length),
          onAir: { key: `${air}nameOverflow` },
          items: cut.map(refOf),
          mends: [fitNames(ids, context.texts)],
        },
      ];
    },
  },
  {
    id: 'text-cut',
    check: 'names',
    category: 'layout',
    severity: 'advisory',
    find({ doc, context: { texts } }) {
      // Plain texts are measured with their own words. Live texts are left to the two name rules,
      // which measure them with a long sample.
      const cut = seenVisits(doc).filter(
        ({ element }) => element.type === 'text' && saysSomething(element) && texts.set(element).isCut,
      );
      if (cut.length === 0) return [];
      return [
        { text: counted('textCut', cut.length), onAir: { key: `${air}textCut` }, items: cut.map(refOf) },
      ];
    },
  },
  {
    id: 'text-off-canvas',
    check: 'textOffCanvas',
    category: 'layout',
    severity: 'advisory',
    find({ doc, context }) {
      const screen = { x: 0, y: 0, ...docCanvas(doc) };
      // Only the top level is looked at, not the rows of lists. So the element's own `off` is
      // enough here, and the items need no more than an id.
      const cut = doc.elements.filter(
        (element): element is AnyText =>
          isText(element) && !element.off && isCutBy(screen, wordsOf(element, doc, context)),
      );
      if (cut.length === 0) return [];
      // Smaller letters don't bring back what stands outside with its frame.
      const ids = cut.filter(({ frame }) => !isCutBy(screen, placed(frame, doc))).map(({ id }) => id);
      return [
        {
          text: counted('textOffCanvas', cut.length),
          onAir: { key: `${air}textOffCanvas` },
          items: cut.map(({ id }) => ({ id })),
          mends: [shrinkTexts(ids, context.texts)],
        },
      ];
    },
  },
  {
    id: 'name-room',
    check: 'nameRoom',
    category: 'layout',
    severity: 'advisory',
    find({ doc, context }) {
      const missed = cutNames(doc, context).filter(({ element: { fit = 'clip' } }) => fit !== 'clip');
      if (missed.length === 0) return [];
      // The finding lists all missed names, but the mend gets only those that a long name fits
      // into at half the size.
      const ids = missed.flatMap(({ element }) => (fitsAtHalf(element, context) ? [element.id] : []));
      return [
        {
          text: counted('nameRoom', missed.length, { name: longName }),
          onAir: { key: `${air}nameRoom` },
          items: missed.map(refOf),
          mends: [shrinkNames(ids, context.texts)],
        },
      ];
    },
  },
  {
    id: 'row-texts',
    check: 'rowTexts',
    category: 'layout',
    severity: 'advisory',
    find({ doc }) {
      const pairs = overlappingRowTexts(doc);
      if (pairs.length === 0) return [];
      // A text that overlaps two others is in two pairs: (a, b) and (a, c) give a, b, a, c, and
      // the filter below leaves a, b, c. The list's id is part of the key, so equal ids in
      // different lists stay apart.
      const items = pairs.flatMap(({ listId, a, b }) => [a, b].map((id) => ({ id, listId })));
      const seen = new Set<string>();
      return [
        {
          text: { key: 'control.te.preflight.rowTextsOverlap' },
          onAir: { key: `${air}rowTextsOverlap` },
          items: items.filter(({ id, listId }) => {
            const key = `${listId} ${id}`;
            return !seen.has(key) && seen.add(key);
          }),
        },
      ];
    },
  },
  {
    id: 'small-text',
    check: 'textSize',
    category: 'layout',
    severity: 'advisory',
    find({ doc, context }) {
      // A template may lower the limit for its own texts but never raise it. With a limit of 20, a
      // text that has 14 in its template is reported only below 14; one that has 30 there is still
      // measured against 20.
      const least = ({ id }: AnyText) =>
        Math.min(SMALLEST_TEXT_PX, context.templates.textSizes.get(id) ?? SMALLEST_TEXT_PX);
      const small = seenVisits(doc).filter(
        ({ element }) =>
          isText(element) && saysSomething(element) && sizeOf(element, context) < least(element),
      );
      if (small.length === 0) return [];
      return [
        {
          text: counted('smallText', small.length, { min: SMALLEST_TEXT_PX }),
          onAir: { key: `${air}smallText` },
          items: small.map(refOf),
        },
      ];
    },
  },
];

/**
 * The words of a live text aren't known here, so it counts even though nothing can be read from
 * it. A plain text of mere spaces doesn't count.
 */
const saysSomething = (element: AnyText) => element.type === 'dataText' || element.text.trim() !== '';

/** Without what is switched off, and all that stands in it. */
export const seenVisits = oncePer((doc: GraphicDoc) => {
  // Holds the element objects themselves, not their ids, so the filter below matches by identity
  // within this one document.
  const off = new Set(
    walkElements(doc).flatMap(({ element }) =>
      element.off ? visitsOf(element).map((visit) => visit.element) : [],
    ),
  );
  return walkElements(doc).filter(({ element }) => !off.has(element));
});

const liveTexts = (doc: GraphicDoc) =>
  seenVisits(doc).filter(
    (visit): visit is ElementVisit & { readonly element: DataTextElement } =>
      visit.element.type === 'dataText',
  );

type Setting = Pick<PreflightContext, 'texts'>;

const sizeOf = (element: AnyText, { texts }: Setting) => texts.styleOf(element).fontSize;

/** Live names of which viewers miss a part when somebody has a long one. */
const cutNames = (doc: GraphicDoc, { texts }: Setting) =>
  liveTexts(doc).filter(({ element }) => {
    // Undefined for fields that show no person and for formats without a sample; both are passed
    // over. With 'ellipsis' the sample is the shorter name, so such a text is only caught when
    // even that one is cut.
    const name = longSample(element);
    return name !== undefined && texts.set(element, name).isCut;
  });

function fitsAtHalf(element: DataTextElement, setting: Setting): boolean {
  // Tried on a copy, so the document stays as it is. The element must come from `cutNames`, which
  // makes sure that there is a sample to measure.
  const shrunk = { ...element, fit: 'shrink', minFontPx: halfOf(sizeOf(element, setting)) } as const;
  return !setting.texts.set(shrunk, longSample(element)).isCut;
}

/** Where its letters are: those of a plain text that isn't fitted are drawn whole, also beside its frame. */
function wordsOf(element: AnyText, doc: GraphicDoc, { texts }: Setting): Rect {
  const frame = placed(element.frame, doc);
  if (element.type === 'dataText' || element.fit || element.maxLines) return frame;
  // Measured with the placed frame, so that the letters can be compared with the canvas just as
  // the frames above are.
  return texts.set({ ...element, frame }).letters;
}

/** Texts touch without being hard to read until they share that much: px to the side, and a part of the lower one. */
const SHARED = { w: 6, h: 0.35 };

interface TextPair {
  readonly listId: string;
  readonly a: string;
  readonly b: string;
}

/** Words that lie on each other in every row. Those that wait for their moment take turns. */
function overlappingRowTexts({ elements }: Pick<GraphicDoc, 'elements'>): readonly TextPair[] {
  const lists = elements.filter(
    (element): element is RepeaterElement => element.type === 'repeater' && !element.off,
  );
  return lists.flatMap(({ id: listId, row }) => {
    // Leaves out what is switched off, what has a condition in `visible`, what any of its states
    // hides, and frames without an area.
    const texts = row.filter(
      ({ type, off, visible, frame, states }) =>
        (type === 'text' || type === 'dataText') &&
        !(off || visible || states?.some(({ hide }) => hide)) &&
        frame.w > 0 &&
        frame.h > 0,
    );
    // Pairing each text only with those after it gives every pair once, and none with itself.
    return texts.flatMap((a, index) =>
      texts.slice(index + 1).flatMap((b) => {
        // Negative when the two stand apart. Frames from x 0 to 100 and from 90 to 140 share 100 -
        // 90 = 10 px, which is enough to the side. If they are 20 and 30 px high, they must also
        // share 0.35 * 20 = 7 px in height; 6 px would pass unreported.
        const w = Math.min(a.frame.x + a.frame.w, b.frame.x + b.frame.w) - Math.max(a.frame.x, b.frame.x);
        const h = Math.min(a.frame.y + a.frame.h, b.frame.y + b.frame.h) - Math.max(a.frame.y, b.frame.y);
        const isShared = w >= SHARED.w && h >= SHARED.h * Math.min(a.frame.h, b.frame.h);
        return isShared ? [{ listId, a: a.id, b: b.id }] : [];
      }),
    );
  });
}
