// Brings the pictures of cameras on this machine to the page. The service passes on only the words by which the page that
// holds the cameras and this one find each other; the pictures go straight from there to here.
import { decodeFrame, encodeFrame } from '#common/domain/live/codec.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import {
  type CamCandidate,
  type CamState,
  SLOTS_PER_PAGE,
  type SlotState,
  stripCandidates,
  type ToViewer,
} from '#common/domain/localCams.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { hubSocketUrl } from '../../../core/live/hubAddress.ts';

export interface Cameras {
  /** The service has told of them. */
  readonly known: boolean;
  /** By the drivers' member ids. */
  readonly byCustId: ReadonlyMap<number, CamState>;
  /** Why there are none at all. */
  readonly disabled?: string;
}

export interface SlotReport {
  readonly state: SlotState;
  readonly custId: number | null;
  readonly reason?: string;
}

export interface SlotListener {
  /** Null without a connection to the service. */
  onSlot(report: SlotReport | null): void;
  /**
   * Null takes the stream back, since its connection has been closed.
   */
  onStream(stream: MediaStream | null): void;
  onCameras(cameras: Cameras): void;
}

export interface CamSlot {
  readonly ref: string;
  /** Shows another driver's camera in the same place. */
  focus(custId: number): void;
  close(): void;
}

export interface LocalCamViewer {
  /** Null when the page shows as many as it may. */
  open(custId: number, listener: SlotListener): CamSlot | null;
  camerasNow(): Cameras;
}

export interface ViewerOptions {
  createSocket(): WebSocket;
  createPeer(): RTCPeerConnection;
  setTimer(run: () => void, ms: number): unknown;
  clearTimer(timer: unknown): void;
}

interface Slot {
  readonly ref: string;
  custId: number;
  readonly listener: SlotListener;
  peer: RTCPeerConnection | null;
  /** What came for it is done one after the other. */
  chain: Promise<void>;
}

/**
 * "known" tells this apart from a service that has answered with an empty list.
 */
export const noCameras: Cameras = { known: false, byCustId: new Map() };
const retriesMs = [500, 1000, 2000, 5000];

