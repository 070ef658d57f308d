// What was typed into a cell, or stands in a file, as the field keeps it.
import { isCustomCellValue } from '#common/document/data/cells.ts';
import type { CustomCellValue, CustomDataField } from '#common/document/data/types.ts';
import { colourToHex, parseCssColour } from '../../../core/theme/colour.ts';
import { normalizeSearchText } from '../../../core/ui/fuzzySearch.ts';

const commaGroups = /^[+-]?[1-9]\d{0,2}(?:\.\d{3})+(?:,\d*)?$/;
const pointGroups = /^[+-]?\d{1,3}(?:,\d{3})+(?:\.\d*)?$/;
const withComma = /^[+-]?\d*,\d+$/;
const plainNumber = /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)$/;

/** "1.234,5" where numbers have a decimal comma, "1,234.5" elsewhere; null for what is no number. */
export function parseCsvNumber(text: string, decimalComma = false): number | null {
  // Blanks and apostrophes part thousands, too.
  let bare = text.replace(/[\s\u00A0\u202F']/g, '').replace(/^−/, '-');
  if (decimalComma && commaGroups.test(bare)) bare = bare.replaceAll('.', '');
  if (!decimalComma && pointGroups.test(bare)) bare = bare.replaceAll(',', '');
  else if (withComma.test(bare)) bare = bare.replace(',', '.');
  return plainNumber.test(bare) ? Number(bare) : null;
}

const truths = 'true,yes,1,ja,wahr,si,verdadero,sim,verdadeiro,x'.split(',');
const untruths = 'false,no,0,nein,falsch,falso,nao'.split(',');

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
  if (field.calculation !== undefined) return { ok: false };
  const typed = text.trim();
  if (typed === '') return { ok: true, value: null };
  const value = {
    text: () => text.replace(/[ \t]*[\r\n]+[ \t\r\n]*/g, ' '),
    number: () => parseCsvNumber(typed, decimalComma),
    boolean: () => parseCsvBoolean(typed),
    color: () => parseCsvColour(typed),
    image: () => typed,
  }[field.type]();
  return value !== null && isCustomCellValue(field.type, value) ? { ok: true, value } : { ok: false };
}
