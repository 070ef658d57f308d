import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { onLeagueChange } from '../../../core/windows/leagueChanges.ts';
import { createNoteKeeper, type NoteKeeper, type NoteView } from './noteKeeper.ts';

export interface LeagueNotes {
  /** Null without a league. */
  readonly leagueId: string | null;
  readonly canEdit: boolean;
  readonly keeper: NoteKeeper;
}

const noNotes = createNoteKeeper({}, async () => false);
const noLeague: LeagueNotes = { leagueId: null, canEdit: false, keeper: noNotes };

/** The notes of the league that the operator has chosen. What is unsaved when the window closes is sent then. */
export function useLeagueNotes(): LeagueNotes {
  const [notes, setNotes] = useState(noLeague);
  useEffect(() => {
    let last = 0;
    const load = async () => {
      last += 1;
      const mine = last;
      const loaded = await loadNotes();
      // What is typed stays with its league.
      if (mine === last) setNotes((before) => (before.leagueId === loaded.leagueId ? before : loaded));
    };
    void load();
    const stop = onLeagueChange((change) => void (change !== 'roster' && load()));
    return () => {
      last = 0;
      stop();
    };
  }, []);

  const { keeper } = notes;
  useEffect(() => {
    addEventListener('pagehide', keeper.flush);
    return () => {
      removeEventListener('pagehide', keeper.flush);
      keeper.flush();
    };
  }, [keeper]);
  return notes;
}

export function useNote({ keeper }: LeagueNotes, custId: number): NoteView {
  const read = useMemo(() => () => keeper.view(custId), [keeper, custId]);
  useEffect(() => keeper.forgetSaved, [keeper, custId]);
  return useSyncExternalStore(keeper.subscribe, read);
}

async function loadNotes(): Promise<LeagueNotes> {
  const { getProfilesSettings, getLeagueNotes, setLeagueNote } = getBridge();
  const profiles = await getProfilesSettings?.().catch(() => null);
  const leagueId = profiles?.leagueId;
  if (!leagueId) return noLeague;
  const answer = await getLeagueNotes?.(leagueId).catch(() => null);
  const save = async (custId: number, text: string) =>
    (await setLeagueNote?.(leagueId, custId, text))?.ok === true;
  return {
    leagueId,
    canEdit: answer?.canEdit === true,
    keeper: createNoteKeeper(answer?.notes ?? {}, save),
  };
}
