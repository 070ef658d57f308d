// How wide lines are, counted in usual letters: a long name is as many of them wide as it has letters. How wide a usual one
// is differs from font to font, see "letterWidths.ts"; how much wider an "m" is than an "i" hardly does.

import type { Letters } from '../../core/theme/letterWidths.ts';

/** Invisible: signs between it and a word that runs to the left do so, too. */
const RIGHT_TO_LEFT_MARK = '\u200F';

/** Small letters and signs in usual small ones, capitals in usual capitals: the mean of all fonts. */
const widths: ReadonlyMap<string, number> = new Map(
  Object.entries({
    ...{
      0: RIGHT_TO_LEFT_MARK,
      0.45: "I '",
      0.5: 'ij.,:·’ı',
      0.55: 'l!',
      0.6: 'ł',
      0.65: '()',
      0.7: 'f',
      0.75: 'rt-',
    },
    ...{ 0.8: 'J/', 0.85: 'FL1Ł', 0.9: 'zET', 0.95: 'sSZ', 1: 'cvxCPY7–?Þ', 1.05: 'aekyABDKRUVX+øĐÐ' },
    ...{ 1.1: 'bdghnopquGHNOQ23569đðþØ', 1.15: '048', 1.2: 'ß', 1.25: '#', 1.3: '&', 1.35: 'M', 1.45: '…' },
    ...{ 1.5: 'wWÆ', 1.55: 'Œ', 1.6: 'mæ', 1.65: '%', 1.7: 'œ' },
  }).flatMap(([width, letters]) => [...letters].map((letter) => [letter, Number(width)] as const)),
);
/** Beside each other letters may be a little wider: rather too narrow than over the neighbour. */
const SAFE = 1.02;

/** In parts of the type size. */
const SQUARE = 1;
/** A capital of another script beside its small letter. */
const OTHER_CAPITAL = 1.2;
const otherScripts = /[^\P{L}\p{Script=Latin}]/u;
/** With the signs between them, the wide blank and Latin letters that are as wide. */
const squareScripts =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}ー・\u3000-\u3003\uFF01-\uFF60]/u;

/** Twice as wide as others: counting its letters doesn't tell how wide a name is. */
export const hasSquareLetters = (line: string): boolean => squareScripts.test(line);

/** Of those that most fonts are like. */
export const usualLetters: Letters = { letter: 0.5, capital: 1.17, other: 0.5, isMono: false };

/** `isCapital`: all is written in capitals. */
export function lettersWide(line: string, letters: Letters = usualLetters, isCapital = false): number {
  const { letter, capital, other, isMono } = letters;
  let wide = 0;
  for (const sign of isCapital ? line.toUpperCase() : line) {
    const { script, width, isSmall } = known(sign);
    if (script === 'square') wide += SQUARE / letter;
    // A typewriter's own are as wide as all.
    else if (script === 'other')
      wide += (other * (isSmall || (isMono && other > letter) ? 1 : OTHER_CAPITAL)) / letter;
    else wide += isMono ? 1 : SAFE * width * (isSmall ? 1 : capital);
  }
  return wide;
}

interface Sign {
  readonly script: 'latin' | 'other' | 'square';
  readonly width: number;
  readonly isSmall: boolean;
}
/** Names are measured often, and have few different letters. */
const signs = new Map<string, Sign>();

function known(sign: string): Sign {
  let found = signs.get(sign);
  if (!found) {
    found = {
      script: squareScripts.test(sign) ? 'square' : otherScripts.test(sign) ? 'other' : 'latin',
      // An accent takes no room.
      width: widths.get(sign) ?? widths.get(sign.normalize('NFD').charAt(0)) ?? 1,
      isSmall: sign === sign.toLowerCase(),
    };
    signs.set(sign, found);
  }
  return found;
}

export type Ruler = (line: string) => number;

export const longestLine = (lines: readonly string[], wide: Ruler = lettersWide): string =>
  lines.toSorted((a, b) => wide(b) - wide(a))[0] ?? '';

/** What is longer ends in dots. */
export function cutAfter(letters: number, line: string, wide: Ruler = lettersWide): string {
  if (wide(line) <= letters) return line;
  const kept = [...line];
  while (kept.length > 1 && wide(`${kept.join('')}…`) > letters) kept.pop();
  return withDots(kept.join('').replace(/[\s-]+$/, ''));
}

const runsToLeft = /[\p{Script=Arabic}\p{Script=Hebrew}]\P{L}*$/u;

/** The dots stand where the reader comes to the end: Arabic and Hebrew have it at the left. */
export function withDots(words: string): string {
  return `${words}…${runsToLeft.test(words) ? RIGHT_TO_LEFT_MARK : ''}`;
}
