// What a league takes back leaves this machine, but not the picture in the middle of a show: it goes with the session.
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { ChampionshipStore, CloudSeasonLink } from '#common/league/points/types.ts';
import type { SettingsStore } from '../../settings/store.ts';

export interface WithdrawnSeasonsOptions {
  settings: Pick<SettingsStore, 'getAllChampionships' | 'saveChampionshipById'>;
  /** Null while no simulator is there. */
  state(): Pick<SimState, 'subSessionId' | 'racePhase'> | null;
  now: () => number;
}

/** So long a simulator can be away in the middle of a show. */
const AWAY_MS = 10 * 60_000;

export function createWithdrawnSeasons({ settings, state, now }: WithdrawnSeasonsOptions) {
  let awaySince: number | null = null;

  function relink(id: string, store: ChampionshipStore, cloudSeason: CloudSeasonLink) {
    settings.saveChampionshipById(id, { ...store, config: { ...store.config, cloudSeason } });
  }

  /** A session that begins only now is the one that the season was to be shown in. */
  function isOver(withdrawnIn: number, isClosing: boolean): boolean {
    const current = state();
    if (!current) return isClosing || now() - (awaySince ?? now()) >= AWAY_MS;
    const isOther = withdrawnIn > 0 && current.subSessionId > 0 && current.subSessionId !== withdrawnIn;
    return isOther || (isClosing && current.racePhase === 'cooldown');
  }

  return {
    /** The league refuses the season. */
    note(id: string) {
      const store = settings.getAllChampionships()[id];
      const link = store?.config.cloudSeason;
      if (!store || !link?.lastPull || link.withdrawnIn !== undefined) return;
      relink(id, store, { ...link, withdrawnIn: state()?.subSessionId ?? 0 });
    },
    /** Answers the championships that are empty now. */
    drop(isClosing: boolean): string[] {
      const current = state();
      awaySince = current ? null : (awaySince ?? now());
      return Object.entries(settings.getAllChampionships()).flatMap(([id, store]) => {
        const { cloudSeason: link } = store.config;
        if (link?.withdrawnIn === undefined) return [];
        if (isOver(link.withdrawnIn, isClosing)) {
          settings.saveChampionshipById(id, withoutSeason(store, link));
          return [id];
        }
        if (link.withdrawnIn === 0 && current && current.subSessionId > 0)
          relink(id, store, { ...link, withdrawnIn: current.subSessionId });
        return [];
      });
    },
  };
}

/** The link stays: the league may think better of it. */
function withoutSeason({ config }: ChampionshipStore, link: CloudSeasonLink): ChampionshipStore {
  const { withdrawnIn: _, lastPull: _pull, ...cloudSeason } = link;
  const empty = emptyChampionshipStore();
  const { name, sheet } = config;
  return { ...empty, config: { ...empty.config, name, ...(sheet && { sheet }), cloudSeason } };
}
