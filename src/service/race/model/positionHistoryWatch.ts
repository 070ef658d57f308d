// Decides when the position chart has news. The history is long, so it is looked at now and then only.
import type { PositionHistoryPayload } from '#common/domain/live/payloads.ts';
import { type PositionHistoryState, publishedHistory } from '../steppers/positionHistory.ts';
import { POSITION_HISTORY_CHECK_MS } from './constants.ts';
import { positionHistorySignature } from './positionHistorySignature.ts';

export interface PositionHistoryWatch {
  /** Null before anything was sent. */
  sent: { sessionKey: string; signature: string } | null;
  /** Wall clock, milliseconds. */
  checkedAt: number;
  checked: PositionHistoryState | undefined;
}

export function createPositionHistoryWatch(): PositionHistoryWatch {
  return { sent: null, checkedAt: 0, checked: undefined };
}

export function positionHistoryPayload(state: PositionHistoryState | undefined): PositionHistoryPayload {
  return { sessionKey: state?.sessionKey ?? '', history: publishedHistory(state) };
}

/** Changes the watch; null when pages have it all. */
export function positionHistoryNews(
  watch: PositionHistoryWatch,
  state: PositionHistoryState | undefined,
  now: number,
): PositionHistoryPayload | null {
  const { sent } = watch;
  const sessionKey = state?.sessionKey ?? '';
  const isNewSession = sent?.sessionKey !== sessionKey;
  const isDue = state !== watch.checked && Math.abs(now - watch.checkedAt) >= POSITION_HISTORY_CHECK_MS;
  if (!isNewSession && !isDue) return null;
  watch.checkedAt = now;
  watch.checked = state;
  const payload = positionHistoryPayload(state);
  const signature = positionHistorySignature(payload.history);
  if (!isNewSession && signature === sent?.signature) return null;
  watch.sent = { sessionKey, signature };
  return sent || payload.history ? payload : null;
}
