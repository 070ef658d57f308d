import type { GraphicElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { patched } from '#common/lib/patched.ts';
import { mapElementsDeep } from './mapElements.ts';

/**
 * No text may shrink to a size above its own: whoever makes a text smaller takes the smallest size along. The very same
 * list when all fit.
 */
export function fitMinFontSizes(elements: readonly GraphicElement[]): readonly GraphicElement[] {
  return mapElementsDeep(elements, (element) => {
    if (element.type !== 'text' && element.type !== 'dataText') return element;
    const { minFontPx, style } = element;
    const size = style?.fontSize;
    if (minFontPx === undefined || size === undefined || minFontPx <= size) return element;
    const whole = Math.floor(size);
    return patched(element, { minFontPx: whole < docLimits.smallestFontPx ? undefined : whole });
  });
}
