// Sends topics to the pages that read them. A slow page never holds up the others: it misses frames, and gets the
// present state of what it missed as soon as its buffer has drained.
import { encodeFrame } from '#common/domain/live/codec.ts';
import type { SessionPayload, Topic, TopicChanges, TopicEnvelope } from '#common/domain/live/payloads.ts';
import { changesBetween } from '#common/lib/changes.ts';
import type { HubConnection } from './connection.ts';
import { SEND_BUFFER_BYTES } from './constants.ts';

export interface FanOut {
  broadcast(topic: Topic, envelope: TopicEnvelope): void;
  /** Each page gets all that is broadcast meanwhile in one message, and so draws it in one go. */
  together(broadcast: () => void): void;
  /** The topic as it is now, for this client alone, at the end of this turn. */
  sendSnapshot(client: HubConnection, topic: Topic): void;
}

interface Frame {
  readonly id: number;
  readonly bytes: Uint8Array;
  /** With this frame alone, once a page has needed it. */
  message?: Buffer;
}
/** By form; null for one that can't be encoded. */
type Frames = Map<Form, Frame | null>;

export function createFanOut(
  clients: ReadonlySet<HubConnection>,
  snapshotOf: (topic: Topic) => TopicEnvelope,
  log: (line: string) => void,
): FanOut {
  /** Who has asked for a topic. Pages often ask together: one frame serves them all. */
  const asking = new Map<Topic, Set<HubConnection>>();
  /** What is being broadcast together. */
  let gathered: Map<HubConnection, Frame[]> | null = null;
  let encoded = 0;

  function deliver(client: HubConnection, topic: Topic, envelope: TopicEnvelope, frames: Frames) {
    const { socket } = client;
    if (socket.readyState !== socket.OPEN) return;
    if (socket.bufferedAmount > SEND_BUFFER_BYTES) {
      client.dropped += 1;
      // The ping waits behind all that is unsent.
      if (client.missed.size === 0) socket.ping('', false, () => catchUp(client));
      client.missed.add(topic);
      return;
    }
    const form = formFor(client, topic, envelope.payload);
    let frame = frames.get(form);
    if (frame === undefined) {
      frame = encode(topic, envelope, form);
      frames.set(form, frame);
    }
    if (!frame) return;
    // Pages of an older version expect one frame a message.
    if (gathered && client.leaveOut === 'known') {
      gathered.set(client, [...(gathered.get(client) ?? []), frame]);
    } else {
      frame.message ??= asMessage([frame.bytes]);
      client.wire.write(frame.message);
    }
    client.sent.set(topic, envelope.payload);
  }

  function encode(topic: Topic, envelope: TopicEnvelope, form: Form): Frame | null {
    try {
      encoded += 1;
      return { id: encoded, bytes: encodeFrame(inForm(envelope, form)) };
    } catch (error) {
      log(`[wsHub] dropped ${topic} frame — encode failed: ${error}`);
      return null;
    }
  }

  function catchUp(client: HubConnection) {
    const missed = [...client.missed];
    client.missed.clear();
    for (const topic of missed) if (client.topics.has(topic)) sendSnapshot(client, topic);
  }

  function sendSnapshot(client: HubConnection, topic: Topic) {
    // A page that comes back has asked for all its topics: the cars of another race must not come after its session.
    if (asking.size === 0) setImmediate(together, sendSnapshots);
    asking.set(topic, (asking.get(topic) ?? new Set()).add(client));
  }

  function sendSnapshots() {
    const asked = [...asking];
    asking.clear();
    for (const [topic, readers] of asked) {
      const frames: Frames = new Map();
      try {
        const envelope = snapshotOf(topic);
        for (const client of readers) deliver(client, topic, envelope, frames);
      } catch (error) {
        log(`[wsHub] no ${topic} snapshot: ${error}`);
      }
    }
  }

  function together(broadcast: () => void) {
    // Part of a larger whole already.
    if (gathered) return broadcast();
    const pieces = new Map<HubConnection, Frame[]>();
    gathered = pieces;
    try {
      broadcast();
    } finally {
      gathered = null;
      // Most pages read the same.
      const messages = new Map<string, Buffer>();
      for (const [{ wire }, frames] of pieces) {
        const key = frames.map(({ id }) => id).join();
        const message = messages.get(key) ?? asMessage(frames.map(({ bytes }) => bytes));
        messages.set(key, message);
        wire.write(message);
      }
    }
  }

  return {
    broadcast(topic, envelope) {
      const frames: Frames = new Map();
      const awaiting = asking.get(topic);
      for (const client of clients) {
        // Whoever has asked for it gets it at the end of this turn, together with all else that he has asked for.
        if (client.topics.has(topic) && !awaiting?.has(client)) deliver(client, topic, envelope, frames);
      }
    },
    together,
    sendSnapshot,
  };
}

/**
 * A binary message of a WebSocket as it goes over the wire. Made once for all pages: beside that, the socket's own way
 * to send takes a fifth of the time of a broadcast.
 */
function asMessage(frames: readonly Uint8Array[]): Buffer {
  const length = frames.reduce((sum, bytes) => sum + bytes.length, 0);
  const head = Buffer.alloc(length < 126 ? 2 : length < 0x10000 ? 4 : 10);
  head[0] = 0x82;
  head[1] = length < 126 ? length : length < 0x10000 ? 126 : 127;
  if (head.length === 4) head.writeUInt16BE(length, 2);
  if (head.length === 10) head.writeUInt32BE(length, 6);
  return Buffer.concat([head, ...frames]);
}

/** undefined fields are left out of the frame. */
const configLeftOut = {
  noTheme: { theme: undefined },
  noConfig: { sceneConfig: undefined },
  neither: { theme: undefined, sceneConfig: undefined },
};
/** Whole, without large fields, or as changes of an earlier payload. Those are never changed in place. */
type Form = 'whole' | keyof typeof configLeftOut | TopicEnvelope['payload'];

function formFor({ leaveOut, sent }: HubConnection, topic: Topic, payload: TopicEnvelope['payload']): Form {
  const before = sent.get(topic);
  if (!before || leaveOut === 'nothing') return 'whole';
  if (leaveOut === 'known') return before;
  if (topic !== 'session') return 'whole';
  const [had, has] = [before, payload] as SessionPayload[];
  const hasTheme = had?.theme === has?.theme;
  const hasConfig = had?.sceneConfig === has?.sceneConfig;
  if (hasTheme && hasConfig) return 'neither';
  if (hasTheme) return 'noTheme';
  return hasConfig ? 'noConfig' : 'whole';
}

function inForm(envelope: TopicEnvelope, form: Form): TopicEnvelope | TopicChanges {
  if (form === 'whole') return envelope;
  const { payload, ...head } = envelope;
  if (typeof form === 'string') return { ...head, payload: { ...payload, ...configLeftOut[form] } };
  return { ...head, changes: changesBetween(form, payload) };
}
