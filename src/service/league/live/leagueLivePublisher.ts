// Shows a league's public the session of its season that is being driven.
import type { LeagueLiveStatus } from '#common/domain/bridge/league.ts';
import { liveTimingLimits, liveTimingNotice } from '#common/domain/liveTiming.ts';
import type { Log } from '../../lib/log.ts';
import { textOf } from '../hosted/fields.ts';
import type { LeagueLiveAnswer } from './callLeagueLive.ts';
import type { LiveSimSnapshot, RelayRoom } from './contracts.ts';
import type { ProvisionalRow } from './provisionalStandingsRows.ts';

export interface LeagueLiveOptions {
  enabled(): boolean;
  /** The official season of the championship on air. */
  officialLink(): { leagueId: string; seasonId: string; leagueName: string } | null;
  call(body: Readonly<Record<string, unknown>>): Promise<LeagueLiveAnswer>;
  relay(): RelayRoom | null;
  /** A room that is open already may be shown to the public. */
  adoptOpenRoom(): boolean;
  publicName(): string;
  provisional(): readonly ProvisionalRow[] | null;
  onStatus(status: LeagueLiveStatus): void;
  log: Pick<Log, 'info' | 'warn'>;
  now?: () => number;
}

type Basis = 'live' | 'awaiting_confirmation';

/** What is known of the session that is being driven. */
interface Current {
  subSessionId: number;
  leagueId: string;
  seasonId: string;
  leagueName: string;
  match: { eventId: string; label: string } | null;
  /** Wall clock, milliseconds, like all times here. */
  nextAskAt: number;
  roomId: string | null;
  autoOpened: boolean;
  /** The public list names the room. */
  isListed: boolean;
  nextListAt: number;
  taggedKind: LiveSimSnapshot['sessionKind'] | null;
  lastPostAt: number;
  /**
   * The last accepted post carried rows, so the page has something that may have to be taken back.
   */
  postedRows: boolean;
  postedBasis: Basis | null;
  /** Why the league's page still shows older places. */
  postError: string | null;
  raceOverAt: number | null;
  /** Nothing more is shown of this session. */
  suppressed: boolean;
}

const ERROR_RETRY_MS = 30_000;
/** The league may still add the session to its calendar. */
const NO_MATCH_RETRY_MS = 5 * 60_000;
/** Penalties change the result now and then. */
const AFTER_RACE_POST_MS = 60_000;
const LINGER_MS = 10 * 60_000;

/**
 * Follows one session at a time in cur. A tick walks through the stages match, room, list, tag and
 * posts, and passes over those that are done. Progress is kept in cur, so a step that has to wait
 * just returns, and a later tick takes it up from there.
 */
