/** Letters that take more room than others do on average, small or large. */
const wide: Readonly<Record<string, number>> = {
  ...{ W: 1.4, M: 1.4 },
  ...Object.fromEntries([...'DGKNOQUÖÜÑÓØ'].map((letter) => [letter, 1.06])),
};

/** How many usual letters are as wide as the line: what `--len` of a name says. */
export function lettersWide(line: string): number {
  return [...line.toUpperCase()].reduce((sum, letter) => sum + (wide[letter] ?? 1), 0);
}
