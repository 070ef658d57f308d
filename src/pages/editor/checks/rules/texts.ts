// Whether words have room, and are large enough.
import { docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { DataTextElement, RepeaterElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import type { Rect } from '#common/lib/rects.ts';
import { NARROWEST_LETTERS } from '../../../overlays/custom/look/textMeasure.ts';
import { type AnyText, isText, resolvedStyle, textSizeOf } from '../../doc/place/textRoles.ts';
import { type ElementVisit, visitsOf, walkElements } from '../../doc/walk.ts';
import { SMALLEST_TEXT_PX } from '../limits.ts';
import { refOf } from './content.ts';
import { counted, isCutBy, placed } from './places.ts';
import { longName, longSample } from './samples.ts';
import type { PreflightContext, PreflightRule } from './types.ts';

const air = 'control.te.check.air.';

export const textRules: readonly PreflightRule[] = [
  {
    id: 'overflow-names',
    check: 'names',
    category: 'layout',
    severity: 'advisory',
    find({ doc, context }) {
      const cut = liveTexts(doc).filter(
        ({ element }) => (!element.fit || element.fit === 'clip') && isTooWide(element, context, 1),
      );
      if (cut.length === 0) return [];
      const fix = { kind: 'fitNames', ids: cut.map(({ element }) => element.id) } as const;
      return [
        {
          text: counted('nameOverflow', cut.length),
          onAir: { key: `${air}nameOverflow` },
          items: cut.map(refOf),
          fix,
        },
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
          ...(ids.length > 0 && { fix: { kind: 'shrinkText' as const, ids } }),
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
      const missed = liveTexts(doc).filter(
        ({ element }) =>
          (element.fit === 'shrink' || element.fit === 'ellipsis') &&
          isTooWide(element, context, smallestShare(element, context)),
      );
      if (missed.length === 0) return [];
      const ids = missed.flatMap(({ element }) => (fitsAtHalf(element, context) ? [element.id] : []));
      return [
        {
          text: counted('nameRoom', missed.length, { name: longName }),
          onAir: { key: `${air}nameRoom` },
          items: missed.map(refOf),
          ...(ids.length > 0 && { fix: { kind: 'shrinkNames' as const, ids } }),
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

const saysSomething = (element: AnyText) => element.type === 'dataText' || element.text.trim() !== '';

/** Without what is switched off, and all that stands in it. */
export const seenVisits = oncePer((doc: GraphicDoc) => {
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

const sizeOf = (element: AnyText, { texts }: Setting) =>
  textSizeOf(element, resolvedStyle(element.style, texts.styles));

/** Whether a long name is wider than its frame when its letters have that share of their size. */
function isTooWide(element: DataTextElement, { texts }: Setting, share: number): boolean {
  const name = longSample(element);
  if (!name) return false;
  const { padding = 0, ...style } = resolvedStyle(element.style, texts.styles);
  return texts.measure(name, style) * share > element.frame.w - 2 * padding;
}

/** Of its type size, how small a text may get; one that shrinks is set narrower at last. */
function smallestShare(element: DataTextElement, setting: Setting): number {
  if (element.fit !== 'shrink') return 1;
  const { minFontPx = docLimits.smallestFontPx } = element;
  return Math.min(1, minFontPx / sizeOf(element, setting)) * NARROWEST_LETTERS;
}

function fitsAtHalf(element: DataTextElement, setting: Setting): boolean {
  const size = sizeOf(element, setting);
  const half = Math.max(SMALLEST_TEXT_PX, Math.round(size / 2));
  const { minFontPx = docLimits.smallestFontPx } = element;
  const isSmaller = half < (element.fit === 'shrink' ? minFontPx : size);
  return isSmaller && !isTooWide({ ...element, fit: 'shrink' }, setting, (half / size) * NARROWEST_LETTERS);
}

/** Where its letters are: those of a plain text that isn't fitted are drawn whole, also beside its frame. */
function wordsOf(element: AnyText, doc: GraphicDoc, { texts }: Setting): Rect {
  const frame = placed(element.frame, doc);
  if (element.type === 'dataText' || element.fit || element.maxLines) return frame;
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
    const texts = row.filter(
      ({ type, off, visible, frame, states }) =>
        (type === 'text' || type === 'dataText') &&
        !(off || visible || states?.some(({ hide }) => hide)) &&
        frame.w > 0 &&
        frame.h > 0,
    );
    return texts.flatMap((a, index) =>
      texts.slice(index + 1).flatMap((b) => {
        const w = Math.min(a.frame.x + a.frame.w, b.frame.x + b.frame.w) - Math.max(a.frame.x, b.frame.x);
        const h = Math.min(a.frame.y + a.frame.h, b.frame.y + b.frame.h) - Math.max(a.frame.y, b.frame.y);
        const isShared = w >= SHARED.w && h >= SHARED.h * Math.min(a.frame.h, b.frame.h);
        return isShared ? [{ listId, a: a.id, b: b.id }] : [];
      }),
    );
  });
}
