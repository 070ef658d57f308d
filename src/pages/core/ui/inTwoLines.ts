/** Leaves the name one place to break at, so that a narrow key shows it in two lines of about the same length. */
export function inTwoLines(name: string): string {
  const words = name.split(' ');
  const halves = words.map((_, at) => [words.slice(0, at).join('\u00a0'), words.slice(at).join('\u00a0')]);
  const widthOf = ([first = '', second = '']: string[]) => Math.max(first.length, second.length);
  const [best = [name]] = halves.slice(1).sort((a, b) => widthOf(a) - widthOf(b));
  return best.join(' ');
}
