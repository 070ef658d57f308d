// Elements that are laid out by themselves: their panel grows with what they say.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, PanelElement, StackElement } from '#common/document/format/elements.ts';
import { stackChildTypes } from '#common/document/format/elementTypes.ts';
import { stackLimits } from '#common/document/format/limits.ts';
import type { Frame, Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { sum } from '#common/lib/sum.ts';
import type { Edit, Refusal } from '../edit.ts';
import { changeElements, elementsIn, type Selection, withElements } from '../elements.ts';
import { newId } from '../newId.ts';
import { boundsOf } from '../place/keptIn.ts';
import { rowBox } from '../siblings.ts';
import { visitsOf } from '../walk.ts';
import { type Axis, axesOf, endOf, middleOf, startOf } from './axes.ts';
import { framesInStack } from './framesInStack.ts';

const refused = (reason: string): Refusal => ({ refused: `control.studio.stack.cannot.${reason}` });

/**
 * The selected elements become a stack; one that lies behind all others becomes its panel, and stays as large as it is.
 * Those in the line of a selected stack join it.
 */
export const wrapInStack: Edit = (doc, selection) => wrap(doc, selection, false);

function wrap(doc: GraphicDoc, { ids, listId }: Selection, hugs: boolean): ReturnType<Edit> {
  const siblings = elementsIn(doc, listId);
  const chosen = siblings.filter(({ id }) => ids.includes(id));
  if (chosen.length === 0) return refused('tooFew');
  if (chosen.length < new Set(ids).size) return refused('mixed');
  if (chosen.some(({ locked }) => locked)) return refused('locked');
  if (!chosen.every(isStackable)) return refused('notStackable');

  const stack = joined(chosen) ?? stackOf(chosen, hugs);
  if (depthOf(stack) > stackLimits.depth) return { refused: 'control.builder.validate.tooDeep' };
  const { children, descendants } = stackLimits;
  if (stack.children.length > children || visitsOf(stack).length - 1 > descendants)
    return { refused: 'control.builder.validate.stackFull', vars: { children, all: descendants } };
  const place = siblings.findIndex((element) => chosen.includes(element));
  const left = siblings.filter((element) => !chosen.includes(element));
  return {
    doc: withElements(doc, left.toSpliced(place, 0, stack), listId),
    selection: { ids: [stack.id], ...(listId !== undefined && { listId }) },
  };
}

/** The selected panel and all that lies on it become a stack that is as long as its texts. Nothing happens while nothing does. */
export const wrapPanelContents: Edit = (doc, selection) => {
  const { ids, listId } = selection;
  const siblings = elementsIn(doc, listId);
  const panel = siblings.find(({ id }) => id === ids.at(-1));
  if (panel?.type !== 'panel') return doc;
  const content = siblings.filter(
    (element) => element !== panel && !element.locked && isStackable(element) && isWithin(element, panel),
  );
  if (content.length === 0) return refused('emptyPanel');
  // In one line, a card of several would lie all over itself.
  if (!axesOf('row').some((axis) => follow(content, axis))) return refused('severalLines');
  const wrapped = wrap(doc, { ...selection, ids: [panel, ...content].map(({ id }) => id) }, true);
  if (!('selection' in wrapped)) return wrapped;
  const list = doc.elements.find(({ id }) => id === listId);
  const box = (list && rowBox(list)) ?? doc.box;
  const others = siblings.filter((element) => element !== panel && !content.includes(element));
  const next = changeElements(wrapped.doc, wrapped.selection, (stack) =>
    stack.type === 'stack' ? { ...stack, frame: withRoom(stack, others, box) } : stack,
  );
  return { ...wrapped, doc: next };
};

/** From its neighbours and from the end of what it stands in, px. */
const AIR = 24;

/** It may grow until something else stands there. */
function withRoom({ frame, direction }: StackElement, others: readonly GraphicElement[], box: Size): Frame {
  const [main, cross] = axesOf(direction);
  const isInWay = (other: Frame) =>
    startOf(other, main) >= endOf(frame, main) &&
    startOf(other, cross) < endOf(frame, cross) &&
    endOf(other, cross) > startOf(frame, cross);
  const ends = others.filter((one) => !one.off && isInWay(one.frame)).map((one) => startOf(one.frame, main));
  const end = Math.min(box[main.size], ...ends) - AIR;
  return { ...frame, [main.size]: Math.max(frame[main.size], end - startOf(frame, main)) };
}

const isStackable = (element: GraphicElement): boolean =>
  stackChildTypes.has(element.type) && !(element.type === 'image' && element.animation);

function isWithin({ frame }: GraphicElement, outer: GraphicElement): boolean {
  return axesOf('row').every(
    (axis) =>
      startOf(frame, axis) >= startOf(outer.frame, axis) && endOf(frame, axis) <= endOf(outer.frame, axis),
  );
}

function depthOf(element: GraphicElement): number {
  return element.type === 'stack' ? 1 + Math.max(0, ...element.children.map(depthOf)) : 0;
}

/** Each stands where it was seen before. Null: they are no stack and what belongs into its line. */
function joined(chosen: readonly GraphicElement[]): StackElement | null {
  const stack = chosen.find((element) => element.type === 'stack');
  const others = chosen.filter((element) => element !== stack);
  if (!stack || others.length === 0 || others.some(({ type }) => type === 'stack')) return null;
  const [main, cross] = axesOf(stack.direction);
  const isInLine = ({ frame }: GraphicElement) =>
    middleOf(frame, cross) >= startOf(stack.frame, cross) &&
    middleOf(frame, cross) <= endOf(stack.frame, cross);
  if (!others.every(isInLine)) return null;
  const frames = framesInStack(stack);
  const layers = [
    ...stack.children.map((layer, index) => ({ layer, frame: frames[index] ?? layer.frame })),
    ...others.map((layer) => ({
      layer: { ...layer, frame: { ...layer.frame, x: 0, y: 0 } },
      frame: layer.frame,
    })),
  ];
  const inOrder = layers.toSorted((a, b) => middleOf(a.frame, main) - middleOf(b.frame, main));
  return { ...stack, children: inOrder.map(({ layer }) => layer) };
}

function stackOf(chosen: readonly GraphicElement[], hugs: boolean): StackElement {
  const panel = chosen.find(
    (element): element is PanelElement =>
      element.type === 'panel' &&
      chosen.length > 1 &&
      chosen.every((other) => other === element || isWithin(other, element)),
  );
  const layers = chosen.filter((element) => element !== panel);
  const direction = directionOf(layers);
  const [main, cross] = axesOf(direction);
  const inOrder = layers.toSorted((a, b) => startOf(a.frame, main) - startOf(b.frame, main));
  const bounds = boundsOf(layers) ?? { x: 0, y: 0, w: 1, h: 1 };
  const frame = panel?.frame ?? { ...bounds, w: Math.max(1, bounds.w), h: Math.max(1, bounds.h) };
  const gap = meanGap(inOrder, main);
  return {
    // Whatever names the panel means the stack from now on.
    ...(panel ?? { id: newId('stack') }),
    type: 'stack',
    frame,
    direction,
    ...(gap > 0 && { gap }),
    align: alignmentOf(layers, bounds, cross),
    anchor: direction === 'row' ? 'left' : 'top',
    ...(panel && { padding: paddingBetween(frame, bounds) }),
    ...(panel && hugs && { [main.hugs]: 'hug', [main.least]: Math.round(frame[main.size] / 2) }),
    children: inOrder.map((layer) => ({ ...layer, frame: { ...layer.frame, x: 0, y: 0 } })),
  };
}

/** Side by side or below each other; where both or neither is true, the way in which they lie further apart. */
function directionOf(layers: readonly GraphicElement[]): StackElement['direction'] {
  const [across, down] = axesOf('row');
  if (follow(layers, across) !== follow(layers, down)) return follow(layers, across) ? 'row' : 'column';
  const spread = (axis: Axis) => {
    const middles = layers.map(({ frame }) => middleOf(frame, axis));
    return Math.max(...middles) - Math.min(...middles);
  };
  return spread(across) >= spread(down) ? 'row' : 'column';
}

/** None lies beside another one, seen along the axis. */
function follow(layers: readonly GraphicElement[], axis: Axis): boolean {
  return layers
    .toSorted((a, b) => startOf(a.frame, axis) - startOf(b.frame, axis))
    .every(({ frame }, index, all) => {
      const next = all[index + 1];
      return !next || endOf(frame, axis) <= startOf(next.frame, axis);
    });
}

function meanGap(layers: readonly GraphicElement[], axis: Axis): number {
  const gaps = layers
    .slice(1)
    .map(({ frame }, index) => startOf(frame, axis) - endOf(layers[index]?.frame ?? frame, axis));
  return gaps.length > 0 ? clamp(sum(gaps) / gaps.length, 0, stackLimits.gap) : 0;
}

/** The one that leaves them where they stand: lines that begin below each other still do. */
function alignmentOf(
  layers: readonly GraphicElement[],
  bounds: Frame,
  axis: Axis,
): 'center' | 'start' | 'end' {
  const farOff = (edge: (frame: Frame, axis: Axis) => number) =>
    sum(layers.map(({ frame }) => Math.abs(edge(frame, axis) - edge(bounds, axis))));
  const ways = [
    ['center', farOff(middleOf)],
    ['start', farOff(startOf)],
    ['end', farOff(endOf)],
  ] as const;
  return ways.reduce((best, way) => (way[1] < best[1] ? way : best))[0];
}

function paddingBetween(outer: Frame, inner: Frame) {
  const [across, down] = axesOf('row');
  const room = (px: number) => clamp(px, 0, stackLimits.padding);
  return {
    t: room(startOf(inner, down) - startOf(outer, down)),
    r: room(endOf(outer, across) - endOf(inner, across)),
    b: room(endOf(outer, down) - endOf(inner, down)),
    l: room(startOf(inner, across) - startOf(outer, across)),
  };
}
