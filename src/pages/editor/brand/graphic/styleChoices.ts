// The palettes and fonts that a whole graphic can take on, and which of them it has.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { BuiltInFontId } from '#common/domain/themes/fonts.ts';
import { colourPresets } from '../colourPresets.ts';
import { brandId, type FontSet, type LookColours, restyle, type StyleRequest, wornBy } from './restyle.ts';

interface NamedFontSet extends FontSet {
  readonly id: string;
}

const set = (heading: BuiltInFontId, label: BuiltInFontId): NamedFontSet => ({
  id: `${heading}+${label}`,
  heading,
  label,
});

/** A strong font for what is large, and one beside it that is read easily when it is small. */
export const fontSets: readonly NamedFontSet[] = [
  set('saira-condensed', 'saira'),
  set('bebas-neue', 'inter'),
  set('anton', 'barlow-condensed'),
  set('teko', 'titillium-web'),
  set('exo-2', 'roboto-condensed'),
  set('russo-one', 'rubik'),
  set('montserrat', 'hanken-grotesk'),
  set('archivo', 'archivo-narrow'),
];

/** Six palettes and eight pairs of fonts meet in 24 ways, each time with both of them new. */
export const shuffled: readonly StyleRequest[] = Array.from({ length: 24 }, (_, at) => {
  const [paint, font] = [
    colourPresets[at % colourPresets.length]?.id,
    fontSets[(at * 3 + 1) % fontSets.length],
  ];
  return { ...(paint && { paint }), ...(font && { font }) };
});

/** The palette and the fonts that the graphic has already: choosing them would change nothing. */
export interface StyleChoice {
  readonly palette?: string;
  readonly font?: string;
}

export function currentStyleChoice(doc: GraphicDoc, look: LookColours): StyleChoice {
  const has = (request: StyleRequest) => restyle(request, look)(doc) === doc;
  const palette = [wornBy(doc).paletteId, brandId].find((paint) => paint && has({ paint }));
  const font = has({ font: brandId }) ? brandId : fontSets.find((one) => has({ font: one }))?.id;
  return { ...(palette && { palette }), ...(font && { font }) };
}
