// Sends the race to the guests of a room: boards over the channel, and for viewers as files with laps and results.
import type { MessageTemplate } from '#common/document/textLists.ts';
import { boardRateHz } from '#common/domain/remote.ts';
import type { TrackEntry } from '#common/domain/tracks.ts';
import { standingsCardPayload } from '#common/league/points/standingsPayloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import type { Log } from '../../lib/log.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RoomPublishing, RoomView, ViewerPublisher } from '../room/contracts.ts';
import { type KeyFrame, relayDeltaFrame, relayKeyFrame } from './boardFrames.ts';
import { HISTORY_MS, KEY_FRAME_MS, MAX_INCIDENTS, STORE_MS, VIEWER_BUDGET_HZ } from './constants.ts';
import { createHistoryWriter } from './createHistoryWriter.ts';
import { createResultsWriter } from './createResultsWriter.ts';
import { createStatusSender } from './createStatusSender.ts';
import { controllerStatus, guestCapabilities } from './guestAbilities.ts';
import { profilesByCar, type VisibleRace, visibleIncidents, visibleRace } from './hiddenCars.ts';
import { buildRelayBoard, isSameSession, type RelayBoard } from './relayBoard.ts';

export interface PublishingOptions {
  runtime: Pick<AppRuntime, 'hub' | 'settings' | 'lapRecorder'>;
  /** Null until it is known, and for a track that can't be drawn. */
  trackOutline(trackId: number): TrackEntry | null;
  rcTemplates(): readonly MessageTemplate[] | null;
  noteFeatureUsed(feature: string): void;
  log: Pick<Log, 'warn'>;
  /** Wall clock, milliseconds. */
  now?: () => number;
}

/** What key frames tell beside the board. */
type Extras = Pick<RelayBoard, 'league' | 'driverProfiles'>;

/** Where the frames stand that guests have. */
interface Frames {
  seq: number;
  keySeq: number;
  keyAtMs: number;
  board: RelayBoard | null;
  hiddenKey: string;
  hasProfiles: boolean;
  extras: Extras;
  isKeyDue: boolean;
}

const noFrames: Frames = {
  ...{ seq: 0, keySeq: 0, keyAtMs: 0, board: null, hiddenKey: '', hasProfiles: false, extras: {} },
  isKeyDue: true,
};

