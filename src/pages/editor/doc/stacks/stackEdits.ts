// What can be set about a stack and about each of its layers.
import equal from 'fast-deep-equal';
import type { GraphicElement, StackElement, StackItem } from '#common/document/format/elements.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import type { Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { sum } from '#common/lib/sum.ts';
import type { Edit } from '../edit.ts';
import { changeElements } from '../elements.ts';
import { changeSiblings } from '../siblings.ts';
import { axesOf, paddingAt } from './axes.ts';
import { framesInStack } from './framesInStack.ts';
import { withoutStack } from './unwrapStack.ts';

/** Changes the selected stacks. */
const changeStacks =
  (change: (stack: StackElement) => StackElement): Edit =>
  (doc, selection) =>
    changeElements(doc, selection, (element) => (element.type === 'stack' ? change(element) : element));

/** It is as long as what it holds, within its frame. */
export function growsWithText(stack: StackElement): boolean {
  const [main] = axesOf(stack.direction);
  return stack[main.hugs] === 'hug';
}

export const setGrowsWithText = (grows: boolean): Edit =>
  changeStacks((stack) => patched(stack, growing(stack, stack.direction, grows)));

/** Without text a panel keeps half of its size. */
function growing(
  { frame }: StackElement,
  direction: StackElement['direction'],
  grows: boolean,
): Patch<StackElement> {
  const [main, cross] = axesOf(direction);
  return {
    [cross.hugs]: undefined,
    [cross.least]: undefined,
    [main.hugs]: grows ? 'hug' : undefined,
    [main.least]: grows ? Math.round(frame[main.size] / 2) : undefined,
  };
}

/** Its layers follow each other the other way. It gets room for them, as far as the graphic has it. */
export const turnStack: Edit = (doc, selection) =>
  changeSiblings(doc, selection, (siblings, box) =>
    siblings.map((element) =>
      element.type === 'stack' && selection.ids.includes(element.id) ? turned(element, box) : element,
    ),
  );

function turned(stack: StackElement, box: Size | null): StackElement {
  const direction = stack.direction === 'row' ? 'column' : 'row';
  const [{ at, size, from, to }] = axesOf(direction);
  const { children, gap = 0, frame } = stack;
  const layers = sum(children.map((child) => child.frame[size])) + gap * (children.length - 1);
  const needed = layers + paddingAt(stack, from) + paddingAt(stack, to);
  const room = box?.[size] ?? frame[size];
  const length = Math.max(frame[size], Math.min(Math.ceil(needed), room));
  const place = box ? clamp(frame[at], 0, Math.max(0, room - length)) : frame[at];
  const next = { ...stack, direction, frame: { ...frame, [size]: length, [at]: place } } as const;
  return growsWithText(stack) ? patched(next, growing(next, direction, true)) : next;
}

/** How one of its layers takes its place. */
export const setStackItem = (layerId: string, item: Patch<StackItem>): Edit =>
  changeStacks((stack) =>
    withLayers(
      stack,
      stack.children.map((layer) => {
        if (layer.id !== layerId) return layer;
        const next = patched(layer.item ?? {}, item);
        return patched(layer, { item: Object.keys(next).length > 0 ? next : undefined });
      }),
    ),
  );

/** Texts are as long as their words unless they are told otherwise. */
export const fitsItsText = ({ type, item }: GraphicElement): boolean =>
  item?.hug ?? (type === 'text' || type === 'dataText');

export const moveInStack = (layerId: string, by: -1 | 1): Edit =>
  changeStacks((stack) => {
    const at = stack.children.findIndex(({ id }) => id === layerId);
    const layer = stack.children[at];
    const to = at + by;
    if (!layer || to < 0 || to >= stack.children.length) return stack;
    return withLayers(stack, stack.children.toSpliced(at, 1).toSpliced(to, 0, layer));
  });

/** Stands free then, right over the stack and where it stood in it. The last layer stays. */
export const takeOutOfStack =
  (layerId: string): Edit =>
  (doc, selection) =>
    changeSiblings(doc, selection, (siblings, box) =>
      siblings.flatMap((element) => {
        if (element.type !== 'stack' || !selection.ids.includes(element.id)) return [element];
        const at = element.children.findIndex(({ id }) => id === layerId);
        const layer = element.children[at];
        if (!layer || element.children.length < 2) return [element];
        const frame = (box && framesInStack(element)[at]) || layer.frame;
        return [withLayers(element, element.children.toSpliced(at, 1)), withoutStack(element, layer, frame)];
      }),
    );

const rise: MotionSpec = { kind: 'slide', from: 'bottom', durationMs: 450, easing: 'ease-out' };

/** Its layers come in one after another: those that have no entrance of their own rise. */
export const setCascade = (stepMs: number): Edit =>
  changeStacks((stack) => {
    const cascades = stepMs > 0;
    return patched(stack, {
      childStagger: cascades ? { stepMs } : undefined,
      children: stack.children.map((layer) => {
        if (cascades) return layer.enter ? layer : patched(layer, { enter: rise });
        return equal(layer.enter, rise) ? patched(layer, { enter: undefined }) : layer;
      }),
    });
  });

const withLayers = (stack: StackElement, children: readonly GraphicElement[]): StackElement =>
  patched(stack, { children });
