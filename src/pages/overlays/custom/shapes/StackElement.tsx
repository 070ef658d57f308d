/*
 * Draws a stack as two nested boxes: the outer one is the element's frame and carries position,
 * mask, rotation and motion; the inner one is the flex container with the visible look, which may
 * be smaller than the frame. anchorStyle pins the inner box to a side or the middle of the frame,
 * and contentStyle sizes it and caps it there. Children pass through inStack before drawChild
 * renders them.
 */
import { type CSSProperties, Fragment, useMemo } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { StackElement as Stack } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import type { ElementProps } from '../elements/registry.ts';
import { evenSides, innerSides, type Sides, sidesCss } from '../look/borderRing.ts';
import { imageMaskStyle } from '../look/effects.ts';
import { frameBox } from '../look/frameBox.ts';
import { flexAlign, inStack } from '../look/stackItem.ts';
import { useElementMotion } from '../look/useElementMotion.ts';
import { useElementStyle } from '../look/useElementStyle.tsx';

/** Lays its children out in a row or a column, which grows from its anchor with what they hold. */
export function StackElement({ el, assets, staggerMs, exiting, drawChild }: ElementProps<'stack'>) {
  const { css, themed, layers } = useElementStyle(el.style, assets, { size: el.frame });
  const motion = useElementMotion(el, staggerMs, exiting);
  const direction = el.direction === 'column' ? 'column' : 'row';
  const { children, align = elementDefaults.stack.align } = el;
  // Children that aren't a list give an empty stack instead of an error.
  const placed = useMemo(
    () => (Array.isArray(children) ? children.map((child) => inStack(child, direction, align)) : []),
    [children, direction, align],
  );
  const box = frameBox(el);
  // The style's own transform goes to the outer box, because the inner one needs that property for
  // the shift in anchorStyle. Left in `look`, it would be overwritten whenever the stack is
  // centred.
  const { transform, transformOrigin, ...look } = css;
  const turn = transform ? { transform, transformOrigin, '--own-transform': transform } : {};
  // Added once per place in the list: with a stagger of 200 ms and steps of 80, the third child
  // gets 360.
  const stepMs = el.childStagger?.stepMs ?? 0;
  return (
    <div
      {...box}
      style={{ ...box.style, ...imageMaskStyle(el.mask, assets), ...turn, ...motion }}
      data-stack={direction}
      data-stack-id={el.id}
    >
      <div style={{ ...look, ...contentStyle(el, themed) }} data-slot={el.slot || undefined}>
        {placed.map((child, index) => (
          <Fragment key={child.id}>{drawChild(child, assets, staggerMs + stepMs * index, exiting)}</Fragment>
        ))}
        {layers}
      </div>
    </div>
  );
}

const flexJustify = {
  start: 'flex-start',
  center: 'center',
  end: 'flex-end',
  spaceBetween: 'space-between',
} as const;

/**
 * The frame is the upper limit in both directions, also for a side that hugs its content. As the
 * box is measured with its border, padding counts towards that limit. A minimum or gap of 0 is
 * left out.
 */
export function contentStyle(el: Stack, themed: StyleSpec): CSSProperties {
  const { frame, minW, minH, gap } = el;
  const stack = elementDefaults.stack;
  return {
    ...anchorStyle(el),
    display: 'flex',
    flexDirection: el.direction === 'column' ? 'column' : 'row',
    alignItems: flexAlign[el.align ?? stack.align],
    justifyContent: flexJustify[el.justify ?? stack.justify],
    boxSizing: 'border-box',
    width: el.sizeW === 'hug' ? 'max-content' : frame.w,
    height: el.sizeH === 'hug' ? 'auto' : frame.h,
    maxWidth: frame.w,
    maxHeight: frame.h,
    ...(minW && { minWidth: minW }),
    ...(minH && { minHeight: minH }),
    ...(gap && { gap }),
    padding: sidesCss(innerSides(themed, paddingSides(el.padding))),
  };
}

/**
 * Grows away from the point of the frame at which it sits. What fills the frame isn't moved: half of an odd height would
 * blur its letters.
 */
function anchorStyle({ anchor = elementDefaults.stack.anchor, sizeW, sizeH }: Stack): CSSProperties {
  // In lower case one test finds the side in both 'right' and 'bottomRight'. An anchor that names
  // no side on an axis means its middle.
  const place = anchor.toLowerCase();
  const isRight = place.endsWith('right');
  const isBottom = place.startsWith('bottom');
  const isCentred = sizeW === 'hug' && !isRight && !place.endsWith('left');
  const isMiddle = sizeH === 'hug' && !isBottom && !place.startsWith('top');
  // Percentages here refer to the content's own size, those of `left` and `top` to the frame's.
  // Content 110 wide in a frame of 200 starts at 100, moves back 55 and so lies from 45 to 155.
  const shift = `translate(${isCentred ? '-50%' : 0}, ${isMiddle ? '-50%' : 0})`;
  return {
    position: 'absolute',
    ...(isRight ? { right: 0 } : { left: isCentred ? '50%' : 0 }),
    ...(isBottom ? { bottom: 0 } : { top: isMiddle ? '50%' : 0 }),
    ...((isCentred || isMiddle) && { transform: shift }),
  };
}

function paddingSides(padding: Stack['padding']): Sides {
  if (typeof padding !== 'object') return evenSides(padding);
  return { top: padding.t, right: padding.r, bottom: padding.b, left: padding.l };
}
