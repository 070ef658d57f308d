// What the motion of a graphic costs the machine of the broadcast, and how long the graphic takes to come in.
import { isRecord } from '../../lib/isRecord.ts';
import type { GraphicDesign } from './document.ts';
import type { GraphicElement, RepeaterElement } from './elements.ts';
import { popoutLimits } from './limits.ts';
import type { MotionSpec } from './motion.ts';
import { repeaterRowCount, tickerItemCount } from './rowCounts.ts';
import type { StyleSpec } from './style.ts';

/**
 * Yes or no, however many motions the element has: coming, going and glowing together count as one
 * in `countElement`.
 */
export function isAnimatedElement(element: GraphicElement): boolean {
  const { enter, exit, emphasis, keyframes, type } = element;
  const hasText = type === 'text' || type === 'dataText';
  return (
    moves(enter) || moves(exit) || !!emphasis || !!keyframes?.length || (hasText && !!element.textAnimator)
  );
}

/** Parts of the style that move by themselves. */
export function styleAnimationCount(style: StyleSpec | undefined): number {
  if (!isRecord(style)) return 0;
  const { sheen, fill, textGradient, borderGradient, glowGradient } = style as StyleSpec;
  // A gradient counts only if it is linear or radial and has settings for its movement; a solid
  // fill never does.
  const gradients = [fill, textGradient, borderGradient, glowGradient].filter(
    (gradient) => (gradient?.kind === 'linear' || gradient?.kind === 'radial') && isRecord(gradient.animate),
  );
  return gradients.length + (isRecord(sheen) ? 1 : 0);
}

/** Everything that can move at once, each row of a list counted. */
export function countAnimatedInstances({ elements }: Pick<GraphicDesign, 'elements'>): number {
  return sum(elements, countElement);
}

function countElement(element: GraphicElement): number {
  // Moving paints come on top of the element's own motion: a panel that fades in and has a sheen
  // counts 2.
  const own = Number(isAnimatedElement(element)) + styleAnimationCount(element.style);
  if (element.type === 'stack') return own + sum(element.children, countElement);
  // The row is multiplied, the ticker itself is not: 6 items with one moving text each, in a
  // ticker that fades in, make 1 + 6 = 7.
  if (element.type === 'ticker') return own + tickerItemCount(element) * sum(element.row, countElement);
  return element.type === 'repeater' ? own + countRows(element) : own;
}

function countRows(repeater: RepeaterElement): number {
  const { rowEnter, rowExit, rowSweep, row, groupBy, groupHeader, popout } = repeater;
  const rows = repeaterRowCount(repeater);
  const inRow =
    Number(moves(rowEnter)) +
    Number(moves(rowExit)) +
    Number(!!rowSweep) +
    sum(row, countElement) +
    (groupBy ? sum(groupHeader ?? [], countElement) : 0);
  const card = popout?.card;
  if (!card || !Array.isArray(card.row)) return rows * inRow;
  const focusedOnly = card.rows === 'focused' ? 1 : rows;
  // A trigger decides before `focused` does. With 10 rows it shows 8 cards, and the 1 added below
  // for the card itself makes 16 with one moving cell.
  const cards = card.show === 'trigger' ? Math.min(rows, popoutLimits.triggeredCards) : focusedOnly;
  return rows * inRow + cards * (1 + sum(card.row, countElement));
}

/** When the last element begins to come in, in ms. Delays count only where the elements come one after another. */
export function introCascadeMs({ elements, stagger }: Pick<GraphicDesign, 'elements' | 'stagger'>): number {
  const step = stepOf(stagger);
  const count = elements.length;
  return latest(elements, (element) =>
    Math.max(
      cascade(element.enter, count, step),
      stackCascade(element, offsetOfLast(count, step)),
      element.type === 'repeater' ? rowCascade(element, step) : 0,
    ),
  );
}

function rowCascade(repeater: RepeaterElement, step: number): number {
  const { rowEnter, rowStagger, row, groupBy, groupHeader } = repeater;
  const rows = repeaterRowCount(repeater);
  // Elements in a row take turns by row, with the step of the graphic: in 10 rows at 100 ms, a
  // delay of 50 gives 50 + 900 = 950.
  const ofRow = (element: GraphicElement) => cascade(element.enter, rows, step);
  return Math.max(
    cascade(rowEnter, rows, stepOf(rowStagger)),
    latest(row, (element) => Math.max(ofRow(element), stackCascade(element, offsetOfLast(rows, step)))),
    groupBy ? latest(groupHeader ?? [], ofRow) : 0,
  );
}

/** `offset`: how late the stack itself begins at most. */
function stackCascade(element: GraphicElement, offset: number): number {
  if (element.type !== 'stack') return 0;
  const { children, childStagger } = element;
  const step = stepOf(childStagger);
  const inner = offset + offsetOfLast(children.length, step);
  return latest(children, (child) => {
    const own = cascade(child.enter, children.length, step);
    // Without a turn of its own a child adds nothing, not even the offset of the stack. Otherwise
    // both add up: 50 + 20 inside a stack that begins at 100 give 170.
    return Math.max(own > 0 ? own + offset : 0, stackCascade(child, inner));
  });
}

function cascade(motion: MotionSpec | undefined, count: number, step: number): number {
  // 0 stands for no cascade: nothing moves, no time lies between the elements, or there is at most
  // one.
  if (!moves(motion) || step <= 0 || count <= 1) return 0;
  const delay = Number.isFinite(motion.delayMs) ? Math.max(0, motion.delayMs ?? 0) : 0;
  return delay + offsetOfLast(count, step);
}

/**
 * The first begins at 0, so the last of 10 at 200 ms begins at 1800; the guard keeps an empty list
 * from giving a negative time.
 */
const offsetOfLast = (count: number, step: number) => (count > 1 ? (count - 1) * step : 0);

/**
 * Missing, negative or not finite steps become 0, which `cascade` reads as no stagger.
 */
function stepOf(stagger: { readonly stepMs: number } | undefined): number {
  const step = stagger?.stepMs;
  return step !== undefined && Number.isFinite(step) ? Math.max(0, step) : 0;
}

function moves(motion: MotionSpec | undefined): motion is MotionSpec {
  return !!motion && motion.kind !== 'none';
}

function sum<T>(items: readonly T[], costOf: (item: T) => number): number {
  return items.reduce((total, item) => total + costOf(item), 0);
}

/**
 * Starts from 0, so an empty list gives 0 where a bare `Math.max()` would give -Infinity.
 */
function latest<T>(items: readonly T[], timeOf: (item: T) => number): number {
  return items.reduce((last, item) => Math.max(last, timeOf(item)), 0);
}
