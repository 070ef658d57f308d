// How a colour of a document looks at this moment, and what it is called.
import type { ColourValue } from '#common/document/format/style.ts';
import { bindingTopics } from '#common/domain/data/bindingTopics.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import { type ColourToken, themeColourOf } from '#common/domain/themes/colours.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { colourValueCss } from '../../overlays/custom/look/colourCss.ts';
import { useTables } from '../data/customData.ts';
import { sampleOf, useSampleContext } from '../values/samples.ts';
import { fieldName } from '../values/valueNames.ts';
import { type BrandColour, useBrandColours } from './brandColours.ts';
import { useRowList } from './useRowList.ts';

interface ColourFace {
  readonly name: string;
  /** None while a live colour has no value. */
  readonly css?: string;
}

/**
 * One array shared by all renders, so a colour without a binding hands over the same reference
 * each time.
 */
const noTopics: readonly Topic[] = [];

export function useColourFace(value: ColourValue | undefined): ColourFace | null {
  const t = useTranslate();
  const brand = useBrandColours();
  const tables = useTables();
  const binding = value && 'bind' in value ? value.bind : undefined;
  // Stands before the return for a missing value, as React needs the same hooks in the same order
  // on each render. Without a binding it is called with no topics.
  const context = useSampleContext(binding ? bindingTopics(binding) : noTopics, useRowList());
  if (!value) return null;
  if (!binding) {
    const name = 'token' in value ? tokenName(value.token) : null;
    // A colour of the theme gets its translated name, a written one its own code, and anything
    // else an empty name.
    return {
      name: name ? t(name) : 'raw' in value ? codeOf(value.raw) : '',
      css: colourCss(value, brand),
    };
  }
  const point = findDataPoint(binding.scope, binding.field);
  // Stays undefined when the field is not a known data point or its sample has no colour. Then
  // `css` is left out altogether, while the name is still given.
  const now = point && sampleOf(binding, point, context, t).colour;
  return { name: fieldName(binding, tables, t), ...(now && { css: colourValueCss(value, now) }) };
}

/** Outside of graphics the colours of the theme are no variables. */
export function colourCss(value: ColourValue, brand: readonly Pick<BrandColour, 'key' | 'colour'>[]): string {
  // Only colours of the theme need the lookup. When the brand has the key, its colour goes in as
  // `raw` in place of the token, and what else the value holds, such as its alpha, is kept in
  // `rest`. A key that the brand lacks leaves the value as it was, token included.
  if (!('token' in value)) return colourValueCss(value);
  const { token, ...rest } = value;
  const known = brand.find(({ key }) => key === themeColourOf(token));
  return colourValueCss(known ? { ...rest, raw: known.colour } : value);
}

const tokenName = (token: ColourToken) => `control.themes.colour.${themeColourOf(token)}`;

/**
 * Only hex codes are put in capitals: "#ffd000" reads "#FFD000", while a code such as "rgb(0 0 0)"
 * stays as written.
 */
const codeOf = (colour: string) => (colour.startsWith('#') ? colour.toUpperCase() : colour);
