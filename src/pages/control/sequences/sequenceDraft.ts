// What the editor changes in a sequence that isn't stored yet.
import type { Sequence, SequenceMove } from '#common/domain/scene/sequences.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';

/** A move whose overlay is still to be chosen has an empty key. */
export type DraftMove = Omit<SequenceMove, 'key'> & { readonly key: string };
export type SequenceDraft = Omit<Sequence, 'moves' | 'shows' | 'hides'> & {
  readonly shows: readonly string[];
  readonly hides: readonly string[];
  readonly moves: readonly DraftMove[];
};

export const MOVE_SPEED_MS = 600;
export const HOLD_MS = 15_000;

export function newDraft(): SequenceDraft {
  return { id: randomUuid(), name: '', shows: [], hides: [], moves: [], hideOthers: false };
}

/** In one list at most; pressed again, it leaves that list. */
export function toggled(draft: SequenceDraft, list: 'shows' | 'hides', key: string): SequenceDraft {
  const without = (keys: readonly string[]) => keys.filter((other) => other !== key);
  const isIn = draft[list].includes(key);
  return {
    ...draft,
    shows: without(draft.shows),
    hides: without(draft.hides),
    ...(!isIn && { [list]: [...draft[list], key] }),
  };
}

/** Null while it has no name. */
export function finished(draft: SequenceDraft): Sequence | null {
  const name = draft.name.trim();
  const moves = draft.moves.filter(({ key }) => key !== '');
  const { commands, ...rest } = draft;
  if (!name) return null;
  return { ...rest, ...(commands?.length && { commands }), name, moves } as Sequence;
}
