/** Names of several parts that are longer than `oneLine` stand on two lines, as equally long as can be. */
export function nameLines(name: string, oneLine: number): readonly string[] {
  if (name.length <= oneLine) return [name];
  const longest = (cut: number) => Math.max(cut, name.length - cut);
  const [cut] = [...name.matchAll(/[ -]/g)]
    .map(({ index }) => index + 1)
    .sort((a, b) => longest(a) - longest(b));
  return cut === undefined ? [name] : [name.slice(0, cut).trimEnd(), name.slice(cut)];
}

/** Capitals that take more room than others do on average. */
const wide: Readonly<Record<string, number>> = {
  ...{ W: 1.4, M: 1.25 },
  ...Object.fromEntries([...'DGKNOQUÖÜÑÓØ'].map((letter) => [letter, 1.06])),
};

/** How many usual letters are as wide as the line. */
export function lettersWide(line: string): number {
  return [...line.toUpperCase()].reduce((sum, letter) => sum + (wide[letter] ?? 1), 0);
}
