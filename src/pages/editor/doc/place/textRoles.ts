// What a text is for in a graphic, and how texts of that kind are set.
import type { DataTextElement, GraphicElement, TextElement } from '#common/document/format/elements.ts';
import type { StyleSpec } from '#common/document/format/style.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { isNumericValueType } from '#common/domain/data/types.ts';
import type { TextStyle } from '#common/domain/themes/textStyles.ts';
import { DEFAULT_TEXT_PX } from '../../../overlays/custom/look/textMeasure.ts';
import { textStyleFields } from '../../../overlays/custom/look/textStyle.ts';

/** "label": a small caption; "data": a number that changes. */
export type TextRole = 'label' | 'body' | 'display' | 'data';

export type AnyText = TextElement | DataTextElement;

export const isText = (element: GraphicElement): element is AnyText =>
  element.type === 'text' || element.type === 'dataText';

/** A live value that is a number: looks may have a font for these. */
export function isNumberText(element: AnyText): boolean {
  if (element.type === 'text') return false;
  const point = findDataPoint(element.binding.scope, element.binding.field);
  return point !== undefined && isNumericValueType(point.valueType);
}

/** With what its text style of the look adds. */
export function resolvedStyle(style: StyleSpec = {}, styles: readonly TextStyle[] = []): StyleSpec {
  const source = styles.find(({ id }) => id === style.textStyleId);
  return source ? { ...textStyleFields(source, style), ...style } : style;
}

/** `largest`: the size of the largest text beside it. */
export function textRoleOf(element: AnyText, style: StyleSpec, largest: number): TextRole {
  const { fontSize: size = DEFAULT_TEXT_PX } = style;
  const isLarge = size >= 0.9 * largest;
  if (isNumberText(element)) return 'data';
  if (element.type === 'dataText') return isLarge ? 'display' : 'body';
  const isCapitals = style.uppercase === true || style.textTransform === 'uppercase';
  if ((isCapitals && (style.letterSpacing ?? 0) > 0) || size < 0.6 * largest) return 'label';
  return isLarge ? 'display' : 'body';
}

const roleOfLook: Readonly<Record<TextRole, TextStyle['role'] | null>> = {
  label: 'label',
  body: null,
  display: 'display',
  data: 'data',
};

const usual: Readonly<Record<TextRole, StyleSpec>> = {
  label: { fontSize: 16, fontWeight: 600, letterSpacing: 1, textTransform: 'uppercase' },
  body: { fontSize: 26, fontWeight: 600 },
  display: { fontSize: 44, fontWeight: 800 },
  data: { fontSize: 32, fontWeight: 700, numerals: 'tabular' },
};

/** Of a new text: that of the look, where it has one for the role. */
export function textStyleForRole(
  role: TextRole,
  styles: readonly TextStyle[] = [],
  numberFontId?: string,
): StyleSpec {
  const color = role === 'label' || role === 'body' ? 'textDim' : 'text';
  const own = styles.find((style) => style.role === roleOfLook[role]);
  if (own) return { color, textStyleId: own.id };
  return { color, ...usual[role], ...(role === 'data' && numberFontId && { fontId: numberFontId }) };
}
