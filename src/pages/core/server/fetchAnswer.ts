import { isRecord } from '#common/lib/isRecord.ts';
import { serviceBack } from '../live/pageClient.ts';
import { overlayBaseUrl } from './serverAddress.ts';

type Answer = Readonly<Record<string, unknown>> | null;

/** The service's answer when it says that all went well; null for any other, and when there is none. */
export async function fetchAnswer(path: string): Promise<Answer> {
  try {
    return await readAnswer(await fetch(overlayBaseUrl() + path));
  } catch {
    return null;
  }
}

/** Why the service has no logo yet: nobody is signed in, or the simulator's web data can't be had for a while. */
const PASSING = ['unauthorized', 'rate-limited', 'network', 'error'];
const RETRY_MS = 60_000;
/** By path: graphics that come and go wait for one answer. */
const awaited = new Map<string, Promise<string | null>>();

/** The address of a logo; null when there is none. A page asks only once, so it waits until that is known. */
export function fetchLogoUrl(path: string): Promise<string | null> {
  const running = awaited.get(path) ?? askForLogo(path).finally(() => awaited.delete(path));
  awaited.set(path, running);
  return running;
}

async function askForLogo(path: string): Promise<string | null> {
  for (;;) {
    const response = await fetch(overlayBaseUrl() + path).catch(() => null);
    if (!response) {
      await serviceBack();
      continue;
    }
    const answer: unknown = await response.json().catch(() => null);
    const { ok, logoUrl, reason, retryAfterMs } = isRecord(answer) ? answer : {};
    if (ok === true) return typeof logoUrl === 'string' && logoUrl !== '' ? logoUrl : null;
    if (!PASSING.some((passing) => passing === reason)) return null;
    const waitMs = typeof retryAfterMs === 'number' ? retryAfterMs : RETRY_MS;
    await new Promise((resolve) => setTimeout(resolve, Math.max(waitMs, 1000)));
  }
}

async function readAnswer(response: Response): Promise<Answer> {
  const answer: unknown = await response.json();
  return isRecord(answer) && answer.ok === true ? answer : null;
}
