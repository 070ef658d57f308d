// Numbers the boards that guests get: now and then a whole one, in between what has changed since.
import { standingsCardPayload } from '#common/league/points/standingsPayloads.ts';
import type { RoomView } from '../room/contracts.ts';
import { relayDeltaFrame, relayKeyFrame } from './boardFrames.ts';
import { KEY_FRAME_MS, MAX_INCIDENTS } from './constants.ts';
import type { PublishingOptions } from './createPublishing.ts';
import { guestCapabilities } from './guestAbilities.ts';
import { profilesByCar, type VisibleRace, visibleIncidents } from './hiddenCars.ts';
import { buildRelayBoard, isSameSession, type RelayBoard } from './relayBoard.ts';

type StreamOptions = Pick<PublishingOptions, 'runtime' | 'trackOutline' | 'rcTemplates' | 'now'>;

/** What key frames tell beside the board. */
type Extras = Pick<RelayBoard, 'league' | 'driverProfiles'>;

/** Where the frames stand that guests have. */
interface Frames {
  seq: number;
  /**
   * Goes into each following delta as its `baseSeq`.
   */
  keySeq: number;
  keyAtMs: number;
  board: RelayBoard | null;
  /**
   * When it changes, the next frame is whole.
   */
  hiddenKey: string;
  hasProfiles: boolean;
  /**
   * As of the last key frame.
   */
  extras: Extras;
  /**
   * Stays set until a key frame has been made.
   */
  isKeyDue: boolean;
}

/**
 * Copied at each use, because `forceKey` and `goOnAfter` write into the current frames and would
 * change these start values.
 */
const noFrames: Frames = {
  seq: 0,
  keySeq: 0,
  keyAtMs: 0,
  board: null,
  hiddenKey: '',
  hasProfiles: false,
  extras: {},
  isKeyDue: true,
};

export function createBoardStream(
  room: Pick<RoomView, 'status'>,
  { runtime, trackOutline, rcTemplates, now = Date.now }: StreamOptions,
) {
  const { hub } = runtime;
  let frames = { ...noFrames };
  let incidents: readonly object[] = [];

  /** `toKey` makes the same board whole. */
  function next(seen: VisibleRace) {
    const { meta } = hub;
    const atMs = now();
    const before = frames;
    const board = boardOf(seen);
    const { hiddenKey } = seen;
    // Only whether there are profiles counts here; changed content waits for the next key frame.
    const hasProfiles = meta.driverProfiles !== null;
    // Any one of these is enough. The time runs from the last key frame, so a forced one starts
    // the interval anew.
    const isKey =
      before.isKeyDue ||
      !before.board ||
      !isSameSession(before.board.sessionIdentity, board.sessionIdentity) ||
      before.hiddenKey !== hiddenKey ||
      before.hasProfiles !== hasProfiles ||
      atMs - before.keyAtMs >= KEY_FRAME_MS;
    // Standings and profiles are worked out for key frames only. In between the earlier ones are
    // kept, so `toKey` tells what the other guests already have.
    const extras = isKey ? extrasOf(seen) : before.extras;
    const seq = before.seq + 1;
    const whole = { ...board, ...extras };
    // Has the same number as the delta, so the next delta follows on for a guest who got either of
    // the two. Capabilities are read when it is called.
    const toKey = () => relayKeyFrame(whole, seq, atMs, guestCapabilities(runtime, rcTemplates()));
    const place = { seq, prevSeq: before.seq, baseSeq: before.keySeq, sentAtMs: atMs };
    // From here on the frame counts as handed out: the next delta builds on this board, whether or
    // not this one was ever sent.
    frames = { ...before, seq, board: whole, hiddenKey, hasProfiles, extras };
    if (!isKey && before.board) return { frame: relayDeltaFrame(before.board, whole, place), toKey };
    // If this is frame 7, frames 8 and 9 name 7 as their base, and 7 and 8 as the ones they
    // follow.
    frames = { ...frames, keySeq: seq, keyAtMs: atMs, isKeyDue: false };
    const frame = toKey();
    return { frame, toKey: () => frame };
  }

  function boardOf(seen: VisibleRace): RelayBoard {
    const { meta } = hub;
    const { state } = seen;
    // Filtered anew for each board, since the hidden cars can change while the list stays the
    // same.
    const shownIncidents = visibleIncidents(incidents, seen);
    return {
      ...buildRelayBoard(state, {
        includeRatings: room.status.accessMode === 'invite' || room.status.publicColumns,
        seriesName: meta.seriesNames[state.seriesId] ?? null,
        trackOutline: trackOutline(state.trackId),
        announcement: meta.announcement,
        units: meta.sceneConfig.units,
      }),
      ...(shownIncidents.length > 0 && { incidents: shownIncidents }),
    };
  }

  function extrasOf({ state }: VisibleRace): Extras {
    const { sceneConfig, driverProfiles } = hub.meta;
    const standings = hub.publisher.lastPayload('championship')?.standings ?? null;
    // False when the feature is off, and then the field is left out below.
    const league =
      sceneConfig.features.leagueSchedule && standingsCardPayload(standings, sceneConfig.leagueSchedule);
    return {
      ...(league && { league }),
      ...(driverProfiles && { driverProfiles: profilesByCar(state.cars, driverProfiles) }),
    };
  }

  return {
    next,
    get seq() {
      return frames.seq;
    },
    /** 0 when there was none. */
    get lastKeyAtMs() {
      return frames.keyAtMs;
    },
    // After `goOnAfter(41)` the next frame is 42. The board and the time of the last key frame
    // stay as they are.
    goOnAfter(seq: number) {
      frames.seq = seq;
    },
    /** The next one is whole. */
    forceKey() {
      frames.isKeyDue = true;
    },
    setIncidents(list: readonly object[]) {
      // Keeps the end of the list. Anything but an array counts as no incidents.
      incidents = Array.isArray(list) ? list.slice(-MAX_INCIDENTS) : [];
    },
    // The next frame is then a key frame with number 1, unless `goOnAfter` sets another start.
    reset() {
      frames = { ...noFrames };
      incidents = [];
    },
  };
}
