import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';

/** They say who it is. */
const identity: ReadonlySet<string> = new Set(['driverName', 'carNumber']);

/** Whether it always names the driver in the picture; not what waits for a moment. */
export function showsFocusedDriver({
  elements,
  triggers = [],
}: Pick<GraphicDoc, 'elements' | 'triggers'>): boolean {
  return triggers.length === 0 && elements.some(names);
}

function names(element: GraphicElement): boolean {
  if (element.off || element.visible) return false;
  if (element.type === 'stack') return element.children.some(names);
  if (element.type !== 'dataText') return false;
  const { scope, field, selector } = element.binding;
  return scope === 'car' && identity.has(field) && (selector?.type ?? 'focused') === 'focused';
}
