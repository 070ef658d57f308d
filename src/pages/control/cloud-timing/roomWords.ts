// The service tells of the room in short English messages, for its log as well. The operator reads them in his own words.
import type { Translate } from '#common/lib/translateType.ts';
import { hostedFailure } from '../../core/server/hostedFailure.ts';
import './cloudTimingTexts.ts';

type Words = readonly (readonly [message: RegExp, key: string])[];

/** What the room does about it by itself. */
const notices: Words = [
  [/^transport:/, 'control.cloudTiming.notice.reconnecting'],
  [/^heartbeat:/, 'control.cloudTiming.notice.silent'],
  [/^relay token expired|^relay re-open failed/, 'control.cloudTiming.notice.reopening'],
  [/^relay reconnected on a NEW room link/, 'control.cloudTiming.notice.newLink'],
  [/^relay reconnected/, 'control.cloudTiming.notice.back'],
];

const errors: Words = [
  [/^relay disabled/, 'control.cloudTiming.err.disabled'],
  [/^open the room on the machine/, 'control.cloudTiming.err.otherMachine'],
  [/^the race is made up/, 'control.cloudTiming.err.madeUp'],
  [/^no open room/, 'control.cloudTiming.err.noRoom'],
  [/^stale_epoch/, 'control.cloudTiming.err.otherRoom'],
  [/^invalid text/, 'control.cloudTiming.err.text'],
  [/^unknown (steward|entry)/, 'control.cloudTiming.err.gone'],
];

/** What became of the open room, or null when it is an error. */
export function roomNoticeText(t: Translate, message: string): string | null {
  const key = find(notices, message);
  return key && t(key);
}

/** One that nobody knows stands as it came. */
export function roomErrorText(t: Translate, error: string): string {
  const key = find(errors, error);
  if (key) return t(key);
  return t(`control.cloudTiming.err.${hostedFailure(error) ?? 'other'}`, { error });
}

function find(words: Words, message: string): string | null {
  return words.find(([form]) => form.test(message))?.[1] ?? null;
}
