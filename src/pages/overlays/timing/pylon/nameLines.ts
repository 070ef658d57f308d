/** Letters that can be read on one line. */
const ONE_LINE = 16;

/** Long names of several parts stand on two lines, as equally long as can be. */
export function nameLines(name: string): readonly string[] {
  if (name.length <= ONE_LINE) return [name];
  const longest = (cut: number) => Math.max(cut, name.length - cut);
  const [cut] = [...name.matchAll(/[ -]/g)]
    .map(({ index }) => index + 1)
    .sort((a, b) => longest(a) - longest(b));
  return cut === undefined ? [name] : [name.slice(0, cut).trimEnd(), name.slice(cut)];
}
