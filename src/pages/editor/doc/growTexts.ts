// Frames of texts grow with their words: else these would be drawn over their neighbours, beside the box that is pressed.
import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Frame, Size, StyleSpec } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import { LINE_FACTOR, roomFor } from '../../overlays/custom/look/textMeasure.ts';
import { type AnyText, isText } from './place/textRoles.ts';
import type { DrawnStyle, TextRuler } from './place/textRuler.ts';

/** What else of a style changes the size of its text. */
const sizing = [
  'textStyleId',
  'fontSize',
  'fontWeight',
  'fontId',
  'letterSpacing',
  'uppercase',
  'textTransform',
  'italic',
  'padding',
  'lineHeight',
] as const satisfies readonly (keyof StyleSpec)[];
const saying = ['text', 'versions', 'i18nKey', 'prefix', 'suffix', 'format', 'binding'];

/**
 * Texts that were changed in the graphic itself. Rows and stacks lay theirs out, and a text that is to shrink or to be cut
 * keeps its frame, unless that was made to measure for its words: a larger size or other words would show squeezed.
 */
export function growTexts(doc: GraphicDoc, before: GraphicDoc, ruler: TextRuler): GraphicDoc {
  if (doc.elements === before.elements) return doc;
  const old = new Map(before.elements.map((element) => [element.id, element]));
  const elements = mapSame(doc.elements, (element) => {
    const previous = old.get(element.id);
    if (!previous || !isText(element) || element.maxLines || !saysOtherwise(previous, element))
      return element;
    if (element.fit && !(isText(previous) && hugsItsWords(previous, ruler))) return element;
    const needed = element.fit ? lineSize(element, ruler) : wholeSize(element, ruler);
    return patched(element, {
      frame: growFrame(element.frame, needed, doc.box, ruler.styleOf(element).align),
    });
  });
  return elements === doc.elements ? doc : { ...doc, elements };
}

/** What frames made to measure are wider than their words. */
const SLACK_PX = 2;

/** A live value has another width with each car: its frame is the room that it was given. */
const hugsItsWords = (text: AnyText, ruler: TextRuler) =>
  text.type === 'text' && text.frame.w <= Math.ceil(lineSize(text, ruler).w);

/** Viewers may see it in any of its languages. */
const wordsOf = (element: AnyText, ruler: TextRuler) => [
  ruler.sampleOf(element),
  ...(element.type === 'text' ? Object.values(element.versions ?? {}) : []),
];

const lineHeightOf = ({ fontSize, lineHeight }: DrawnStyle) => lineHeight || fontSize * LINE_FACTOR;

/** Of a frame that is made to measure for one line. */
export function lineSize(element: AnyText, ruler: TextRuler): Size {
  const style = ruler.styleOf(element);
  const widths = wordsOf(element, ruler).map((words) => ruler.measure(words, style));
  return { w: Math.max(...widths) + sidesOf(style) + SLACK_PX, h: lineHeightOf(style) };
}

/** As it breaks in its frame. A single line is drawn whole in any frame's height. */
function wholeSize(element: AnyText, ruler: TextRuler): Size {
  const style = ruler.styleOf(element);
  const set = wordsOf(element, ruler).map((words) => ruler.set(element, words));
  const lines = Math.max(...set.map((one) => one.lines));
  return {
    w: Math.max(...set.map(({ letters }) => letters.w)) + sidesOf(style),
    h: lines > 1 ? lines * lineHeightOf(style) + 2 * (style.padding ?? 0) : 0,
  };
}

/** What of a frame's width the words can't have. */
const sidesOf = (style: StyleSpec) => -roomFor(style, 0);

function saysOtherwise(before: GraphicElement, after: GraphicElement): boolean {
  if (before === after || before.type !== after.type) return false;
  const differs = (fields: readonly string[], a: object = {}, b: object = {}) =>
    fields.some((field) => !equal(Reflect.get(a, field), Reflect.get(b, field)));
  return differs(saying, before, after) || differs(sizing, before.style, after.style);
}

/** Its text stays where it is aligned; the frame stays in the box. */
export function growFrame(frame: Frame, needed: Size, box: Size, align: StyleSpec['align'] = 'left'): Frame {
  const w = Math.max(frame.w, Math.min(Math.ceil(needed.w), box.w));
  const h = Math.max(frame.h, Math.min(Math.ceil(needed.h), box.h));
  if (w === frame.w && h === frame.h) return frame;
  const share = { left: 0, center: 0.5, right: 1 }[align];
  const place = (at: number, room: number) => Math.round(clamp(at, 0, Math.max(0, room)));
  return {
    ...frame,
    x: place(frame.x - (w - frame.w) * share, box.w - w),
    y: place(frame.y - (h - frame.h) / 2, box.h - h),
    w,
    h,
  };
}
