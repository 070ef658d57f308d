/*
 * Checks when castPage stops and resumes its film, with fake timers and a fake browser session
 * that records the commands sent to it. A test shows frames, lets time pass and then takes the
 * pictures one by one, oldest first.
 */
import { EventEmitter } from 'node:events';
import type { Page } from 'playwright-core';
import { beforeEach, expect, test, vi } from 'vitest';
import { castPage } from './castPage.ts';

beforeEach(() => {
  // The returned function runs after each test and brings the real timers back.
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

/** A browser that films when the test says so, and whoever takes the pictures. */
async function film() {
  const sent: string[] = [];
  const session = Object.assign(new EventEmitter(), {
    send: async (command: string) => void sent.push(command.replace('Page.', '')),
    detach: async () => {},
  });
  const page = { context: () => ({ newCDPSession: async () => session }) } as unknown as Page;
  const taken: (() => void)[] = [];
  await castPage(page, false, () => new Promise((resolve) => taken.push(resolve)));
  const show = () => session.emit('Page.screencastFrame', { data: '', sessionId: 1 });
  const take = () => {
    taken.shift()?.();
    // Advancing by zero lets the awaiting code in castPage go on without moving the clock.
    return vi.advanceTimersByTimeAsync(0);
  };
  return { sent, show, take };
}

test('a page that moves faster than its pictures are taken is filmed only when the next is due', async () => {
  const { sent, show, take } = await film();
  show();
  show();
  await vi.advanceTimersByTimeAsync(1000);
  expect(sent).toEqual(['startScreencast', 'stopScreencast']);
  // One picture still waits after this, so no command follows; only the second take brings the
  // count to zero and restarts the film.
  await take();
  expect(sent.length).toBe(2);
  await take();
  expect(sent.slice(2)).toEqual(['startScreencast']);
});

test('the film of a page that rests goes on, however long its picture waits', async () => {
  const { sent, show, take } = await film();
  show();
  await vi.advanceTimersByTimeAsync(1000);
  await take();
  // A single waiting picture never stops the film, even after 1000 ms, so it is simply
  // acknowledged.
  expect(sent).toEqual(['startScreencast', 'screencastFrameAck']);
});
