// What a driver of the league is called and races with: the league's own word, his own, or that of its season.
import type { LeagueRosterEntry } from '#common/domain/bridge/league.ts';
import { cleanLeagueText, leagueTextLimits } from '#common/domain/league/text.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';

export interface SeasonEntry {
  readonly carNumber?: string;
  readonly team?: string;
}
export type SeasonEntries = ReadonlyMap<number, SeasonEntry>;

export interface DisplayValue {
  readonly value: string;
  readonly fromSeason: boolean;
  /** What the league's own list says. */
  readonly roster: string;
}

/** Numbers and teams of the season that the championship follows; null when it isn't one of this league. */
export function seasonEntryOverrides(
  championship: Pick<ChampionshipStore, 'config'> | null,
  leagueId: string,
): SeasonEntries | null {
  const { cloudSeason, entries = [] } = championship?.config ?? {};
  if (cloudSeason?.mode !== 'official' || cloudSeason.leagueId !== leagueId || !cloudSeason.lastPull)
    return null;
  const overrides = new Map<number, SeasonEntry>();
  for (const entry of entries) {
    if (entry.custId <= 0 || overrides.has(entry.custId)) continue;
    const carNumber = entry.carNumber.trim();
    const team = cleanLeagueText(entry.team, leagueTextLimits.team);
    if (carNumber || team)
      overrides.set(entry.custId, { ...(carNumber && { carNumber }), ...(team && { team }) });
  }
  return overrides;
}

/** The season's number wins over the league's; its team only where the league says none. */
export function rosterDisplayValues(
  { custId, context, profile }: LeagueRosterEntry,
  season: SeasonEntries | null,
): { number: DisplayValue; team: DisplayValue } {
  const entry = season?.get(custId);
  const number = context.stubCarNumber || profile?.carNumber || '';
  const team = context.stubTeam || profile?.team || '';
  const seasonTeam = context.stubTeam?.trim() ? undefined : entry?.team;
  return {
    number: { value: entry?.carNumber || number, fromSeason: !!entry?.carNumber, roster: number },
    team: { value: seasonTeam || team, fromSeason: !!seasonTeam, roster: team },
  };
}

export function rosterName({ custId, profile, context }: LeagueRosterEntry): string {
  return profile?.displayName || context.stubDisplayName || `#${custId}`;
}

export type PhotoState = 'none' | 'pending' | 'approved';

export function photoState({ profile, context }: LeagueRosterEntry): PhotoState {
  if (!profile?.photoHash) return 'none';
  return context.photoApproved ? 'approved' : 'pending';
}

/** The league has yet to look at something of his. */
export function needsReview(driver: LeagueRosterEntry): boolean {
  return photoState(driver) === 'pending' || driver.context.changedSinceReview === true;
}

export function profileStatus({ profile }: LeagueRosterEntry): 'open' | 'claimed' | 'verified' {
  const { claimed, verification } = profile ?? {};
  if (verification === 'sim_verified' || verification === 'admin_verified') return 'verified';
  return claimed || verification ? 'claimed' : 'open';
}
