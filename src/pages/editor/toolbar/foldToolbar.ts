// Which tools stand in the bar, and which under "More" where there is too little room.

export interface Foldable {
  /** Px. */
  readonly width: number;
  /** A higher one leaves earlier. */
  readonly fold: number;
}

export function toolbarWidth(entries: readonly Pick<Foldable, 'width'>[], gap: number): number {
  const widths = entries.reduce((sum, { width }) => sum + width, 0);
  return widths + gap * Math.max(0, entries.length - 1);
}

interface Folded<E> {
  readonly visible: readonly E[];
  readonly overflow: readonly E[];
}

/** `room` in px. Of those that leave alike the rightmost goes first. */
export function foldToolbar<E extends Foldable>(entries: readonly E[], room: number, gap: number): Folded<E> {
  const folded = new Set<E>();
  const isSeen = (entry: E) => !folded.has(entry);
  while (toolbarWidth(entries.filter(isSeen), gap) > room) {
    const seen = entries.filter(isSeen);
    const level = Math.max(...seen.map(({ fold }) => fold));
    const next = seen.findLast(({ fold }) => fold === level);
    if (!next) break;
    folded.add(next);
  }
  return { visible: entries.filter(isSeen), overflow: entries.filter((entry) => folded.has(entry)) };
}
