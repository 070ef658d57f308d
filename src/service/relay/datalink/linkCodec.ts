import type { RawData } from 'ws';
import { decodeFrame } from '#common/domain/live/codec.ts';
import { isRecord } from '#common/lib/isRecord.ts';

export type LinkMessage = Readonly<Record<string, unknown>> & { readonly t: string };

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
