import { type TextStyle, textStyleLimits } from '#common/domain/themes/textStyles.ts';
import { clamp } from '#common/lib/clamp.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { roundTo } from '../../../core/ui/roundTo.ts';

/** All of them in px. */
export const textStyleNumbers = {
  fontSize: { min: 6, max: 400, step: 1, decimals: 1 },
  letterSpacing: { min: -10, max: 40, step: 0.5, decimals: 2 },
  lineHeight: { min: 0, max: 400, step: 1, decimals: 1 },
} as const;
export type TextStyleNumber = keyof typeof textStyleNumbers;

/** Null for what is no name. */
export function textStyleName(text: string): string | null {
  return text.trim().slice(0, textStyleLimits.name).trim() || null;
}

/** The very same list when nothing changes. A field without a value is taken away; what can't be stored stays as it was. */
export function updateTextStyle(
  styles: readonly TextStyle[],
  id: string,
  { name, ...patch }: Patch<Omit<TextStyle, 'id'>>,
): readonly TextStyle[] {
  const old = styles.find((style) => style.id === id);
  if (!old) return styles;
  const fields = Object.entries(patch).flatMap(([field, value]) => {
    const range = textStyleNumbers[field as TextStyleNumber];
    if (!range || value === undefined) return [[field, value]];
    if (typeof value !== 'number' || !Number.isFinite(value)) return [];
    return [[field, roundTo(clamp(value, range.min, range.max), range.decimals)]];
  });
  const next = patched(old, {
    ...Object.fromEntries(fields),
    name: textStyleName(name ?? '') ?? old.name,
  });
  return next === old ? styles : styles.map((style) => (style === old ? next : style));
}
