// The operator's key for going live: opens the room in which guests watch, or does so by itself for each session.
import type { LiveRoomStatus } from '#common/domain/bridge/league.ts';
import type { RelayStatus } from '#common/domain/bridge/relay.ts';
import { relayRoomTimings, relayStatusWord, timingPageUrl } from '#common/domain/liveTiming.ts';
import type { Log } from '../../lib/log.ts';
import type { LiveSimSnapshot, RelayRoom } from './contracts.ts';

export interface LiveRoomOptions {
  /** Null while nobody may open one: the key isn't there. */
  relay(): RelayRoom | null;
  /**
   * Read anew by each status and each step, so switching it takes effect without a restart of the
   * opener.
   */
  autoOpen(): boolean;
  /** Where the public reads the timing of a league. */
  joinBase: string;
  /** The league that the broadcast is for. */
  broadcastLeagueId(): string | null;
  onStatus(status: LiveRoomStatus): void;
  log: Pick<Log, 'info' | 'warn'>;
  now?: () => number;
}

interface Attachment {
  roomId: string;
  leagueId: string | null;
  leagueName?: string;
  liveName?: string;
}

/** Asking again won't change these. */
const REFUSAL_CODES: ReadonlySet<string> = new Set([
  ...['FORBIDDEN', 'NOT_FOUND', 'INVALID', 'INVALID_INPUT', 'LIVE_DISABLED', 'PROFILES_DISABLED'],
]);
const OPEN_TO_ALL = 'open';

/**
 * Also true for a room that is open already, so neither the key nor a new session asks for a
 * second one.
 */
const isOpening = ({ state }: RelayStatus) => state === 'open' || state === 'opening';

/**
 * Tick and goLive share isBusy, so the two never open a room at the same time. What they find out
 * lands in the variables below, and getStatus builds the operator's view from these and the
 * relay's own status.
 */
