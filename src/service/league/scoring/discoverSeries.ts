/*
 * Lists the organizations that a client's key can reach, each with its series, and turns failures
 * into values instead of throwing. A failure to list the organizations fails the whole answer,
 * while a failure in one organization stays with that organization as its seriesError. Both go
 * through describeError, which the diagnosis uses too.
 */
import type { YazrekDiscovery } from '#common/domain/bridge/scoring.ts';
import { recordsOf } from '../hosted/fields.ts';
import { filled, present } from './replyFields.ts';
import { type YazrekClient, YazrekError } from './yazrekClient.ts';

/** What a key can see. */
export async function discoverSeries(
  client: Pick<YazrekClient, 'getOrganizations' | 'getSeries'> | null,
): Promise<YazrekDiscovery> {
  const organizations: YazrekDiscovery['organizations'] = [];
  if (!client) return { ok: false, error: null, errorCode: 'noKey', organizations };
  try {
    const reply = await client.getOrganizations();
    // One after the other: the service counts requests.
    for (const organization of recordsOf(reply.organizations)) {
      const organizationId = filled(organization.id);
      // Without an id its series can't be asked for.
      if (!organizationId) continue;
      const name = filled(organization.name) ?? organizationId;
      organizations.push({ organizationId, name, ...(await seriesOf(client, organizationId)) });
    }
    return { ok: true, error: null, errorCode: null, organizations };
  } catch (error) {
    // Only the list of organizations can bring us here for a failed request, as seriesOf catches
    // its own.
    return { ok: false, ...describeError(error), organizations: [] };
  }
}

async function seriesOf(client: Pick<YazrekClient, 'getSeries'>, organizationId: string) {
  try {
    const reply = await client.getSeries(organizationId);
    // A series without an id is dropped; one without a name shows its id instead.
    const series = recordsOf(reply.series).flatMap(({ id, name, leagueId, status }) => {
      const seriesId = filled(id);
      const others = present({ leagueId: filled(leagueId), status: filled(status) });
      return seriesId ? [{ seriesId, name: filled(name) ?? seriesId, ...others }] : [];
    });
    return { series, seriesError: null };
  } catch (error) {
    return { series: [], seriesError: describeError(error).error };
  }
}

/**
 * Only a YazrekError speaks for itself. Other errors get a fixed text, and their own message is
 * lost here.
 */
export function describeError(error: unknown): { error: string; errorCode: string } {
  return error instanceof YazrekError
    ? { error: error.message, errorCode: error.code }
    : { error: 'Yazrek Scoring request failed', errorCode: 'network' };
}
