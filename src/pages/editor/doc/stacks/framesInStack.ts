/*
 * Works out where the layers of a stack stand, one axis at a time. Both axes begin with the room
 * inside the padding, which shrinks to the content where the stack hugs it. Layers are then spread
 * along the main axis and aligned on the cross axis, by their sizes and not by their own x and y.
 * The same room with its padding put back is the frame that the stack takes up.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { GraphicElement, StackElement } from '#common/document/format/elements.ts';
import type { Frame } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { sum } from '#common/lib/sum.ts';
import { type Axis, axesOf, paddingAt } from './axes.ts';

interface Span {
  readonly at: number;
  readonly size: number;
}

/**
 * Where the layers of a stack stand, seen from what holds the stack. Texts count with the whole frame that they may fill.
 */
export function framesInStack(stack: StackElement): readonly Frame[] {
  const { direction, children } = stack;
  const [main, cross] = axesOf(direction);
  const along = spansAlong(stack, main);
  const aside = spansAcross(stack, cross);
  return children.map(({ frame }, index) => {
    const [a, b] = [along[index], aside[index]];
    if (!a || !b) return frame;
    const placed = { [main.at]: a.at, [main.size]: a.size, [cross.at]: b.at, [cross.size]: b.size };
    // Rounded only here, so that fractions from shared room don't add up from layer to layer.
    return Object.fromEntries(
      Object.entries(placed).map(([side, px]) => [side, Math.round(px)]),
    ) as unknown as Frame;
  });
}

/** What the stack takes of its frame, where it follows its content. */
export function takenBy(stack: StackElement): Frame {
  const { children, gap = 0, direction } = stack;
  const [main, cross] = axesOf(direction);
  const along = sum(children.map(({ frame }) => frame[main.size])) + gap * (children.length - 1);
  const aside = Math.max(...children.map(({ frame }) => frame[cross.size]));
  const taken = (axis: Axis) => {
    // Compares by identity, which works because axesOf hands out the same two axis objects each
    // time; with fresh copies both axes would get the cross size.
    const { at, size } = roomIn(stack, axis, axis === main ? along : aside);
    const [from, to] = [paddingAt(stack, axis.from), paddingAt(stack, axis.to)];
    return { at: Math.round(at - from), size: Math.round(size + from + to) };
  };
  const [across, down] = axesOf('row').map(taken) as [Span, Span];
  return { x: across.at, y: down.at, w: across.size, h: down.size };
}

function spansAlong(stack: StackElement, axis: Axis): readonly Span[] {
  const { children, gap = 0, justify } = stack;
  const sizes = children.map(({ frame }) => frame[axis.size]);
  const needed = sum(sizes) + gap * (children.length - 1);
  const room = roomIn(stack, axis, needed);
  // Two layers of 50 and 100 with a gap of 10 need 160; in a room of 300 that leaves 140. 'center'
  // starts them 70 in, 'spaceBetween' makes the gap 150. One growing layer takes all 140, and
  // justify has nothing left to share. Layers that need more than the room run over its end.
  const free = Math.max(0, room.size - needed);
  const growing = children.filter(growsInStack).length;
  const rest = growing > 0 ? 0 : free;
  const between =
    gap + (justify === 'spaceBetween' && children.length > 1 ? rest / (children.length - 1) : 0);
  let at = room.at + (justify === 'end' ? rest : justify === 'center' ? rest / 2 : 0);
  return children.map((child, index) => {
    const span = { at, size: (sizes[index] ?? 0) + (growsInStack(child) ? free / growing : 0) };
    at += span.size + between;
    return span;
  });
}

const growsInStack = ({ item }: GraphicElement) => item?.grow === true;

function spansAcross(stack: StackElement, axis: Axis): readonly Span[] {
  const { children, align = elementDefaults.stack.align } = stack;
  const room = roomIn(stack, axis, Math.max(...children.map(({ frame }) => frame[axis.size])));
  return children.map(({ frame, item }) => {
    const way = item?.alignSelf ?? align;
    if (way === 'stretch') return room;
    const size = frame[axis.size];
    const free = room.size - size;
    return { at: room.at + (way === 'start' ? 0 : way === 'end' ? free : free / 2), size };
  });
}

/** What the padding leaves. A stack that follows its content is no larger, and sits at its anchor. */
function roomIn(stack: StackElement, axis: Axis, needed: number): Span {
  const { frame } = stack;
  const [from, to] = [paddingAt(stack, axis.from), paddingAt(stack, axis.to)];
  const whole = { at: frame[axis.at] + from, size: Math.max(1, frame[axis.size] - from - to) };
  if (stack[axis.hugs] !== 'hug') return whole;
  // The least size includes the padding, so that comes off first. With a frame 400 wide, paddings
  // of 20, a minW of 200 and content of 100, the room is 160 of 360; anchored in the middle it
  // starts 100 further in. A least size beyond the frame counts only as far as the frame reaches.
  const size = clamp(needed, Math.min(whole.size, (stack[axis.least] ?? 0) - from - to), whole.size);
  return { at: whole.at + (whole.size - size) * anchorShare(stack, axis), size };
}

function anchorShare({ anchor = elementDefaults.stack.anchor }: StackElement, { from }: Axis): 0 | 0.5 | 1 {
  const [start, end] = from === 'l' ? ['left', 'right'] : ['top', 'bottom'];
  const word = anchor.toLowerCase();
  return word.includes(start) ? 0 : word.includes(end) ? 1 : 0.5;
}
