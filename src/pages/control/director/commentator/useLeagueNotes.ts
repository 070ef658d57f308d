import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { onLeagueChange } from '../../../core/windows/leagueChanges.ts';
import { createNoteKeeper, type NoteKeeper, type NoteView, type StoredNotes } from './noteKeeper.ts';

export interface LeagueNotes {
  /** Null without a league. */
  readonly leagueId: string | null;
  readonly canEdit: boolean;
  readonly keeper: NoteKeeper;
}

/** The window is open for hours, others write as well, and the first answer may have been none. */
const RENEW_MS = 120_000;

const noNotes = createNoteKeeper({}, async () => false);
const noLeague: LeagueNotes = { leagueId: null, canEdit: false, keeper: noNotes };

/** The notes of the league that the operator has chosen. What is unsaved when the window closes is sent then. */
export function useLeagueNotes(): LeagueNotes {
  const [notes, setNotes] = useState(noLeague);
  useEffect(() => {
    let last = 0;
    let shown = noLeague;
    const load = async () => {
      last += 1;
      const mine = last;
      const askedAt = Date.now();
      const answer = await loadNotes();
      if (mine !== last || !answer) return;
      const { stored, ...loaded } = answer;
      const isSame = loaded.leagueId === shown.leagueId;
      // What is typed stays with its league. Without a connection it seems as if nobody might write.
      if (!isSame || (loaded.canEdit && !shown.canEdit)) {
        shown = loaded;
        setNotes(loaded);
      } else if (loaded.canEdit || Object.keys(stored).length > 0) shown.keeper.renew(stored, askedAt);
    };
    void load();
    const timer = setInterval(load, RENEW_MS);
    const stop = onLeagueChange((change) => void (change !== 'roster' && load()));
    return () => {
      last = 0;
      clearInterval(timer);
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

/** Null when nobody answers which league is meant. */
async function loadNotes(): Promise<(LeagueNotes & { readonly stored: StoredNotes }) | null> {
  const { getProfilesSettings, getLeagueNotes, setLeagueNote } = getBridge();
  const profiles = await getProfilesSettings?.().catch(() => null);
  if (profiles === null) return null;
  const leagueId = profiles?.leagueId;
  if (!leagueId) return { ...noLeague, stored: {} };
  const answer = await getLeagueNotes?.(leagueId).catch(() => null);
  const save = async (custId: number, text: string) =>
    (await setLeagueNote?.(leagueId, custId, text))?.ok === true;
  const stored = answer?.notes ?? {};
  return { leagueId, canEdit: answer?.canEdit === true, keeper: createNoteKeeper(stored, save), stored };
}
