// Brings pages that show cameras together with the page that holds them. Each place where a camera is shown is a slot:
// one connection between the two. This side lets in as many as the machine can encode and passes on their words.
import type { LocalCamOffReason, LocalCamStatus } from '#common/domain/bridge/video.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import {
  type CamAssignment,
  type CamCandidate,
  type CamReport,
  type FromCapture,
  type IceMode,
  isLoopbackCandidate,
  type SenderStats,
  SLOTS_PER_PAGE,
  type SlotState,
  type ToViewer,
} from '#common/domain/localCams.ts';
import type { LocalCamPort, LocalCamViewer } from '../../hub/contracts.ts';
import type { Log } from '../../lib/log.ts';
import type { CaptureLink } from './captureWindow.ts';
import {
  ANSWER_WAIT_MS,
  BUSY_ANSWER_WAIT_MS,
  ENCODER_CAP,
  MOST_CANDIDATES,
  QUICK_OFFERS,
  UNDELIVERED_RETRY_MS,
} from './constants.ts';

type Diagnostics = LocalCamStatus['diagnostics'];
/**
 * The `custId` is the key under which the record is kept, so it isn't repeated inside.
 */
type CameraRecord = Omit<CamReport, 'custId' | 'deviceId'>;
export type ViewerMessage = Extract<
  HubMessage,
  { kind: 'localCamOpen' | 'localCamFocus' | 'localCamAnswer' | 'localCamClose' }
>;

/**
 * Viewers come in through the port, the page with the cameras through `attachCapture` and
 * `onCaptureMessage`. A slot is opened there once three things hold: the broker isn't disabled, a
 * link is attached, and that page has said `ready`. They may come about in whatever order, as each
 * change runs `reconcile`.
 */
export interface LocalCamBroker extends LocalCamPort {
  onCaptureMessage(message: FromCapture): void;
  /** Null: the page with the cameras is gone, or loads again. */
  attachCapture(link: CaptureLink | null): void;
  setDisabled(reason: LocalCamOffReason | null): void;
  setMapping(cameras: readonly CamAssignment[]): void;
  noteRestart(restart: NonNullable<Diagnostics['lastRestart']>): void;
  diagnostics(service: Diagnostics['service']): Diagnostics;
}

/**
 * An offer and its repeats. It lasts until its latest turn is answered, a newer offer replaces it
 * or the connection is forgotten. Let go of it through `clearOffer`: a timer left running would go
 * on sending it.
 */
interface Offer {
  readonly sdp: string;
  readonly ice: CamCandidate[];
  /** Those that reached the viewer's socket. */
  sends: number;
  /** That socket is backed up. */
  isHeldUp: boolean;
  /** Of what was sent last; 0 before that. */
  turn: number;
  timer: NodeJS.Timeout | null;
}

/**
 * Being admitted and being opened are separate: a slot keeps its place while the page with the
 * cameras is away, and is opened again when that is back. An opened slot is always an admitted
 * one.
 */
interface Slot {
  readonly id: string;
  readonly viewer: LocalCamViewer;
  /** The viewer's name for it. */
  readonly ref: string;
  custId: number;
  /** Has one of the places. */
  isAdmitted: boolean;
  /** The page with the cameras knows of it. */
  isOpened: boolean;
  /** That page's end of the connection, in the browser's words. */
  pc: string;
  stats: SenderStats | null;
  /** What the viewer was told last. */
  told: string;
  offer: Offer | null;
}

const opening: CameraRecord = { state: 'opening' };

