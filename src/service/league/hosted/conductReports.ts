// Incidents for a league's stewards, and what they have decided.
import type { StewardDecision } from '#common/domain/bridge/reports.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import type { HostedBackend, HostedReply } from './contracts.ts';
import { recordOf, recordsOf, textOf } from './fields.ts';

export interface ConductReport {
  leagueId: string;
  /** The scheduled event of the round on air. */
  eventId: string;
  /** Customer ids. */
  cars: readonly number[];
  /**
   * Sent only as a whole number from 1 up; null and 0 leave the field out of the request.
   */
  lap?: number | null;
  /**
   * An empty text is left out like null.
   */
  timeInSession?: string | null;
  description: string;
}

/**
 * The reason is a short code chosen by refusal, or 'error' for an answer that can't be read. The
 * message is there only when the backend's text says more than its code.
 */
export type ConductRefusal = { ok: false; reason: string; message?: string };

const MOST_CARS = 4;
/**
 * The keys are also field names: cut finds the limit for a field by the name it reads.
 */
const MOST_TEXT = { driverName: 80, carNumber: 4, kind: 40, summary: 300, message: 200 } as const;

/**
 * The backend's codes and the reasons told to callers. Two codes mean the same here, and a code
 * not listed is judged by its status.
 */
const reasons = new Map([
  ['NOT_SIGNED_IN', 'signedOut'],
  ['UNAUTHENTICATED', 'signedOut'],
  ['FORBIDDEN', 'forbidden'],
  ['STEWARDING_OFF', 'stewardingOff'],
  ['NOT_FOUND', 'notFound'],
  ['INVALID_INPUT', 'invalid'],
]);

export async function createConductReport(
  hosted: Pick<HostedBackend, 'call'>,
  { leagueId, eventId, cars, lap, timeInSession, description }: ConductReport,
): Promise<{ ok: true; reportId: string } | ConductRefusal> {
  // Repeated cars are removed before the list is cut, so [1, 1, 2, 3, 4, 5] is sent as [1, 2, 3,
  // 4].
  const reply = await hosted.call(
    'league-conduct',
    {
      action: 'reportCreate',
      leagueId,
      eventId,
      description,
      cars: [...new Set(cars)].slice(0, MOST_CARS),
      ...(isWholeWithin(lap, 1) && { lap }),
      ...(timeInSession && { timeInSession }),
    },
    { bearer: true },
  );
  if (!reply.ok) return refusal(reply);
  const { id } = recordOf(reply.body.report);
  return reply.body.ok === true && typeof id === 'string'
    ? { ok: true, reportId: id }
    : { ok: false, reason: 'error' };
}

export async function listConductReports(
  hosted: Pick<HostedBackend, 'call'>,
  leagueId: string,
  eventId: string,
): Promise<{ ok: true; decisions: StewardDecision[] } | ConductRefusal> {
  // The question names no event, so the reply can hold decisions of other events;
  // parseConductDecisions picks out the wanted ones.
  const question = { action: 'reportsList', leagueId, state: 'decided' };
  const reply = await hosted.call('league-conduct', question, { bearer: true });
  // Takes just the reason and leaves the backend's message out.
  if (!reply.ok) return { ok: false, reason: refusal(reply).reason };
  const { ok, reports } = reply.body;
  if (ok !== true || !Array.isArray(reports)) return { ok: false, reason: 'error' };
  return { ok: true, decisions: parseConductDecisions(reports, eventId) };
}

/** Those of the event that have been decided. */
export function parseConductDecisions(reports: unknown, eventId: string): StewardDecision[] {
  // An empty array makes flatMap skip a report, so one unusable report doesn't cost the others.
  return recordsOf(reports).flatMap(({ id, eventId: of, state, source, decision }) => {
    const made = recordOf(decision);
    const { custId } = made;
    if (of !== eventId || state !== 'decided' || typeof id !== 'string' || !isWholeWithin(custId, 1))
      return [];
    // Points may come as text: '3' gives 3, and 'x' gives NaN and so 0. The public summary is
    // passed on only when published is exactly true.
    return {
      reportId: id,
      custId,
      driverName: cut(made, 'driverName') ?? `#${custId}`,
      carNumber: cut(made, 'carNumber'),
      kind: cut(made, 'kind') ?? 'decision',
      penaltyPoints: Number(made.penaltyPoints) || 0,
      summary: cut(made, 'summary'),
      publicSummary: made.published === true ? cut(made, 'publicSummary', MOST_TEXT.summary) : null,
      postRace: Boolean(made.postRace),
      fromApp: source === 'app',
    };
  });
}

/**
 * A name without an entry gives an undefined limit, and slice then keeps the whole text. That is
 * why publicSummary is read with a limit of its own.
 */
function cut(fields: Fields, name: string, most = MOST_TEXT[name as keyof typeof MOST_TEXT]): string | null {
  return textOf(fields[name]).trim().slice(0, most) || null;
}

/**
 * The code wins over the status: 'STEWARDING_OFF' with status 409 gives 'stewardingOff', while an
 * unknown code with 409 gives 'error'.
 */
function refusal({ error, status, message }: Extract<HostedReply, { ok: false }>): ConductRefusal {
  const byStatus = status === 401 ? 'signedOut' : status === 403 ? 'forbidden' : 'error';
  return {
    ok: false,
    reason: reasons.get(error) ?? byStatus,
    ...(message && message !== error && { message: message.slice(0, MOST_TEXT.message) }),
  };
}
