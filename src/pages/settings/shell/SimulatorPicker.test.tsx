/*
 * Runs the simulator picker in a real browser page against a replaced bridge and injected session
 * messages. The bridge decides what is stored, the session what is running, and the tests check
 * what the picker makes of the two: restart notes, failed saves, network passwords and simulators
 * that can't be read here. Because the picker reads the bridge asynchronously, the tests poll for
 * the first result before they act on it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { simCapabilities } from '#common/domain/simulators.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { SimulatorPicker } from './SimulatorPicker.tsx';

// The bridge is shared by the whole module, so a test's fake would otherwise reach the next one.
afterEach(() => replaceBridges(null));

test('another simulator asks for a restart, and one that was not stored is not shown as chosen', async () => {
  const setSimulator = vi.fn(async () => {});
  const restartForSimulator = vi.fn(async () => {});
  replaceBridges({
    ...buildBridges([], null),
    qor: { getSimulator: async () => null, setSimulator, restartForSimulator },
  });
  // The running source is the sample one, so choosing iRacing differs from it and choosing the
  // sample again doesn't.
  getOverlayHubClient().injectPayload('session', { ...demoTopicPayload.session, source: 'mock' });
  const { host } = show(<SimulatorPicker />);
  const select = host.querySelector('select') as HTMLSelectElement;
  // The select stays disabled at first; choosing earlier would have no effect.
  await expect.poll(() => select.disabled).toBe(false);
  expect(select.value).toBe('sample');
  await userEvent.selectOptions(select, 'iracing');
  expect(host.querySelector('[role=status]')?.textContent).toContain('iRacing counts after a restart.');
  await userEvent.selectOptions(select, 'sample');
  expect(host.querySelector('[role=status]')).toBeNull();
  // The sample choice has no name of its own in storage: it is stored as null, just as the null
  // read at the start was shown as `sample`.
  expect(setSimulator.mock.calls).toEqual([['iracing'], [null]]);

  // Only the next call fails. It is set after the check above, which compares the full list of
  // calls so far.
  setSimulator.mockRejectedValueOnce(new Error('disk full'));
  await userEvent.selectOptions(select, 'iracing');
  await expect.poll(() => host.querySelector('[role=alert]')?.textContent).toContain('Not saved');
  // The select goes back to what is stored, so a failed save can't pass for a choice.
  expect(select.value).toBe('sample');
  // Choosing alone must not restart anything, whether the save worked or not.
  expect(restartForSimulator).not.toHaveBeenCalled();
});

test('who comes back before the restart still reads that another simulator runs', async () => {
  replaceBridges({
    ...buildBridges([], null),
    qor: { getSimulator: async () => 'acc', setSimulator: async () => {} },
  });
  // ACC is stored while iRacing's source still runs, so the note must appear without anything
  // being chosen in this view.
  getOverlayHubClient().injectPayload('session', { ...demoTopicPayload.session, source: 'irsdk' });
  const { host } = show(<SimulatorPicker />);
  await expect.poll(() => host.querySelector('[role=status]')?.textContent).toContain('after a restart');
  // Once the running source matches the stored choice, the note has to go by itself.
  getOverlayHubClient().injectPayload('session', { ...demoTopicPayload.session, source: 'acc' });
  await expect.poll(() => host.querySelector('[role=status]')).toBeNull();
});

test('a simulator on the network is told where it is, and its passwords are never shown', async () => {
  const link = { host: '127.0.0.1', port: 9000, hasPassword: true, hasCommandPassword: false };
  // Answers as the picker expects: with the whole link, and with a flag in place of the password
  // it was given.
  const setSimulatorLink = vi.fn(async (_sim: string, patch: object) => ({
    ...link,
    ...('commandPassword' in patch && { hasCommandPassword: true }),
  }));
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      getSimulator: async () => 'acc',
      setSimulator: async () => {},
      getSimulatorLink: async () => link,
      setSimulatorLink,
    },
  });
  const { host } = show(<SimulatorPicker />);
  const passwords = () => [...host.querySelectorAll<HTMLInputElement>('input[type=password]')];
  // The first password is stored and the second isn't, and no session has judged them yet, hence
  // one placeholder and one empty text.
  await expect.poll(() => passwords().map(({ placeholder }) => placeholder)).toEqual(['Stored', '']);
  const [, command] = passwords();
  await userEvent.type(command as HTMLInputElement, 'steer{Enter}');
  await expect.poll(() => passwords().map(({ placeholder }) => placeholder)).toEqual(['Stored', 'Stored']);
  // The typed text must be gone from the field too, not only be missing from the answer.
  expect(passwords().map(({ value }) => value)).toEqual(['', '']);
  const { session } = demoTopicPayload;
  const health = { status: 'connected', lastTickAgeMs: 0, restarts: 0 };
  // Camera control is switched off on purpose: a connected session then means that the first
  // password was taken and the command password wasn't.
  const capabilities = { ...simCapabilities.acc, cameraControl: false };
  const answers = () => passwords().map(({ placeholder }) => placeholder);
  const connected = { ...session, source: 'acc', sim: 'acc', capabilities, health } as const;
  getOverlayHubClient().injectPayload('session', connected);
  await expect.poll(answers).toEqual(['Accepted', 'Refused']);
  // A refusal outweighs the status, which still says connected here. The command password falls
  // back from refused to stored, as nothing is known of it any more.
  getOverlayHubClient().injectPayload('session', { ...session, health: { ...health, refused: true } });
  await expect.poll(answers).toEqual(['Refused', 'Stored']);
  // Both fields have this key by now; the first in the page belongs to the connection password.
  await userEvent.click(host.querySelector('.ui-well-key') as HTMLElement);
  // Each patch holds just the field that was touched, so entering one password can't overwrite the
  // other.
  expect(setSimulatorLink.mock.calls).toEqual([
    ['acc', { commandPassword: 'steer' }],
    ['acc', { password: '' }],
  ]);
});

test('a simulator that this machine can’t read is said to need Windows, without steps that lead nowhere', async () => {
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      getSimulator: async () => 'iracing',
      // The same simulator is stored and listed as unreadable, which is what calls for the alert.
      getUnreadableSimulators: async () => ['iracing'],
      setSimulator: async () => {},
    },
  });
  const { host } = show(<SimulatorPicker />);
  await expect
    .poll(() => host.querySelector('[role=alert]')?.textContent)
    .toContain('only be read on Windows');
  // Checked after the alert has appeared; before that, the steps could be missing merely because
  // nothing had been read.
  expect(host.querySelector('.set-sim-setup')).toBeNull();
});
