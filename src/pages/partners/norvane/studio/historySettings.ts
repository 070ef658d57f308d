/*
 * Reads the league-history settings of a scene and puts the state of the fetched history into
 * words. A status text is found in steps: no history at all means waiting, then `isHistoryOff`
 * rules out the case without a league, and what is left is told by status with the counts and the
 * time of fetching. The order of drivers is worked out apart from that and needs nothing but the
 * list and a locale.
 */
import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import { type NorvaneHistorySettings, normalizeStatCardData } from '#common/domain/scene/norvane/history.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';

/**
 * Made once as the module loads, so scenes without the setting all get the same object and a
 * comparison by identity sees no change.
 */
const unset = normalizeStatCardData();

export function historyOf({ norvaneHistory }: Pick<SceneConfig, 'norvaneHistory'>): NorvaneHistorySettings {
  return norvaneHistory ?? unset;
}

/** No league is followed: none is chosen, or nobody is signed in who may see one. */
export function isHistoryOff({ status, leagueId }: Pick<LeagueHistory, 'status' | 'leagueId'>): boolean {
  // An empty history with `leagueId` 'cup' is not off: a league is followed that has no past to
  // show yet.
  return status === 'off' || (status === 'empty' && !leagueId);
}

/** How far the league's past has arrived; `locale` writes the time. */
export function historyStatusText(t: Translate, history: LeagueHistory | null, locale: string): string {
  if (!history) return t('control.nv.hist.status.waiting');
  if (isHistoryOff(history)) return t('control.nv.hist.status.off');
  const { status, fetchedAt, races, seasons } = history;
  // `||` and not `??`, so an empty name falls back as well.
  const league = history.leagueName || t('control.nv.hist.thisLeague');
  const values = {
    league,
    races: races.length,
    seasons: seasons.length,
    when: fetchedAt
      ? new Date(fetchedAt).toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' })
      : t('control.nv.hist.never'),
  };
  switch (status) {
    case 'loading':
      return t('control.nv.hist.status.loading', { league });
    case 'empty':
      return t('control.nv.hist.status.empty', { league });
    case 'error':
      // Races that arrived before the failure are still there to show, so with 12 of them the text
      // says stale, and with none it says error.
      return races.length > 0
        ? t('control.nv.hist.status.stale', values)
        : t('control.nv.hist.status.error', { league });
    default:
      return t('control.nv.hist.status.ready', values);
  }
}

type Driver = LeagueHistory['drivers'][number];

/** By name, and those of the same name by their number. */
export function driversByName(drivers: readonly Driver[], locale: string): readonly Driver[] {
  // `toSorted` returns a new array, which leaves the caller's readonly list in its order.
  return drivers.toSorted((a, b) => a.name.localeCompare(b.name, locale) || a.custId - b.custId);
}
