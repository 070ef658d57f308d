// For whom a look is published: for the show that is on air, or for a league that isn't live.
import { useEffect, useState } from 'react';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { onLeagueChange } from '../../settings/setups/changes.ts';
import type { LeagueEntry, LeagueSnapshot } from '../../settings/setups/leagues.ts';
import { useEditedLeague, useLeagues } from '../../settings/setups/useLeagues.ts';

export type PublishTarget =
  | { readonly kind: 'air' }
  /** "airAndLeague": the league is live, so its set-up keeps what goes on air. */
  | { readonly kind: 'league' | 'airAndLeague'; readonly entry: LeagueEntry };

export function publishTarget({ entries, liveId }: LeagueSnapshot, editedId: string | null): PublishTarget {
  const entry = entries.find(({ league }) => league.id === editedId);
  if (!entry) return { kind: 'air' };
  return { kind: entry.league.id === liveId ? 'airAndLeague' : 'league', entry };
}

/** Null until the leagues are read: nothing may go on air in the meantime that is meant for a league. */
export function usePublishTarget(): PublishTarget | null {
  const { ready, refresh: _, ...leagues } = useLeagues();
  const [editedId] = useEditedLeague(leagues);
  return ready ? publishTarget(leagues, editedId) : null;
}

/** What a league that isn't live has now; null while it isn't read, and for the show on air. */
export function useLeagueSetup(target: PublishTarget | null): SeriesProfile | null {
  const name = target?.kind === 'league' ? target.entry.profileName : null;
  const [setup, setSetup] = useState<SeriesProfile | null>(null);
  useEffect(() => {
    if (name === null) return;
    let isWanted = true;
    const read = async () => {
      const answer = await Promise.resolve(getBridge().getSeriesProfile?.(name)).catch(() => null);
      if (isWanted) setSetup(answer ?? null);
    };
    void read();
    const stop = onLeagueChange(() => void read());
    return () => {
      isWanted = false;
      stop();
    };
  }, [name]);
  return setup?.name === name ? setup : null;
}