export function createLiveRoomOpener(options: LiveRoomOptions) {
  const { log, now = Date.now } = options;
  // 0 while the simulator is not connected or has no session.
  let subSessionId = 0;
  /** After a crash the room is back before the simulator is: nothing has ended then. */
  let hasRaced = false;
  // The room that was opened from here; the flag decides whether it may be closed when the
  // simulator goes.
  let ours: { roomId: string; autoOpened: boolean } | null = null;
  /** No room is opened by itself for this session any more. */
  let settledSub = 0;
  // After a failed opening, no automatic try comes before this time.
  let nextOpenAt = 0;
  let error: string | null = null;
  let isBusy = false;
  let attached: Attachment | null = null;
  let nextAttachAt = 0;
  let isAttaching = false;
  // What followRoom saw last, so that it acts on changes only.
  let seen: Pick<RelayStatus, 'state' | 'roomId'> = { state: 'closed', roomId: '' };
  let sent = '';

  function getStatus(): LiveRoomStatus {
    const room = options.relay()?.status();
    const autoOpen = options.autoOpen();
    if (!room) return { button: 'hidden', autoOpen, autoOpened: false, error: null };
    const isOpen = room.state === 'open';
    // The names count only for the room they were fetched for: after a change of room they are
    // left out until attach has an answer for the new one.
    const { leagueName, liveName } = (isOpen && attached?.roomId === room.roomId && attached) || {};
    // The public timing page needs all three: a league with a live name, a room open to everybody
    // and a base address. Otherwise guests get the room's own viewer link.
    const isPublic = liveName && room.accessMode === OPEN_TO_ALL && options.joinBase;
    return {
      button: relayStatusWord({
        room: room.state,
        openerFailed: error !== null,
        inSession: subSessionId > 0,
        autoOpen,
      }),
      autoOpen,
      ...(isOpen && {
        link: isPublic ? timingPageUrl(options.joinBase, liveName) : room.viewerLink,
        viewerLink: room.viewerLink,
      }),
      ...(leagueName && { leagueName }),
      autoOpened: isOpen && ours?.autoOpened === true && ours.roomId === room.roomId,
      error: error ?? (room.state === 'error' ? room.lastError : room.cut),
    };
  }

  function emit(): LiveRoomStatus {
    const status = getStatus();
    const text = JSON.stringify(status);
    // The serialized text stands for the whole status, so the listener hears of changes only,
    // however many ticks pass.
    if (text !== sent) options.onStatus(status);
    sent = text;
    return status;
  }

  async function open(relay: RelayRoom, autoOpened: boolean): Promise<boolean> {
    // The word given here is what followRoom looks for in openedWith to tell an automatic room
    // from one opened with the key.
    const room = await relay.open(autoOpened ? 'session' : 'key');
    if (room.state !== 'open' || !room.roomId) {
      error = room.lastError || 'ROOM_OPEN_FAILED';
      return false;
    }
    ours = { roomId: room.roomId, autoOpened };
    error = null;
    // If this room is closed while the session lasts, none is opened by itself in its place.
    settledSub = subSessionId;
    await attach(relay);
    return true;
  }

  async function step(relay: RelayRoom, snapshot: LiveSimSnapshot) {
    subSessionId = snapshot.connected ? snapshot.subSessionId : 0;
    hasRaced ||= subSessionId > 0;
    // Comes after subSessionId is set, which it copies into settledSub, and before the decisions
    // below, which rely on ours.
    followRoom(relay);
    const room = relay.status();
    if (!(subSessionId > 0)) {
      if (ours?.autoOpened && hasRaced) {
        const { roomId } = ours;
        // Given up before the wait for closing, and closed only if the open room is still the same
        // one: a room that somebody else opened since then stays.
        ours = null;
        if (room.state === 'open' && room.roomId === roomId) {
          log.info('[live-room] the sim is gone: closing the auto-opened room');
          await relay.close();
        }
      }
      // The next session starts afresh. With both numbers at 0 the error is left alone, so the
      // failure of a key pressed outside a session isn't wiped by the next tick.
      if (settledSub !== 0 || nextOpenAt !== 0) [settledSub, nextOpenAt, error] = [0, 0, null];
      return attach(relay);
    }
    if (isOpening(room)) {
      settledSub = subSessionId;
      return attach(relay);
    }
    // Once subsession 9 is settled, its later ticks end here even with the room closed; subsession
    // 10 gets a room again.
    if (!options.autoOpen() || settledSub === subSessionId || now() < nextOpenAt) return;
    if (await open(relay, true)) log.info(`[live-room] auto-opened the room for subsession ${subSessionId}`);
    else nextOpenAt = now() + relayRoomTimings.openRetryMs;
  }

  /** Others open and close the room too. */
  function followRoom(relay: RelayRoom) {
    const { state, roomId, openedWith } = relay.status();
    const before = seen;
    if (state === before.state && roomId === before.roomId) return;
    seen = { state, roomId };
    if (state === 'open') {
      error = null;
      settledSub = subSessionId;
      // After a long cut the backend gives another room in its place.
      if (before.state === 'open' && ours?.roomId === before.roomId) ours = { ...ours, roomId };
      // After a crash it opens again without this one.
      else if (openedWith) ours = { roomId, autoOpened: openedWith === 'session' };
    } else if (state !== 'opening') {
      // Reached for states other than open and opening: the room is gone, and what was known of it
      // goes too. While one is opening, both are kept.
      ours = null;
      attached = null;
    }
  }

  /** Tells the league's page of the room. */
  async function attach(relay: RelayRoom) {
    const { state, roomId } = relay.status();
    const leagueId = options.broadcastLeagueId();
    if (isAttaching || state !== 'open') return;
    if (attached?.roomId === roomId && attached.leagueId === leagueId) return;
    // Without a league there is nothing to tell about a new room. If this room was attached to a
    // league before, the call below goes out with null instead.
    if (!leagueId && attached?.roomId !== roomId) {
      attached = { roomId, leagueId: null };
      return;
    }
    if (now() < nextAttachAt) return;
    isAttaching = true;
    try {
      const answer = await relay.attachLeague(leagueId);
      // The room changed during the call, so the answer belongs to the old one. Nothing is noted,
      // and a later tick asks for the new room.
      if (relay.status().roomId !== roomId) return;
      if (answer.ok) {
        const { attached: isAttached, leagueName, liveName } = answer.data;
        attached = { roomId, leagueId, ...(isAttached && { leagueName, liveName }) };
      } else if (REFUSAL_CODES.has(answer.error.split(':')[0] ?? '')) {
        log.warn(`[live-room] attach refused: ${answer.error}`);
        // Noted as if attached, only without names, so the same room and league aren't asked about
        // again. Another league is a new question.
        attached = { roomId, leagueId };
      } else {
        log.warn(`[live-room] attach failed: ${answer.error}`);
        nextAttachAt = now() + relayRoomTimings.openRetryMs;
      }
    } finally {
      isAttaching = false;
    }
  }

  const complain = (failure: unknown) =>
    log.warn(`[live-room] ${failure instanceof Error ? failure.message : failure}`);

  return {
    getStatus,
    ownsOpenRoom(): boolean {
      const room = options.relay()?.status();
      return room?.state === 'open' && room.roomId === ours?.roomId;
    },
    async tick(snapshot: LiveSimSnapshot): Promise<void> {
      const relay = options.relay();
      // A tick during a running step is dropped, not queued; the next one brings a newer snapshot
      // anyway.
      if (isBusy) return;
      isBusy = true;
      try {
        if (relay) await step(relay, snapshot);
      } catch (failure) {
        complain(failure);
      } finally {
        isBusy = false;
        emit();
      }
    },
    async goLive(): Promise<LiveRoomStatus> {
      const relay = options.relay();
      if (!relay || isBusy || isOpening(relay.status())) return getStatus();
      isBusy = true;
      error = null;
      try {
        await open(relay, false);
      } catch (failure) {
        error = 'ROOM_OPEN_FAILED';
        complain(failure);
      } finally {
        isBusy = false;
      }
      return emit();
    },
    async stop(): Promise<LiveRoomStatus> {
      // Set before the wait for closing: a tick in between would otherwise open a room for the
      // same session again.
      settledSub = subSessionId;
      error = null;
      await options
        .relay()
        ?.close()
        .catch(() => {});
      ours = null;
      return emit();
    },
  };
}
