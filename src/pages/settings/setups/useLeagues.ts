import { useCallback, useEffect, useState } from 'react';
import { keepSame } from '#common/lib/keepSame.ts';
import { readStorage } from '../../core/storage/readStorage.ts';
import { useStoredState } from '../../core/storage/useStoredState.ts';
import { onLeagueChange } from '../../core/windows/leagueChanges.ts';
import { type LeagueSnapshot, loadLeagueSnapshot, noLeagues } from './leagues.ts';

/** The leagues of this machine, read again whenever they change. `ready` after the first attempt, whatever it gave. */
export function useLeagues(
  enabled = true,
): LeagueSnapshot & { ready: boolean; refresh: () => Promise<void> } {
  const [known, setKnown] = useState({ ...noLeagues, ready: false });
  const refresh = useCallback(async () => {
    const snapshot = await loadLeagueSnapshot().catch(() => noLeagues);
    setKnown((before) => keepSame(before, { ...snapshot, ready: true }));
  }, []);
  useEffect(() => {
    if (!enabled) return;
    void refresh();
    return onLeagueChange((change) => void (change !== 'roster' && refresh()));
  }, [enabled, refresh]);
  return { ...known, refresh };
}

const EDITED_KEY = 'qor.leagues.edited';
const readId = (stored: string | null) => stored;
const writeId = (id: string | null) => id ?? '';

/** The league whose design is worked on, the same for all views: the chosen one, else the live one, else the first. */
export function useEditedLeague(leagues: LeagueSnapshot): [string | null, (id: string) => void] {
  const [chosen, choose] = useStoredState<string | null>(EDITED_KEY, readId, writeId);
  return [editedLeague(leagues, chosen), choose];
}

/** The same, for whoever asks once. */
export function readEditedLeague(leagues: LeagueSnapshot): string | null {
  return editedLeague(leagues, readStorage(EDITED_KEY));
}

/** For whoever chooses without a view. The browser tells only the other windows. */
export function chooseEditedLeague(id: string): void {
  if (readStorage(EDITED_KEY) === id) return;
  try {
    localStorage.setItem(EDITED_KEY, id);
  } catch {
    return;
  }
  dispatchEvent(new StorageEvent('storage', { key: EDITED_KEY, newValue: id }));
}

function editedLeague({ entries, liveId }: LeagueSnapshot, chosen: string | null): string | null {
  const known = [chosen, liveId].find((id) => entries.some(({ league }) => league.id === id));
  return known ?? entries[0]?.league.id ?? null;
}
