/*
 * Puts requests to the room and reduces every outcome to two: a record for a yes, or null after a
 * warning toast.
 */
import type { RelayAnswer, RelayManageAction } from '#common/domain/bridge/relay.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { showToast } from '../../core/ui/toasts.ts';
import { roomErrorText } from './roomWords.ts';

/** What the room answers; null when it refused, which the operator reads. */
export function manageRoom(t: Translate, request: RelayManageAction): Promise<Fields | null> {
  return askRoom(t, getBridge().relayManage?.(request));
}

export async function askRoom(
  t: Translate,
  question: Promise<RelayAnswer<unknown> | { ok: true }> | undefined,
): Promise<Fields | null> {
  // A missing bridge method and a rejected promise both become undefined here, and are told as
  // 'unreachable'.
  const answer = await question?.catch(() => undefined);
  // A yes without a record as its data gives an empty one, because callers take null for a
  // refusal.
  if (answer?.ok) return 'data' in answer && isRecord(answer.data) ? answer.data : {};
  showToast({ text: roomErrorText(t, answer?.error ?? 'unreachable'), isWarning: true });
  return null;
}