export function createLocalCamBroker({
  log,
  noteLive,
  encoderCap = ENCODER_CAP,
}: {
  log: Log;
  /** A camera has a picture. */
  noteLive(): void;
  encoderCap?: number;
}): LocalCamBroker {
  /** In the order in which they came. */
  const slots = new Map<string, Slot>();
  // Pages that have sent a message and haven't closed since. They hear of camera changes even when
  // they have no slot.
  const viewers = new Map<number, LocalCamViewer>();
  let mapping: readonly CamAssignment[] = [];
  let cameras = new Map<number, CameraRecord>();
  let disabled: LocalCamOffReason | null = 'noCameras';
  let capture: CaptureLink | null = null;
  // Attaching a link clears this, so slots wait for the page's own word and are opened with the
  // `iceMode` that it brings.
  let ready: Extract<FromCapture, { t: 'ready' }> | null = null;
  let iceMode: IceMode = 'loopback';
  // The last list sent to all viewers. A page that comes later gets its first list from `open`,
  // since an unchanged one isn't sent round again.
  let camerasTold = '';
  let lastRestart: Diagnostics['lastRestart'];
  // Counted across all slots, so no two sendings share a number. The first is 1, which leaves 0
  // for an offer not sent yet.
  let turns = 0;

  const tell = (viewer: LocalCamViewer, message: ToViewer) => viewer.send({ ...message });

  /** The first that applies wins. */
  function stateOf({ isAdmitted, isOpened, custId, pc }: Slot): { state: SlotState; reason?: string } {
    if (disabled) return { state: 'disabled', reason: disabled };
    if (!isAdmitted) return { state: 'capped', reason: 'cap' };
    if (!isOpened) return { state: 'queued' };
    if (!mapping.some((camera) => camera.custId === custId)) return { state: 'offline', reason: 'unmapped' };
    if (pc === 'failed' || pc === 'closed') return { state: 'offline', reason: 'failed' };
    // A mapped camera that hasn't reported yet counts as opening, not as failed.
    const { state, reason } = cameras.get(custId) ?? opening;
    if (state === 'opening') return { state: 'connecting' };
    if (state !== 'live') {
      return { state: 'offline', reason: reason ?? (state === 'stalled' ? 'stalled' : 'error') };
    }
    // Live takes both a camera with a picture and a connected page. With a live camera, a `pc` of
    // `disconnected` gives `connecting`, as such a connection can still recover.
    return { state: pc === 'connected' ? 'live' : 'connecting' };
  }

  function pushSlot(slot: Slot) {
    const { state, reason } = stateOf(slot);
    const { ref, custId } = slot;
    // The camera is part of the comparison: a change from one live camera to another leaves the
    // state as it was, yet the viewer must hear of it.
    const told = `${state}|${reason ?? ''}|${custId}`;
    if (told === slot.told) return;
    slot.told = told;
    tell(slot.viewer, { t: 'slot', ref, state, custId, ...(reason && { reason }) });
  }

  function camerasMessage(): ToViewer {
    const list = mapping.map(({ custId }) => {
      const { state, reason } = cameras.get(custId) ?? opening;
      return { custId, state, ...(reason && { reason }) };
    });
    return { t: 'cameras', cameras: list, ...(disabled && { disabled }) };
  }

  function pushCameras() {
    const message = camerasMessage();
    const told = JSON.stringify(message);
    if (told === camerasTold) return;
    camerasTold = told;
    for (const viewer of viewers.values()) tell(viewer, message);
  }

  // Brings places and connections in line with the present state; run it after each change to
  // slots, link, readiness, mapping or `disabled`. Repeating it does no harm, as opened slots are
  // skipped and unchanged states aren't told.
  function reconcile() {
    if (disabled) {
      for (const slot of slots.values()) {
        // Slots lose their place but stay in the map, so they are let in again in the same order
        // once the cameras are enabled.
        closeOnCapture(slot);
        slot.isAdmitted = false;
      }
    } else {
      // With a cap of 6 and 5 admitted slots one place is free. The loop gives it to the slot that
      // has waited longest, because the map keeps the order of arrival.
      let free = encoderCap - slots.values().reduce((sum, slot) => sum + Number(slot.isAdmitted), 0);
      for (const slot of slots.values()) {
        if (!slot.isAdmitted && free > 0) {
          slot.isAdmitted = true;
          free -= 1;
        }
        // The place stays taken even if the slot can't be opened yet; the `reconcile` that follows
        // `ready` opens it.
        if (!slot.isAdmitted || slot.isOpened || !capture || !ready) continue;
        slot.isOpened = true;
        slot.pc = 'new';
        openOnCapture(slot);
      }
    }
    // Told last, so viewers hear the outcome and not the steps in between.
    for (const slot of slots.values()) pushSlot(slot);
  }

  /** A connection that it had there ends. */
  function openOnCapture({ id, custId }: Slot) {
    capture?.send({ t: 'openSlot', slotId: id, custId, iceMode });
  }

  function closeOnCapture(slot: Slot) {
    // Must come before `forgetConnection`, which clears the flag that is tested here.
    if (slot.isOpened) capture?.send({ t: 'closeSlot', slotId: slot.id });
    forgetConnection(slot);
  }

  // Leaves `isAdmitted` alone: the place outlives the connection. Used without a `closeSlot` when
  // the page itself is gone.
  function forgetConnection(slot: Slot) {
    clearOffer(slot);
    slot.isOpened = false;
    slot.pc = 'new';
    slot.stats = null;
  }

  function clearOffer(slot: Slot) {
    if (slot.offer?.timer) clearTimeout(slot.offer.timer);
    slot.offer = null;
  }

  // Frees the place without handing it on. The caller runs `reconcile` afterwards, once for
  // however many slots it drops.
  function drop(slot: Slot) {
    slots.delete(slot.id);
    closeOnCapture(slot);
  }

  function open(viewer: LocalCamViewer, ref: string, custId: number) {
    const id = slotId(viewer, ref);
    const last = slots.get(id);
    // Goes before the count, so that a page with all its slots in use can still open one of them
    // again. The new slot joins the end of the queue.
    if (last) drop(last);
    const own = slots.values().reduce((sum, slot) => sum + Number(slot.viewer.id === viewer.id), 0);
    // Such a request isn't kept and won't be let in later, unlike a slot that waits for a free
    // place.
    if (own >= SLOTS_PER_PAGE) {
      tell(viewer, { t: 'slot', ref, state: 'capped', custId, reason: 'cap' });
      return;
    }
    slots.set(id, {
      id,
      viewer,
      ref,
      custId,
      isAdmitted: false,
      isOpened: false,
      pc: 'new',
      stats: null,
      told: '',
      offer: null,
    });
    reconcile();
    tell(viewer, camerasMessage());
  }

  // Sends the offer and sets the timer for its own next run, so it repeats until `clearOffer`
  // stops it.
  function sendOffer(slot: Slot, offer: Offer) {
    const { viewer, ref } = slot;
    const isAgain = offer.turn > 0;
    turns += 1;
    // Raised on each attempt, even one that fails, so that an answer to an earlier sending no
    // longer matches.
    offer.turn = turns;
    const messages: ToViewer[] = [{ t: 'offer', ref, sdp: offer.sdp, turn: turns }];
    // The viewer makes a new connection for each offer.
    if (isAgain) messages.push(...offer.ice.map((candidate): ToViewer => ({ t: 'ice', ref, candidate })));
    // Stops at the first message that the socket refuses. The next attempt then starts over with
    // the offer itself and a new turn.
    const isDelivered = messages.every((message) => tell(viewer, message));
    if (isDelivered) offer.sends += 1;
    else if (!offer.isHeldUp) {
      log.warn('[localcam] offer not delivered (viewer socket backed up); retrying', {
        ref,
        send: offer.sends + 1,
      });
    }
    // Remembered so that a socket that stays backed up is logged once, and again only after a
    // delivery in between.
    offer.isHeldUp = !isDelivered;
    const isBusy = offer.sends >= QUICK_OFFERS;
    // Delivered offers go out at 0, 3, 6, 9 and 12 s; the fifth makes `isBusy` true, and from
    // there 15 s pass between them. A failed attempt doesn't count and is repeated after half a
    // second.
    const afterMs = !isDelivered ? UNDELIVERED_RETRY_MS : isBusy ? BUSY_ANSWER_WAIT_MS : ANSWER_WAIT_MS;
    offer.timer = setTimeout(() => {
      // Once is enough for the log: a page that hangs is asked for as long as it shows the camera.
      if (isDelivered && offer.sends <= QUICK_OFFERS) {
        log.warn('[localcam] offer unanswered; re-offering the slot', {
          ref,
          afterMs,
          send: offer.sends + 1,
        });
      }
      sendOffer(slot, offer);
    }, afterMs);
    // A waiting repeat mustn't keep the process alive.
    offer.timer.unref();
  }

  function hearViewer(viewer: LocalCamViewer, message: ViewerMessage) {
    viewers.set(viewer.id, viewer);
    if (message.kind === 'localCamOpen') {
      open(viewer, message.ref, message.custId);
      return;
    }
    const slot = slots.get(slotId(viewer, message.ref));
    if (!slot) return;
    switch (message.kind) {
      case 'localCamFocus':
        // The connection stays and just its camera changes. For a slot that isn't opened yet, the
        // new `custId` goes out with its `openSlot`.
        slot.custId = message.custId;
        if (slot.isOpened) capture?.send({ t: 'focus', slotId: slot.id, custId: slot.custId });
        pushSlot(slot);
        break;
      case 'localCamAnswer':
        if (!slot.isOpened || !capture) break;
        // A page that was busy answers all offers that wait for it, and keeps its last connection.
        if (message.turn !== undefined && message.turn !== slot.offer?.turn) break;
        clearOffer(slot);
        capture.send({ t: 'answer', slotId: slot.id, sdp: message.sdp });
        break;
      case 'localCamClose':
        drop(slot);
        reconcile();
    }
  }

  function hearCamera({ custId, deviceId: _, ...record }: CamReport) {
    // A report can arrive after its camera was taken off the mapping; keeping it would add a
    // record that no mapping asks for.
    if (!mapping.some((camera) => camera.custId === custId)) return;
    cameras.set(custId, record);
    if (record.state === 'live') noteLive();
    for (const slot of slots.values()) if (slot.custId === custId) pushSlot(slot);
    pushCameras();
  }

  function hearSlot(message: Extract<FromCapture, { slotId: string }>) {
    const slot = slots.get(message.slotId);
    // Words about a slot that was closed meanwhile are dropped.
    if (!slot?.isOpened) return;
    switch (message.t) {
      case 'offer':
        clearOffer(slot);
        slot.offer = { sdp: message.sdp, ice: [], sends: 0, isHeldUp: false, turn: 0, timer: null };
        sendOffer(slot, slot.offer);
        break;
      case 'ice': {
        const { candidate } = message;
        if (iceMode === 'loopback' && !isLoopbackCandidate(candidate.candidate)) break;
        // Kept for the repeats and also passed on at once. Past the limit a candidate is still
        // passed on, but not repeated; once the offer is answered, there is nothing left to keep
        // it for.
        if (slot.offer && slot.offer.ice.length < MOST_CANDIDATES) slot.offer.ice.push(candidate);
        tell(slot.viewer, { t: 'ice', ref: slot.ref, candidate });
        break;
      }
      case 'slot':
        slot.pc = message.pc;
        pushSlot(slot);
        // Such a connection never comes back.
        if (message.pc === 'failed') openOnCapture(slot);
        break;
      case 'stats':
        slot.stats = message.stats;
    }
  }

  return {
    // The hub has checked it.
    onViewerMessage: (viewer, message) => hearViewer(viewer, message as ViewerMessage),
    onViewerClosed(viewer) {
      viewers.delete(viewer.id);
      const own = [...slots.values()].filter((slot) => slot.viewer.id === viewer.id);
      for (const slot of own) drop(slot);
      // After all of them are dropped, so that no freed place goes to another slot of the page
      // that left.
      if (own.length > 0) reconcile();
    },
    onCaptureMessage(message) {
      if (message.t === 'ready') {
        ready = message;
        iceMode = message.iceMode;
        const { iceSelfTest, frameMonitor } = message;
        log.info('[localcam] capture ready', { iceMode, iceSelfTest, frameMonitor });
        reconcile();
      } else if (message.t === 'camera') hearCamera(message.camera);
      else if ('slotId' in message) hearSlot(message);
    },
    attachCapture(link) {
      capture = link;
      ready = null;
      // No `closeSlot` is sent: the connections went with the old page. As `ready` is null by now,
      // the `reconcile` below opens nothing and tells the admitted slots that they are queued.
      for (const slot of slots.values()) forgetConnection(slot);
      for (const custId of cameras.keys()) cameras.set(custId, opening);
      reconcile();
      pushCameras();
    },
    setDisabled(reason) {
      if (reason === disabled) return;
      disabled = reason;
      reconcile();
      pushCameras();
    },
    setMapping(next) {
      mapping = [...next];
      // Cameras that stay keep their record, so a live one isn't shown as opening again; those no
      // longer mapped lose theirs. From 1 and 2 to 1 alone, the record of 1 stays.
      cameras = new Map(mapping.map(({ custId }) => [custId, cameras.get(custId) ?? opening]));
      reconcile();
      pushCameras();
    },
    noteRestart(restart) {
      lastRestart = restart;
    },
    diagnostics(service) {
      const all = [...slots.values()];
      // The three counts below split the slots without overlap: opened, admitted but not opened,
      // and without a place. Together they give the number of slots.
      const count = (isCounted: (slot: Slot) => boolean) => all.filter(isCounted).length;
      return {
        service,
        ...(ready && {
          iceMode,
          iceSelfTest: ready.iceSelfTest,
          frameMonitor: ready.frameMonitor,
        }),
        encoderCap,
        activeEncoders: count(({ isAdmitted, isOpened }) => isAdmitted && isOpened),
        queuedViewers: count(({ isAdmitted, isOpened }) => isAdmitted && !isOpened),
        cappedViewers: count(({ isAdmitted }) => !isAdmitted),
        cameras: mapping.map(({ custId, label }) => ({ custId, label, ...(cameras.get(custId) ?? opening) })),
        slots: all.map((slot) => ({
          custId: slot.custId,
          state: stateOf(slot).state,
          codec: slot.stats?.codec ?? null,
          encoderImplementation: slot.stats?.encoderImplementation ?? null,
          powerEfficientEncoder: slot.stats?.powerEfficientEncoder ?? null,
        })),
        ...(lastRestart && { lastRestart }),
      };
    },
  };
}

/**
 * A ref is unique within its page only: two pages that both use `a` get `1:a` and `2:a`.
 */
function slotId({ id }: LocalCamViewer, ref: string): string {
  return `${id}:${ref}`;
}
