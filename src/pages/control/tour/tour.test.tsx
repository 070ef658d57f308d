/*
 * Runs the tour through its provider with a replaced bridge and a page opener that records its
 * calls, and checks the dialog title, the stored progress and the usage events. The pure parts,
 * such as card placement, stored progress and the editor request, are called directly. Storage,
 * bridge and recorders are reset before each test, as the tests share them.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { provideControlPages } from '../../core/windows/controlNavigation.ts';
import { completeTourStep } from '../../core/windows/tourSteps.ts';
import { openOnboardingSteps } from './onboarding.ts';
import { placeTourCard } from './placeTourCard.ts';
import { pendingEditorTour } from './studioTour.ts';
import { TourProvider } from './TourProvider.tsx';
import { readTourProgress } from './tourProgress.ts';

let told: string[] = [];
const opened = vi.fn();
const starts = listeners<{ chapter?: string }>();
/**
 * Replaces all bridges at once, so a test that needs more methods calls it again before rendering.
 * The given methods win over the defaults.
 */
const offer = (qor: Partial<QorBridge> = {}) =>
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      onTourStart: starts.subscribe,
      track: async (_name, { step, outcome }) => void told.push(`${step} ${outcome}`),
      ...qor,
    },
  });
let stop = () => {};

beforeEach(() => {
  localStorage.clear();
  told = [];
  offer();
  opened.mockReset();
  // Records the section if the call names one, else the page. Returning true reports the page as
  // opened.
  stop = provideControlPages((page, focus) => {
    opened(focus?.section ?? page);
    return true;
  });
});
afterEach(() => {
  stop();
  replaceBridges(null);
});

const title = () => document.querySelector('[role=dialog] h2')?.textContent;
const press = (words: string) =>
  flushSync(() => {
    const found = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === words);
    if (!found) throw new Error(`no button "${words}"`);
    found.click();
  });
/**
 * The event starts at the focused element and bubbles, so the result depends on where the focus
 * is.
 */
const key = (name: string) =>
  flushSync(() =>
    (document.activeElement ?? document.body).dispatchEvent(
      new KeyboardEvent('keydown', { key: name, bubbles: true, cancelable: true }),
    ),
  );

test('a first start asks once, takes no answer that nobody can have read, and never comes back', async () => {
  const question = 'May we see what is used and what fails?';
  let consent: boolean | null = null;
  offer({
    getTelemetryConsent: async () => consent,
    setTelemetryConsent: async (on) => {
      consent = on;
    },
  });
  const first = show(<TourProvider>desk</TourProvider>);
  // The layer is loaded on demand, which is why the first wait may take longer than the later
  // ones.
  await expect.poll(title, { timeout: 10_000 }).toBe(question);
  press('Yes, send it');
  key('Escape');
  // Neither the early press nor Escape has an effect: the question still stands and no consent was
  // passed on.
  expect([title(), consent]).toEqual([question, null]);
  await new Promise((resolve) => setTimeout(resolve, 650));
  press('No, send nothing');
  await expect.poll(title).toBe('Your first show in four steps');
  expect(consent).toBe(false);
  key('Escape');
  await expect.poll(title).toBeUndefined();
  first.update(null);
  // Consent is now false rather than null, and the welcome card stored its mark when it came into
  // view, so neither is open any more.
  expect(await openOnboardingSteps({ getTelemetryConsent: async () => consent })).toEqual([]);
});

test('only what is open is asked, and a service that fails holds nobody up', async () => {
  const broken = () => Promise.reject(new Error('gone'));
  const old = async () => ({ acceptedVersion: '2020-01-01' });
  const terms = 'https://terms.example';
  expect(
    await openOnboardingSteps({ getPolicyStatus: old, getTelemetryConsent: async () => null }, terms),
  ).toEqual(['licence', 'privacy', 'start']);
  // An empty address skips the policy question although the stored version is old. A bridge
  // without `getTelemetryConsent` gives undefined, not null, so privacy isn't asked either.
  expect(await openOnboardingSteps({ getPolicyStatus: old }, '')).toEqual(['start']);
  expect(await openOnboardingSteps({ getPolicyStatus: broken, getTelemetryConsent: broken }, terms)).toEqual([
    'start',
  ]);
});

