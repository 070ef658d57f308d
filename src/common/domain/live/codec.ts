// The frames between the hub and its pages: one MessagePack value each.
import { Decoder } from '@msgpack/msgpack';
import { encodeMessagePack } from '../../lib/messagePack.ts';

const decoder = new Decoder();

/** Throws for what can't be sent, such as a record that holds itself. */
export function encodeFrame(value: unknown): Uint8Array<ArrayBuffer> {
  return encodeMessagePack(value);
}

/** Throws for what is no frame. */
export function decodeFrame(bytes: Uint8Array): unknown {
  return decoder.decode(bytes);
}

/** Of a message that holds several, one after another. */
export function decodeFrames(bytes: Uint8Array): unknown[] {
  return [...decoder.decodeMulti(bytes)];
}
