// Keeps what the scoring service said last. An empty or failed answer never takes the place of a good one.
import isEqual from 'fast-deep-equal';
import type { YazrekStatus } from '#common/domain/bridge/scoring.ts';
import { defaultPointsRules, emptyChampionshipStore } from '#common/domain/league/points.ts';
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import type { ChampionshipStore, PointsRules } from '#common/league/points/types.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import type { Log } from '../../lib/log.ts';
import { classifyCloudError } from '../../shell/account/cloudErrors.ts';
import type { ShowUsage } from '../../shell/usage/showUsage.ts';
import { recordOf } from '../hosted/fields.ts';
import { mapYazrekRoster, type ScoredDriver } from './mapRoster.ts';
import { mapYazrekClassTable, pointsFromYazrekSeason } from './mapSeason.ts';
import { filled, finite, type SkippedRow, skippedSummary } from './replyFields.ts';
import {
  type EventArt,
  eventArtOf,
  groupRounds,
  mapYazrekSchedule,
  type NextRound,
  nextScoringRound,
  type RoundEvents,
  type ScoringProvenance,
  scoringProvenance,
} from './seasonRounds.ts';
import { standingsToChampionship } from './standingsToChampionship.ts';
import { type YazrekClient, YazrekError } from './yazrekClient.ts';

/**
 * Never changed in place. A change makes a new layer and carries the untouched parts over as the
 * same objects, so readers can compare by reference.
 */
export interface YazrekLayer {
  /** By customer id. Another map after every change. */
  readonly roster: ReadonlyMap<number, ScoredDriver>;
  readonly championship: ChampionshipStore | null;
  /** Null before the first one. */
  readonly schedule: { readonly rounds: readonly ScheduleRound[]; readonly hasClasses: boolean } | null;
}

export type YazrekMeta = {
  seasonName: string;
  provenance: ScoringProvenance;
  nextRound: NextRound | null;
  /** All races that the season has are scored. */
  isOver: boolean;
  /** Another one tells of another season or calendar. */
  seriesSignature: string;
};

export interface PollerOptions {
  client: Pick<YazrekClient, 'getRosters' | 'getSeason' | 'getEvents' | 'getStandings'>;
  seriesId: string;
  seasonId?: string;
  /** The operator's own, whose rules go on. */
  baseChampionship(): ChampionshipStore | null;
  usage: Pick<ShowUsage, 'noteOutcome'>;
  log: Pick<Log, 'info' | 'warn'>;
  now?: () => number;
  staleAfterMs?: number;
}

export type StandingsPoller = ReturnType<typeof createStandingsPoller>;

/**
 * The health of one group of requests. Each has its own, so that a good standings answer doesn't
 * hide a failing roster.
 */
interface Leg {
  name: 'roster/season' | 'standings';
  /** Of the last full success; 0 for never. */
  okAt: number;
  /**
   * Stays until the next full success of the same leg.
   */
  error: string | null;
  errorCode: string | null;
  skipped: number;
  /** The errors that the log has since then. */
  logged: Set<string>;
}

/** Standings change once a race night: a quarter of an hour without an answer is worth a word. */
const STALE_AFTER_MS = 15 * 60_000;
const META_MS = 60_000;

export const offStatus: YazrekStatus = {
  state: 'off',
  seriesName: null,
  seasonName: null,
  classCount: 0,
  driverCount: 0,
  lastOkAt: 0,
  error: null,
  errorCode: null,
  skippedCount: 0,
};

/**
 * Has no timers; the caller decides when to ask. `refreshSlow` should go before
 * `refreshStandings`, which builds its table from the roster and the points rules found there.
 * Failed requests make both answer false, not throw.
 */
