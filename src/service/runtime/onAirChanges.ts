// Tells the operator where drivers appear otherwise than they did, before the viewers do.
import type { NumberClash, OnAirDifference } from '#common/domain/bridge/roster.ts';
import type { LeagueServices } from '../league/contracts.ts';
import type { SettingsStore } from '../settings/store.ts';
import type { Enrichment } from './enrichState.ts';

export interface OnAirSources {
  league: LeagueServices;
  enrichment: Enrichment;
  settings: Pick<SettingsStore, 'getProfiles' | 'onAirNoticeDone' | 'markOnAirNoticeDone'>;
  isReceiver: boolean;
  /** A real simulator runs: this is no time for notices. */
  isRacing(): boolean;
}

export function onAirDifferences({ league, enrichment }: Pick<OnAirSources, 'league' | 'enrichment'>): {
  rows: OnAirDifference[];
  clashes: NumberClash[];
} {
  const { simNumbers, clashes } = enrichment.displayNumbers;
  const rosters = league.rosters?.();
  const numbers = { sim: simNumbers, held: new Set(clashes().map(({ custId }) => custId)) };
  const rows = rosters ? (league.identityChanges?.(rosters, enrichment.stubs(), numbers) ?? []) : [];
  return { rows, clashes: [...clashes()] };
}

/** Null when there is nothing to say, or it was said for this league. */
export function onAirChangeNotice(
  sources: OnAirSources,
): { leagueId: string; rows: OnAirDifference[] } | null {
  const { league, enrichment, settings } = sources;
  const { leagueId, applyToBroadcast } = settings.getProfiles();
  if (sources.isReceiver || !leagueId || settings.onAirNoticeDone(leagueId) || sources.isRacing())
    return null;

  const { csv, yazrek } = league.rosters?.() ?? {};
  const hasRoster = Boolean(csv?.size || yazrek?.size);
  const showsProfiles = applyToBroadcast && league.driverProfiles?.enabled === true;
  // While the league's own notes are still on their way, its rows would be wrong.
  if (enrichment.stubs().size === 0 && (!hasRoster || showsProfiles)) return null;

  const { rows } = onAirDifferences(sources);
  if (rows.length > 0) return { leagueId, rows };
  settings.markOnAirNoticeDone(leagueId);
  return null;
}
