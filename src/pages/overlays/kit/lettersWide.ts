/** Letters that take more room than others do on average, small or large. */
const wide: Readonly<Record<string, number>> = {
  ...{ W: 1.4, M: 1.4 },
  ...Object.fromEntries([...'DGKNOQUÖÜÑÓØ'].map((letter) => [letter, 1.06])),
};

/** How many usual letters are as wide as the line: what `--len` of a name says. */
export function lettersWide(line: string): number {
  return [...line.toUpperCase()].reduce((sum, letter) => sum + (wide[letter] ?? 1), 0);
}

/** How much wider a line is that is entered in capitals. For names see `capitalsIn`. */
export function capitalsWide(line: string): number {
  const letters = line.match(/\p{L}/gu) ?? [];
  const capitals = line.match(/\p{Lu}/gu) ?? [];
  return letters.length > 4 && capitals.length > letters.length / 2 ? CAPITALS : 1;
}

/** Both together, for words that nobody else turns into capitals. */
export const lettersAsWritten = (line: string): number => Math.max(1, lettersWide(line) * capitalsWide(line));

const CAPITALS = 1.25;
