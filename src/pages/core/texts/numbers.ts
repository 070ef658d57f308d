// Numbers as people type and read them: "1,234.5" in English, "1.234,5" in the other languages.

const commaLanguages: readonly string[] = ['de', 'es', 'pt-BR'];

export function hasDecimalComma(language: string): boolean {
  return commaLanguages.includes(language);
}

interface NumberForms {
  readonly grouped: RegExp;
  readonly groups: RegExp;
}

/** Blanks and apostrophes part thousands in every language. After a leading 0 there are none: "0,125" is less than 1. */
const withPoint: NumberForms = {
  grouped: /^[+-]?\s*[1-9]\d{0,2}(?:[,\s'’]\d{3})+(?:\.\d*)?$/,
  groups: /[,\s'’]/g,
};
const withComma: NumberForms = {
  grouped: /^[+-]?\s*[1-9]\d{0,2}(?:[.\s'’]\d{3})+(?:,\d*)?$/,
  groups: /[.\s'’]/g,
};
/** What parts no thousands is before decimals, in the other languages' way too: "12.5", "12,5". */
const plain = /^[+-]?\s*(?:\d+[.,]?\d*|[.,]\d+)$/;

/** What was typed, with or without its unit; null when it is no number. "1,200" is 1200, with a decimal comma 1.2. */
export function readNumber(text: string, decimalComma: boolean, unit = ''): number | null {
  const bare = text.replace(unit, '').trim().replace(/^[−–]/, '-');
  const { grouped, groups } = decimalComma ? withComma : withPoint;
  const digits = grouped.test(bare) ? bare.replace(groups, '') : plain.test(bare) ? bare : null;
  const value = digits === null ? Number.NaN : Number(digits.replace(/\s/g, '').replace(',', '.'));
  return Number.isFinite(value) ? value : null;
}

/** From a file that may come from anywhere: what is no number as its language writes them is read as others do. */
export function readForeignNumber(text: string, decimalComma: boolean): number | null {
  return readNumber(text, decimalComma) ?? readNumber(text, !decimalComma);
}

interface NumberList {
  readonly numbers: readonly number[];
  /** The first part that is no number. */
  readonly unread: string | null;
}

/** "25 18, 15/12": whatever stands between them. A comma is one with decimals only beside other separators: "7,5 5". */
export function readNumbers(text: string, decimalComma: boolean): NumberList {
  const parts = text.split(/,?[\s;/]+,?/).filter((part) => part !== '');
  const isList = (part: string) => parts.length === 1 || part.split(',').length > 2;
  const words = parts
    .flatMap((part) => (isList(part) ? part.split(',') : part))
    .filter((part) => part !== '');
  const read = words.map((part) => readNumber(part, decimalComma));
  return {
    numbers: read.filter((number) => number !== null),
    unread: words[read.indexOf(null)] ?? null,
  };
}

interface Decimals {
  readonly least?: number;
  readonly most?: number;
}

/** So that `readNumber` gives the same number: without thousands and without an exponent, usually with all decimals. */
export function writeNumber(
  value: number,
  decimalComma: boolean,
  { least = 0, most }: Decimals = {},
): string {
  const shown = most === undefined ? value : Number(value.toFixed(most));
  const [digits = '', exponent] = String(shown).split('e');
  const plain = exponent === undefined ? digits : withoutExponent(shown, digits, Number(exponent));
  const [whole, decimals = ''] = plain.split('.');
  const all = decimals.padEnd(least, '0');
  return all === '' ? `${whole}` : `${whole}${decimalComma ? ',' : '.'}${all}`;
}

function withoutExponent(value: number, digits: string, exponent: number): string {
  if (exponent > 0) return String(BigInt(value));
  const sign = value < 0 ? '-' : '';
  return `${sign}0.${'0'.repeat(-exponent - 1)}${digits.replace(/[-.]/g, '')}`;
}
