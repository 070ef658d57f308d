import type { Fields } from '#common/lib/isRecord.ts';
import type { HostedBackend } from '../hosted/contracts.ts';
import { recordOf, recordsOf, textOf } from '../hosted/fields.ts';
import type { SubmissionRow } from './submissionRows.ts';

export interface Submission {
  leagueId: string;
  seasonId: string;
  eventId?: string;
  subsessionId: number;
  sessionNum: number;
  /** Names the finish: the league takes each only once. */
  captureKey: string;
  /** ISO time. */
  capturedAt: string;
  label: string;
  rows: readonly SubmissionRow[];
}

export interface SubmissionReply {
  resultSetId: string;
  eventId: string;
  sessionId: string;
  /** The league had it already. */
  duplicate: boolean;
  unscheduledEvent: boolean;
  /** It has refused an earlier copy. */
  previousRejected: boolean;
  /** What its own rules made of it. */
  autoConfirm: Fields | null;
  warnings: readonly { code: string }[];
}

export type SubmissionResult =
  { ok: true; response: SubmissionReply } | { ok: false; error: string; status?: number | null };

/** Sixty rows take a moment to be stored and checked. */
const TIMEOUT_MS = 30_000;

/** Hands the finish of a race to the league, which confirms it. */
export async function submitLeagueResults(
  hosted: Pick<HostedBackend, 'call'>,
  submission: Submission,
): Promise<SubmissionResult> {
  const { rows } = submission;
  if (rows.length === 0) return { ok: false, error: 'no-field' };
  const send = (body: object) => hosted.call('league-results-submit', body, { timeoutMs: TIMEOUT_MS });
  let reply = await send(submission);
  // An older backend knows no qualifying times.
  if (!reply.ok && reply.error === 'INVALID_INPUT' && rows.some((row) => row.qualifyingMs !== undefined))
    reply = await send({ ...submission, rows: rows.map(({ qualifyingMs: _, ...row }) => row) });
  if (!reply.ok) return { ok: false, error: reply.error, status: reply.status };

  const { body } = reply;
  const resultSetId = textOf(body.resultSetId);
  if (body.ok !== true || !resultSetId) return { ok: false, error: 'bad response' };
  const autoConfirm = recordOf(body.autoConfirm);
  return {
    ok: true,
    response: {
      resultSetId,
      eventId: textOf(body.eventId),
      sessionId: textOf(body.sessionId),
      duplicate: body.duplicate === true,
      unscheduledEvent: body.unscheduledEvent === true,
      previousRejected: body.previousRejected === true,
      autoConfirm: textOf(autoConfirm.state) ? autoConfirm : null,
      warnings: recordsOf(body.warnings).flatMap(({ code }) =>
        textOf(code) ? [{ code: textOf(code) }] : [],
      ),
    },
  };
}