export function createStandingsPoller(options: PollerOptions) {
  const { client, seriesId, seasonId = 'current', usage, log } = options;
  const { now = Date.now, staleAfterMs = STALE_AFTER_MS } = options;
  const slow: Leg = {
    name: 'roster/season',
    okAt: 0,
    error: null,
    errorCode: null,
    skipped: 0,
    logged: new Set(),
  };
  // The spread copies a reference to the set, so this leg needs one of its own, or an error logged
  // for one leg would be silent for the other.
  const fast: Leg = { ...slow, name: 'standings', logged: new Set() };
  let layer: YazrekLayer = { roster: new Map(), championship: null, schedule: null };
  let found = { seriesName: null as string | null, seasonName: null as string | null, classCount: 0 };
  // The raw events are kept beside the mapped schedule, because the meta record and the event art
  // need fields that it doesn't carry.
  let rounds: readonly RoundEvents[] = [];
  /** Leagues may enter the dates of later races only in the course of the season. */
  let scheduledRaces = Number.POSITIVE_INFINITY;
  let meta: YazrekMeta | null = null;
  let metaUntil = 0;
  // What a win is worth is told on air, once it is known.
  let points: PointsRules = { ...defaultPointsRules(), positionPoints: [] };
  /** The service asked to be left alone until then. */
  let quietUntil = 0;
  /** What has been said to be empty. */
  const empty = new Set<string>();

  // Answers false so that a refresh can return the call directly. Errors of other kinds get one
  // general message, so their own text reaches neither the log nor the status.
  function noteError(leg: Leg, error: unknown): false {
    const {
      message,
      code,
      retryAfterMs = 0,
    } = error instanceof YazrekError
      ? error
      : { message: 'Yazrek Scoring request failed', code: 'network', retryAfterMs: 0 };
    // The later time wins: after a request to wait 60 seconds, another failure without a wait
    // doesn't shorten it. Both legs keep to it.
    quietUntil = Math.max(quietUntil, now() + retryAfterMs);
    usage.noteOutcome('yazrek', classifyCloudError(code));
    // A dead service is asked each minute, for hours.
    if (!leg.logged.has(message)) log.warn(`[yazrek] ${leg.name} refresh failed: ${message}`);
    leg.logged.add(message);
    leg.error = message;
    leg.errorCode = code;
    return false;
  }

  // Logged once for each kind in the life of this poller.
  function noteEmpty(what: string) {
    if (!empty.has(what)) log.info(`[yazrek] ${what} came back empty - holding last-good`);
    empty.add(what);
  }

  function noteSuccess(leg: Leg, skipped: readonly SkippedRow[], rowName: string) {
    Object.assign(leg, { okAt: now(), error: null, errorCode: null });
    // After a success the same message is news again, so the next outage is logged.
    leg.logged.clear();
    usage.noteOutcome('yazrek', 'ok');
    noteSkipped(leg, skipped, rowName);
  }

  // Logs only a number that differs from the last one: with 3, 3, 0 and 3 skipped rows in a row,
  // the first and the last reply are logged.
  function noteSkipped(leg: Leg, skipped: readonly SkippedRow[], rowName: string) {
    if (skipped.length > 0 && skipped.length !== leg.skipped)
      log.info(`[yazrek] ${skipped.length} ${rowName} row(s) skipped - ${skippedSummary(skipped)}`);
    leg.skipped = skipped.length;
  }

  function takeSeason(reply: Fields) {
    const { classes, seasonName } = mapYazrekClassTable(reply);
    points = pointsFromYazrekSeason(reply, points);
    // A count that is missing or 0 leaves the earlier one. Before any count it is Infinity, and
    // the season can't be over.
    scheduledRaces = finite(recordOf(reply.season).scheduledRaces) || scheduledRaces;
    found = { ...found, classCount: classes.length, seasonName: seasonName ?? found.seasonName };
  }

  function takeEvents(reply: Fields) {
    const next = groupRounds(reply);
    // An empty calendar leaves the rounds and the schedule as they were.
    if (next.length === 0) return noteEmpty('schedule');
    rounds = next;
    // Lets the next call of `meta` work from the new rounds at once, not up to a minute later.
    metaUntil = 0;
    const schedule = mapYazrekSchedule(rounds, now());
    // An equal schedule keeps the old object, so readers don't see a change where there is none.
    if (!isEqual(schedule, layer.schedule)) layer = { ...layer, schedule };
  }

  // `hasRest` tells whether season and calendar came too. Without them the drivers are taken, but
  // the leg isn't marked as good: that would wipe out the error just noted and renew `okAt`.
  function takeRoster(reply: Fields, hasRest: boolean): boolean {
    const roster = mapYazrekRoster(reply);
    if (roster.rows.size === 0) {
      noteEmpty('roster');
      return false;
    }
    // Spread into arrays because the plain `fast-deep-equal` doesn't look into a Map and would
    // take any two for equal. A changed order of the rows also counts as a change.
    if (!isEqual([...roster.rows], [...layer.roster])) layer = { ...layer, roster: roster.rows };
    const seriesName = filled(reply.seriesName) ?? filled(recordOf(reply.series).name);
    found = { ...found, seriesName: seriesName ?? found.seriesName };
    if (hasRest) noteSuccess(slow, roster.skipped, 'roster');
    else noteSkipped(slow, roster.skipped, 'roster');
    return true;
  }

  return {
    layer: () => layer,
    /** Made anew each minute: the next round becomes the last one without any news. The same record while nothing changes. */
    meta(): YazrekMeta | null {
      // Null until the first calendar, then the kept record until its minute is up.
      if (rounds.length === 0 || now() < metaUntil) return meta;
      metaUntil = now() + META_MS;
      const seasonName = found.seasonName ?? '';
      const provenance = scoringProvenance(rounds, now(), points.positionPoints[0]);
      // The season is over when each known round is scored and the events reach the planned
      // number. Events are counted singly here: 10 rounds of two classes are 20, and with 24
      // planned the season goes on.
      meta = keepSame(meta, {
        seasonName,
        provenance,
        nextRound: nextScoringRound(rounds, now()),
        isOver: provenance.roundsScored === rounds.length && rounds.flat().length >= scheduledRaces,
        seriesSignature: [seriesId, seasonName, ...rounds.map(([{ id }]) => String(id))].join('|'),
      });
      return meta;
    },
    eventArt(round: number): EventArt | null {
      // Rounds count from 1, so 0 and numbers past the end find nothing and give null.
      const events = rounds[round - 1];
      return events ? eventArtOf(events) : null;
    },
    status(): YazrekStatus {
      // The slow leg comes first, so its error is shown when both fail.
      const failing = [slow, fast].find(({ error }) => error !== null);
      // Also one that answers nothing any more, or isn't asked.
      const isStale = [slow, fast].some(({ okAt }) => okAt > 0 && now() - okAt >= staleAfterMs);
      const hasData = layer.roster.size > 0 || layer.championship !== null;
      // Stale outranks error, and error outranks live: a roster 16 minutes old makes the state
      // stale even if the standings came a minute ago. `lastOkAt` is the older of the two, so it
      // stays 0 until both legs have succeeded once.
      return {
        ...found,
        state: isStale ? 'stale' : failing ? 'error' : hasData ? 'live' : 'connecting',
        driverCount: layer.roster.size,
        lastOkAt: Math.min(slow.okAt, fast.okAt),
        error: failing?.error ?? null,
        errorCode: failing?.errorCode ?? null,
        skippedCount: Math.max(slow.skipped, fast.skipped),
      };
    },
    /** Roster, season and calendar. Answers whether there were drivers. */
    async refreshSlow(): Promise<boolean> {
      // While the service wants quiet nothing is sent, and no error is noted.
      if (now() < quietUntil) return false;
      // Settled one by one, so that a failed calendar doesn't cost the season or the roster that
      // came with it.
      const [roster, season, events] = await Promise.allSettled([
        client.getRosters(seriesId, seasonId),
        client.getSeason(seriesId, seasonId),
        client.getEvents(seriesId, seasonId),
      ]);
      try {
        if (season.status === 'fulfilled') takeSeason(season.value);
        if (events.status === 'fulfilled') takeEvents(events.value);
        else noteError(slow, events.reason);
        // Each note replaces the leg's error, so the order sets which one the status shows: the
        // roster's over the season's, the season's over the calendar's.
        if (season.status === 'rejected') noteError(slow, season.reason);
        if (roster.status === 'rejected') return noteError(slow, roster.reason);
        // Comes last, because a full success clears the errors of this leg.
        return takeRoster(roster.value, season.status === 'fulfilled' && events.status === 'fulfilled');
      } catch (error) {
        // Also catches a reply that can't be mapped. What was taken before it stays.
        return noteError(slow, error);
      }
    },
    async refreshStandings(): Promise<boolean> {
      if (now() < quietUntil) return false;
      try {
        const standings = await client.getStandings(seriesId, seasonId, ['Driver'], ['Overall']);
        // The operator's own store is the base when there is one, then the last table from the
        // service, then an empty store.
        const base = options.baseChampionship() ?? layer.championship ?? emptyChampionshipStore();
        const { store, skipped } = standingsToChampionship({ standings, points, roster: layer.roster }, base);
        // Not a success either: `okAt` stays as it was, so a service that keeps sending empty
        // tables turns stale in time.
        if (store.config.entries.length === 0) {
          noteEmpty('standings');
          return false;
        }
        if (!isEqual(store, layer.championship)) layer = { ...layer, championship: store };
        found = { ...found, seasonName: filled(recordOf(standings.season).seasonName) ?? found.seasonName };
        // Only after the mapping, so that a reply it fails on counts as an error.
        noteSuccess(fast, skipped, 'standings');
        return true;
      } catch (error) {
        return noteError(fast, error);
      }
    },
  };
}
