// Sends the race to the guests of a room: boards over the channel, and for viewers as files with laps and results.
import type { MessageTemplate } from '#common/document/textLists.ts';
import { boardRateHz } from '#common/domain/remote.ts';
import type { TrackEntry } from '#common/domain/tracks.ts';
import { clamp } from '#common/lib/clamp.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import type { Log } from '../../lib/log.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RoomPublishing, RoomView, ViewerPublisher } from '../room/contracts.ts';
import type { KeyFrame } from './boardFrames.ts';
import { createBoardStream } from './boardStream.ts';
import { HISTORY_MS, STORE_MS, VIEWER_BUDGET_HZ } from './constants.ts';
import { createHistoryWriter } from './createHistoryWriter.ts';
import { createResultsWriter } from './createResultsWriter.ts';
import { createStatusSender } from './createStatusSender.ts';
import { controllerStatus } from './guestAbilities.ts';
import { type VisibleRace, visibleRace } from './hiddenCars.ts';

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

/**
 * Two loops serve one room: restart paces the boards by the number of guests, and an interval
 * writes laps and results for viewers. The pace is worked out in restart alone, so it has to be
 * called whenever guests, ceiling or viewers change.
 */
export function createPublishing(room: RoomView, options: PublishingOptions): RoomPublishing {
  const { runtime, log, now = Date.now } = options;
  const { hub } = runtime;
  const boards = createBoardStream(room, options);
  let narration: object | null = null;
  let boardTimer: NodeJS.Timeout | undefined;
  let boardAtMs = Number.NEGATIVE_INFINITY;
  let filesTimer: NodeJS.Timeout | undefined;
  let files = newFiles();
  const describeStatus = () => controllerStatus(runtime, room, narration);
  const status = createStatusSender(room, describeStatus, now);
  /** What the last status was made of. */
  let said: unknown[] = [];

  // What is remembered about one set of written files. A new one begins with empty writers, so all
  // laps and results are written again, and with triedAtMs at 0, which by the wall clock makes the
  // first store due at once.
  function newFiles() {
    return {
      storedAtMs: 0,
      triedAtMs: 0,
      isStoring: false,
      results: createResultsWriter(),
      history: runtime.lapRecorder && createHistoryWriter(runtime.lapRecorder),
    };
  }

  // Reads the exclusions anew on each call, so a car hidden now is gone from the next board and
  // the next files. Null while no state is shown.
  function race(): VisibleRace | null {
    const shown = hub.publisher.shownState();
    return shown && visibleRace(shown, hub.meta.sceneConfig.excludedEntities);
  }

  function restart() {
    clearTimeout(boardTimer);
    if (room.status.state !== 'open') return;
    const guests = room.presence.length;
    const rateHz = effectiveRateHz(room);
    // The room's own connection receives, too: 1.25 boards a second with 31 guests make 1.25 * 32
    // = 40 messages.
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
    // With 2000 ms between boards and the last one 1500 ms ago, 500 ms are left. Before the first
    // board the sum is minus infinity, which clamps to 0: it goes out at once.
    const waitMs = clamp(boardAtMs + everyMs - performance.now(), 0, everyMs);
    boardTimer = setTimeout(() => {
      boardAtMs = performance.now();
      // Set up before publishing, so that a stop or restart reached from within publish finds the
      // new timer and can clear it.
      awaitBoard(everyMs);
      publish();
    }, waitMs);
  }

  function publish() {
    tellChanges();
    const { presence, transport, viewers } = room;
    // Counted from the last try, not the last success: a failing store waits out STORE_MS as well,
    // unless a key frame comes.
    const isStoreDue = viewers !== null && now() - files.triedAtMs >= STORE_MS;
    if (presence.length === 0 && !isStoreDue) return;
    const seen = race();
    if (!seen) return;
    const { frame, toKey } = boards.next(seen);
    if (presence.length > 0) transport?.send('state', frame).catch(room.reconnect);
    const isKey = frame.kind === 'key';
    // With another session or another list to choose from, it changes by itself.
    if (isKey) status.send();
    // Not awaited, as a slow upload must not hold up the channel; isStoring keeps two uploads from
    // overlapping.
    if (viewers && !files.isStoring && (isKey || isStoreDue)) void store(viewers, toKey(), isKey);
  }

  /** The operator's own hand moves the show, too. */
  function tellChanges() {
    const { sceneConfig, theme } = hub.meta;
    // Compared by identity, so a change shows only when the hub puts a new object in place of the
    // old one. The list is empty at first, so the first call counts as a change.
    const current = [sceneConfig, theme];
    if (current.every((part, index) => part === said[index])) return;
    said = current;
    status.send();
  }

  async function store(viewers: ViewerPublisher, frame: KeyFrame, isCheckpoint: boolean) {
    // Held on to, as files may be replaced while a write is under way: its times and its end must
    // not count for the new set.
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
    // Reached only when the state or the message differs, so the same failure at every try is
    // logged once.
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
      return boards.seq;
    },
    get lastKeyAtMs() {
      return boards.lastKeyAtMs;
    },
    get lastWriteAtMs() {
      return files.storedAtMs;
    },
    goOnAfter: boards.goOnAfter,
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
      boards.reset();
      files = newFiles();
      narration = null;
    },
    restart,
    forceKey: boards.forceKey,
    repeatStatus: status.repeat,
    describeStatus,
    greetController: status.greet,
    setIncidents: boards.setIncidents,
    setNarration(record) {
      narration = record;
      status.send();
    },
    startNewRoom() {
      // The timers run on; only the memory of what was written goes.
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
  // Seven guests and the room's own connection share the budget: 40 / 8 = 5. Viewers read files
  // and don't count, so with no guest all 40 are left and the ceiling decides.
  const most = rateAuthority === 'admin' ? boardRateHz.max : VIEWER_BUDGET_HZ / (1 + presence.length);
  return clamp(Math.min(rateCeilingHz, most), boardRateHz.min, boardRateHz.max);
}

/**
 * The tolerance takes up rounding. At a ceiling of 10, three guests get 40 / 4 = 10, which is
 * normal; a fourth lowers the rate to 8, which is limited.
 */
function publishingQuality(rateHz: number, ceilingHz: number, guests: number) {
  if (rateHz <= 0) return guests > 0 ? 'degraded' : 'paused';
  return rateHz >= ceilingHz - 1e-6 ? 'normal' : 'limited';
}
