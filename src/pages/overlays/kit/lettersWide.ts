/** Letters that take more room than others do on average, small or large. */
const wide: Readonly<Record<string, number>> = {
  ...{ W: 1.4, M: 1.4 },
  ...Object.fromEntries([...'DGKNOQUÖÜÑÓØ'].map((letter) => [letter, 1.06])),
};

/** How many usual letters are as wide as the line: what `--len` of a name says. */
export function lettersWide(line: string): number {
  return [...line.toUpperCase()].reduce((sum, letter) => sum + (wide[letter] ?? 1), 0);
}

/** One that is entered in capitals may be longer than one with more letters. */
export const longestLine = (lines: readonly string[]): string =>
  lines.toSorted((a, b) => lettersAsWritten(b) - lettersAsWritten(a))[0] ?? '';

/** What is longer ends in dots. */
export function cutAfter(letters: number, line: string): string {
  if (lettersWide(line) <= letters) return line;
  const kept = [...line];
  while (kept.length > 1 && lettersWide(kept.join('')) > letters - 1) kept.pop();
  return `${kept.join('').trimEnd()}…`;
}

/** How much wider a line is that is entered in capitals. For names see `capitalsIn`. */
export function capitalsWide(line: string): number {
  const letters = line.match(/\p{L}/gu) ?? [];
  const capitals = line.match(/\p{Lu}/gu) ?? [];
  return letters.length > 4 && capitals.length > letters.length / 2 ? CAPITALS : 1;
}

const CAPITALS = 1.25;

/** Few fonts have letters of other scripts. Those that stand in don't get narrower: their width in parts of the type size. */
const otherLetter = { usual: 0.5, square: 1 } as const;
const otherScripts = /[^\P{L}\p{Script=Latin}]/gu;
const squareScripts = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]/u;

/** Of 1: how much of a line is Latin, and how wide its other letters are. Null for a line without any. */
function scriptsIn(line: string): { latin: number; others: number } | null {
  const others = line.match(otherScripts);
  if (!others) return null;
  const width = (letter: string) => otherLetter[squareScripts.test(letter) ? 'square' : 'usual'];
  const all = [...line].length;
  return {
    latin: 1 - others.length / all,
    others: others.reduce((sum, letter) => sum + width(letter), 0) / all,
  };
}

/** How much wider a line is for its letters of other scripts, beside a font with letters of this width. */
export function scriptsWide(line: string, letter: number): number {
  const scripts = scriptsIn(line);
  return scripts ? scripts.latin + scripts.others / letter : 1;
}

/** `--len` of a line that is so many usual letters wide. `letter`: the variable that says how wide these are. */
export function lengthOf(line: string, letters = lettersWide(line), letter = '--letter'): string | number {
  const scripts = scriptsIn(line);
  const length = Math.max(1, letters);
  return scripts
    ? `calc(${length} * (${scripts.latin} + ${scripts.others} * var(--other-case, 1) / var(${letter})))`
    : length;
}

/** Of words that nobody else turns into capitals. */
export const lettersAsWritten = (line: string): number => lettersWide(line) * capitalsWide(line);

/** The same for `--len`. */
export const lengthAsWritten = (line: string, letter?: string) =>
  lengthOf(line, lettersAsWritten(line), letter);
