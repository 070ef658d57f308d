/*
 * Sifts lists of text styles that arrive as unknown data. Two tables hold one test per field, and
 * `isTextStyle` runs a record through both: a required field has to pass, an optional one may also
 * be undefined. `sanitiseTextStyles` applies this in list order, so the first of two styles with
 * the same id wins.
 */
import { isRecord } from '../../lib/isRecord.ts';
import { isFontId } from './fonts.ts';

export const textStyleLimits = { count: 12, name: 40, fontSize: [6, 400], fontWeight: [100, 900] } as const;

/** A named way to set text, which elements of custom graphics refer to. */
export interface TextStyle {
  readonly id: string;
  readonly name: string;
  readonly role: 'display' | 'label' | 'data';
  readonly fontId?: string;
  readonly fontSize?: number;
  readonly fontWeight?: number;
  readonly italic?: boolean;
  readonly letterSpacing?: number;
  readonly lineHeight?: number;
  readonly textTransform?: 'uppercase' | 'lowercase' | 'capitalize';
  readonly numerals?: 'tabular' | 'proportional';
}

type Test = (value: unknown) => boolean;

/**
 * Both ends are allowed: a font size of 6 passes, 5 doesn't, and neither does NaN.
 */
const within =
  (min: number, max: number): Test =>
  (value) =>
    typeof value === 'number' && value >= min && value <= max;
const oneOf =
  (...words: string[]): Test =>
  (value) =>
    words.includes(value as string);

const required: Readonly<Record<string, Test>> = {
  // A small letter first, then up to 31 letters, digits, "_" or "-".
  id: (value) => typeof value === 'string' && /^[a-z][\w-]{0,31}$/.test(value),
  name: (value) => typeof value === 'string' && value.trim() !== '' && value.length <= textStyleLimits.name,
  role: oneOf('display', 'label', 'data'),
};
const optional: Readonly<Record<string, Test>> = {
  fontId: isFontId,
  fontSize: within(...textStyleLimits.fontSize),
  fontWeight: within(...textStyleLimits.fontWeight),
  italic: (value) => typeof value === 'boolean',
  letterSpacing: within(-10, 40),
  lineHeight: within(0, 400),
  textTransform: oneOf('uppercase', 'lowercase', 'capitalize'),
  numerals: oneOf('tabular', 'proportional'),
};

export function isTextStyle(value: unknown): value is TextStyle {
  return (
    isRecord(value) &&
    Object.entries(required).every(([key, test]) => test(value[key])) &&
    Object.entries(optional).every(([key, test]) => value[key] === undefined || test(value[key]))
  );
}

/** The valid text styles with distinct ids, at most twelve; the same list when all of it stays. */
export function sanitiseTextStyles(value: unknown): readonly TextStyle[] {
  if (!Array.isArray(value)) return [];
  const kept = new Map<string, TextStyle>();
  for (const style of value) {
    // Whatever follows the twelfth kept style isn't even tested.
    if (kept.size === textStyleLimits.count) break;
    if (isTextStyle(style) && !kept.has(style.id)) kept.set(style.id, style);
  }
  // Equal counts mean that nothing was dropped, so the caller gets its own list back and can tell
  // by identity that nothing changed. Of 13 good styles 12 are kept, which gives a new list.
  return kept.size === value.length ? value : [...kept.values()];
}