test('a chapter leads from place to place, goes on when the thing is done, and counts only when finished', async () => {
  // Marks the welcome as shown, so that it doesn't open over the tour.
  localStorage.setItem('qor.welcome.v1', '1');
  const { host } = show(
    <TourProvider>
      <input />
    </TourProvider>,
  );
  starts.emit({ chapter: 'setup' });
  await expect.poll(title, { timeout: 10_000 }).toBe('Choose your simulator');
  key('Escape');
  await expect.poll(title).toBeUndefined();
  expect(readTourProgress().completed).toEqual([]);

  starts.emit({ chapter: 'setup' });
  await expect.poll(title).toBe('Choose your simulator');
  // The simulator step is in view, so finishing another step changes nothing. The arrow key then
  // moves on by exactly one.
  completeTourStep('setup-browser');
  key('ArrowRight');
  await expect.poll(title).toBe('Put a graphic on air');
  // Who types in the lit place stays there.
  host.querySelector('input')?.focus();
  key('ArrowRight');
  expect(title()).toBe('Put a graphic on air');
  completeTourStep('overlays-toggle');
  await expect.poll(title).toBe('Copy this address');
  completeTourStep('setup-browser');
  await expect.poll(title).toBe('Put it into OBS');
  // The last four calls belong to the second run; the aborted first run had opened `live` once
  // before.
  expect(opened.mock.calls.flat().slice(-4)).toEqual(['live', 'overlays', 'obs-sources', 'obs-sources']);
  // Enter on a control of the card presses that control.
  const back = [...document.querySelectorAll('button')].find(({ textContent }) => textContent === 'Back');
  back?.focus();
  key('Enter');
  expect(title()).toBe('Put it into OBS');
  back?.blur();
  // With the button no longer focused, Enter means next. On the last step that ends the tour as
  // completed.
  key('Enter');
  await expect.poll(title).toBeUndefined();
  expect(readTourProgress().completed).toEqual(['setup']);
  // Escape reported the first run as skipped. The second reports `shown` once for its four steps,
  // as they share a chapter.
  expect(told).toEqual(['setup shown', 'setup skipped', 'setup shown', 'setup done']);
});

test('stored progress keeps what is sound in it', () => {
  localStorage.setItem(
    'qor.tour.v1',
    '{"completed":[1,2],"seen":["a",3],"lastChapter":"desk","lastStep":"x"}',
  );
  expect(readTourProgress()).toEqual({
    completed: [],
    dismissed: false,
    lastChapter: 'desk',
    lastStep: 0,
    seen: ['a'],
  });
});

test('the editor takes a request for its tour once, and none that is old', () => {
  pendingEditorTour.request(0);
  expect([30_000, 30_000].map((now) => pendingEditorTour.consume(now))).toEqual([true, false]);
  pendingEditorTour.request(0);
  // The first call comes too late, after 31,000 ms, but still clears the request. The second finds
  // none, although 1 ms would be in time.
  expect([31_000, 1].map((now) => pendingEditorTour.consume(now))).toEqual([false, false]);
});

// With a card of 300 by 200 in a window of 1000 by 800, the lowest top is 800 - 200 - 12 = 588. A
// place at top 700 would put the card at 752, too low, so it goes above: 700 - 200 - 12 = 488. Its
// left is held at 1000 - 300 - 12 = 688.
test.each([
  ['below its place', { top: 10, left: 500 }, { top: 62, left: 500 }],
  ['above it where there is no room below', { top: 700, left: 990 }, { top: 488, left: 688 }],
  [
    'at the foot beside a place that fills the window',
    { top: 50, left: 0, height: 740 },
    { top: 588, left: 12 },
  ],
  ['beside it where that is free', { top: 50, left: 400, height: 740 }, { top: 588, left: 88 }],
  ['in the window while its place has left it', { top: 1400, left: 500 }, { top: 588, left: 500 }],
])('the card stands %s', (_, place, expected) => {
  const card = { width: 300, height: 200 };
  const target = { width: 80, height: 40, ...place };
  expect(placeTourCard(target, card, { width: 1000, height: 800 })).toEqual(expected);
});
