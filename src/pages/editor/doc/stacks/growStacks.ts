/*
 * Enlarges stacks that are narrower or lower than one of their layers. It works from the inside
 * out, as a nested stack that grows may make its holder too small as well. The earlier graphic
 * serves only to tell which edge was being dragged, so that the opposite one can stay put.
 */
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, StackElement } from '#common/document/format/elements.ts';
import type { Frame, Size } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { patched } from '#common/lib/patched.ts';
import { changeHeld } from '../elements.ts';
import { walkElements } from '../walk.ts';

/** No stack is smaller than one of its layers: it grows with them. The very same graphic when all have room. */
export function growStacks(doc: GraphicDoc, before: GraphicDoc): GraphicDoc {
  // Built at the first stack that is too small, so a graphic where all have room costs no walk
  // through the old one.
  let old: ReadonlyMap<string, GraphicElement> | undefined;
  const wasAt = (id: string) => {
    old ??= new Map(walkElements(before).map(({ element }) => [element.id, element]));
    return old.get(id)?.frame;
  };
  const grown = (stack: StackElement, box?: Size) => withRoom(stack, wasAt, box);
  const elements = mapSame(doc.elements, (element) =>
    element.type === 'stack'
      ? grown(element, doc.box)
      : changeHeld(element, (held) => (held.type === 'stack' ? grown(held) : held)),
  );
  return patched(doc, { elements });
}

/** `box`: what the stack stays in. */
function withRoom(
  stack: StackElement,
  wasAt: (id: string) => Frame | undefined,
  box: Size | undefined,
): StackElement {
  const children = mapSame(stack.children, (child) => {
    const inner = child.type === 'stack' ? withRoom(child, wasAt, undefined) : child;
    const { x, y } = inner.frame;
    return x === 0 && y === 0 ? inner : { ...inner, frame: { ...inner.frame, x: 0, y: 0 } };
  });
  // The largest layer each way, not their sum: layers of 100 × 40 and 60 × 80 need 100 × 80.
  // Without layers this is -Infinity, and the stack keeps its frame.
  const needed = {
    w: Math.max(...children.map(({ frame }) => frame.w)),
    h: Math.max(...children.map(({ frame }) => frame.h)),
  };
  const isTooSmall = stack.frame.w < needed.w || stack.frame.h < needed.h;
  const frame = isTooSmall ? grownFrame(stack.frame, needed, wasAt(stack.id), box) : stack.frame;
  const { minW, minH } = stack;
  // A least size above the frame's own is brought down to it; one that isn't set stays unset.
  return patched(stack, {
    children,
    frame,
    ...(minW !== undefined && { minW: Math.min(minW, frame.w) }),
    ...(minH !== undefined && { minH: Math.min(minH, frame.h) }),
  });
}

function grownFrame(frame: Frame, needed: Size, was: Frame | undefined, box: Size | undefined): Frame {
  const w = Math.max(frame.w, needed.w);
  const h = Math.max(frame.h, needed.h);
  // Whoever drags the left edge has the right one stay.
  const isFromLeft = was !== undefined && was.x !== frame.x && was.x + was.w === frame.x + frame.w;
  // A stack from y 100 to 300 whose top is dragged to 280 is 20 high. If a layer needs 50, it gets
  // y 250, and the bottom stays at 300.
  const isFromTop = was !== undefined && was.y !== frame.y && was.y + was.h === frame.y + frame.h;
  const x = isFromLeft ? frame.x + frame.w - w : frame.x;
  const y = isFromTop ? frame.y + frame.h - h : frame.y;
  if (!box) return { x, y, w, h };
  // A stack larger than the box starts at 0 and sticks out at the far end.
  return { x: clamp(x, 0, Math.max(0, box.w - w)), y: clamp(y, 0, Math.max(0, box.h - h)), w, h };
}
