/*
 * Reduces unknown input to a trimmed, length-limited board name and a follow word from a fixed
 * list, dropping whichever is unusable.
 */
import { isRecord } from '../../lib/isRecord.ts';
import type { RaceDaySettings } from './document.ts';
import { docLimits } from './limits.ts';

/** What of the settings is valid; null when nothing is. */
export function normaliseRaceDay(value: unknown): RaceDaySettings | null {
  if (!isRecord(value)) return null;
  // A name of only spaces trims to nothing and so counts as missing below.
  const boardName =
    typeof value.boardName === 'string' ? value.boardName.trim().slice(0, docLimits.elementName) : '';
  const follow = (['focused', 'pick', 'none'] as const).find((word) => word === value.follow);
  if (!boardName && !follow) return null;
  return { ...(boardName && { boardName }), ...(follow && { follow }) };
}
