/*
 * Joins the league id from the settings with the name that the bridge lists for it.
 */
import { useEffect, useState } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useProfilesSettings } from './useProfilesSettings.ts';

export interface LeagueProfile {
  readonly isLoaded: boolean;
  /** The broadcast's league. */
  readonly leagueId: string | null;
  /** Null while it isn't known. */
  readonly name: string | null;
}

export function useLeagueProfile(): LeagueProfile {
  const { settings } = useProfilesSettings();
  const [names, setNames] = useState<ReadonlyMap<string, string>>(new Map());
  const leagueId = settings?.leagueId ?? null;
  useEffect(() => {
    if (leagueId === null) return;
    // Set by the cleanup, so an answer that comes after unmounting or a change of league is
    // dropped.
    let isGone = false;
    getBridge()
      .listLeagues?.()
      .then(
        (leagues) => !isGone && setNames(new Map(leagues?.map((league) => [league.leagueId, league.name]))),
        () => {},
      );
    return () => {
      isGone = true;
    };
  }, [leagueId]);
  // An id without a listed name is still returned, with a null name.
  return { isLoaded: settings !== null, leagueId, name: (leagueId && names.get(leagueId)) || null };
}
