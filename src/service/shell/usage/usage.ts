// Tells the makers what is used, if the operator agreed. Nothing here ever fails or delays a caller.
import { randomUUID } from 'node:crypto';
import { type BackendConfig, backendHeaders } from '../account/backend.ts';

export interface UsageOptions {
  /** Asked again for each event. */
  consent(): boolean | null;
  backend(): BackendConfig;
  /** Made-up data counts for nothing. */
  mock: boolean;
  appVersion: string;
  request?: typeof fetch;
  now?: () => number;
}

export interface Usage {
  trackEvent(name: string, props?: Readonly<Record<string, unknown>>): void;
  /** Once an hour for each feature. */
  noteFeatureUsed(feature: string): void;
  /** Drops what waits. */
  forget(): void;
  /** Sends what waits. Never rejects. */
  flush(): Promise<void>;
  stop(): Promise<void>;
}

const MAX_WAITING = 500;
const SEND_EVERY_MS = 60_000;
const FEATURE_EVERY_MS = 3_600_000;
const SEND_TIMEOUT_MS = 10_000;

export function createUsage(options: UsageOptions): Usage {
  const { appVersion, request = fetch, now = Date.now } = options;
  /** Joins the events of one run, not of one operator. */
  const run = randomUUID();
  const featuresNoted = new Map<string, number>();
  let waiting: { name: string; props: object; at: string }[] = [];

  const mayCollect = () => options.consent() === true && !options.mock && options.backend().configured;

  function trackEvent(name: string, props = {}) {
    if (!mayCollect()) return;
    waiting.push({ name, props, at: new Date(now()).toISOString() });
    if (waiting.length > MAX_WAITING) waiting.shift();
  }

  async function flush() {
    if (!mayCollect()) waiting = [];
    if (waiting.length === 0) return;
    const events = waiting;
    waiting = [];
    const { baseUrl, publishableKey } = options.backend();
    const isSent = await request(`${baseUrl}/functions/v1/usage-events`, {
      method: 'POST',
      headers: backendHeaders(appVersion, { 'content-type': 'application/json', apikey: publishableKey }),
      body: JSON.stringify({ run, version: appVersion, events }),
      signal: AbortSignal.timeout(SEND_TIMEOUT_MS),
    }).then(
      ({ status }) => status < 500,
      () => false,
    );
    if (!isSent) waiting = [...events, ...waiting].slice(-MAX_WAITING);
  }

  const timer = setInterval(() => void flush(), SEND_EVERY_MS);
  timer.unref();

  return {
    trackEvent,
    noteFeatureUsed(feature) {
      if (now() - (featuresNoted.get(feature) ?? Number.NEGATIVE_INFINITY) < FEATURE_EVERY_MS) return;
      featuresNoted.set(feature, now());
      trackEvent('feature_used', { feature });
    },
    forget() {
      waiting = [];
    },
    flush,
    stop() {
      clearInterval(timer);
      return flush();
    },
  };
}
