// Hands the finishes of an official championship to its league, each of them once.
import type { CloudSeasonLink } from '#common/league/points/types.ts';
import type { Log } from '../../lib/log.ts';
import { classifyCloudError } from '../../shell/account/cloudErrors.ts';
import type { ShowUsage } from '../../shell/usage/showUsage.ts';
import type { RacedField } from '../contracts.ts';
import type { HostedBackend } from '../hosted/contracts.ts';
import { EVENTS_TRIES, EVENTS_WAIT_MS } from '../season/constants.ts';
import type { LiveEvent, SeasonState, SeasonSubmission } from '../season/contracts.ts';
import { matchEventByDay } from '../season/matchSeasonEvent.ts';
import { checkCarNumbers } from './checkCarNumbers.ts';
import type { ResultSubmissionManager } from './resultSubmissionManager.ts';
import { type SubmissionRecord, submissionRecord } from './submissionRecord.ts';
import { submissionRows } from './submissionRows.ts';
import { type Submission, type SubmissionResult, submitLeagueResults } from './submitLeagueResults.ts';
import type { UnsentFinish, UnsentFinishes } from './unsentFinishesFile.ts';

export interface FinishSubmitterOptions {
  hosted: Pick<HostedBackend, 'call' | 'mock'>;
  /** Why nothing may leave this machine. */
  refusal(): string | null;
  /** Whose data is in use: championships of other leagues are put away, and not gone. */
  dataScope(): string;
  /** The official season of a championship. */
  linkOf(championshipId: string): CloudSeasonLink | null;
  stateOf(championshipId: string, link: CloudSeasonLink): SeasonState;
  sync(championshipId: string): Promise<{ ok: boolean; isPassing?: true }>;
  nameOf(championshipId: string): string;
  /** The number of the event that is driven without a league; 0 unless such results may be handed in. */
  offlineSubsession(): number;
  manager: Pick<ResultSubmissionManager, 'record' | 'all'>;
  /** An attempt has ended: the simulator may be closed already, and nothing else would show it. */
  onAttempt(): void;
  unsent: UnsentFinishes;
  usage: Pick<ShowUsage, 'noteOutcome' | 'trackEvent'>;
  log: Pick<Log, 'info' | 'warn'>;
  now?: () => number;
}

interface Finish extends UnsentFinish {
  /** Of the race: its championship may follow another season by now. */
  link: CloudSeasonLink;
}

/** Till the league's services are back; the last wait is repeated. */
const RETRY_MS = [30_000, 60_000, 2 * 60_000, 5 * 60_000, 10 * 60_000] as const;
/** By then the league has scored the round some other way. */
const GIVE_UP_MS = 7 * 24 * 3_600_000;

/** The operator may sign in again, and a cut answer come whole. */
const passingErrors: ReadonlySet<string> = new Set([
  ...['bad response', 'NOT_SIGNED_IN', 'UNAUTHENTICATED', '401'],
]);

const skipReasons = {
  'duplicate-car-number': 'its car number gives the same placeholder ID as another car',
  'no-numeric-car-number': 'its car number has no digits for a placeholder ID',
} as const;

