// One connection for each place where a page shows a camera. Which camera it carries can change without a new one.
import {
  type FromCapture,
  type IceMode,
  isLoopbackCandidate,
  keepLoopbackCandidates,
  type SenderStats,
} from '#common/domain/localCams.ts';

interface Slot {
  readonly peer: RTCPeerConnection;
  readonly sender: RTCRtpSender;
  custId: number;
  /**
   * What the sender was last given; `swapTrack` compares against it to avoid needless
   * replacements.
   */
  track: MediaStreamTrack | null;
  /** What was told of its encoder last. */
  stats: string;
}

export interface SlotSenders {
  openSlot(slotId: string, custId: number, iceMode: IceMode): Promise<void>;
  answer(slotId: string, sdp: string): Promise<void>;
  focus(slotId: string, custId: number): Promise<void>;
  closeSlot(slotId: string): void;
  /** After the cameras changed. */
  retarget(): void;
  /** After the quality changed. */
  applyLimits(): void;
  reportStats(): Promise<void>;
  close(): void;
}

export interface SlotSendersOptions {
  trackFor(custId: number): MediaStreamTrack | null;
  limits(): { maxBitrate: number; frameRate: number };
  send(message: FromCapture): void;
}

export function createSlotSenders({ trackFor, limits, send }: SlotSendersOptions): SlotSenders {
  const slots = new Map<string, Slot>();
  const warn = (msg: string, error: unknown) =>
    send({ t: 'log', level: 'warn', msg, data: { err: String(error) } });

  const reportState = (slotId: string, { peer, custId }: Slot) =>
    send({ t: 'slot', slotId, pc: peer.connectionState, custId });

  // Null is a valid track here: the sender then sends nothing while the connection stays up. No
  // new offer is needed either way.
  async function swapTrack(slot: Slot) {
    const track = trackFor(slot.custId);
    if (track === slot.track) return;
    // Set before the wait, so that a second call in the meantime compares with the newest choice.
    slot.track = track;
    await slot.sender.replaceTrack(track).catch((error) => warn('replaceTrack failed', error));
  }

  // An unknown id does nothing. Closing a peer from this side fires no state event, so no 'slot'
  // message follows.
  function closeSlot(slotId: string) {
    slots.get(slotId)?.peer.close();
    slots.delete(slotId);
  }

  // Replaces any slot with the same id, then sends the offer. The remote side's reply comes in
  // through `answer`, which also sets the limits. Candidates go out separately as they are found.
  async function openSlot(slotId: string, custId: number, iceMode: IceMode) {
    closeSlot(slotId);
    const peer = new RTCPeerConnection({ iceServers: [] });
    const track = trackFor(custId);
    // Without a camera the offer still needs a video section, so that a later `swapTrack` can put
    // a track into it.
    const transceiver = peer.addTransceiver(track ?? 'video', { direction: 'sendonly' });
    const slot: Slot = { peer, sender: transceiver.sender, custId, track, stats: '' };
    slots.set(slotId, slot);
    // Compares the object and not just the id: the slot may have been closed and opened again
    // under the same id, and events of the old peer must stay silent.
    const isCurrent = () => slots.get(slotId) === slot;
    // The codec order goes into the offer, so it has to be set before `createOffer`.
    preferH264(transceiver, warn);
    const isLocal = iceMode === 'loopback';
    // Set before `setLocalDescription`, which starts the search for candidates; handlers added
    // later could miss some.
    peer.onicecandidate = ({ candidate: found }) => {
      if (!found?.candidate || !isCurrent()) return;
      const { candidate, sdpMid, sdpMLineIndex } = found;
      if (isLocal && !isLoopbackCandidate(candidate)) return;
      send({ t: 'ice', slotId, candidate: { candidate, sdpMid, sdpMLineIndex } });
    };
    peer.onconnectionstatechange = () => {
      if (isCurrent()) reportState(slotId, slot);
    };
    await peer.setLocalDescription(await peer.createOffer());
    // The slot may have been closed or replaced during the waits, and an offer from the old peer
    // would mislead the other side.
    if (!isCurrent()) return;
    const sdp = peer.localDescription?.sdp ?? '';
    // The description may already contain candidates, so it gets the same filter as those sent one
    // by one.
    send({ t: 'offer', slotId, sdp: isLocal ? keepLoopbackCandidates(sdp) : sdp });
    reportState(slotId, slot);
  }

  async function answer(slotId: string, sdp: string) {
    const slot = slots.get(slotId);
    if (!slot) return;
    await slot.peer.setRemoteDescription({ type: 'answer', sdp });
    await limit(slot);
  }

  async function limit({ sender }: Slot) {
    const { maxBitrate, frameRate } = limits();
    // `setParameters` accepts only the object from the latest `getParameters`, so it is changed in
    // place and nothing is awaited in between.
    const parameters = sender.getParameters();
    const [encoding] = parameters.encodings;
    if (!encoding) return;
    Object.assign(encoding, { maxBitrate, maxFramerate: frameRate });
    // On air a sharp picture that drops a frame is worth more than a blurred one that moves.
    parameters.degradationPreference = 'maintain-resolution';
    await sender.setParameters(parameters).catch((error) => warn('setParameters failed', error));
  }

  return {
    openSlot,
    answer,
    closeSlot,
    async focus(slotId, custId) {
      const slot = slots.get(slotId);
      if (!slot) return;
      slot.custId = custId;
      await swapTrack(slot);
      // Reported even when the track did not change, since the slot now stands for another driver.
      reportState(slotId, slot);
    },
    retarget() {
      for (const slot of slots.values()) void swapTrack(slot);
    },
    applyLimits() {
      // A slot without an answer is skipped, because `answer` applies the current limits itself.
      for (const slot of slots.values()) if (slot.peer.remoteDescription) void limit(slot);
    },
    async reportStats() {
      for (const [slotId, slot] of slots) {
        if (slot.peer.connectionState !== 'connected') continue;
        const stats = senderStats(await slot.peer.getStats());
        // The frame rate is blanked for the comparison, as it changes all the time: a move from 29
        // to 30 alone sends nothing, while a new codec or encoder does. The message itself carries
        // the real rate.
        const known = JSON.stringify({ ...stats, framesPerSecond: null });
        if (!stats || known === slot.stats) continue;
        slot.stats = known;
        send({ t: 'stats', slotId, stats });
      }
    },
    close() {
      for (const slotId of [...slots.keys()]) closeSlot(slotId);
    },
  };
}

