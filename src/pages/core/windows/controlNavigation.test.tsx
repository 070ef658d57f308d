/*
 * Plays both sides of a request for a page, the window that shows it and one that asks through
 * localStorage, and then the request for an overlay, which can be taken once.
 */
import { expect, test } from 'vitest';
import {
  canOpenControl,
  focusOverlayOnOpen,
  openControlPage,
  provideControlPages,
  type ShowControlPage,
  takeOverlayFocus,
} from './controlNavigation.ts';

const PAGE_KEY = 'qor.control.openPage';

test('the control window shows its own pages, and those that other windows ask for', () => {
  const shown: string[] = [];
  const show: ShowControlPage = (page, focus) => shown.push([page, focus?.section, focus?.row].join(':')) > 0;
  expect(canOpenControl()).toBe(false);
  expect(openControlPage('settings', 'roster')).toBe(false);

  // Left before any window provides pages, so provideControlPages has to take it as it starts.
  localStorage.setItem(PAGE_KEY, JSON.stringify({ page: 'help', at: Date.now() }));
  const end = provideControlPages(show);
  expect(openControlPage('settings', 'roster')).toBe(true);
  const later = JSON.stringify({ page: 'settings', section: 'scenes', row: 'Podium', at: Date.now() });
  localStorage.setItem(PAGE_KEY, later);
  // The browser sends this event only to other windows, so the test sends it itself.
  dispatchEvent(new StorageEvent('storage', { key: PAGE_KEY, newValue: later }));
  // Past the limit of 15 seconds: it is removed from the storage but not shown.
  const old = JSON.stringify({ page: 'preview', at: Date.now() - 60_000 });
  localStorage.setItem(PAGE_KEY, old);
  dispatchEvent(new StorageEvent('storage', { key: PAGE_KEY, newValue: old }));
  expect(shown).toEqual(['help::', 'settings:roster:', 'settings:scenes:Podium']);
  expect(localStorage.getItem(PAGE_KEY)).toBeNull();

  end();
  expect(openControlPage('settings')).toBe(false);
});

test('an overlay is brought into view once', () => {
  focusOverlayOnOpen('podium');
  expect(takeOverlayFocus()).toBe('podium');
  expect(takeOverlayFocus()).toBeNull();
});
