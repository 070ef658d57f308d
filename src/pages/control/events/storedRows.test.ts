/*
 * Checks which stored rows come back after a reload or on another machine. The browser's storage
 * is a map, the service is one remembered value, and the clock is fake, so the delayed write and
 * the age limit can be passed without waiting.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { storedRows } from './storedRows.ts';

const stored = new Map<string, string>();

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000_000 });
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, text: string) => stored.set(key, text),
    removeItem: (key: string) => stored.delete(key),
  });
  shared = null;
  // Whatever the address, a POST replaces the remembered list, and each request is answered with
  // it.
  vi.stubGlobal('fetch', async (_: string, request?: RequestInit) => {
    if (request?.method === 'POST') shared = JSON.parse(String(request.body));
    return Response.json({ ok: true, list: shared });
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  stored.clear();
});

const row = (sessionKey: string, sessionTime: number) => ({
  sessionKey,
  sessionTime,
  carNumber: '7',
  wallTime: Date.now(),
});

/** What the service remembers. */
let shared: unknown;

test('after a reload the rows of the same event are back, those of another run or track are not', async () => {
  const rows = storedRows('events');
  rows.write('12|Harbour', [row('9:2', 300), row('9:1', 900)]);
  // Lets the delayed write happen; before it, neither the storage nor the service has the rows.
  vi.runAllTimers();
  const now = { event: '12|Harbour', sessionKey: '9:2', sessionTime: 320 };
  const timesAt = async (changes: Partial<typeof now>) =>
    (await rows.read({ ...now, ...changes })).map(({ sessionTime }) => sessionTime);
  expect(await timesAt({})).toEqual([300, 900]);
  // With the clock at 20, the row at 300 lies beyond 20 + 5 and belongs to an earlier run. The one
  // at 900 is from another session of the event, where the clock isn't compared.
  expect(await timesAt({ sessionTime: 20 })).toEqual([900]);
  const text = stored.get('qor.events') ?? '';
  // When no row of its own fits, reading removes the stored text as well, hence the size of 0.
  expect([await timesAt({ event: '12|Lake' }), stored.size]).toEqual([[], 0]);
  vi.advanceTimersByTime(13 * 3_600_000);
  // First rows that are older than 12 hours, then entries that aren't rows at all.
  for (const old of [text, '{"event":"12|Harbour","rows":[{},7]}']) {
    stored.set('qor.events', old);
    expect([await timesAt({}), stored.size]).toEqual([[], 0]);
  }
});

test('a window on another machine begins with the same rows', async () => {
  storedRows('incidents').write('12|Harbour', [row('9:2', 300)]);
  vi.runAllTimers();
  // Now the service alone has the list.
  stored.clear();
  const now = { event: '12|Harbour', sessionKey: '9:2', sessionTime: 320 };
  expect(await storedRows('incidents').read(now)).toHaveLength(1);
  expect(await storedRows('incidents').read({ ...now, event: '12|Lake' })).toEqual([]);
});
