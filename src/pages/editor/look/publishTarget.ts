// For whom a look is published: for the show that is on air, or for a league that isn't live.
import { useEffect, useState } from 'react';
import type { SeriesProfile } from '#common/domain/settings.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useThemeOnAir } from '../../core/theme/useThemeOnAir.ts';
import { onLeagueChange } from '../../core/windows/leagueChanges.ts';
import type { LeagueEntry } from '../../settings/setups/leagues.ts';
import type { CustomTheme } from '../state/look.ts';
import { useLook } from './lookEditor.ts';
import { type KnownLeagues, leagueOf } from './lookFor.ts';

export type PublishTarget =
  | { readonly kind: 'air' }
  /** "airAndLeague": the league is live, so its set-up keeps what goes on air. */
  | { readonly kind: 'league' | 'airAndLeague'; readonly entry: LeagueEntry };

export function publishTarget(
  look: CustomTheme,
  leagues: KnownLeagues,
  live: Pick<ThemeState, 'customThemeId'>,
): PublishTarget {
  const id = leagueOf(look, leagues, live);
  const entry = leagues.entries.find(({ league }) => league.id === id);
  if (!entry) return { kind: 'air' };
  return { kind: id === leagues.liveId ? 'airAndLeague' : 'league', entry };
}

/** Of the open look. Null until the leagues are read: nothing may go on air in the meantime that is meant for a league. */
export function usePublishTarget(): PublishTarget | null {
  const live = useThemeOnAir();
  const isLinked = useDataLink() !== null;
  const target = useLook((look, { lists }) =>
    lists.ready ? publishTarget(look, lists.leagues, live) : null,
  );
  // What is on air beside the look is another machine's: no league of this one may keep it.
  return isLinked && target?.kind === 'airAndLeague' ? onAir : target;
}

const onAir: PublishTarget = { kind: 'air' };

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
