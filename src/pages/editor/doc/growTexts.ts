// Frames of texts grow with their words: else these would be drawn over their neighbours, beside the box that is pressed.
import equal from 'fast-deep-equal';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, RepeaterElement, StackElement } from '#common/document/format/elements.ts';
import type { Frame, Size, StyleSpec } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import { sum } from '#common/lib/sum.ts';
import { LINE_FACTOR, roomFor } from '../../overlays/custom/look/textMeasure.ts';
import { changeHeld } from './elements.ts';
import { widenText } from './place/rowSlots.ts';
import { showsNumber } from './place/showsNumber.ts';
import { type AnyText, isText } from './place/textRoles.ts';
import type { DrawnStyle, TextRuler } from './place/textRuler.ts';
import { rowBox } from './siblings.ts';
import { paddingAt } from './stacks/axes.ts';
import { growStacks } from './stacks/growStacks.ts';
import { walkElements } from './walk.ts';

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
 * Texts that were changed in the graphic itself. Rows lay theirs out, and a text that is to shrink or to be cut
 * keeps its frame, unless that was made for its words: a larger size or other words would show squeezed.
 */
export function growTexts(doc: GraphicDoc, before: GraphicDoc, ruler: TextRuler): GraphicDoc {
  if (doc.elements === before.elements) return doc;
  const old = new Map(walkElements(before).map(({ element }) => [element.id, element]));
  const elements = mapSame(doc.elements, (element) => {
    const previous = old.get(element.id);
    if (element.type === 'stack') return previous === element ? element : withTextsGrown(element, old, ruler);
    if (element.type === 'repeater')
      return previous === element ? element : withNamesWidened(element, old, ruler);
    if (!previous || !isText(element) || element.maxLines || !saysOtherwise(previous, element))
      return element;
    if (element.fit && !(isText(previous) && hasRoomMadeFor(previous, element, ruler))) return element;
    const needed = element.fit ? lineSize(element, ruler) : wholeSize(element, ruler);
    return patched(element, {
      frame: growFrame(element.frame, needed, doc.box, ruler.styleOf(element).align),
    });
  });
  return elements === doc.elements ? doc : growStacks({ ...doc, elements }, before);
}

/** Texts of a row that shrink would do so at once when they are set larger: they get what the others don't need. */
function withNamesWidened(
  list: RepeaterElement,
  old: ReadonlyMap<string, GraphicElement>,
  ruler: TextRuler,
): RepeaterElement {
  const box = rowBox(list);
  const before = old.get(list.id);
  // In rows of another height all texts have changed with it, and go back with it.
  const isScaled = before?.type === 'repeater' && before.rowHeight !== list.rowHeight;
  if (!box || isScaled) return list;
  const row = list.row.reduce<readonly GraphicElement[]>((now, { id }) => {
    const text = now.find((one) => one.id === id);
    const previous = old.get(id);
    if (!text || !previous || !isText(text) || text.fit !== 'shrink' || text.maxLines) return now;
    if (!saysOtherwise(previous, text)) return now;
    const missing = Math.ceil(lineSize(text, ruler).w) - text.frame.w;
    return missing > 0 ? widenText({ row: now, ...box, texts: ruler }, text, missing) : now;
  }, list.row);
  return patched(list, { row });
}

/**
 * A stack places its texts, but none is drawn larger than its own frame. In one that grows with them they get all the
 * width that the others leave.
 */
function withTextsGrown(
  stack: StackElement,
  old: ReadonlyMap<string, GraphicElement>,
  ruler: TextRuler,
): StackElement {
  const before = old.get(stack.id);
  const isWider = before !== undefined && stack.frame.w > before.frame.w;
  let free = freeWidth(stack);
  return changeHeld(stack, (child) => {
    if (child.type === 'stack') return withTextsGrown(child, old, ruler);
    const previous = old.get(child.id);
    if (!previous || !isText(child) || !(isWider || saysOtherwise(previous, child))) return child;
    const needed = lineSize(child, ruler);
    const { frame } = child;
    const w = Math.max(frame.w, Math.min(Math.ceil(needed.w), frame.w + free));
    const h = Math.max(frame.h, Math.ceil(needed.h));
    free -= w - frame.w;
    return w === frame.w && h === frame.h ? child : { ...child, frame: { ...frame, w, h } };
  });
}

/** Px that nothing takes in a row that grows with its texts. */
function freeWidth(stack: StackElement): number {
  const { frame, children, direction, gap = 0, sizeW } = stack;
  if (direction !== 'row' || sizeW !== 'hug') return 0;
  const taken = sum(children.map((child) => child.frame.w)) + gap * (children.length - 1);
  return Math.max(0, Math.floor(frame.w - paddingAt(stack, 'l') - paddingAt(stack, 'r') - taken));
}

/** What frames made to measure are wider than their words. */
const SLACK_PX = 2;

/**
 * Names have another length with each car: their frame is the room that they were given. Numbers that had room for their
 * longest keep it: with a "#" before them only those of two digits would shrink.
 */
function hasRoomMadeFor(text: AnyText, next: AnyText, ruler: TextRuler): boolean {
  if (text.type === 'text') return text.frame.w <= Math.ceil(lineSize(text, ruler).w);
  const isSameNumber = next.type === 'dataText' && equal(text.binding, next.binding) && showsNumber(next);
  return isSameNumber && text.frame.w >= lineSize(text, ruler).w - SLACK_PX;
}

/** Viewers may see it in any of its languages. */
const wordsOf = (element: AnyText, ruler: TextRuler) => [
  ruler.sampleOf(element),
  ...(element.type === 'text' ? Object.values(element.versions ?? {}) : []),
];

const lineHeightOf = ({ fontSize, lineHeight }: DrawnStyle) => lineHeight || fontSize * LINE_FACTOR;

/** Of a frame that is made to measure for one line. */
export function lineSize(element: AnyText, ruler: TextRuler): Size {
  const widths = wordsOf(element, ruler).map((words) => ruler.frameWidth(element, words));
  return { w: Math.max(...widths) + SLACK_PX, h: lineHeightOf(ruler.styleOf(element)) };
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
