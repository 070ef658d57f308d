/*
 * Changes the show notes in the hub state and reports each change for storing.
 */
import { type NoteChange, type ShowNotes, withNote } from '#common/domain/live/showNotes.ts';
import type { HubOptions } from '../contracts.ts';
import type { HubState } from './hubState.ts';

/** Keeps what people at the show have noted. */
export function createNoteDesk(state: HubState, options: Pick<HubOptions, 'onShowNotesChange'>) {
  function keep(showNotes: ShowNotes) {
    // Relies on identity: an unchanged object means nothing to store or tell.
    if (showNotes === state.meta.showNotes) return;
    state.set({ showNotes });
    options.onShowNotesChange?.(showNotes);
  }
  return {
    setNote: (change: NoteChange) => keep(withNote(state.meta.showNotes, change)),
    // Always a new object, so every break is stored, even two within one millisecond.
    adBreakBegan: () => keep({ ...state.meta.showNotes, adBreakAt: Date.now() }),
  };
}
export type NoteDesk = ReturnType<typeof createNoteDesk>;
