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

/** Why the service has nothing yet: nobody is signed in, or the simulator's web data can't be had for a while. */
const PASSING = ['unauthorized', 'rate-limited', 'network', 'error'];
const RETRY_MS = 60_000;

export interface WebAnswer {
  readonly answer: Answer;
  /** Waits until it is worth asking again; null where nothing else will come. */
  readonly wait: (() => Promise<void>) | null;
}

/** What the service knows from the simulator's web data. */
export async function askForWebData(path: string): Promise<WebAnswer> {
  const response = await fetch(overlayBaseUrl() + path).catch(() => null);
  if (!response) return { answer: null, wait: serviceBack };
  const answer: unknown = await response.json().catch(() => null);
  if (!isRecord(answer)) return { answer: null, wait: null };
  const { ok, reason, retryAfterMs } = answer;
  if (ok === true) return { answer, wait: null };
  if (!PASSING.some((passing) => passing === reason)) return { answer: null, wait: null };
  const waitMs = typeof retryAfterMs === 'number' ? retryAfterMs : RETRY_MS;
  return {
    answer: null,
    wait: () => new Promise((resolve) => setTimeout(resolve, Math.max(waitMs, 1000))),
  };
}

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
    const { answer, wait } = await askForWebData(path);
    if (!wait) return typeof answer?.logoUrl === 'string' && answer.logoUrl !== '' ? answer.logoUrl : null;
    await wait();
  }
}

async function readAnswer(response: Response): Promise<Answer> {
  const answer: unknown = await response.json();
  return isRecord(answer) && answer.ok === true ? answer : null;
}
