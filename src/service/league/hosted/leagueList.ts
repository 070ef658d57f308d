/*
 * Reads which leagues the operator can work with. `fetchLeagues` asks for his own and managed
 * leagues and for those that granted him their broadcast at the same time, and merges them without
 * duplicates. Only a failure of the first request fails the whole; a failure of the second leaves
 * a shorter list marked by `isWhole`. In mock mode both sides come from constants and nothing is
 * called.
 */
import type { LeagueSummary } from '#common/domain/bridge/league.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import type { HostedBackend, HostedReply } from './contracts.ts';
import { numberOf, recordsOf, textOf } from './fields.ts';

/** The leagues that let this operator broadcast them; null when they can't be read. */
export async function fetchBroadcastGrantedLeagues(
  hosted: Pick<HostedBackend, 'call' | 'mock'>,
): Promise<{ leagueId: string; name: string }[] | null> {
  if (hosted.mock) return [{ leagueId: 'mock-granted-league', name: 'Mock Granted League' }];
  const reply = await hosted.call('league-broadcast-granted', {});
  // Null and an empty list differ: null means that it is unknown whether anyone granted something.
  if (!reply.ok || !Array.isArray(reply.body.leagues)) return null;
  // Leagues without an id drop out, since `flatMap` flattens the empty list away.
  return recordsOf(reply.body.leagues).flatMap((league) => nameOf(league) ?? []);
}

/** The operator's own leagues and those that he manages, then those that granted him their broadcast. */
export async function fetchLeagues(hosted: Pick<HostedBackend, 'call' | 'mock'>): Promise<
  | {
      ok: true;
      leagues: LeagueSummary[];
      /** Those that granted their broadcast are among them; else they could not be read. */
      isWhole: boolean;
    }
  | Extract<HostedReply, { ok: false }>
> {
  const [reply, granted] = await Promise.all([
    hosted.mock ? mockReply : hosted.call('league-admin', { action: 'list' }),
    fetchBroadcastGrantedLeagues(hosted),
  ]);
  if (!reply.ok) return reply;
  if (!Array.isArray(reply.body.leagues)) return { ok: false, error: 'bad response', status: 200 };
  const own = recordsOf(reply.body.leagues).flatMap((league): LeagueSummary | [] => {
    const named = nameOf(league);
    const role = textOf(league.role);
    // Either sign is enough, the flag or the role.
    const owner = league.owner === true || role === 'owner';
    // Other roles are left out here, but such a league can still come in through the granted ones.
    if (!named || !(owner || role === 'manager')) return [];
    return {
      ...named,
      owner,
      broadcastGrant: league.broadcastGrant === true,
      ...(role && { role }),
      rosterCount: numberOf(league.rosterCount),
    };
  });
  // A league that is both managed and granted stays once, in its managed form, so that its role
  // and roster count aren't lost.
  const known = new Set(own.map(({ leagueId }) => leagueId));
  const others = (granted ?? []).filter(({ leagueId }) => !known.has(leagueId));
  // With the made-up replies this gives two leagues, the own one first, and `isWhole` is true.
  return {
    ok: true,
    isWhole: granted !== null,
    leagues: [
      ...own,
      ...others.map(({ leagueId, name }) => ({
        leagueId,
        name,
        owner: false,
        grantedBy: name,
        broadcastGrant: true,
        rosterCount: 0,
      })),
    ],
  };
}

const mockReply: HostedReply = {
  ok: true,
  body: { leagues: [{ leagueId: 'mock-league', name: 'Mock League', role: 'owner', rosterCount: 24 }] },
};

/**
 * The id stands in for a missing name; without an id there is nothing to address the league by,
 * hence null.
 */
function nameOf({ leagueId, name }: Fields): { leagueId: string; name: string } | null {
  return textOf(leagueId) ? { leagueId: textOf(leagueId), name: textOf(name) || textOf(leagueId) } : null;
}