/** Graphics cards encode H.264; where the browser lists nothing, its own order stays. */
function preferH264(transceiver: RTCRtpTransceiver, warn: (msg: string, error: unknown) => void) {
  const codecs = RTCRtpSender.getCapabilities('video')?.codecs;
  if (!codecs?.length) return;
  try {
    // The whole list is passed on, only reordered, so a receiver without H.264 can still agree on
    // another codec. The sort is stable, so equal ranks keep the browser's order.
    transceiver.setCodecPreferences(codecs.toSorted((a, b) => codecRank(a) - codecRank(b)));
  } catch (error) {
    warn('setCodecPreferences failed', error);
  }
}

/**
 * Lower comes first: H.264 with packetization-mode=1 is 0, other H.264 is 1, VP8 is 2, and the
 * rest, such as VP9 or retransmission entries, is 3.
 */
function codecRank({ mimeType, sdpFmtpLine = '' }: RTCRtpCodec): number {
  const type = mimeType.toLowerCase();
  if (type === 'video/h264') return sdpFmtpLine.includes('packetization-mode=1') ? 0 : 1;
  return type === 'video/vp8' ? 2 : 3;
}

function senderStats(report: RTCStatsReport): SenderStats | null {
  // The report is read as loose records because browsers differ in the fields they fill; a field
  // that is missing or of another type becomes null below.
  const all = [...(report as unknown as ReadonlyMap<string, Record<string, unknown>>).values()];
  const sent = all.find(({ type, kind }) => type === 'outbound-rtp' && kind === 'video');
  if (!sent) return null;
  const codec = all.find(({ id }) => id === sent.codecId)?.mimeType;
  const { encoderImplementation, powerEfficientEncoder, framesPerSecond } = sent;
  return {
    codec: typeof codec === 'string' ? codec : null,
    encoderImplementation: typeof encoderImplementation === 'string' ? encoderImplementation : null,
    powerEfficientEncoder: typeof powerEfficientEncoder === 'boolean' ? powerEfficientEncoder : null,
    framesPerSecond: typeof framesPerSecond === 'number' ? framesPerSecond : null,
  };
}
