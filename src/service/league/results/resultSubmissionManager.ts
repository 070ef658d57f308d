// Lets the operator confirm the results that were handed in last: only what a check has just shown to him.
import type { ConfirmAnswer, ConfirmCheck } from '#common/domain/bridge/league.ts';
import { deployment } from '#common/domain/deployment.ts';
import type { CloudSeasonLink } from '#common/league/points/types.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import type { Log } from '../../lib/log.ts';
import type { HostedBackend, HostedReply } from '../hosted/contracts.ts';
import { numberOf, recordOf, recordsOf, textOf } from '../hosted/fields.ts';
import type { LastSubmission, LastSubmissions, lastSubmissionsFile } from './lastSubmissionsFile.ts';

export interface ResultSubmissionOptions {
  file: ReturnType<typeof lastSubmissionsFile>;
  /** The official season of a championship. */
  linkOf(championshipId: string): CloudSeasonLink | null;
  hosted: Pick<HostedBackend, 'call' | 'mock'>;
  /** Brings the standings in line with what was confirmed. */
  sync(championshipId: string): Promise<{ ok: boolean }>;
  log: Pick<Log, 'info'>;
}

export type ResultSubmissionManager = ReturnType<typeof createResultSubmissionManager>;

const FUNCTION = 'league-results';
const CHECK_TIMEOUT_MS = 15_000;
/** The league asks the simulator's service before it confirms. */
const CONFIRM_TIMEOUT_MS = 60_000;

export function createResultSubmissionManager({ file, linkOf, hosted, sync, log }: ResultSubmissionOptions) {
  const checked = new Map<string, { resultSetId: string; canConfirm: boolean }>();
  let all: Promise<LastSubmissions> | null = null;
  let isConfirming = false;
  const load = () => (all ??= file.load());

  async function record(championshipId: string, entry: LastSubmission): Promise<void> {
    checked.delete(championshipId);
    const next = load().then((known) => ({ ...known, [championshipId]: entry }));
    all = next;
    await file.save(await next);
  }

  async function lastSubmission(championshipId: string): Promise<LastSubmission | null> {
    const link = linkOf(championshipId);
    const known = await load();
    const entry = Object.hasOwn(known, championshipId) ? known[championshipId] : undefined;
    return link && entry?.leagueId === link.leagueId && entry.seasonId === link.seasonId ? entry : null;
  }

  async function check(championshipId: string): Promise<ConfirmCheck> {
    checked.delete(championshipId);
    const submission = await lastSubmission(championshipId);
    if (!submission) return { canConfirm: false, reason: 'noSubmission', blockers: [] };
    const { resultSetId, leagueId } = submission;
    if (hosted.mock) {
      checked.set(championshipId, { resultSetId, canConfirm: true });
      const seasonName = linkOf(championshipId)?.seasonName || 'Mock season';
      return {
        canConfirm: true,
        reason: 'ready',
        role: 'owner',
        blockers: [],
        pending: [],
        scoringSeq: 1,
        summary: { seasonName, roundLabel: 'Round 1', sessionLabel: 'Race', drivers: 0, winner: null },
        submission: shownSubmission(submission),
      };
    }
    const reply = await hosted.call(
      FUNCTION,
      { action: 'confirmCheck', leagueId, resultSetId },
      { bearer: true, timeoutMs: CHECK_TIMEOUT_MS },
    );
    if (!reply.ok) return refusedCheck(reply);
    const answer = readCheck(reply.body);
    if (!answer) return { canConfirm: false, reason: 'unsupported' };
    checked.set(championshipId, { resultSetId, canConfirm: answer.canConfirm });
    return { ...answer, submission: shownSubmission(submission) };
  }

  async function confirmNow(
    championshipId: string,
    expectedSeq: unknown,
    resultSetId: unknown,
  ): Promise<ConfirmAnswer> {
    const submission = await lastSubmission(championshipId);
    const shown = checked.get(championshipId);
    const isShown =
      submission !== null &&
      submission.resultSetId === shown?.resultSetId &&
      (!resultSetId || resultSetId === submission.resultSetId) &&
      Number.isSafeInteger(expectedSeq);
    if (!isShown) {
      const fresh = await check(championshipId);
      return { ok: false, reason: fresh.canConfirm ? 'stale' : 'notAllowed', check: fresh };
    }
    if (!shown?.canConfirm) return { ok: false, reason: 'notAllowed', check: await check(championshipId) };

    checked.delete(championshipId);
    if (hosted.mock) {
      const { ok } = await sync(championshipId);
      return { ok: true, standingsVersion: null, synced: ok };
    }
    const reply = await hosted.call(
      FUNCTION,
      {
        action: 'resultSetConfirm',
        leagueId: submission.leagueId,
        resultSetId: submission.resultSetId,
        expectedSeq,
      },
      { bearer: true, timeoutMs: CONFIRM_TIMEOUT_MS },
    );
    const tell = (text: string) => log.info(`confirm: "${championshipId}" ${text}`);
    if (!reply.ok) return refusedConfirm(championshipId, reply, tell);
    const { standingsVersion } = reply.body;
    const version = typeof standingsVersion === 'number' ? standingsVersion : null;
    tell(`confirmed in the hub from the app (standings v${version ?? '-'}); syncing`);
    const { ok } = await sync(championshipId);
    return { ok: true, standingsVersion: version, synced: ok };
  }

  async function refusedConfirm(
    championshipId: string,
    { error, message, status }: Refusal,
    tell: (text: string) => void,
  ): Promise<ConfirmAnswer> {
    if (error === 'NOT_SIGNED_IN')
      return { ok: false, reason: 'notAllowed', check: { canConfirm: false, reason: 'signedOut' } };
    if (error === 'IRACING_UNAVAILABLE') {
      tell('not confirmed (IRACING_UNAVAILABLE)');
      const told = message && message !== error ? message : null;
      return {
        ok: false,
        reason: 'iracingUnavailable',
        message:
          told ??
          'iRacing did not answer, so it was not confirmed. Try again in a few minutes or confirm in the hub.',
      };
    }
    if (status === null || status >= 500 || error === 'bad response') {
      tell(`outcome unknown (${status ?? 'unreachable or timed out'}); re-checking`);
      const text = "Couldn't tell if it was confirmed - checking again.";
      return { ok: false, reason: 'uncertain', message: text, check: await check(championshipId) };
    }
    if (error === 'STALE') {
      tell('STALE, re-checked for the operator');
      return { ok: false, reason: 'stale', check: await check(championshipId) };
    }
    tell(`refused (${error})`);
    return { ok: false, reason: 'refused', code: error, ...(message && { message }) };
  }

  return {
    record,
    lastSubmission,
    /** By championship: what the league has got of it, also before the last start. */
    async all(): Promise<[championshipId: string, submission: LastSubmission][]> {
      const found = Object.keys(await load()).map(async (id) => [id, await lastSubmission(id)] as const);
      return (await Promise.all(found)).flatMap(([id, submission]) => (submission ? [[id, submission]] : []));
    },
    check,
    /** The league's page, at the results that were handed in last. */
    async hubUrl(championshipId: string): Promise<string | null> {
      const link = linkOf(championshipId);
      const base = deployment.leagueHubUrl.replace(/\/+$/, '');
      if (!link || !base) return null;
      const submission = await lastSubmission(championshipId);
      const page = `${base}/leagues/${encodeURIComponent(link.leagueId)}`;
      return submission ? `${page}/results/${encodeURIComponent(submission.resultSetId)}` : page;
    },
    async confirm(
      championshipId: string,
      expectedSeq: unknown,
      resultSetId: unknown,
    ): Promise<ConfirmAnswer> {
      if (isConfirming) return { ok: false, reason: 'busy' };
      isConfirming = true;
      try {
        return await confirmNow(championshipId, expectedSeq, resultSetId);
      } finally {
        isConfirming = false;
      }
    },
  };
}

