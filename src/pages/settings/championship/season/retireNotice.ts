// Whether the operator is asked to move his spreadsheet championship into the league, and how often.
export const NOTICE_KEY = 'qor.sheetRetire.v1';
/** A season has a race every week or two: not before each of them. */
const LATER_MS = 14 * 24 * 3_600_000;
const NEVER = 'never';

export interface NoticeFacts {
  readonly isSheetLinked: boolean;
  /** Nothing runs that a question could disturb. */
  readonly isQuiet: boolean;
  /** As the browser keeps it. */
  readonly stored: string | null;
  readonly now: number;
}

export function isNoticeDue({ isSheetLinked, isQuiet, stored, now }: NoticeFacts): boolean {
  if (!isSheetLinked || !isQuiet || stored === NEVER) return false;
  const askedAt = Number(stored);
  // A clock that was set back must not silence it for years.
  return !(askedAt > 0) || askedAt > now || now - askedAt >= LATER_MS;
}

export const noticeChoice = (answer: 'never' | 'later', now: number): string =>
  answer === 'never' ? NEVER : String(now);
