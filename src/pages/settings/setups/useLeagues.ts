import { useCallback, useEffect, useState } from 'react';
import { keepSame } from '#common/lib/keepSame.ts';
import { useStoredState } from '../../core/storage/useStoredState.ts';
import { onLeagueChange } from './changes.ts';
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

const readId = (stored: string | null) => stored;
const writeId = (id: string | null) => id ?? '';

/** The league whose design is worked on, the same for all views: the chosen one, else the live one, else the first. */
export function useEditedLeague({ entries, liveId }: LeagueSnapshot): [string | null, (id: string) => void] {
  const [chosen, choose] = useStoredState<string | null>('qor.leagues.edited', readId, writeId);
  const known = [chosen, liveId].find((id) => entries.some(({ league }) => league.id === id));
  return [known ?? entries[0]?.league.id ?? null, choose];
}