export function createLeagueLivePublisher(options: LeagueLiveOptions) {
  const { call, log, now = Date.now } = options;
  let cur: Current | null = null;
  let status: LeagueLiveStatus = { state: 'off' };
  let last: { snapshot: LiveSimSnapshot; at: number } | null = null;
  let isBusy = false;

  function show(next: LeagueLiveStatus) {
    // Compared by content, since step builds a new object each time; onStatus hears of changes
    // only.
    if (JSON.stringify(next) === JSON.stringify(status)) return;
    status = next;
    options.onStatus(next);
  }

  // Matching, opening the room and tagging share nextAskAt: a failure at 1,000,000 holds them back
  // until 1,030,000. Posts and the public list keep their own times.
  function fail(current: Current, error: string) {
    current.nextAskAt = now() + ERROR_RETRY_MS;
    show({ state: 'error', error });
  }

  async function untag({ roomId, taggedKind }: Current) {
    if (roomId && taggedKind) await call({ action: 'untag', roomId });
  }

  // Untags first, while the room is still there, and closes the room only if this publisher opened
  // it and it is still the one in place.
  async function end(current: Current) {
    await untag(current);
    const relay = options.relay();
    // The operator may have opened another one meanwhile.
    if (!current.autoOpened || relay?.status().roomId !== current.roomId) return;
    log.info('[league-live] stopping: closing the auto-published room');
    await relay?.close().catch(() => {});
  }

  /** For the rest of the session. */
  function leave(current: Current) {
    // cur itself stays, so the following ticks of this session find suppressed and return. With
    // roomId and taggedKind gone, a later end asks nothing of the backend and closes nothing.
    Object.assign(current, { suppressed: true, roomId: null, autoOpened: false, taggedKind: null });
  }

  async function step(snapshot: LiveSimSnapshot) {
    const link = options.officialLink();
    const { subSessionId, sessionKind } = snapshot;
    const isActive =
      options.enabled() && link && snapshot.connected && subSessionId > 0 && sessionKind !== 'unknown';
    // The same subsession counts as another session if the season changed, because the match and
    // the tag belong to a season.
    const isSame = cur?.subSessionId === subSessionId && cur.seasonId === link?.seasonId;
    if (cur && !(isActive && isSame)) {
      const ended = cur;
      // Cleared before the wait, so that stop cannot end the same session a second time.
      cur = null;
      await end(ended);
    }
    const relay = options.relay();
    if (!isActive || !relay) return show({ state: options.enabled() && link ? 'idle' : 'off' });
    cur ??= {
      subSessionId,
      ...link,
      match: null,
      nextAskAt: 0,
      roomId: null,
      autoOpened: false,
      isListed: false,
      nextListAt: 0,
      taggedKind: null,
      lastPostAt: 0,
      postedRows: false,
      postedBasis: null,
      postError: null,
      raceOverAt: null,
      suppressed: false,
    };
    // The season tells it a moment after the start.
    cur.leagueName = link.leagueName;
    // The match comes before the room: a session that the league does not know opens no room.
    if (cur.suppressed || !(await findMatch(cur, snapshot)) || !(await findRoom(cur, relay))) return;
    await list(cur, relay);
    if (!(await tag(cur, sessionKind))) return;
    if (sessionKind === 'race') await followRace(cur, snapshot.raceOver);
    // The service may be ending meanwhile.
    if (!cur || cur.suppressed) return;
    const { leagueName, match, postError } = cur;
    const eventLabel = match?.label ?? '';
    // If the line is cut and a post failed too, the cut is what is shown.
    const error = relay.status().cut ?? postError;
    show(
      error
        ? { state: 'error', error }
        : {
            state: 'publishing',
            leagueName,
            eventLabel,
            sessionKind,
            pill: liveTimingNotice(leagueName, eventLabel, sessionKind),
          },
    );
  }

  /** Whether the league has this session in its calendar. */
  async function findMatch(current: Current, snapshot: LiveSimSnapshot): Promise<boolean> {
    if (current.match) return true;
    if (now() < current.nextAskAt) return false;
    const { leagueId, seasonId, subSessionId } = current;
    const { iracingLeagueId, trackId } = snapshot;
    const answer = await call({
      action: 'match',
      leagueId,
      seasonId,
      subSessionId,
      iracingLeagueId,
      trackId,
    });
    if (!answer.ok) {
      fail(current, answer.error);
      return false;
    }
    if (!answer.data.match) {
      current.nextAskAt = now() + NO_MATCH_RETRY_MS;
      show({ state: 'idle' });
      return false;
    }
    current.match = { eventId: textOf(answer.data.eventId), label: textOf(answer.data.label) };
    log.info(`[league-live] subsession ${subSessionId} is ${current.leagueName} ${current.match.label}`);
    return true;
  }

  // Answers true once current.roomId names an open room. A room that was in use and is gone counts
  // as closed by hand. One that is open already is adopted if that is allowed and otherwise left
  // alone. With no room there, one is opened.
  async function findRoom(current: Current, relay: RelayRoom): Promise<boolean> {
    const room = relay.status();
    const isThere = room.state === 'open' || room.state === 'opening';
    if (current.roomId) {
      if (room.state === 'opening') return false;
      // Clearing taggedKind makes tag ask again for the new room, which also brings the rows there
      // at once. autoOpened stays as it was, so the replacement of a room opened here is still
      // closed at the end.
      if (isThere) {
        // After a long cut the backend gives another room in its place.
        if (room.roomId !== current.roomId) Object.assign(current, { roomId: room.roomId, taggedKind: null });
        return true;
      }
      log.info('[league-live] the room was closed by hand; not reopening for this session');
      // Before leave, which clears the roomId and taggedKind that untag needs.
      await untag(current);
      leave(current);
      show({ state: 'idle' });
      return false;
    }
    // autoOpened stays false for an adopted room, so end untags it but leaves it open.
    if (room.state === 'open' && options.adoptOpenRoom()) {
      current.roomId = room.roomId;
      return true;
    }
    if (isThere) {
      show({ state: 'idle', manualRoom: true });
      return false;
    }
    if (now() < current.nextAskAt) return false;
    const opened = await relay.open('session');
    if (opened.state !== 'open' || !opened.roomId) {
      fail(current, 'ROOM_OPEN_FAILED');
      return false;
    }
    Object.assign(current, { roomId: opened.roomId, autoOpened: true });
    return true;
  }

  /** Once: the operator may take it off the list again. */
  async function list(current: Current, relay: RelayRoom) {
    if (current.isListed || now() < current.nextListAt) return;
    const answer = await relay.setPublicListed(true, options.publicName().trim() || undefined);
    current.isListed = answer.ok;
    current.nextListAt = now() + ERROR_RETRY_MS;
    if (!answer.ok) log.warn(`[league-live] the room is not in the public list yet: ${answer.error}`);
  }

  async function tag(current: Current, sessionKind: LiveSimSnapshot['sessionKind']): Promise<boolean> {
    if (current.taggedKind === sessionKind) return true;
    if (now() < current.nextAskAt) return false;
    const { roomId, leagueId, seasonId, subSessionId, match } = current;
    const answer = await call({
      ...{ action: 'tag', roomId, leagueId, seasonId, eventId: match?.eventId, subSessionId, sessionKind },
    });
    if (!answer.ok) {
      fail(current, answer.error);
      return false;
    }
    // What was posted belonged to the former tag. With lastPostAt at 0 the next race step posts
    // without waiting.
    Object.assign(current, {
      taggedKind: sessionKind,
      lastPostAt: 0,
      postedRows: false,
      postedBasis: null,
      postError: null,
    });
    return true;
  }

  async function followRace(current: Current, isOver: boolean) {
    // Keeps the first moment at which the race was over; if it turns out to go on, the count
    // starts afresh.
    current.raceOverAt = isOver ? (current.raceOverAt ?? now()) : null;
    if (current.raceOverAt !== null && now() - current.raceOverAt >= LINGER_MS) {
      await end(current);
      leave(current);
      return show({ state: 'idle' });
    }
    const basis: Basis = isOver ? 'awaiting_confirmation' : 'live';
    const pace = isOver ? AFTER_RACE_POST_MS : liveTimingLimits.provisionalEveryMs;
    // A change from live to awaiting_confirmation does not wait for the pace: rows posted a second
    // before the flag go out again at once under the new basis.
    const isNew = current.postedRows && current.postedBasis !== basis;
    if (!isNew && now() - current.lastPostAt < pace) return;
    const rows = options.provisional();
    // Null rows are sent too if rows were accepted before, to take those back. Once that is
    // accepted, postedRows is false and further nulls are not sent.
    if (rows || current.postedRows) {
      const answer = await call({ action: 'provisional', roomId: current.roomId, basis, rows });
      current.postError = answer.ok ? null : answer.error;
      if (answer.ok) Object.assign(current, { postedRows: rows !== null, postedBasis: basis });
    } else {
      current.postError = null;
    }
    current.lastPostAt = now();
  }

  async function run(snapshot: LiveSimSnapshot) {
    // A tick that comes while a step still waits for an answer is dropped, not queued: a later one
    // brings a fresher snapshot, and two steps at once could both open a room.
    if (isBusy) return;
    isBusy = true;
    try {
      await step(snapshot);
    } catch (error) {
      log.warn(`[league-live] ${error instanceof Error ? error.message : error}`);
    } finally {
      isBusy = false;
    }
  }

  return {
    getStatus: () => status,
    tick(snapshot: LiveSimSnapshot): Promise<void> {
      // Disconnected snapshots are left out, because checkStale repeats the last connected one
      // with the connection taken away.
      if (snapshot.connected) last = { snapshot, at: now() };
      return run(snapshot);
    },
    /** For the time in which the simulator sends nothing. */
    async checkStale(): Promise<void> {
      // Once the run below has ended the session, cur is null and the following checks return
      // here.
      if (!cur || !last || now() - last.at < liveTimingLimits.staleSimMs) return;
      log.info('[league-live] no telemetry for a while: treating the sim as disconnected');
      await run({ ...last.snapshot, connected: false });
    },
    /** The public's page must not show a race that nobody sends any more. */
    async stop(): Promise<void> {
      // This does not wait for a running step; that step looks at cur again before it shows the
      // session as publishing.
      const ended = cur;
      cur = null;
      if (ended) await end(ended);
    },
  };
}
