import { useCallback } from 'react';
import { type NoteList, noNotes, type ShowNotes } from '#common/domain/live/showNotes.ts';
import { getOverlayHubClient } from './pageClient.ts';
import { serviceNow } from './serviceClock.ts';
import { useTopicPayload } from './topicHooks.ts';

/** What the people at the show have noted, in whichever window. */
export function useShowNotes(): ShowNotes {
  return useTopicPayload('showNotes') ?? noNotes;
}

const SHOW_MS = 12 * 3_600_000;

/** By the service's clock, ms. Longer ago it was another show. */
export const wasInThisShow = (at: number) => serviceNow() - at < SHOW_MS;

/** Adds the note or moves it to the place `at`; without one it changes where it stands. False when it can't be sent. */
export function putNote<L extends NoteList>(list: L, note: ShowNotes[L][number], at?: number): boolean {
  return getOverlayHubClient().setNote({ list, id: note.id, note, ...(at !== undefined && { at }) });
}

export function removeNote(list: NoteList, id: string): void {
  getOverlayHubClient().setNote({ list, id, note: null });
}

/** The session in which this was done last, by whichever window; null for none, undefined until the service tells. */
export function useDoneOnce(
  id: string,
): [session: string | null | undefined, note: (session: string) => void] {
  const notes = useTopicPayload('showNotes');
  const done = notes && (notes.doneOnce.find((one) => one.id === id)?.session ?? null);
  const note = useCallback((session: string) => void putNote('doneOnce', { id, session }, 0), [id]);
  return [notes ? done : undefined, note];
}