export function createPublishing(room: RoomView, options: PublishingOptions): RoomPublishing {
  const { runtime, log, now = Date.now } = options;
  const { hub } = runtime;
  let frames = { ...noFrames };
  let incidents: readonly object[] = [];
  let narration: object | null = null;
  let boardTimer: NodeJS.Timeout | undefined;
  let boardAtMs = Number.NEGATIVE_INFINITY;
  let filesTimer: NodeJS.Timeout | undefined;
  let files = newFiles();
  const describeStatus = () => controllerStatus(runtime, room, narration);
  const status = createStatusSender(room, describeStatus, now);
  /** What the last status was made of. */
  let said: unknown[] = [];

  function newFiles() {
    return {
      storedAtMs: 0,
      triedAtMs: 0,
      isStoring: false,
      results: createResultsWriter(),
      history: runtime.lapRecorder && createHistoryWriter(runtime.lapRecorder),
    };
  }

  function race(): VisibleRace | null {
    const shown = hub.publisher.shownState();
    return shown && visibleRace(shown, hub.meta.sceneConfig.excludedEntities);
  }

  function restart() {
    clearTimeout(boardTimer);
    if (room.status.state !== 'open') return;
    const guests = room.presence.length;
    const rateHz = effectiveRateHz(room);
    room.emit({
      effectiveRateHz: rateHz,
      estimatedMsgsPerSec: Math.round(rateHz * (1 + guests) * 10) / 10,
      publishingQuality: publishingQuality(rateHz, room.status.rateCeilingHz, guests),
      paused: rateHz === 0,
    });
    status.send();
    if (rateHz > 0) awaitBoard(Math.round(1000 / rateHz));
  }

  /** Counts from the last board: guests who come and go all the time must not hold up the next. */
  function awaitBoard(everyMs: number) {
    const waitMs = clamp(boardAtMs + everyMs - performance.now(), 0, everyMs);
    boardTimer = setTimeout(() => {
      boardAtMs = performance.now();
      awaitBoard(everyMs);
      publish();
    }, waitMs);
  }

  function publish() {
    tellChanges();
    const { presence, transport, viewers } = room;
    const isStoreDue = viewers !== null && now() - files.triedAtMs >= STORE_MS;
    if (presence.length === 0 && !isStoreDue) return;
    const seen = race();
    if (!seen) return;
    const { frame, toKey } = nextFrame(seen);
    if (presence.length > 0) transport?.send('state', frame).catch(room.reconnect);
    const isKey = frame.kind === 'key';
    // With another session or another list to choose from, it changes by itself.
    if (isKey) status.send();
    if (viewers && !files.isStoring && (isKey || isStoreDue)) void store(viewers, toKey(), isKey);
  }

  /** The operator's own hand moves the show, too. */
  function tellChanges() {
    const { sceneConfig, theme } = hub.meta;
    const current = [sceneConfig, theme];
    if (current.every((part, index) => part === said[index])) return;
    said = current;
    status.send();
  }

  function nextFrame(seen: VisibleRace) {
    const { meta } = hub;
    const atMs = now();
    const before = frames;
    const board = boardOf(seen);
    const { hiddenKey } = seen;
    const hasProfiles = meta.driverProfiles !== null;
    const isKey =
      before.isKeyDue ||
      !before.board ||
      !isSameSession(before.board.sessionIdentity, board.sessionIdentity) ||
      before.hiddenKey !== hiddenKey ||
      before.hasProfiles !== hasProfiles ||
      atMs - before.keyAtMs >= KEY_FRAME_MS;
    const extras = isKey ? extrasOf(seen) : before.extras;
    const seq = before.seq + 1;
    const whole = { ...board, ...extras };
    const toKey = () => relayKeyFrame(whole, seq, atMs, guestCapabilities(runtime, options.rcTemplates()));
    const place = { seq, prevSeq: before.seq, baseSeq: before.keySeq, sentAtMs: atMs };
    frames = { ...before, seq, board: whole, hiddenKey, hasProfiles, extras };
    if (!isKey && before.board) return { frame: relayDeltaFrame(before.board, whole, place), toKey };
    frames = { ...frames, keySeq: seq, keyAtMs: atMs, isKeyDue: false };
    const frame = toKey();
    return { frame, toKey: () => frame };
  }

  function boardOf(seen: VisibleRace): RelayBoard {
    const { meta } = hub;
    const { state } = seen;
    const shownIncidents = visibleIncidents(incidents, seen);
    return {
      ...buildRelayBoard(state, {
        includeRatings: room.status.accessMode === 'invite' || room.status.publicColumns,
        seriesName: meta.seriesNames[state.seriesId] ?? null,
        trackOutline: options.trackOutline(state.trackId),
        announcement: meta.announcement,
        units: meta.sceneConfig.units,
      }),
      ...(shownIncidents.length > 0 && { incidents: shownIncidents }),
    };
  }

  function extrasOf({ state }: VisibleRace): Extras {
    const { sceneConfig, driverProfiles } = hub.meta;
    const standings = hub.publisher.lastPayload('championship')?.standings ?? null;
    const league =
      sceneConfig.features.leagueSchedule && standingsCardPayload(standings, sceneConfig.leagueSchedule);
    return {
      ...(league && { league }),
      ...(driverProfiles && { driverProfiles: profilesByCar(state.cars, driverProfiles) }),
    };
  }

  async function store(viewers: ViewerPublisher, frame: KeyFrame, isCheckpoint: boolean) {
    const own = files;
    own.isStoring = true;
    own.triedAtMs = now();
    try {
      if (isCheckpoint) await viewers.write('meta.json', frame);
      await viewers.write('latest.json', frame);
      own.storedAtMs = now();
      options.noteFeatureUsed('viewer_publish');
      tellStored(viewers, null);
    } catch (error) {
      tellStored(viewers, messageOf(error));
    } finally {
      own.isStoring = false;
    }
  }

  function tellStored(viewers: ViewerPublisher, cdnError: string | null) {
    const { cdnPublishing, cdnError: before } = room.status;
    // The room may have closed meanwhile.
    if (viewers !== room.viewers || (cdnPublishing === !cdnError && before === cdnError)) return;
    room.emit({ cdnPublishing: !cdnError, cdnError });
    if (cdnError) log.warn(`[relay] viewer publish failed (board stays Realtime-live): ${cdnError}`);
  }

  function writeFiles() {
    const { viewers } = room;
    const seen = race();
    if (!seen || !viewers) return;
    // What failed comes again with the next round; the board's own writing tells the operator.
    const ignore = () => {};
    files.results.write(seen, viewers).catch(ignore);
    files.history?.write(seen, viewers).catch(ignore);
  }

  return {
    get seq() {
      return frames.seq;
    },
    get lastKeyAtMs() {
      return frames.keyAtMs;
    },
    get lastWriteAtMs() {
      return files.storedAtMs;
    },
    goOnAfter(seq) {
      frames.seq = seq;
    },
    start() {
      files = newFiles();
      clearInterval(filesTimer);
      filesTimer = setInterval(writeFiles, HISTORY_MS);
      restart();
    },
    stop() {
      clearTimeout(boardTimer);
      clearInterval(filesTimer);
      status.stop();
      frames = { ...noFrames };
      files = newFiles();
      incidents = [];
      narration = null;
    },
    restart,
    forceKey() {
      frames.isKeyDue = true;
    },
    repeatStatus: status.repeat,
    describeStatus,
    greetController: status.greet,
    setIncidents(list) {
      incidents = Array.isArray(list) ? list.slice(-MAX_INCIDENTS) : [];
    },
    setNarration(record) {
      narration = record;
      status.send();
    },
    startNewRoom() {
      files = newFiles();
    },
  };
}

/** The more guests, the slower, unless the backend's operator has fixed the rate. */
export function effectiveRateHz({
  status,
  presence,
  viewers,
}: Pick<RoomView, 'status' | 'presence' | 'viewers'>): number {
  const { rateCeilingHz, rateAuthority } = status;
  if (presence.length === 0 && !viewers) return 0;
  const most = rateAuthority === 'admin' ? boardRateHz.max : VIEWER_BUDGET_HZ / (1 + presence.length);
  return clamp(Math.min(rateCeilingHz, most), boardRateHz.min, boardRateHz.max);
}

function publishingQuality(rateHz: number, ceilingHz: number, guests: number) {
  if (rateHz <= 0) return guests > 0 ? 'degraded' : 'paused';
  return rateHz >= ceilingHz - 1e-6 ? 'normal' : 'limited';
}
