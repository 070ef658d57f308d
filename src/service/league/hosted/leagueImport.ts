// Hands a championship over to a league, which looks at it before it counts.
import type { ImportStatus, StagedImport } from '#common/domain/bridge/league.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import type { HostedBackend, HostedReply } from './contracts.ts';
import { numberOf, recordOf, textOf } from './fields.ts';
import type { ImportPlan } from './planChampionshipImport.ts';

/**
 * `error` is a text ready to show, not a code to branch on.
 */
export type LeagueImportAnswer<T> = { ok: true; data: T } | { ok: false; error: string };

/** A whole season is checked against its standings before the answer comes. */
const TIMEOUT_MS = 60_000;

/**
 * Sends the plan together with the standings it should come to, so that the league can compare its
 * own result. Nothing is applied by this call's answer: it brings the address where the operator
 * looks at the import, and `readLeagueImport` tells later what became of it.
 */
export async function stageLeagueImport(
  hosted: Pick<HostedBackend, 'call'>,
  request: { leagueId: string; target: object; sourceKey: string; plan: ImportPlan },
): Promise<LeagueImportAnswer<StagedImport>> {
  const { plan, ...about } = request;
  // `ok` only marks the plan as usable and is not part of the request. `expectedTeams` is held
  // back to be sent only when there are teams to compare.
  const { ok, expectedTeams, ...planned } = plan;
  return callLeagueImport(
    hosted,
    { action: 'stage', ...about, ...planned, ...(expectedTeams.length > 0 && { expectedTeams }) },
    readStaged,
  );
}

export function readLeagueImport(
  hosted: Pick<HostedBackend, 'call'>,
  request: { leagueId: string; importId: string },
): Promise<LeagueImportAnswer<ImportStatus>> {
  return callLeagueImport(hosted, { action: 'status', ...request }, readStatus);
}

/**
 * The common way of both calls: what lies under `data` goes to `read`, and a null from there
 * becomes 'bad response', so callers never see a half-read answer.
 */
async function callLeagueImport<T>(
  hosted: Pick<HostedBackend, 'call'>,
  body: object,
  read: (data: Fields) => T | null,
): Promise<LeagueImportAnswer<T>> {
  const reply = await hosted.call('league-import', body, { timeoutMs: TIMEOUT_MS });
  if (!reply.ok) return { ok: false, error: describe(reply) };
  const data = read(recordOf(reply.body.data));
  return data ? { ok: true, data } : { ok: false, error: 'bad response' };
}

function describe({ error, message }: Extract<HostedReply, { ok: false }>): string {
  // For example "FORBIDDEN: Not your league", or just "FORBIDDEN" when no message came.
  return message ? `${error}: ${message}` : error;
}

function readStaged({ importId, reviewUrl, check }: Fields): StagedImport | null {
  const { identical, differences, teamDifferences } = recordOf(check);
  // `URL.parse` gives null for a text that is no full address, where the constructor would throw.
  const address = URL.parse(textOf(reviewUrl));
  // The operator opens it in a browser.
  if (typeof importId !== 'string' || !address || !/^https?:$/.test(address.protocol)) return null;
  // `identical` has to be literally true: a reply without a check is shown as not identical, with
  // no differences listed.
  return {
    importId,
    reviewUrl: address.href,
    check: {
      identical: identical === true,
      differences: Array.isArray(differences) ? differences : [],
      teamDifferences: Array.isArray(teamDifferences) ? teamDifferences : [],
    },
  };
}

const states: readonly ImportStatus['status'][] = ['staged', 'applied', 'cancelled', 'replaced'];

function readStatus({ importId, status, seasonId, result }: Fields): ImportStatus | null {
  // Finding the value in the list also narrows its type. A status that isn't listed makes the
  // whole answer unreadable.
  const known = states.find((state) => state === status);
  if (typeof importId !== 'string' || !known) return null;
  const { created, replaced, skipped, warnings } = recordOf(result);
  // A null `result` means that the backend sent none, which is not the same as a result with
  // zeros.
  return {
    importId,
    status: known,
    seasonId: textOf(seasonId) || null,
    result: result
      ? {
          created: numberOf(created),
          replaced: numberOf(replaced),
          skipped: numberOf(skipped),
          warnings: Array.isArray(warnings) ? warnings : [],
        }
      : null,
  };
}
