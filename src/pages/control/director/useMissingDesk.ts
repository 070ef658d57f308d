import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSettled } from '../../core/timers/useSettled.ts';

/** A control window that has just opened takes over at once. */
const OPENING_MS = 2000;

/**
 * The end of a text's key, and its values, where nothing acts by itself: that takes a control window on the machine with
 * the race. Null while one is open, and while nothing waits for it.
 */
export function useMissingDesk(
  isWanted: boolean,
): [key: 'closed' | 'linked', values: { sender: string }] | null {
  const acts = useTopic('desk', (desk) => desk.acts) ?? true;
  const isMissing = useSettled(isWanted && !acts, OPENING_MS);
  const link = useDataLink();
  if (!isWanted || acts || !isMissing) return null;
  return [link ? 'linked' : 'closed', { sender: link?.senderName ?? '' }];
}
