import type { GraphicElement } from '#common/document/format/elements.ts';

/** Some of what lies behind shows through, so that it doesn't look cut out. */
const SHADOW = { alpha: 0.85, blur: 6 } as const;

/** Sets the letters off from any picture. A shadow that is there stays. */
export function withShadow<E extends GraphicElement>(element: E, raw: string): E {
  if (element.style?.textShadow) return element;
  const textShadow = { x: 0, y: 2, blur: SHADOW.blur, color: { raw, alpha: SHADOW.alpha } };
  return { ...element, style: { ...element.style, textShadow } };
}

/** The same for pictures. */
export function withGlow<E extends GraphicElement>(element: E, raw: string): E {
  if (element.style?.glow) return element;
  const glow = { color: { raw, alpha: SHADOW.alpha }, blur: SHADOW.blur };
  return { ...element, style: { ...element.style, glow } };
}
