/*
 * Runs the reset section against a bridge made for each test and checks what the operator sees
 * when a step fails or is barred. Buttons are found by their words, so the order of the presses is
 * the path through the page. Local storage is emptied before each test and the bridges are put
 * back after it, as both are shared.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { DataLinkReceiverStatus } from '#common/domain/bridge/dataLink.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { isWipeWord } from './isWipeWord.ts';
import { ResetSection } from './ResetSection.tsx';

beforeEach(() => localStorage.clear());
afterEach(() => replaceBridges(null));

/**
 * Takes the last button with exactly these words, so that of two equal ones the later in the page
 * is pressed. No match does nothing, and the test fails only at a later check.
 */
const press = (words: string) =>
  flushSync(() =>
    [...document.querySelectorAll('button')].findLast(({ textContent }) => textContent === words)?.click(),
  );

test('a step that fails leaves the page usable, and every switch as it is stored', async () => {
  const resetToFactory = vi.fn(async () => {
    throw new Error('disk full');
  });
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      resetToFactory,
      getTelemetryConsent: async () => true,
      setTelemetryConsent: async () => Promise.reject(new Error('away')),
    },
  });
  const { host } = show(<ResetSection />);
  press('Start over');
  press('Reset');
  // The first "Reset" must not reach the bridge yet; only the second one does.
  expect(resetToFactory).not.toHaveBeenCalled();
  press('Reset');
  await expect
    .poll(() => host.querySelector('[role=alert]')?.textContent)
    .toBe('Nothing was reset: disk full');
  press('Start over');

  press('Finding faults');
  const consent = () => host.querySelector<HTMLElement>('.ui-toggle[aria-label="Send usage data"]');
  await expect.poll(() => consent()?.ariaPressed).toBe('true');
  flushSync(() => consent()?.click());
  // The switch moves at once, then falls back to true because the write was rejected.
  expect(consent()?.ariaPressed).toBe('false');
  await expect.poll(() => consent()?.ariaPressed).toBe('true');
});

test.each([
  [' wipe ', true],
  ['WIPED', false],
  ['', false],
])('"%s" allows to delete everything: %s', (typed, isAllowed) => {
  expect(isWipeWord(typed)).toBe(isAllowed);
});

test('while another machine gives the show, no copy of the hidden settings is made or taken', async () => {
  const exportConfig = vi.fn();
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      exportConfig,
      restoreConfig: vi.fn(),
      // A named sender is what makes the section refuse the copy.
      dataLinkReceiverStatus: async () => ({ senderName: 'Sim room' }) as DataLinkReceiverStatus,
    },
  });
  const { host } = show(<ResetSection />);
  await expect.poll(() => host.textContent).toContain('The show lies on “Sim room”');
  press('Save a copy');
  expect(exportConfig).not.toHaveBeenCalled();
});
