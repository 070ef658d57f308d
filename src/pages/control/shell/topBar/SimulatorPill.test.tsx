/*
 * Checks what the simulator pill says and when it carries the warning mark, by putting session
 * payloads into the page's hub client and reading the drawn DOM. The last test goes through the
 * menu and the dialog with a stub bridge that writes down its calls.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test } from 'vitest';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { SimulatorPill } from './SimulatorPill.tsx';

// The client and the bridges are shared by all tests here, so each test would otherwise start with
// the session and the bridge that the one before it left behind.
afterEach(() => {
  replaceBridges(null);
  flushSync(() => getOverlayHubClient().injectPayload('session', demoTopicPayload.session));
});

/**
 * Compares only the start of the text, because the pill's button names the source after the word
 * "Simulator".
 */
const button = (words: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent.startsWith(words));
/**
 * flushSync draws the result of a click at once, so the next press already finds the button that
 * it brought up. A press on a button that is not there does nothing.
 */
const press = (words: string) => flushSync(() => button(words)?.click());

test('a simulator that refuses the connection is not called absent', () => {
  // The status itself still says searching, so the words that are expected can only come from the
  // refused mark.
  const health = { status: 'searching', lastTickAgeMs: null, restarts: 0, refused: true };
  const session = { ...demoTopicPayload.session, source: 'acc', health } as const;
  flushSync(() => getOverlayHubClient().injectPayload('session', session));
  expect(show(<SimulatorPill />).host.textContent).toBe('Simulator refuses the connection');
});

test('a simulator that ended in the middle of a race is marked, one that has yet to start is not', () => {
  const health = { status: 'searching', lastTickAgeMs: null, restarts: 0 };
  // Health is the same in both calls and only the phase differs, so a change of the mark must come
  // from the phase.
  const tell = (racePhase: 'racing' | 'cooldown') =>
    flushSync(() =>
      getOverlayHubClient().injectPayload('session', {
        ...{ ...demoTopicPayload.session, source: 'acc', health, racePhase },
      }),
    );
  tell('racing');
  const { host } = show(<SimulatorPill />);
  expect(host.querySelector('.cp-pill.warn')).not.toBeNull();
  tell('cooldown');
  expect(host.querySelector('.cp-pill.warn')).toBeNull();
});

test('a page in a browser knows whose race its machine shows, and whether that one is there', () => {
  const tell = (state: 'connected' | 'reconnecting') => {
    // The source is the sample one here, and yet the pill has to name the sender: a link goes
    // before the source.
    const link = { state, senderName: 'Sim room' };
    const health = { status: state, lastTickAgeMs: null, restarts: 0, link };
    const session = { ...demoTopicPayload.session, source: 'mock', health } as const;
    flushSync(() => getOverlayHubClient().injectPayload('session', session));
  };
  tell('connected');
  const { host } = show(<SimulatorPill />);
  expect(host.textContent).toBe('Race from Sim room');
  tell('reconnecting');
  expect(host.querySelector('.cp-pill.warn')?.textContent).toMatch(/^Race from Sim room · /);
});

test('the operator leaves the simulator for the sample race, and only after a second yes', async () => {
  const did: unknown[] = [];
  const qor: Partial<QorBridge> = {
    getSimulator: async () => 'iracing',
    setSimulator: async (id) => void did.push(id),
    restartForSimulator: async () => void did.push('restart'),
  };
  replaceBridges({ ...buildBridges([], null), qor });
  show(<SimulatorPill />);
  press('Simulator');
  // getSimulator answers with a promise, so the mark on the running choice has to be waited for.
  await expect.poll(() => button('iRacing')?.ariaChecked).toBe('true');
  press('iRacing');
  // A choice that is already on asks nothing, so no dialog with this button may be there.
  expect(button('Switch')).toBeUndefined();

  press('Simulator');
  press('Sample race');
  press('Cancel');
  // Cancel must leave both the stored choice and the service alone.
  expect(did).toEqual([]);
  press('Simulator');
  press('Sample race');
  press('Switch');
  // null stands for the sample race, and the order proves that the choice is stored before the
  // restart.
  await expect.poll(() => did).toEqual([null, 'restart']);
});
