import { useEffect } from 'react';
import { getBridge } from '../bridge/getBridge.ts';
import { useStoredDraft } from '../storage/useStoredDraft.ts';
import { useKeptState } from '../ui/useKeptState.ts';
import { onLeagueChange } from './leagueChanges.ts';

/**
 * Like `useStoredDraft`: when another league goes live, it waits for the league that it was typed for. Where nobody says
 * which one that is, it ends with the window: after a reload it could be another one's.
 */
export function useLeagueDraft<T>(name: string, atFirst: T) {
  const league = useLiveLeague();
  return useStoredDraft(`${league}.${name}`, atFirst, league !== null);
}

function useLiveLeague(): string | null {
  /** Null until it is known for the first time, and in a plain browser. */
  const [league, setLeague] = useKeptState<string | null>('league.live', null);
  useEffect(() => {
    const read = () =>
      void getBridge()
        .activeDataScope?.()
        .then(setLeague, () => {});
    read();
    return onLeagueChange((change) => change !== 'roster' && read());
  }, [setLeague]);
  return league;
}