export function createFinishSubmitter(options: FinishSubmitterOptions) {
  const { hosted, stateOf, sync, nameOf, manager, unsent, usage, log, now = Date.now } = options;
  const sent = new Set<string>();
  const running = new Map<string, Promise<SeasonSubmission>>();
  const retries = new Map<string, { timer: NodeJS.Timeout; again: () => void }>();
  const waiting = new Map<string, Finish>();
  const last = new Map<string, { seasonId: string; record: SubmissionRecord }>();
  const isFollowed = ({ championshipId, link }: Finish) =>
    options.linkOf(championshipId)?.seasonId === link.seasonId;

  async function submit(
    championshipId: string,
    link: CloudSeasonLink,
    field: RacedField,
    trigger: SubmissionRecord['trigger'],
  ): Promise<SeasonSubmission> {
    const asked = finishToSend(championshipId, link, field, trigger);
    if (!asked.ok) return asked;
    const { key, finish } = asked;
    if (trigger === 'auto' && sent.has(key)) return { ok: true, duplicate: true, rows: 0, confirmed: false };
    return once(key, () => send(finish, key, 0));
  }

  /**
   * Hands the finish in a little later, since the league takes it once: until then a newer one takes its place.
   * `dataScope`: that of the championship.
   */
  function hold(championshipId: string, link: CloudSeasonLink, field: RacedField, dataScope: string) {
    const asked = finishToSend(championshipId, link, field, 'auto');
    if (!asked.ok || sent.has(asked.key) || running.has(asked.key)) return;
    const { key } = asked;
    const finish = { ...asked.finish, dataScope };
    waiting.set(key, finish);
    keepWaiting();
    clearTimeout(retries.get(key)?.timer);
    tryLater(finish, key, 0);
  }

  function finishToSend(
    championshipId: string,
    link: CloudSeasonLink,
    field: RacedField,
    trigger: SubmissionRecord['trigger'],
  ): { ok: true; key: string; finish: Finish } | { ok: false; error: string } {
    const refusal = link.mode === 'official' ? options.refusal() : 'not official';
    if (refusal) return { ok: false, error: refusal };
    const isTest = !(field.subSessionId > 0);
    const subsessionId = isTest ? options.offlineSubsession() : field.subSessionId;
    if (!(subsessionId > 0)) return { ok: false, error: 'no-subsession' };
    const captureKey = `${subsessionId}-${field.sessionNum}`;
    const submission: Submission = {
      leagueId: link.leagueId,
      seasonId: link.seasonId,
      subsessionId,
      sessionNum: field.sessionNum,
      captureKey,
      capturedAt: new Date(now()).toISOString(),
      label: field.label.slice(0, 80),
      rows: submissionRows(isTest ? withPlaceholders(field) : field.cars, field.drivers),
    };
    const dataScope = options.dataScope();
    const finish = { dataScope, championshipId, link, submission, trigger, isTest };
    return { ok: true, key: keyOf(championshipId, captureKey), finish };
  }

  /** Two who send the same finish at one time send it once. */
  function once(key: string, run: () => Promise<SeasonSubmission>): Promise<SeasonSubmission> {
    clearTimeout(retries.get(key)?.timer);
    retries.delete(key);
    const known = running.get(key);
    if (known) return known;
    const attempt = run().finally(() => running.delete(key));
    running.set(key, attempt);
    return attempt;
  }

  async function send(raced: Finish, key: string, tries: number): Promise<SeasonSubmission> {
    const { championshipId, link, trigger, isTest } = raced;
    // Who pushes it once more has a newer classification.
    if (waiting.get(key) !== raced) {
      waiting.set(key, raced);
      keepWaiting();
    }
    const submission = await withEvent(raced);
    const finish = { ...raced, submission };
    waiting.set(key, finish);
    if (submission.eventId !== raced.submission.eventId) keepWaiting();
    const { captureKey, label, rows } = submission;
    const result = hosted.mock ? mockSubmission(submission) : await submitLeagueResults(hosted, submission);
    const record = submissionRecord(result, trigger, captureKey, now());
    const shown = isTest ? { ...record, offlineTest: true as const } : record;
    // Of another season the operator sees and confirms nothing here.
    if (isFollowed(finish)) last.set(championshipId, { seasonId: link.seasonId, record: shown });
    options.onAttempt();
    usage.noteOutcome('results_submit', result.ok ? 'ok' : classifyCloudError(result.error));
    const name = nameOf(championshipId);
    if (!result.ok) {
      log.warn(
        `[runtime] cloud: finish submit for "${name}" failed (${result.error}); "Push last finish now" resends it`,
      );
      retryLater(finish, key, tries, result);
      return result;
    }

    const { response } = result;
    const { duplicate, previousRejected, autoConfirm } = response;
    sent.add(key);
    forget(key);
    usage.trackEvent('league_results_submit', { cars: rows.length });
    const confirmed = autoConfirm?.state === 'confirmed';
    const sentAs = {
      ok: true,
      resultSetId: response.resultSetId,
      duplicate,
      rows: rows.length,
      confirmed,
    } as const;
    const test = isTest ? ' in OFFLINE TEST MODE (synthetic subsession, AI placeholder IDs)' : '';
    const again = duplicate
      ? ', already there'
      : previousRejected
        ? ', sent again: the earlier copy was rejected in the hub'
        : '';
    log.info(
      `[runtime] cloud: sent the ${rows.length}-car finish "${label}" to "${name}" for review${test} (${captureKey}${again})`,
    );
    // A championship that is put away has it to confirm once it is back.
    if (options.linkOf(championshipId) && !isFollowed(finish)) return sentAs;
    await manager.record(championshipId, {
      leagueId: link.leagueId,
      seasonId: link.seasonId,
      resultSetId: response.resultSetId,
      eventId: response.eventId || submission.eventId || '',
      sessionId: response.sessionId,
      warnings: response.warnings,
      at: now(),
    });
    if (confirmed) void sync(championshipId).catch(() => {});
    return sentAs;
  }

  /** The league knows the finish by its key: one that arrived without an answer isn't filed twice. */
  function retryLater(finish: Finish, key: string, tries: number, { error, status }: Failure) {
    const isDown = (status ?? 0) >= 500 || classifyCloudError(error) === 'network';
    const isOpen = isDown || passingErrors.has(error);
    if (isOpen && !isTooOld(finish)) tryLater(finish, key, tries);
    else forget(key);
  }

  function tryLater(finish: Finish, key: string, tries: number) {
    const wait = RETRY_MS[Math.min(tries, RETRY_MS.length - 1)];
    const again = () => {
      if (hasEnded(finish)) return forget(key);
      // Beside a made-up race it waits for the next start.
      if (!options.refusal()) void once(key, () => send(finish, key, tries + 1));
    };
    retries.set(key, { timer: setTimeout(again, wait).unref(), again });
  }

  /** Another season may have taken its place; without any, the operator or the league has ended it. */
  function hasEnded({ dataScope, championshipId }: UnsentFinish): boolean {
    const scope = options.dataScope();
    return (dataScope ?? scope) === scope && !options.linkOf(championshipId);
  }

  const isTooOld = ({ submission }: UnsentFinish) => now() - Date.parse(submission.capturedAt) > GIVE_UP_MS;

  function forget(key: string) {
    if (waiting.delete(key)) keepWaiting();
  }

  function keepWaiting() {
    void unsent.save([...waiting.values()].map(({ link: _, ...finish }) => finish));
  }

  /** What the league hasn't taken before the last stop, and what still waits there for the operator's yes. */
  async function resume(): Promise<void> {
    // At once: a race that ends meanwhile is written in their place.
    const kept = unsent.load();
    for (const [championshipId, { resultSetId, seasonId, at }] of await manager.all()) {
      if (last.has(championshipId)) continue;
      const record = { at, trigger: 'auto', captureKey: '', resultSetId, result: 'sent' } as const;
      last.set(championshipId, { seasonId, record });
    }
    for (const finish of await kept) {
      const { championshipId, submission } = finish;
      const { leagueId, seasonId } = submission;
      const link = { mode: 'official', leagueId, seasonId };
      const key = keyOf(championshipId, submission.captureKey);
      if (hasEnded(finish) || isTooOld(finish) || waiting.has(key)) continue;
      const known = { ...finish, link };
      waiting.set(key, known);
      tryLater(known, key, 0);
    }
    if (waiting.size > 0) keepWaiting();
  }

  async function withEvent(finish: Finish): Promise<Submission> {
    const { championshipId, link } = finish;
    const { eventId: known, ...submission } = finish.submission;
    const { subsessionId, captureKey, capturedAt, label } = submission;
    // Nobody reads that season any more: what it said before stands.
    if (known && !isFollowed(finish)) return finish.submission;
    const { liveEvents, branding } = isFollowed(finish)
      ? await stateWithEvents(championshipId, link)
      : stateOf(championshipId, link);
    const match = matchEventByDay(liveEvents ?? [], {
      at: Date.parse(capturedAt),
      subsessionId,
      timeZone: branding?.timezone,
    });
    const isOpen = ({ id, status, subsessionId: other }: LiveEvent) =>
      id === known && status !== 'cancelled' && other === null;
    // After a restart nobody knows any more which event's turn it was when the race began.
    const isStill = known !== undefined && (!liveEvents || liveEvents.some(isOpen));
    const eventId = isStill && match?.by !== 'subsession' ? known : match?.eventId;
    const target = eventId
      ? `scheduled event ${eventId}`
      : 'no scheduled round within the window (the server files it as an unscheduled round)';
    log.info(`[runtime] cloud: finish ${captureKey} "${label}" -> ${target}`);
    return eventId ? { ...submission, eventId } : submission;
  }

  async function stateWithEvents(championshipId: string, link: CloudSeasonLink): Promise<SeasonState> {
    const isKnown = () => hosted.mock || stateOf(championshipId, link).liveEvents !== null;
    for (let tries = 0; tries < EVENTS_TRIES && !isKnown(); tries += 1) {
      // While somebody else asks, the error of the last time says nothing.
      const answer = await sync(championshipId).catch(() => null);
      if (!answer?.isPassing) break;
      await new Promise((resolve) => setTimeout(resolve, EVENTS_WAIT_MS));
    }
    return stateOf(championshipId, link);
  }

  function withPlaceholders({ cars }: RacedField) {
    const checked = checkCarNumbers(cars);
    for (const { carNumber, driverName, reason } of checked.skipped)
      log.warn(
        `[runtime] cloud: offline test mode: AI car #${carNumber || '?'} "${driverName}" left out of the finish (${skipReasons[reason]})`,
      );
    return checked.cars;
  }

  return {
    submit,
    hold,
    resume,
    lastSubmit(championshipId: string): SubmissionRecord | null {
      const known = last.get(championshipId);
      return known && known.seasonId === options.linkOf(championshipId)?.seasonId ? known.record : null;
    },
    /** What waits goes out now: somebody has signed in. */
    retryNow() {
      for (const { again } of [...retries.values()]) again();
    },
    stop() {
      for (const { timer } of retries.values()) clearTimeout(timer);
    },
  };
}

type Failure = Extract<SubmissionResult, { ok: false }>;

const keyOf = (championshipId: string, captureKey: string) => `${championshipId}|${captureKey}`;

function mockSubmission({ captureKey, eventId = '' }: Submission): SubmissionResult {
  return {
    ok: true,
    response: {
      resultSetId: `mock-${captureKey}`,
      eventId,
      sessionId: '',
      warnings: [],
      autoConfirm: null,
      duplicate: false,
      unscheduledEvent: !eventId,
      previousRejected: false,
    },
  };
}
