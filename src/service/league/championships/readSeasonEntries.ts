/*
 * Fetches the entries of a league's season, from the hosted backend or from a made-up season when
 * that backend is a mock, and reshapes them for the roster sheet plan. Both ways give the same
 * kind of answer, so the reshaping doesn't care which was taken.
 */
import type { SeasonEntry } from '#common/league/points/rosterSheetPlan.ts';
import type { CloudSeasonLink } from '#common/league/points/types.ts';
import type { HostedBackend } from '../hosted/contracts.ts';
import { ENGINE_HASH } from '../season/constants.ts';
import { pullLeagueSeason } from '../season/pullLeagueSeason.ts';
import { readSeasonPull } from '../season/readSeasonPull.ts';

/** Who races in a league's season. */
export async function readSeasonEntries(
  hosted: HostedBackend,
  { leagueId, seasonId }: CloudSeasonLink,
): Promise<{ ok: true; name: string; entries: SeasonEntry[] } | { ok: false; error: string }> {
  const answer = hosted.mock
    ? await mockPull(seasonId)
    : await pullLeagueSeason(hosted, { leagueId, seasonId });
  if (!answer.ok) return answer;
  const { entries, entryStatus, names } = answer.pull;
  // An empty list passes as a season without drivers; only a missing one is an error.
  if (!entries) return { ok: false, error: 'bad response' };
  // Without entryStatus the map is empty, and each driver counts as active below.
  const statuses = new Map(entryStatus?.map(({ custId, status }) => [custId, status]));
  return {
    ok: true,
    name: names.season ?? '',
    entries: entries.map(({ custId, displayName, carNumber, team }) => ({
      status: statuses.get(custId) ?? 'active',
      carNumber,
      team,
      drivers: [{ custId, name: displayName }],
    })),
  };
}

/**
 * The made-up season is loaded on first use only. Its body goes through readSeasonPull, and a body
 * that yields nothing becomes an error answer.
 */
async function mockPull(seasonId: string) {
  const { mockSeasonPull } = await import('../season/mockSeason.ts');
  const body = mockSeasonPull({ seasonId, engineHash: ENGINE_HASH, now: Date.now() });
  const pull = readSeasonPull(body, seasonId);
  return pull ? { ok: true as const, pull } : { ok: false as const, error: 'bad response' };
}
