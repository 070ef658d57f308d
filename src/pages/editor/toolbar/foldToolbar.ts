// Which tools stand in the bar, and which under "More" where there is too little room.
import type { SelectionKind } from '../doc/selectionKind.ts';
import { type ToolbarEntry, toolbarLayout } from './layout.ts';

type Conditions = { readonly [C in NonNullable<ToolbarEntry['when']>]?: boolean };

/** None for what has no tools of its own. */
export function toolbarEntriesFor(kind: SelectionKind, holds: Conditions): readonly ToolbarEntry[] {
  return (toolbarLayout[kind] ?? []).filter(({ when }) => when === undefined || holds[when] === true);
}

export function toolbarWidth(entries: readonly Pick<ToolbarEntry, 'width'>[], gap: number): number {
  const widths = entries.reduce((sum, { width }) => sum + width, 0);
  return widths + gap * Math.max(0, entries.length - 1);
}

interface Folded {
  readonly visible: readonly ToolbarEntry[];
  readonly overflow: readonly ToolbarEntry[];
}

/** `room` in px. "More" always stays, at the end. */
export function foldToolbar(entries: readonly ToolbarEntry[], room: number, gap: number): Folded {
  const folded = new Set<ToolbarEntry>();
  const isSeen = (entry: ToolbarEntry) => !folded.has(entry);
  while (toolbarWidth(entries.filter(isSeen), gap) > room) {
    const next = nextToFold(entries.filter(isSeen));
    if (!next) break;
    folded.add(next);
  }
  return { visible: entries.filter(isSeen), overflow: entries.filter((entry) => folded.has(entry)) };
}

/** The rightmost of those that leave first. */
function nextToFold(seen: readonly ToolbarEntry[]): ToolbarEntry | undefined {
  const candidates = seen.filter(({ id }) => id !== 'more');
  const secondary = candidates.filter(({ priority }) => priority === 'secondary');
  const group = secondary.length > 0 ? secondary : candidates;
  const level = Math.max(...group.map(({ fold }) => fold));
  return group.findLast(({ fold }) => fold === level);
}
