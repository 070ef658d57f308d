import type { GraphicElement } from '#common/document/format/elements.ts';
import type { SheenSpec } from '#common/document/format/style.ts';

/** The element without its light, for those that let it run over what they draw instead of over their box. */
export function withoutSheen<E extends GraphicElement>(el: E): [E, SheenSpec | undefined] {
  const { sheen, ...style } = el.style ?? {};
  return [sheen ? { ...el, style } : el, sheen];
}
