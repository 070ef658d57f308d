/*
 * Tests how a camera is judged by the messages of a probe frame, and how the studio moves between
 * its sections. The camera tests play the embedded page: they start watchCamera, send message
 * events in the name of its iframe and await the verdict. The studio tests render a window, press
 * buttons or pass a new sectionFocus, and read the heading.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { JaskStudio } from './JaskStudio.tsx';
import { JaskWindow } from './JaskWindow.tsx';
import { watchCamera } from './readiness/watchCamera.ts';

// Runs after a failed test too, so the faked clock can't leak into the waitFor calls further down.
afterEach(() => vi.useRealTimers());

const probe = () => document.querySelector<HTMLIFrameElement>('iframe[data-cam-probe]');
const url = `${location.origin}/camera`;
/** As the relay's page does it. */
function say(data: object) {
  // The frame is looked up for every message, as each watch brings its own and takes it away at
  // the end.
  const source = probe()?.contentWindow ?? null;
  dispatchEvent(new MessageEvent('message', { data, source, origin: location.origin }));
}

test('a camera counts as live when its own page says so, and leaves nothing behind', async () => {
  const found = watchCamera(url);
  const data = { action: 'view-connection', value: true };
  // Another frame, and another site.
  dispatchEvent(new MessageEvent('message', { data, source: window, origin: location.origin }));
  const source = probe()?.contentWindow ?? null;
  dispatchEvent(new MessageEvent('message', { data, source, origin: 'https://elsewhere.example' }));
  say({ stats: {} });
  // Neither the foreign window, nor the foreign origin, nor a message without an action has ended
  // the watch.
  expect(probe()).not.toBeNull();
  say(data);
  expect(await found).toBe('live');
  expect(probe()).toBeNull();
});

test('a camera that ends or never speaks is offline', async () => {
  const ended = watchCamera(url);
  say({ action: 'end-view-connection' });
  expect(await ended).toBe('offline');
  // The clock is faked only after the first camera is settled, but before the second watch starts,
  // so that its time limit runs on the fake clock.
  vi.useFakeTimers();
  const silent = watchCamera(url);
  vi.advanceTimersByTime(12_000);
  expect(await silent).toBe('offline');
  expect(probe()).toBeNull();
});

const title = (host: HTMLElement) => host.querySelector('.jask-head h2')?.textContent;
/**
 * Matches a part of the button's text. If there is no such button nothing is clicked, and the
 * expectation that follows fails instead.
 */
const press = (host: HTMLElement, words: string) =>
  [...host.querySelectorAll('button')].find((key) => key.textContent?.includes(words))?.click();

test('a window with one section alone becomes the whole studio as soon as it leads elsewhere', async () => {
  const { host } = show(<JaskWindow id="jask:library" />);
  expect(title(host)).toBe('Saved set-ups');
  expect(host.querySelector('nav')).toBeNull();
  press(host, 'Whole studio');
  await vi.waitFor(() => expect(host.querySelector('nav')).not.toBeNull());
  press(host, 'Overview');
  await vi.waitFor(() => expect(title(host)).toBe('Overview'));
});

test('a request for a section is followed, one for a section that is gone is not', async () => {
  const { host, update } = show(<JaskStudio sectionFocus={{ section: 'preshow' }} />);
  expect(title(host)).toBe('Pre-show check');
  update(<JaskStudio sectionFocus={{ section: 'gone' }} />);
  expect(title(host)).toBe('Pre-show check');
  update(<JaskStudio sectionFocus={{ section: 'brand' }} />);
  await vi.waitFor(() => expect(title(host)).toBe('Brand'));
});
