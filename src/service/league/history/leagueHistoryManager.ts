// Follows one league's past: shows the last good copy at once, and asks from time to time whether there is a newer one.
import { emptyLeagueHistory, type LeagueHistory } from '#common/domain/live/payloads.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Log } from '../../lib/log.ts';
import { normalizeLeagueHistory } from './normalizeLeagueHistory.ts';
import type { HistoryPull } from './pullLeagueHistory.ts';

export interface HistoryStorage {
  /** Rejects for a file that can't be read. */
  read(): Promise<unknown>;
  write(document: object): Promise<void>;
  clear(): Promise<void>;
}

export interface LeagueHistoryOptions {
  /** Null while none is followed, or the operator may not see it. */
  leagueId(): string | null;
  pull(leagueId: string, knownVersion: string | null): Promise<HistoryPull>;
  publish(history: LeagueHistory): void;
  storage: HistoryStorage;
  log: Pick<Log, 'info' | 'warn'>;
  now?: () => number;
}

interface Copy {
  version: string;
  history: LeagueHistory;
}

const VERSION = 1;
const WAIT_MS = 10 * 60_000;
/** Nothing is there to show yet. */
const WAIT_WITHOUT_COPY_MS = 60_000;
/** The backend understood, and won't answer otherwise soon. */
const WAIT_AFTER_REFUSAL_MS = 30 * 60_000;

export function createLeagueHistoryManager(options: LeagueHistoryOptions) {
  const { pull, publish, storage, log, now = Date.now } = options;
  let league: string | null = null;
  let good: Copy | null = null;
  let lastAttempt = 0;
  let waitMs = WAIT_MS;
  /** The copy is shown as one that could not be checked. */
  let isStale = false;
  /** Also while the saved copy is read. */
  let running: Promise<void> | null = null;

  const isoNow = () => new Date(now()).toISOString();
  const withStatus = (status: LeagueHistory['status']) => ({
    ...emptyLeagueHistory(),
    status,
    leagueId: league ?? '',
  });

  async function enter(next: string | null) {
    league = next;
    good = null;
    lastAttempt = 0;
    waitMs = WAIT_MS;
    isStale = false;
    if (!next) return publish(emptyLeagueHistory());
    const saved = readSaved(await storage.read().catch(() => undefined), next);
    if (league !== next) return;
    good = saved;
    publish(saved?.history ?? withStatus('loading'));
  }

  async function refresh(asked: string) {
    lastAttempt = now();
    const answer = await pull(asked, good?.version ?? null);
    if (league !== asked) return;
    if (!answer.ok) return fail(asked, answer.error, answer.status);
    waitMs = WAIT_MS;
    if (!answer.unchanged) return take(answer);
    // Without a copy there is nothing that could be unchanged: the next try gets all of it.
    if (good) confirm(good);
    else lastAttempt = 0;
  }

  /** Pages get it again only when they were told that it may be out of date: it is large. */
  function confirm({ version, history }: Copy) {
    good = { version, history: { ...history, checkedAt: isoNow() } };
    if (isStale) publish(good.history);
    isStale = false;
  }

  async function take({ version, history }: Copy) {
    if (good?.version === version) return confirm(good);
    const status = history.races.length > 0 ? 'ready' : 'empty';
    const at = isoNow();
    good = { version, history: { ...history, leagueId: league ?? '', status, fetchedAt: at, checkedAt: at } };
    isStale = false;
    publish(good.history);
    log.info(
      `[leagueHistory] ${history.races.length} races, ${history.drivers.length} drivers (v ${version})`,
    );
    await storage
      .write({ v: VERSION, leagueId: league, ...good })
      .catch((error) => log.warn(`[leagueHistory] cache save failed (${codeOf(error)})`));
  }

  async function fail(asked: string, error: string, status: number | null) {
    const isClientError = status !== null && status >= 400 && status < 500 && status !== 429;
    waitMs = isClientError ? WAIT_AFTER_REFUSAL_MS : good ? WAIT_MS : WAIT_WITHOUT_COPY_MS;
    if (status === 403) {
      good = null;
      publish(withStatus('error'));
      log.warn(`[leagueHistory] pull refused (${error}); saved history dropped`);
      const file = await storage.read().catch(() => undefined);
      if (isRecord(file) && file.leagueId !== asked) return;
      await storage
        .clear()
        .catch((failure) => log.warn(`[leagueHistory] cache delete failed (${codeOf(failure)})`));
      return;
    }
    isStale = good !== null;
    publish(good ? { ...good.history, status: 'error' } : withStatus('error'));
    const kept = good ? '; last good history kept, marked stale' : '';
    log.warn(`[leagueHistory] pull failed (${error})${kept}`);
  }

  function run(step: () => Promise<void>) {
    const mine = step().finally(() => {
      if (running === mine) running = null;
    });
    running = mine;
  }

  return {
    /** Every few seconds, and after each change of the settings. */
    tick(): void {
      const target = options.leagueId();
      if (target !== league) run(() => enter(target));
      else if (target !== null && !running && (lastAttempt === 0 || now() - lastAttempt >= waitMs)) {
        run(() => refresh(target));
      }
    },
    /** Asks as soon as possible. */
    askAgain(): void {
      lastAttempt = 0;
    },
    whenIdle: () => running ?? Promise.resolve(),
  };
}

/** Null for another league's, and for what isn't whole. */
function readSaved(file: unknown, leagueId: string): Copy | null {
  if (!isRecord(file) || file.v !== VERSION || file.leagueId !== leagueId) return null;
  const { version, history } = file;
  if (typeof version !== 'string' || !isRecord(history)) return null;
  return { version, history: normalizeLeagueHistory(history) };
}

function codeOf(error: unknown): string {
  return (error as NodeJS.ErrnoException).code ?? 'error';
}
