import type { ProfilesSettings } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';

/**
 * What is stored when a page asks for new profile settings. Standings are published of one championship: the one bound
 * when publishing was switched on. Another league ends publishing, so that nothing appears there unasked.
 */
export function nextProfiles(
  stored: ProfilesSettings,
  asked: unknown,
  activeChampionshipId: string,
): ProfilesSettings {
  const wanted = isRecord(asked) ? asked : {};
  const leagueId = typeof wanted.leagueId === 'string' && wanted.leagueId !== '' ? wanted.leagueId : null;
  const goesOn = stored.publishStandings && leagueId === stored.leagueId;
  const championshipId = (goesOn && stored.standingsChampionshipId) || activeChampionshipId || null;
  const mayPublish = championshipId !== null && (goesOn || !stored.publishStandings);
  const publishStandings = wanted.publishStandings === true && mayPublish;
  return {
    applyToBroadcast: wanted.applyToBroadcast === true,
    leagueId,
    publishStandings,
    standingsChampionshipId: publishStandings ? championshipId : null,
    offlineTestMode:
      typeof wanted.offlineTestMode === 'boolean' ? wanted.offlineTestMode : stored.offlineTestMode,
  };
}
