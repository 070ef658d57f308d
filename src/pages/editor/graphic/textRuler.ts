// How much room texts take in the look around them.
import type { DataTextElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { fontStack } from '#common/domain/themes/fonts.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { currentThemeState } from '../../core/theme/pageTheme.ts';
import { readDataText, saysNothing } from '../../overlays/custom/elements/readDataText.ts';
import { formatValue } from '../../overlays/custom/formats/formatValue.ts';
import { textWidth } from '../../overlays/custom/look/textWidth.ts';
import type { TextRuler } from '../doc/growTexts.ts';
import { type AnyText, resolvedStyle } from '../doc/place/textRoles.ts';
import { brandKitOf } from '../look/brandKit.ts';

/** In the look of the page. */
export const pageRuler: TextRuler = {
  width(text, style) {
    const { textStyles, fontId } = brandKitOf(currentThemeState());
    return widthOf(text, resolvedStyle(style, textStyles), fontId);
  },
  sample: (element) => sampleOf(element),
};

export function widthOf(text: string, style: StyleSpec, usualFontId: string): number {
  const {
    fontId = usualFontId,
    fontSize = 24,
    fontWeight = 400,
    italic,
    numerals,
    letterSpacing = 0,
  } = style;
  const isCapitals = style.uppercase || style.textTransform === 'uppercase';
  const width = textWidth(isCapitals ? text.toUpperCase() : text, {
    fontFamily: fontStack(fontId),
    fontStretch: 'normal',
    fontVariantNumeric: numerals ? `${numerals}-nums` : 'normal',
    fontSize: `${fontSize}px`,
    fontWeight: String(fontWeight),
    fontStyle: italic ? 'italic' : 'normal',
  });
  return width + letterSpacing * [...text].length;
}

/** Of a live value what the sample race gives. */
export function sampleOf(element: AnyText, race = demoTopicPayload): string {
  if (element.type === 'text') return element.text;
  const { binding, format, prefix = '', suffix = '' } = element;
  const { value, words, decimals, ...options } = readDataText(element, race);
  const text = words ?? formatValue(format, value, '—', decimals, { ...options, binding });
  return `${prefix}${text}${suffix}`;
}

/** The longest, whichever car of the sample race is in the picture: the next driver has another name. */
export function longestSampleOf(element: AnyText): string {
  if (element.type === 'text') return element.text;
  const { standings, director } = demoTopicPayload;
  const races = standings.cars.map(({ carIdx }) => ({
    ...demoTopicPayload,
    director: { ...director, focusedCarIdx: carIdx },
  }));
  const isKnown = races.some((race) => !saysNothing(readDataText(element, race), element));
  return longestOf(isKnown ? races.map((race) => sampleOf(element, race)) : momentarySamples(element));
}

/** What only an event of the race gives, such as who drove the fastest lap: without it there is nothing to measure. */
function momentarySamples({
  binding: { scope, field },
  prefix = '',
  suffix = '',
}: DataTextElement): string[] {
  const isName = scope === 'trigger' || findDataPoint(scope, field)?.nameValued;
  const words = isName ? demoTopicPayload.standings.cars.map(({ driverName }) => driverName) : ['0:00.000'];
  return words.map((text) => `${prefix}${text}${suffix}`);
}

const longestOf = (texts: readonly string[]) =>
  texts.reduce((longest, next) => (next.length > longest.length ? next : longest), '');
