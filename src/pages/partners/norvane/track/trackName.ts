// How the graphics write the name of a track, whose words weigh differently.

const fillers = new Set(
  (
    'circuit de du of the international racing course raceway speedway motor motorsports motorsport park ' +
    'autodromo autodrome race track'
  ).split(' '),
);
const isFiller = (word: string | undefined) => fillers.has(word?.toLowerCase() ?? '');

export interface SplitTrackName {
  readonly pre: string;
  /** What everybody calls the track. */
  readonly core: string;
  readonly post: string;
}

/** "Daytona International Speedway": its core is "Daytona". */
export function nvSplitTrackName(name: string): SplitTrackName {
  const words = withoutRetired(name).split(/\s+/).filter(Boolean);
  let start = 0;
  while (words.length - start > 1 && isFiller(words[start])) start++;
  let end = words.length;
  while (end - start > 1 && isFiller(words[end - 1])) end--;
  const part = (from: number, to?: number) => words.slice(from, to).join(' ');
  return { pre: part(0, start), core: part(start, end), post: part(end) };
}

/** The simulator marks tracks that it has replaced. */
export function withoutRetired(name: string): string {
  return name.replace(/^\s*\[Retired\]\s*/, '').trim();
}

/** All words but the last, and the last one; a single word stands alone. */
export function splitLastWord(text: string): readonly [lead: string, last: string] {
  const words = text.trim().split(/\s+/);
  const last = words.length > 1 ? (words.pop() ?? '') : '';
  return [words.join(' '), last];
}
