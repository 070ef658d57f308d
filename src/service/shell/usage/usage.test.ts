import { expect, test } from 'vitest';
import { createUsage } from './usage.ts';

function start({ mock = false, configured = true } = {}) {
  const state = { consent: true as boolean | null, now: 0, status: 200 };
  const sent: { url: string; names: string[] }[] = [];
  const usage = createUsage({
    consent: () => state.consent,
    backend: () => ({ baseUrl: 'https://backend.example', publishableKey: 'key', configured }),
    mock,
    appVersion: '1.0.0',
    now: () => state.now,
    request: async (url, init) => {
      const { events } = JSON.parse(String(init?.body)) as { events: { name: string }[] };
      sent.push({ url: String(url), names: events.map(({ name }) => name) });
      // A network that is down rejects instead of answering; `flush` has to catch this and put the
      // batch back.
      if (state.status === 0) throw new TypeError('fetch failed');
      return new Response(null, { status: state.status });
    },
  });
  return { state, sent, usage };
}

test('events wait through an outage, and a feature counts once an hour', async () => {
  const { state, sent, usage } = start();
  usage.noteFeatureUsed('showcaller');
  // One millisecond short of an hour after the first use at 0, so this use is dropped; at
  // 3_600_000 the feature counts again.
  state.now = 3_599_999;
  usage.noteFeatureUsed('showcaller');
  state.status = 0;
  await usage.flush();
  state.now = 3_600_000;
  usage.noteFeatureUsed('showcaller');
  state.status = 200;
  await usage.stop();
  // `stop` has already emptied the queue, so a third batch here would mean events sent twice.
  await usage.flush();
  expect(sent).toEqual([
    { url: 'https://backend.example/functions/v1/usage-events', names: ['feature_used'] },
    { url: 'https://backend.example/functions/v1/usage-events', names: ['feature_used', 'feature_used'] },
  ]);
});

test('nothing leaves the machine unless the operator agreed, and still does', async () => {
  for (const { usage, sent } of [start({ mock: true }), start({ configured: false })]) {
    usage.trackEvent('hotkey');
    await usage.stop();
    expect(sent).toEqual([]);
  }
  const { state, sent, usage } = start();
  state.consent = null;
  // Without consent the event is not even queued, so agreeing later can't send it.
  usage.trackEvent('hotkey');
  state.consent = true;
  await usage.flush();
  usage.trackEvent('hotkey');
  state.consent = false;
  await usage.stop();
  state.consent = true;
  await usage.flush();
  expect(sent).toEqual([]);
});
