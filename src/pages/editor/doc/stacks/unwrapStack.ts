import type { GraphicElement, PanelElement, StackElement } from '#common/document/format/elements.ts';
import type { Frame } from '#common/document/format/style.ts';
import { patched } from '#common/lib/patched.ts';
import type { Edit } from '../edit.ts';
import { elementsIn, withElements } from '../elements.ts';
import { inBothMoments } from '../graphicMoments.ts';
import { framesInStack, takenBy } from './framesInStack.ts';

/** What the selected stack holds stands free again, where the stack has laid it; its background becomes a panel. */
export const unwrapStack: Edit = (doc, { ids, listId }) => {
  const siblings = elementsIn(doc, listId);
  const place = siblings.findIndex(({ id }) => id === ids.at(-1));
  const stack = siblings[place];
  if (stack?.type !== 'stack' || stack.locked) return doc;
  const freed = freedFrom(stack);
  return {
    doc: withElements(doc, siblings.toSpliced(place, 1, ...freed), listId),
    selection: { ids: freed.map(({ id }) => id), ...(listId !== undefined && { listId }) },
  };
};

function freedFrom(stack: StackElement): readonly GraphicElement[] {
  const { enter, exit } = stack;
  const frames = framesInStack(stack);
  // What the stack did as a whole, each of its layers does by itself. Where there is a panel, that one comes and goes.
  const whole = stack.style ? {} : { ...(enter && { enter }), ...(exit && { exit }) };
  const layers = stack.children.map((layer, index) =>
    withoutStack(stack, { ...whole, ...layer }, frames[index] ?? layer.frame),
  );
  return stack.style ? [{ ...panelOf(stack), frame: takenBy(stack) }, ...layers] : layers;
}

/** A layer without its stack. It is on air only while it was there before. */
export function withoutStack(stack: StackElement, layer: GraphicElement, frame: Frame): GraphicElement {
  return patched(layer, {
    item: undefined,
    frame,
    visible: inBothMoments(stack.visible, layer.visible),
    off: stack.off || layer.off,
  });
}

/** Whatever names the stack means the panel from now on. */
function panelOf({
  direction: _direction,
  gap: _gap,
  padding: _padding,
  align: _align,
  justify: _justify,
  anchor: _anchor,
  sizeW: _sizeW,
  sizeH: _sizeH,
  minW: _minW,
  minH: _minH,
  childStagger: _childStagger,
  slot: _slot,
  children: _children,
  ...common
}: StackElement): PanelElement {
  return { ...common, type: 'panel' };
}
