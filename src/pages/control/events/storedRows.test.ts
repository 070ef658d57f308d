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

test('after a reload the rows of the same event are back, those of another run or track are not', () => {
  const rows = storedRows('qor.events');
  rows.write('12|Harbour', [row('9:2', 300), row('9:1', 900)]);
  vi.runAllTimers();
  const now = { event: '12|Harbour', sessionKey: '9:2', sessionTime: 320 };
  const timesAt = (changes: Partial<typeof now>) =>
    rows.read({ ...now, ...changes }).map(({ sessionTime }) => sessionTime);
  expect(timesAt({})).toEqual([300, 900]);
  expect(timesAt({ sessionTime: 20 })).toEqual([900]);
  const text = stored.get('qor.events') ?? '';
  expect([timesAt({ event: '12|Lake' }), stored.size]).toEqual([[], 0]);
  vi.advanceTimersByTime(13 * 3_600_000);
  for (const old of [text, '{"event":"12|Harbour","rows":[{},7]}']) {
    stored.set('qor.events', old);
    expect([timesAt({}), stored.size]).toEqual([[], 0]);
  }
});
