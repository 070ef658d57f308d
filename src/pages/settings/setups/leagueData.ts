// What belongs to a league beside its look: its drivers, its classes, the league whose standings are shown, its championship.
import isEqual from 'fast-deep-equal';
import type { ClassLook, SeriesProfile } from '#common/domain/settings.ts';
import { rosterTextLength } from '#common/league/roster/parseRosterCsv.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { announceChange } from '../../core/windows/leagueChanges.ts';

export type LeagueData = Pick<
  SeriesProfile,
  'roster' | 'standingsLeagueId' | 'activeChampionshipId' | 'classes'
>;

export const noClasses: ClassLook = { names: {}, colors: {} };

/** Rejects when a part can't be read: a set-up saved without it would lose it. */
export async function captureLeagueData(): Promise<LeagueData> {
  const bridge = getBridge();
  const [csv, leagueId, championshipId, classes] = await Promise.all([
    bridge.getRosterCsv?.(),
    bridge.getLeagueId?.(),
    bridge.getActiveChampionshipId?.(),
    bridge.getClassLook?.(),
  ]);
  return {
    ...(csv?.trim() && csv.length <= rosterTextLength && { roster: { csv } }),
    ...(leagueId && leagueId > 0 && { standingsLeagueId: leagueId }),
    ...(championshipId && { activeChampionshipId: championshipId }),
    ...(classes && !isEqual(classes, noClasses) && { classes }),
  };
}

/** The set-up with this league data in place of its own. */
export function withLeagueData(profile: SeriesProfile, data: LeagueData): SeriesProfile {
  const {
    roster: _roster,
    standingsLeagueId: _league,
    activeChampionshipId: _champ,
    classes: _classes,
    ...look
  } = profile;
  return { ...look, ...data };
}

/** Without a list of drivers or names for classes there are none from now on. `clearAbsent`: what else the data lacks is emptied, too. */
export async function applyLeagueData(
  { roster, standingsLeagueId = 0, activeChampionshipId, classes = noClasses }: LeagueData,
  { clearAbsent }: { clearAbsent: boolean },
): Promise<void> {
  const bridge = getBridge();
  const csv = roster?.csv.trim() ? roster.csv : '';
  if (((await bridge.getRosterCsv?.()) ?? '') !== csv) {
    await bridge.setRosterCsv?.(csv);
    announceChange('roster');
  }
  await bridge.setClassLook?.(classes);
  if (standingsLeagueId > 0 || clearAbsent) await bridge.setLeagueId?.(standingsLeagueId);
  if (!activeChampionshipId) return;
  const championships = (await bridge.listChampionships?.()) ?? [];
  if (championships.some(({ id }) => id === activeChampionshipId)) {
    await bridge.selectChampionship?.(activeChampionshipId);
  }
}

/** Brings up the championships and tables that belong to the set-up; false when the service refuses. */
export async function activateLeagueScope({
  league,
  activeChampionshipId = '',
}: Pick<SeriesProfile, 'league' | 'activeChampionshipId'>): Promise<boolean> {
  const bridge = getBridge();
  const scope = league ? league.dataScope : await bridge.dataScopeWithoutLeague?.(activeChampionshipId);
  if (scope === null) return false;
  if (!scope) return true;
  const answer = await bridge.setActiveDataScope?.(scope);
  if (answer && !answer.ok) return false;
  if (league?.cloudLeagueId !== undefined) {
    const profiles = await bridge.getProfilesSettings?.();
    if (profiles && profiles.leagueId !== league.cloudLeagueId) {
      await bridge.setProfilesSettings?.({ ...profiles, leagueId: league.cloudLeagueId });
    }
  }
  announceChange('leagues');
  return true;
}
