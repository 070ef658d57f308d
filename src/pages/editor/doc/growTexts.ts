// Frames of texts grow with their words: else these would be drawn over their neighbours, beside the box that is pressed.
import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { DataTextElement, GraphicElement, TextElement } from '#common/document/format/elements.ts';
import type { Frame, Size, StyleSpec } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';

type AnyText = TextElement | DataTextElement;

export interface TextRuler {
  /** Pixels of one line, in the look of the style. */
  readonly width: (text: string, style: StyleSpec) => number;
  /** What the element may show. */
  readonly sample: (element: AnyText) => string;
}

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

const usualFontPx = 24;
const usualLineHeight = 1.2;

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
    if (!element.fit) return patched(element, { frame: grown(element, doc.box, ruler) });
    if (!isText(previous) || !hugsItsWords(previous, ruler)) return element;
    const needed = { w: lineWidth(element, ruler) + SLACK_PX, h: lineHeightOf(element.style) };
    return patched(element, { frame: growFrame(element.frame, needed, doc.box, element.style?.align) });
  });
  return elements === doc.elements ? doc : { ...doc, elements };
}

const isText = (element: GraphicElement): element is AnyText =>
  element.type === 'text' || element.type === 'dataText';

/** What frames made to measure are wider than their words. */
const SLACK_PX = 2;

/** A live value has another width with each car: its frame is the room that it was given. */
const hugsItsWords = (text: AnyText, ruler: TextRuler) =>
  text.type === 'text' && text.frame.w <= Math.ceil(lineWidth(text, ruler)) + SLACK_PX;

/** Viewers may see it in any of its languages. */
const wordsOf = (element: AnyText, ruler: TextRuler) => [
  ruler.sample(element),
  ...(element.type === 'text' ? Object.values(element.versions ?? {}) : []),
];

function lineWidth(element: AnyText, ruler: TextRuler): number {
  const { style = {} } = element;
  const widths = wordsOf(element, ruler).map((words) => ruler.width(words, style));
  return Math.max(...widths) + 2 * (style.padding ?? 0);
}

const lineHeightOf = ({ fontSize = usualFontPx, lineHeight = fontSize * usualLineHeight }: StyleSpec = {}) =>
  lineHeight;

function saysOtherwise(before: GraphicElement, after: GraphicElement): boolean {
  if (before === after || before.type !== after.type) return false;
  const differs = (fields: readonly string[], a: object = {}, b: object = {}) =>
    fields.some((field) => !equal(Reflect.get(a, field), Reflect.get(b, field)));
  return differs(saying, before, after) || differs(sizing, before.style, after.style);
}

function grown(element: AnyText, box: Size, ruler: TextRuler): Frame {
  const { frame, style = {} } = element;
  const { padding = 0 } = style;
  const measured = wordsOf(element, ruler).map((words) =>
    measureWords(words, frame.w - 2 * padding, (text) => ruler.width(text, style)),
  );
  const lines = Math.max(...measured.map((one) => one.lines));
  const widestWord = Math.max(...measured.map((one) => one.widestWord));
  // A single line is drawn whole in any frame.
  const needed = {
    w: widestWord + 2 * padding,
    h: lines > 1 ? lines * lineHeightOf(style) + 2 * padding : 0,
  };
  return growFrame(frame, needed, box, style.align);
}

/** How the text breaks in lines of that width. */
export function measureWords(text: string, width: number, widthOf: (text: string) => number) {
  const blank = widthOf(' ');
  let lines = 0;
  let widestWord = 0;
  for (const line of text.split('\n')) {
    lines += 1;
    let used: number | null = null;
    for (const word of line.split(/\s+/).filter(Boolean)) {
      const w = widthOf(word);
      widestWord = Math.max(widestWord, w);
      if (used !== null && used + blank + w > width) {
        lines += 1;
        used = null;
      }
      used = used === null ? w : used + blank + w;
    }
  }
  return { lines, widestWord };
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
