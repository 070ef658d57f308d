// Sends the operator's words to the makers.
import { type FeedbackAnswer, feedbackCategories } from '#common/domain/bridge/app.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { type BackendConfig, backendHeaders } from './backend.ts';

export interface FeedbackOptions {
  backend: BackendConfig;
  appVersion: string;
  /** Null when signed out. */
  accessToken?: string | null;
  request?: typeof fetch;
}

/**
 * Counts the text after its line breaks are made one character and its ends are trimmed, so a
 * Windows line break costs one, not two.
 */
const MAX_LENGTH = 2000;
const TIMEOUT_MS = 10_000;

/** Never rejects. */
export async function sendFeedback(options: FeedbackOptions, feedback: unknown): Promise<FeedbackAnswer> {
  const { backend, appVersion, accessToken, request = fetch } = options;
  // Comes before the check of the backend: malformed feedback is called invalid even where nothing
  // could be sent.
  const content = readFeedback(feedback);
  if (!content) return { ok: false, reason: 'invalid' };
  if (!backend.configured) return { ok: false, reason: 'unavailable' };
  try {
    // Signed out, the token is null or undefined and the spread adds no authorization, so the
    // feedback goes without an account.
    const headers = {
      'content-type': 'application/json',
      apikey: backend.publishableKey,
      ...(accessToken && { authorization: `Bearer ${accessToken}` }),
    };
    const response = await request(`${backend.baseUrl}/functions/v1/feedback-submit`, {
      method: 'POST',
      headers: backendHeaders(appVersion, headers),
      body: JSON.stringify({
        kind: 'feedback',
        ...content,
        version: appVersion,
        system: `${process.platform} ${process.arch}`,
        locale: Intl.DateTimeFormat().resolvedOptions().locale,
      }),
      signal: AbortSignal.timeout(TIMEOUT_MS),
    });
    if (!response.ok) return refusal(response);
    // The status has already decided that it was taken. A body that is no JSON only makes `linked`
    // false.
    const answer: unknown = await response.json().catch(() => null);
    return { ok: true, linked: isRecord(answer) && answer.linked === true };
  } catch {
    // A timeout after 10 seconds ends here too, like whatever else throws on the way.
    return { ok: false, reason: 'offline' };
  }
}

/** Null without a word and a category, and for what is too long. */
function readFeedback(feedback: unknown) {
  if (!isRecord(feedback)) return null;
  const { contactOk } = feedback;
  const category = feedbackCategories.find((known) => known === feedback.category);
  const message = typeof feedback.message === 'string' ? feedback.message.replace(/\r\n?/g, '\n').trim() : '';
  // A missing or blank category passes if there is a message. An unknown one spoils the whole,
  // even with a message.
  const isKnown = category !== undefined || !feedback.category;
  if (!isKnown || !(category || message) || message.length > MAX_LENGTH) return null;
  return { ...(category && { category }), ...(message && { message }), contactOk: contactOk === true };
}

function refusal({ status, headers }: Response): FeedbackAnswer {
  if (status === 400 || status === 413) return { ok: false, reason: 'invalid' };
  if (status !== 429) return { ok: false, reason: 'unavailable' };
  // "30" becomes 30000. A missing header gives 0 and a date gives NaN; neither is above 0, so no
  // waiting time is told.
  const retryAfterMs = Number(headers.get('retry-after')) * 1000;
  return { ok: false, reason: 'rate_limited', ...(retryAfterMs > 0 && { retryAfterMs }) };
}
