// The frames between the hub and its pages: one MessagePack value each.
import { encodeMessagePack } from '../../lib/messagePack.ts';
import { readMessagePack } from '../../lib/readMessagePack.ts';

/** Throws for what can't be sent, such as a record that holds itself. */
export function encodeFrame(value: unknown): Uint8Array<ArrayBuffer> {
  return encodeMessagePack(value);
}

/** Throws for what is no frame. */
export function decodeFrame(bytes: Uint8Array): unknown {
  const values = readMessagePack(bytes);
  if (values.length !== 1) throw new TypeError('A frame holds one value');
  return values[0];
}

/** Of a message that holds several, one after another. */
export function decodeFrames(bytes: Uint8Array): unknown[] {
  return readMessagePack(bytes);
}
