/*
 * Tests the package list against a question function whose answers the test gives by hand, in
 * whatever order it likes. Fake timers stand in for the pause in typing. The cases cover late
 * answers that have to be dropped, further pages that are joined to the first, and what a failure
 * leaves on show.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { CommunityPackageSummary } from '#common/domain/bridge/community.ts';
import { createPackageList, type PackageQuery } from './packageList.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const query = (q: string): PackageQuery => ({ q, sort: 'most_used', tags: [] });
/**
 * Every letter becomes a package: `page('ab', 5)` holds the ids a and b out of five in total.
 */
const page = (ids: string, total: number) => ({
  ok: true as const,
  packages: [...ids].map((id) => ({ id }) as CommunityPackageSummary),
  total,
});

/** Answers each question when the test says so. */
function openList() {
  // In the order of asking, so that `answer(1, …)` answers the second question.
  const asked: { q: string; offset?: number; answer: (answer: unknown) => Promise<void> }[] = [];
  const list = createPackageList(
    ({ q, offset }) =>
      new Promise((resolve) => {
        const answer = async (value: unknown) => {
          resolve(value as never);
          // Lets the code that waits for the promise run on, so that the list has changed before
          // the test looks at it.
          await vi.advanceTimersByTimeAsync(0);
        };
        asked.push({ q, offset, answer });
      }),
  );
  const shown = () =>
    list
      .get()
      .packages?.map(({ id }) => id)
      .join('');
  return { list, asked, shown, answer: (at: number, value: unknown) => asked[at]?.answer(value) };
}

test('who types asks once, who empties the search at once; only the latest question counts', async () => {
  const { list, asked, shown, answer } = openList();
  list.search(query(''));
  // Each search drops the timer of the one before, so `n` and `ni` are never asked.
  for (const q of ['n', 'ni', 'night']) list.search(query(q));
  await vi.advanceTimersByTimeAsync(1000);
  expect(asked.map(({ q }) => q)).toEqual(['', 'night']);
  // The later question is answered first; the answer to the empty search then comes too late to
  // count.
  await answer(1, page('n', 1));
  await answer(0, page('abc', 3));
  expect(shown()).toBe('n');
});

test('more is added once, and never to the answer to another question', async () => {
  const { list, asked, shown, answer } = openList();
  list.search(query(''));
  await answer(0, page('ab', 5));
  void list.more();
  void list.more();
  // Two calls in a row ask once, from offset 2, as two packages are shown.
  expect(asked.slice(1).map(({ offset }) => offset)).toEqual([2]);
  // One has moved up in the meantime.
  await answer(1, page('bc', 5));
  expect(shown()).toBe('abc');
  void list.more();
  await answer(2, { ok: false, code: 'OFFLINE' });
  // A page that fails leaves the three packages in place and only adds its code.
  expect([shown(), list.get().code]).toEqual(['abc', 'OFFLINE']);

  void list.more();
  list.search({ ...query(''), tags: ['gt'] });
  // The list still shows what fitted before.
  void list.more();
  // The first search, three further pages and the search by tag make five: the last `more` asked
  // nothing.
  expect(asked).toHaveLength(5);
  await answer(4, page('g', 2));
  await answer(3, page('de', 5));
  expect(list.get()).toMatchObject({ total: 2, code: null, isGettingMore: false });
  expect(shown()).toBe('g');
});

test('a failed search shows the fault and no packages', async () => {
  const { list, answer } = openList();
  list.search(query(''));
  await answer(0, { ok: false, code: 'OFFLINE' });
  expect(list.get()).toMatchObject({ packages: [], total: 0, code: 'OFFLINE' });
});
