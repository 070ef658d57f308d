// The colours of several layers: each can be changed wherever they have it.
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import { parseCssColour } from '../../../core/theme/colour.ts';
import type { Edit } from '../../doc/edit.ts';
import { changeElements } from '../../doc/elements.ts';
import { applyColourChoice, sameColour, withPlainCode } from '../../style/colourValue.ts';
import { mapFree } from './mapFree.ts';
import { type Recolour, recolourElement } from './recolour.ts';

const recoloured = (elements: readonly GraphicElement[], recolour: Recolour) =>
  mapFree(elements, (element) => recolourElement(element, recolour));

/** Each once, however much of it shows and whatever is mixed in. */
export function layerColours(elements: readonly GraphicElement[]): readonly ColourValue[] {
  const found: ColourValue[] = [];
  recoloured(elements, (colour) => {
    const { alpha: _, mix: __, ...plain } = withPlainCode(colour) ?? colour;
    const isSeen = !('raw' in plain) || parseCssColour(plain.raw)?.a !== 0;
    if (isSeen && !found.some((one) => sameColour(one, plain))) found.push(plain);
    return colour;
  });
  return found;
}

/** In all selected layers. Its glows and shades stay as strong as they are. */
export const replaceColour =
  (from: ColourValue, to: ColourValue): Edit =>
  (doc, selection) =>
    changeElements(doc, selection, (element) => {
      const [next = element] = recoloured([element], (colour) => {
        const own = withPlainCode(colour) ?? colour;
        return sameColour(from, own) ? applyColourChoice(own, to) : colour;
      });
      return next;
    });
