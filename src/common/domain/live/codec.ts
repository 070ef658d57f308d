// The frames between the hub and its pages: one MessagePack value each.
import { Decoder, Encoder } from '@msgpack/msgpack';

// A field that is undefined stays absent: pages tell "not sent" from null.
const encoder = new Encoder({ ignoreUndefined: true });
const decoder = new Decoder();

/** Throws for what can't be sent, such as a record that holds itself. */
export function encodeFrame(value: unknown): Uint8Array<ArrayBuffer> {
  return encoder.encode(value);
}

/** Throws for what is no frame. */
export function decodeFrame(bytes: Uint8Array): unknown {
  return decoder.decode(bytes);
}
