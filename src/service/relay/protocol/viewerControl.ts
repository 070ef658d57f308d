/*
 * Checks an untyped message from the backend and rebuilds it as a close or a rate message from the
 * fields it knows, so that nothing else gets through. A rate passes when its number lies within
 * boardRateHz, its authority is one of two words and its version passes isWholeWithin from 0.
 */
import { boardRateHz } from '#common/domain/remote.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';

/** What the backend tells the room without being asked. */
export type ViewerControlMessage =
  | { kind: 'close' }
  | { kind: 'rate'; rateCeilingHz: number; rateAuthority: 'admin' | 'viewer_derived'; capsVersion: number };

/** Null for anything else. */
export function parseViewerControl(value: unknown): ViewerControlMessage | null {
  if (!isRecord(value)) return null;
  const { kind, rateCeilingHz, rateAuthority, capsVersion } = value;
  if (kind === 'close') return { kind };
  if (kind !== 'rate' || !isBoardRate(rateCeilingHz) || !isWholeWithin(capsVersion, 0)) return null;
  if (rateAuthority !== 'admin' && rateAuthority !== 'viewer_derived') return null;
  return { kind, rateCeilingHz, rateAuthority, capsVersion };
}

/**
 * NaN fails both comparisons, while a fraction between the bounds passes.
 */
function isBoardRate(value: unknown): value is number {
  return typeof value === 'number' && value >= boardRateHz.min && value <= boardRateHz.max;
}
