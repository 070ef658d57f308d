import { isNameSuffix } from '#common/race/driverNames.ts';

/**
 * Names of several parts that are longer than `oneLine` stand on two lines, as equally long as can be; an initial is no
 * part, nor is "Jr.".
 */
export function nameLines(name: string, oneLine: number): readonly string[] {
  if (name.length <= oneLine) return [name];
  const longest = (cut: number) => Math.max(cut, name.length - cut);
  const [cut] = [...name.matchAll(/(?<!^\p{L}\.) |-/gu)]
    .map(({ index }) => index + 1)
    .filter((cut) => !isNameSuffix(name.slice(cut)))
    .sort((a, b) => longest(a) - longest(b));
  return cut === undefined ? [name] : [name.slice(0, cut).trimEnd(), name.slice(cut)];
}
