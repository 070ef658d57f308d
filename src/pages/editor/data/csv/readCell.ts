// What was typed into a cell, or stands in a file, as the field keeps it.
import { isCustomCellValue } from '#common/document/data/cells.ts';
import type { CustomCellValue, CustomDataField } from '#common/document/data/types.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';
import { readForeignNumber } from '../../../core/texts/numbers.ts';
import { colourToHex, parseCssColour } from '../../../core/theme/colour.ts';

/**
 * Looked up after `normalizeSearchText`, so a word added to either list must have the form that it
 * returns.
 */
const truths = 'true,yes,1,ja,wahr,si,verdadero,sim,verdadeiro,x'.split(',');
const untruths = 'false,no,0,nein,falsch,falso,nao'.split(',');

/**
 * Null means neither, and is not the same as false: callers have to compare with null.
 */
export function parseCsvBoolean(text: string): boolean | null {
  const word = normalizeSearchText(text);
  if (truths.includes(word)) return true;
  return untruths.includes(word) ? false : null;
}

/** "#rrggbb" of whatever names a colour. */
function parseCsvColour(text: string): string | null {
  if (/^#(?:[\da-f]{6}|[\da-f]{8})$/i.test(text)) return text.toLowerCase();
  const colour = parseCssColour(text);
  return colour && colourToHex(colour.rgb);
}

/** `value` is null for a cell that is emptied. */
export function readCustomDataCell(
  field: CustomDataField,
  text: string,
  { decimalComma = false }: { readonly decimalComma?: boolean } = {},
): { readonly ok: true; readonly value: CustomCellValue } | { readonly ok: false } {
  // Stands before the test for blank text, so a calculated cell can't be emptied either.
  if (field.calculation !== undefined) return { ok: false };
  const typed = text.trim();
  if (typed === '') return { ok: true, value: null };
  const value = {
    // Takes `text`, not `typed`: outer spaces stay, and a line break with the blanks around it
    // becomes one space.
    text: () => text.replace(/[ \t]*[\r\n]+[ \t\r\n]*/g, ' '),
    number: () => readForeignNumber(typed, decimalComma),
    boolean: () => parseCsvBoolean(typed),
    color: () => parseCsvColour(typed),
    image: () => typed,
  }[field.type]();
  // Null here is text that couldn't be read, as blank cells have returned above. False and 0 are
  // values and must pass.
  return value !== null && isCustomCellValue(field.type, value) ? { ok: true, value } : { ok: false };
}
