import { useEffect } from 'react';
import { getBridge } from '../bridge/getBridge.ts';
import { useKeptState } from '../ui/useKeptState.ts';
import { onLeagueChange } from './leagueChanges.ts';

/**
 * Like `useKeptState`, for what is typed and not stored yet: when another league goes live, it waits for the league that
 * it was typed for.
 */
export function useLeagueDraft<T>(name: string, atFirst: T) {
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
  return useKeptState(`draft.${league}.${name}`, atFirst);
}
