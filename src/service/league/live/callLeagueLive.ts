/*
 * Sends one request to the league-live endpoint of the hosted backend and narrows the reply to its
 * body or its error.
 */
import type { Fields } from '#common/lib/isRecord.ts';
import type { HostedBackend } from '../hosted/contracts.ts';

export type LeagueLiveAnswer = { ok: true; data: Fields } | { ok: false; error: string };

/** It runs beside a race: what takes longer comes too late. */
const TIMEOUT_MS = 10_000;

export async function callLeagueLive(
  hosted: Pick<HostedBackend, 'call' | 'mock'>,
  body: Fields,
): Promise<LeagueLiveAnswer> {
  // The same answer serves any action here, since body is not looked at.
  if (hosted.mock) return { ok: true, data: { match: true, eventId: 'mock-event', label: 'Round 3' } };
  const reply = await hosted.call('league-live', body, { timeoutMs: TIMEOUT_MS });
  return reply.ok ? { ok: true, data: reply.body } : { ok: false, error: reply.error };
}