type Refusal = Extract<HostedReply, { ok: false }>;

function refusedCheck({ error, message, status }: Refusal): ConfirmCheck {
  const no = (reason: ConfirmCheck['reason'], text?: string): ConfirmCheck => ({
    canConfirm: false,
    reason,
    ...(text && { message: text }),
  });
  if (error === 'NOT_SIGNED_IN' || status === 401) return no('signedOut');
  if (error === 'bad response') return no('unsupported');
  if (status === null || status >= 500)
    return no('failed', 'Could not reach the hub. Try again or review it in the hub.');
  if (error === 'INVALID' || error === 'INVALID_INPUT') return no('unsupported');
  return no(status === 429 ? 'rateLimited' : status === 404 ? 'notFound' : 'forbidden', message);
}

/** Null for an answer that shows nothing to confirm. */
function readCheck(body: Fields): ConfirmCheck | null {
  const { canConfirm, scoringSeq, role } = body;
  if (typeof canConfirm !== 'boolean' || typeof scoringSeq !== 'number' || !body.summary) return null;
  const summary = recordOf(body.summary);
  const blockers = recordsOf(body.blockers).map(({ code, message }) => ({
    code: textOf(code),
    message: textOf(message),
  }));
  const isReady = canConfirm && blockers.length === 0;
  return {
    ...{ canConfirm: isReady, reason: isReady ? 'ready' : 'blocked', scoringSeq, blockers },
    ...(textOf(role) && { role: textOf(role) }),
    pending: recordsOf(body.pending).map(({ code }) => ({ code: textOf(code) })),
    summary: {
      seasonName: textOf(summary.seasonName),
      roundLabel: textOf(summary.roundLabel),
      sessionLabel: textOf(summary.sessionLabel),
      drivers: numberOf(summary.drivers),
      winner: textOf(summary.winner) || null,
    },
  };
}

function shownSubmission(submission: LastSubmission): ConfirmCheck['submission'] {
  const { eventId, sessionId, at } = submission;
  return {
    ...submission,
    eventId: eventId || null,
    sessionId: sessionId || null,
    warnings: [...submission.warnings],
    at: new Date(at).toISOString(),
  };
}
