/*
 * Checks elements of type stack: the layout fields, the children and how far stacks nest.
 * validateStack returns null or the first error code it meets, and the cheap limits come before
 * the walk over the children. Each child first has to pass childError, which knows the rules for
 * sitting in a stack, and then goes to the checkElement callback with a context whose depths are
 * one higher. The two counting helpers don't report errors; they only measure a tree that may
 * still be malformed.
 */
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import {
  stackAligns,
  stackAnchors,
  stackDirections,
  stackJustify,
  stackSizings,
} from '../../format/elements.ts';
import { stackChildTypes } from '../../format/elementTypes.ts';
import { docLimits, stackLimits as limits } from '../../format/limits.ts';
import type { Frame } from '../../format/style.ts';
import { firstError, isBoolean, isListOf, isOneOf, isOptional, isRecordOf, isWithin } from '../checks.ts';
import type { DocContext } from '../context.ts';
import type { ElementCheck } from './elementCheck.ts';

export function validateStack(
  element: Fields,
  context: DocContext,
  checkElement: ElementCheck,
): string | null {
  const { type, children } = element;
  if (type !== 'stack') return null;
  // With a limit of 2, stacks at stackDepth 0 and 1 pass and one at 2 is refused.
  if (context.stackDepth + 1 > limits.depth) return 'stack_too_deep';
  if (!isStackLayout(element) || !isListOf(children, 1, limits.children)) return 'stack_invalid';
  // Counted only at the outermost stack, since that count already takes in the stacks inside;
  // counting again at each level would repeat the work.
  if (context.stackDepth === 0 && stackDescendants(element) > limits.descendants)
    return 'stack_too_many_descendants';
  // A shallow copy: siblings don't see each other's depth, yet objects such as context.counts stay
  // shared, so totals still run across the whole document.
  const inside = { ...context, stackDepth: context.stackDepth + 1, depth: context.depth + 1 };
  return firstError(children, (child) => childError(child, element) ?? checkElement(child, inside));
}

/** Elements in the stack and in the stacks within it, as deep as stacks may nest. */
export function stackDescendants({ children }: Fields, level = 0): number {
  // Anything that isn't a list counts as nothing, and the level bound ends the recursion on input
  // that nests too deeply.
  if (!Array.isArray(children) || level > limits.depth) return 0;
  // A nested stack counts as one itself plus what it holds: a text beside a stack of two texts
  // gives 1 + (1 + 2) = 4.
  return children.reduce(
    (count, child) =>
      count + 1 + (isRecord(child) && child.type === 'stack' ? stackDescendants(child, level + 1) : 0),
    0,
  );
}

/** Elements in the row of a list, those in stacks included. */
export function countRowElements(row: readonly unknown[]): number {
  // Starting at -1 treats the row as a wrapper that is no stack, so the first real stack in it is
  // walked at level 0, as in its own count.
  return stackDescendants({ children: row }, -1);
}

/** A frame whose four numbers are there. */
export function isWholeFrame(frame: unknown): frame is Frame {
  // Number.isFinite doesn't convert, so the string '5' fails as NaN does. Negative numbers pass.
  return isRecord(frame) && ['x', 'y', 'w', 'h'].every((side) => Number.isFinite(frame[side]));
}

function isStackLayout(stack: Fields): boolean {
  const { direction, gap, padding, minW, minH, childStagger } = stack;
  // The frame may not have been checked yet. Where w or h is missing, the upper bound below
  // becomes 0, so a minimum size above 0 fails.
  const frame = (isRecord(stack.frame) ? stack.frame : {}) as Partial<Frame>;
  const word = (field: string, words: readonly string[]) =>
    isOptional(stack[field], (value) => isOneOf(value, words));
  return (
    isOneOf(direction, stackDirections) &&
    isOptional(gap, (value) => isWithin(value, 0, limits.gap)) &&
    isOptional(padding, isPadding) &&
    word('align', stackAligns) &&
    word('justify', stackJustify) &&
    word('anchor', stackAnchors) &&
    word('sizeW', stackSizings) &&
    word('sizeH', stackSizings) &&
    isOptional(minW, (value) => isWithin(value, 0, frame.w ?? 0)) &&
    isOptional(minH, (value) => isWithin(value, 0, frame.h ?? 0)) &&
    isOptional(
      childStagger,
      (stagger) => isRecord(stagger) && isWithin(stagger.stepMs, 0, docLimits.staggerMs),
    )
  );
}

function isPadding(padding: unknown): boolean {
  const isSide = (value: unknown) => isWithin(value, 0, limits.padding);
  // A single number stands for all sides; a record has each side held to the same range.
  if (!isRecord(padding)) return isSide(padding);
  return ['t', 'r', 'b', 'l'].every((side) => isSide(padding[side]));
}

function childError(child: unknown, stack: Fields): string | null {
  if (!isRecord(child)) return 'stack_invalid';
  const { type, animation, frame, item } = child;
  // An image that carries an animation field is refused even if plain images are allowed as
  // children.
  const isClip = type === 'image' && animation !== undefined;
  if (typeof type !== 'string' || !stackChildTypes.has(type) || isClip) return 'stack_child_type_unsupported';
  // Only a complete frame is judged here. In a stack of 100 by 50, a child of 100 by 50 at 0, 0
  // passes, while one 101 wide or at x 1 fails.
  if (isWholeFrame(frame) && !(frame.x === 0 && frame.y === 0 && fitsIn(frame, stack.frame)))
    return 'stack_child_position';
  return isOptional(item, isStackItem) ? null : 'stack_item_invalid';
}

function fitsIn({ w, h }: Frame, outer: unknown): boolean {
  // Without a complete outer frame there is nothing to compare with, so the child passes.
  return !isWholeFrame(outer) || (w <= outer.w && h <= outer.h);
}

function isStackItem(item: unknown): boolean {
  return (
    isRecordOf(item, ['grow', 'shrink', 'hug', 'alignSelf']) &&
    [item.grow, item.shrink, item.hug].every((value) => isOptional(value, isBoolean)) &&
    isOptional(item.alignSelf, (value) => isOneOf(value, stackAligns))
  );
}
