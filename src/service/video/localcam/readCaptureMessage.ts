/*
 * Checks a message of unknown shape before it is treated as one from the capture page. Its t picks
 * a row of the table, and each field named there must pass its test; otherwise the result is null.
 */
import type { FromCapture } from '#common/domain/localCams.ts';
import { isRecord } from '#common/lib/isRecord.ts';

/** What each message must hold at least. */
const fields: { readonly [T in FromCapture['t']]: Readonly<Record<string, (value: unknown) => boolean>> } = {
  ready: { iceMode: (value) => value === 'loopback' || value === 'default' },
  devices: { devices: Array.isArray },
  snapshots: { requestId: Number.isSafeInteger },
  camera: { camera: (value) => isRecord(value) && Number.isSafeInteger(value.custId) && isText(value.state) },
  offer: { slotId: isText, sdp: isText },
  ice: { slotId: isText, candidate: (value) => isRecord(value) && isText(value.candidate) },
  slot: { slotId: isText, pc: isText },
  stats: { slotId: isText, stats: isRecord },
  log: { level: (value) => value === 'info' || value === 'warn' || value === 'error', msg: isText },
};

/** Null for what the page with the cameras would never say. */
export function readCaptureMessage(message: unknown): FromCapture | null {
  // hasOwn ignores inherited names, so a t of 'toString' is refused instead of finding a function.
  if (!isRecord(message) || !isText(message.t) || !Object.hasOwn(fields, message.t)) return null;
  const checks = Object.entries(fields[message.t as FromCapture['t']]);
  // Fields outside the table pass through unchecked, such as the shots of a snapshots message.
  return checks.every(([name, isGood]) => isGood(message[name])) ? (message as unknown as FromCapture) : null;
}

function isText(value: unknown): value is string {
  return typeof value === 'string';
}
