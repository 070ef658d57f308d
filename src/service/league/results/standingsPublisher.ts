// Keeps the standings on a league's own page as they are here.
import type { StandingsPublishStatus } from '#common/domain/bridge/league.ts';
import type { ProfilesSettings } from '#common/domain/settings.ts';
import type { StandingsBlock } from '#common/league/points/standingsPayloads.ts';
import { canonicalJson } from '#common/lib/canonicalJson.ts';
import type { Log } from '../../lib/log.ts';
import type { HostedBackend } from '../hosted/contracts.ts';
import { textOf } from '../hosted/fields.ts';

export interface StandingsPublisherOptions {
  getSettings(): Pick<ProfilesSettings, 'publishStandings' | 'standingsChampionshipId' | 'leagueId'>;
  activeChampionshipId(): string;
  championshipName(id: string): string;
  /** Why nothing may be published now. */
  unavailableReason(): string | null;
  /** Null while there is nothing to publish. */
  getUpload(): StandingsBlock | null;
  hosted: Pick<HostedBackend, 'call' | 'mock'>;
  log: Pick<Log, 'info' | 'warn'>;
  /**
   * Lets a caller supply its own clock; Date.now is used otherwise.
   */
  now?: () => number;
}

/** Standings change once a race: a page that is a minute behind is up to date. */
const INTERVAL_MS = 60_000;
const FIRST_MS = 10_000;
/** Several settings are often changed one after another. */
const POKE_MS = 1500;
/**
 * Checked by the regular tick, so a retry comes with the first tick after these five minutes.
 */
const RETRY_MS = 5 * 60_000;
/** Asking again won't change these. */
const FINAL_CODES: ReadonlySet<string> = new Set([
  ...['INVALID', 'INVALID_INPUT', 'FORBIDDEN', 'NOT_FOUND', 'PROFILES_DISABLED', '400', '403', '404'],
]);

/**
 * Holds the state of one publisher: what was last sent, when it may try again and the chain that
 * keeps runs apart. Ticks, pokes and manual requests all go through tick.
 */
export function createStandingsPublisher(options: StandingsPublisherOptions) {
  const { hosted, log, now = Date.now } = options;
  let current: StandingsPublishStatus = { state: 'waiting' };
  // True when current came from an unmet precondition. Such a status is out of date as soon as the
  // setting changes, so status() must not show it then.
  let isPrecondition = false;
  let published: { publishedAt: string; drivers: number } | undefined;
  let lastKey = '';
  let retryAt = 0;
  let running: Promise<void> = Promise.resolve();
  let repeat: NodeJS.Timeout | undefined;
  let first: NodeJS.Timeout | undefined;
  let soon: NodeJS.Timeout | undefined;

  // Settings are judged before availability, so a publisher that is switched off says so even in
  // demo mode. Null means that publishing may go on.
  function precondition(): StandingsPublishStatus | null {
    const { publishStandings, standingsChampionshipId, leagueId } = options.getSettings();
    if (!publishStandings || !standingsChampionshipId) return { state: 'off' };
    if (!leagueId) return { state: 'noLeague' };
    const reason = options.unavailableReason();
    return reason ? { state: 'unavailable', reason, ...published } : null;
  }

  const isOther = () => options.activeChampionshipId() !== options.getSettings().standingsChampionshipId;
  const waiting = (): StandingsPublishStatus => ({
    state: 'waiting',
    ...published,
    ...(isOther() && { reason: 'otherChampionship' }),
  });

  function set(status: StandingsPublishStatus, fromPrecondition = false) {
    current = status;
    isPrecondition = fromPrecondition;
  }

  function fail(reason: string, details: { error?: unknown } = {}) {
    const stopped = FINAL_CODES.has(reason);
    // Infinity holds back the regular ticks for good, even with changed standings; a poke or a
    // forced run gets past it.
    retryAt = stopped ? Number.POSITIVE_INFINITY : now() + RETRY_MS;
    set({ state: 'error', reason, stopped, ...published });
    log.warn(`[league-standings] publish failed (${reason})`, details);
  }

  function succeed(key: string, publishedAt: string, drivers: number) {
    lastKey = key;
    retryAt = 0;
    published = { publishedAt, drivers };
    set({ state: 'published', ...published });
  }

  async function run(force: boolean): Promise<void> {
    const unmet = precondition();
    if (unmet) {
      // Forgetting the key makes the same standings go out again once the condition is met.
      lastKey = '';
      // While merely unavailable, the last publication is still worth showing; after a switch-off
      // or without a league it is not.
      if (unmet.state !== 'unavailable') published = undefined;
      return set(unmet, true);
    }
    if (isOther()) return set(waiting());
    const upload = options.getUpload();
    if (!upload) return set(waiting());
    const { leagueId } = options.getSettings();
    // The league is part of the key, so equal standings are sent again after a change of league.
    // Canonical JSON keeps the order of object keys from looking like a change.
    const key = `${leagueId}|${canonicalJson(upload)}`;
    if (!force && (key === lastKey || now() < retryAt)) return;

    const drivers = upload.rows.length;
    const at = new Date(now()).toISOString();
    if (hosted.mock) return succeed(key, at, drivers);
    const reply = await hosted.call('league-standings-publish', { leagueId, standings: upload });
    if (reply.ok) {
      const { publishedAt, drivers: taken } = reply.body;
      succeed(key, textOf(publishedAt) || at, typeof taken === 'number' ? taken : drivers);
      log.info(`[league-standings] published ${drivers} drivers`);
    } else if (reply.error === 'NOT_SIGNED_IN') {
      // Sets no pause, so the next tick may ask again without waiting five minutes.
      set({ state: 'unavailable', reason: 'notSignedIn', ...published });
    } else fail(reply.status === null ? 'offline' : reply.error);
  }

  /** One after another. */
  function tick(force = false): Promise<void> {
    // Each run starts after the one before has ended, so two can't send at once. The catch turns
    // an exception into a failed status and keeps the chain usable for later ticks.
    running = running.then(() => run(force)).catch((error) => fail('internal', { error }));
    return running;
  }

  function status(): StandingsPublishStatus {
    const { standingsChampionshipId: id } = options.getSettings();
    const championship = id ? options.championshipName(id) : '';
    // The stored status may be up to a tick old, so settings are read afresh here. Without a
    // settled result that fits them, waiting is shown.
    const isSettled = !isPrecondition && !isOther() && current.state !== 'waiting';
    const now = precondition() ?? (isSettled ? current : waiting());
    return championship ? { ...now, championship } : now;
  }

  return {
    status,
    start(intervalMs = INTERVAL_MS) {
      // A second interval would overwrite the handle of the first, which stop could then no longer
      // clear.
      if (repeat) return;
      // With unref the timers don't keep the process alive on their own.
      repeat = setInterval(() => void tick(), intervalMs).unref();
      first = setTimeout(() => void tick(), FIRST_MS).unref();
    },
    stop() {
      clearInterval(repeat);
      clearTimeout(first);
      clearTimeout(soon);
    },
    /** Something that it depends on was changed: tries again, whatever went wrong before. */
    poke() {
      // Restarts the delay: changes at 0 and 1000 ms lead to one run at 2500 ms.
      clearTimeout(soon);
      soon = setTimeout(() => {
        retryAt = 0;
        void tick();
      }, POKE_MS).unref();
    },
    async publishNow(): Promise<StandingsPublishStatus> {
      // Waits for runs already queued before its own, so the status returned follows the forced
      // try.
      await tick(true);
      return status();
    },
  };
}
