// What the feedback form may send, and what the service's answer means.
import type { FeedbackAnswer, FeedbackCategory } from '#common/domain/bridge/app.ts';

/** Characters, without blanks at the ends. */
export const FEEDBACK_LENGTH = 2000;

export function feedbackTextLength(text: string): number {
  return text.trim().length;
}

export function checkFeedbackText(category: FeedbackCategory | '', text: string): 'tooLong' | 'empty' | null {
  const length = feedbackTextLength(text);
  if (length > FEEDBACK_LENGTH) return 'tooLong';
  return category === '' && length === 0 ? 'empty' : null;
}

export type FeedbackResult =
  /** `linked`: to the account that is signed in. */
  | { readonly kind: 'sent'; readonly linked: boolean }
  /** `minutes`: until the next try; null when nobody knows. */
  | { readonly kind: 'rate_limited'; readonly minutes: number | null }
  | { readonly kind: 'invalid' }
  | { readonly kind: 'failed' };

export function feedbackResultView(answer: FeedbackAnswer | null | undefined): FeedbackResult {
  if (!answer) return { kind: 'failed' };
  if (answer.ok) return { kind: 'sent', linked: answer.linked === true };
  const { reason, retryAfterMs = 0 } = answer;
  if (reason === 'rate_limited') {
    return { kind: reason, minutes: retryAfterMs > 0 ? Math.ceil(retryAfterMs / 60_000) : null };
  }
  return { kind: reason === 'invalid' ? reason : 'failed' };
}