export function createLocalCamViewer(options: ViewerOptions): LocalCamViewer {
  const slots = new Map<string, Slot>();
  // Only ever counts up, so a ref isn't used twice and a late message for a closed slot finds
  // nothing.
  let opened = 0;
  let cameras = noCameras;
  let socket: WebSocket | null = null;
  let retry: unknown = null;
  let attempts = 0;

  function send(message: HubMessage): void {
    // A message without an open socket is dropped, not kept. Nothing is lost by it: onopen
    // announces each slot with the driver it wants by then.
    if (socket?.readyState === WebSocket.OPEN) socket.send(encodeFrame(message));
  }

  function connect(): void {
    // Keeps it to one socket or one waiting retry, and to none without slots.
    if (socket || retry !== null || slots.size === 0) return;
    let next: WebSocket;
    try {
      next = options.createSocket();
    } catch {
      retryLater();
      return;
    }
    socket = next;
    // The default type is Blob, which onmessage would ignore.
    next.binaryType = 'arraybuffer';
    next.onopen = () => {
      attempts = 0;
      for (const { ref, custId } of slots.values()) send({ kind: 'localCamOpen', ref, custId });
    };
    next.onmessage = ({ data }) => {
      const message = data instanceof ArrayBuffer ? readMessage(new Uint8Array(data)) : null;
      if (message) hear(message);
    };
    next.onclose = () => {
      // shutDown clears the variable before it closes the socket, and a new one may be in place
      // when the old one's close event comes. That event mustn't touch the slots or start a retry.
      if (socket !== next) return;
      socket = null;
      // The slots themselves stay in the map, so that the next connection can open them again.
      for (const slot of slots.values()) {
        dropPeer(slot);
        slot.listener.onSlot(null);
      }
      retryLater();
    };
  }

  function retryLater(): void {
    if (retry !== null || slots.size === 0) return;
    // The waits are 500, 1000, 2000 and then 5000 ms each time, until a connection opens and sets
    // attempts back to 0.
    const waitMs = retriesMs[Math.min(attempts, retriesMs.length - 1)] ?? 0;
    attempts += 1;
    retry = options.setTimer(() => {
      retry = null;
      connect();
    }, waitMs);
  }

  function shutDown(): void {
    if (retry !== null) options.clearTimer(retry);
    retry = null;
    attempts = 0;
    // The variable is emptied before the close, so that onclose sees a socket no longer in use and
    // doesn't try again.
    const last = socket;
    socket = null;
    last?.close();
  }

  function hear(message: ToViewer): void {
    if (message.t === 'cameras') {
      const { disabled } = message;
      const byCustId = new Map(message.cameras.map(({ custId, state }) => [custId, state]));
      cameras = { known: true, byCustId, ...(disabled && { disabled }) };
      for (const { listener } of slots.values()) listener.onCameras(cameras);
      return;
    }
    const slot = slots.get(message.ref);
    if (!slot) return;
    if (message.t === 'slot') {
      const { state, custId, reason } = message;
      slot.listener.onSlot({ state, custId, ...(reason && { reason }) });
    } else if (message.t === 'offer') {
      // Offers and candidates go through the slot's chain, because a candidate can only be added
      // once the offer before it has been set as the remote description.
      enqueue(slot, () => answer(slot, message));
    } else {
      enqueue(slot, () => addCandidate(slot, message.candidate));
    }
  }

  /** A step that fails is made good by the next offer. */
  function enqueue(slot: Slot, step: () => Promise<void>): void {
    // Catching here keeps the chain resolved; a rejected one would skip all later steps of the
    // slot.
    slot.chain = slot.chain.then(step).catch(() => {});
  }

  async function answer(slot: Slot, { sdp, turn }: { sdp: string; turn: number }): Promise<void> {
    // The slot may have been closed while this step waited its turn; a connection made now would
    // have nobody to close it.
    if (!isOpen(slot)) return;
    dropPeer(slot);
    const peer = options.createPeer();
    slot.peer = peer;
    peer.ontrack = ({ track, streams: [stream] }) => {
      // A track can come without a stream, so one is made around it.
      if (slot.peer === peer) slot.listener.onStream(stream ?? new MediaStream([track]));
    };
    await peer.setRemoteDescription({ type: 'offer', sdp });
    const description = await peer.createAnswer();
    await peer.setLocalDescription(description);
    // Closing the slot or losing the socket doesn't wait for the chain, so the connection may have
    // been dropped during the awaits above. The turn goes back as it came, which ties the answer
    // to its offer.
    if (slot.peer !== peer) return;
    send({ kind: 'localCamAnswer', ref: slot.ref, sdp: stripCandidates(description.sdp ?? ''), turn });
  }

  async function addCandidate(slot: Slot, candidate: CamCandidate): Promise<void> {
    // Without a connection the candidate is dropped quietly.
    await slot.peer?.addIceCandidate(candidate);
  }

  function isOpen(slot: Slot): boolean {
    return slots.get(slot.ref) === slot;
  }

  return {
    open(custId, listener) {
      if (slots.size >= SLOTS_PER_PAGE) return null;
      opened += 1;
      const ref = `s${opened}`;
      const slot: Slot = { ref, custId, listener, peer: null, chain: Promise.resolve() };
      slots.set(ref, slot);
      // This runs before open returns, so the listener can't count on having its CamSlot yet.
      listener.onCameras(cameras);
      // If the socket is still connecting, send does nothing and onopen makes up for it. If a
      // retry is waiting, connect returns and the timer does the work.
      if (socket) send({ kind: 'localCamOpen', ref, custId });
      else connect();
      return {
        ref,
        focus(next) {
          if (!isOpen(slot) || slot.custId === next) return;
          // Stored even while there is no connection, since a reconnect opens the slot with this
          // value.
          slot.custId = next;
          send({ kind: 'localCamFocus', ref, custId: next });
        },
        close() {
          // A second close does nothing. The farewell must be sent before shutDown lets go of the
          // socket.
          if (!slots.delete(ref)) return;
          dropPeer(slot);
          send({ kind: 'localCamClose', ref });
          if (slots.size === 0) shutDown();
        },
      };
    },
    camerasNow: () => cameras,
  };
}

function dropPeer(slot: Slot): void {
  const { peer } = slot;
  if (!peer) return;
  // Cleared first, so that whatever still runs for this connection sees that it is no longer the
  // slot's. A slot without a connection gets no onStream call.
  slot.peer = null;
  peer.ontrack = null;
  peer.close();
  slot.listener.onStream(null);
}

function readMessage(bytes: Uint8Array): ToViewer | null {
  try {
    const frame = decodeFrame(bytes);
    // Frames of another shape give null, as do those that can't be decoded, and onmessage passes
    // over them.
    return isRecord(frame) && isRecord(frame.localCam) ? (frame.localCam as unknown as ToViewer) : null;
  } catch {
    return null;
  }
}

let viewer: LocalCamViewer | null = null;

/** The page's one viewer. */
export function getLocalCamViewer(): LocalCamViewer {
  // Made at the first call and then shared, so that the limit on slots holds for all callers
  // together.
  viewer ??= createLocalCamViewer({
    createSocket: () => new WebSocket(viewerSocketUrl(hubSocketUrl())),
    createPeer: () => new RTCPeerConnection(),
    setTimer: (run, ms) => setTimeout(run, ms),
    clearTimer: (timer) => clearTimeout(timer as ReturnType<typeof setTimeout>),
  });
  return viewer;
}

/** These cameras are seen on their own machine alone. */
export function viewerSocketUrl(hubUrl: string): string {
  const url = new URL(hubUrl);
  const key = url.searchParams.get('key');
  url.hostname = '127.0.0.1';
  // Replaces the whole query, so other parameters of the page's address don't come along;
  // protocol, port and path stay.
  url.search = String(new URLSearchParams({ src: 'localcam-view', ...(key && { key }) }));
  return url.href;
}
