/*
 * Asks the hosted backend for a league's past and sorts the reply into nothing new, a new version
 * with its history, or a failure. A failed call keeps its error and status.
 */
import type { LeagueHistory } from '#common/domain/live/payloads.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { HostedBackend } from '../hosted/contracts.ts';
import { normalizeLeagueHistory } from './normalizeLeagueHistory.ts';

export type HistoryPull =
  | { ok: true; unchanged: true }
  | { ok: true; unchanged: false; version: string; history: LeagueHistory }
  | { ok: false; error: string; status: number | null };

/** All races of many seasons. */
const TIMEOUT_MS = 30_000;

/** `knownVersion`: what is here already isn't sent again. */
export async function pullLeagueHistory(
  hosted: Pick<HostedBackend, 'call'>,
  leagueId: string,
  knownVersion: string | null,
): Promise<HistoryPull> {
  const question = { leagueId, ...(knownVersion !== null && { ifVersion: knownVersion }) };
  const reply = await hosted.call('league-history', question, { timeoutMs: TIMEOUT_MS });
  if (!reply.ok) return { ok: false, error: reply.error, status: reply.status };
  const { ok, version, unchanged, history } = reply.body;
  const bad = { ok: false, error: 'bad response', status: null } as const;
  // The version is required even when the reply says that nothing changed.
  if (ok !== true || typeof version !== 'string') return bad;
  if (unchanged === true) return { ok: true, unchanged: true };
  // Checked here because normalizing nonsense would give an empty history, which would then pass
  // for a valid new version.
  return isRecord(history)
    ? { ok: true, unchanged: false, version, history: normalizeLeagueHistory(history) }
    : bad;
}
