import type { RawData } from 'ws';
import { decodeFrame, encodeFrame } from '#common/domain/live/codec.ts';
import { isRecord } from '#common/lib/isRecord.ts';

export type LinkMessage = Readonly<Record<string, unknown>> & { readonly t: string };

/** Characters of one message; up to four bytes each, and all of it far below the largest message. */
const piece = /.{1,500000}/gsu;

/** A text of any length as messages that follow each other; all but the last say that there is more. */
export function textFrames(t: string, text: string): Uint8Array[] {
  const pieces = text.match(piece) ?? [];
  return pieces.map((part, i) => encodeFrame({ t, part, more: i < pieces.length - 1 }));
}

/** Null for what is no message. */
export function readLinkMessage(data: RawData): LinkMessage | null {
  try {
    const bytes = Array.isArray(data) ? Buffer.concat(data) : data;
    const message = decodeFrame(bytes instanceof ArrayBuffer ? new Uint8Array(bytes) : bytes);
    return isRecord(message) && typeof message.t === 'string' ? (message as LinkMessage) : null;
  } catch {
    return null;
  }
}
