/*
 * Tests the data link panel, the waiting banner and the top bar's pill against a faked bridge.
 * Each test supplies the bridge methods it needs, presses buttons and fills fields as a user
 * would, then reads the page or the recorded calls. Answers of the bridge arrive asynchronously,
 * so their effects are polled for; statuses pushed through `listeners` inside `flushSync` can be
 * checked at once.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test } from 'vitest';
import type {
  DataLinkReceiverStatus,
  DataLinkSenderStatus,
  LinkAnswer,
  LinkSenderEntry,
} from '#common/domain/bridge/dataLink.ts';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { SimulatorPill } from '../shell/topBar/SimulatorPill.tsx';
import { DataLinkPanel } from './DataLinkPanel.tsx';
import { ShareWaitsBanner } from './ShareWaitsBanner.tsx';

// The bridges are shared by whatever calls `getBridge`, so a fake left in place would carry over
// into the next test.
afterEach(() => replaceBridges(null));

const idle = { active: false } as const;
const status: DataLinkReceiverStatus = {
  state: 'connected',
  host: '10.0.0.2',
  port: 7874,
  senderName: 'Sim room',
  lastError: null,
  sender: null,
  versionMismatch: false,
  senderId: null,
  senderIdFallback: false,
  senderRole: 'live',
};

/**
 * By default nothing is shared and browsing does nothing. There is no receiver status either, so
 * the panel opens with the share form and the connect form. The test's own methods are spread last
 * and therefore win.
 */
function open(qor: Partial<QorBridge>) {
  replaceBridges({
    ...buildBridges([], null),
    qor: { dataLinkSenderStatus: async () => idle, dataLinkBrowse: async () => {}, ...qor },
  });
  return show(
    <>
      <SimulatorPill />
      <DataLinkPanel />
    </>,
  ).host;
}
/**
 * Takes the first button whose text contains the words. If there is none, nothing happens and no
 * error is thrown; a wrong word shows only in a later expectation.
 */
const press = (words: string) =>
  flushSync(() =>
    [...document.querySelectorAll('button')].find((key) => key.textContent?.includes(words))?.click(),
  );
function type(label: string, text: string) {
  const field = document.querySelector<HTMLInputElement>(`input[aria-label="${label}"]`);
  // React watches the `value` property on the input itself. Going through the prototype's setter
  // gets round that, so the `input` event that follows counts as a real change; a plain assignment
  // would be ignored.
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, text);
  flushSync(() => field?.dispatchEvent(new Event('input', { bubbles: true })));
}

test('a machine that is heard needs only its code, and a wrong one is called wrong', async () => {
  const senders = listeners<LinkSenderEntry[]>();
  const asked: unknown[] = [];
  // Used up in order: the first attempt gets 'code', the second 'ok', and any further one would
  // get 'unreachable'.
  const answers: LinkAnswer[] = ['code', 'ok'];
  const host = open({
    onDataLinkSenders: senders.subscribe,
    async dataLinkConnect(target) {
      asked.push(target);
      return answers.shift() ?? 'unreachable';
    },
  });
  await expect.poll(() => host.textContent).toContain('No machine on this network');
  const heard = { name: 'Sim room', host: '10.0.0.2', port: 7999, appVersion: '', lastSeen: 0 };
  flushSync(() => senders.emit([heard]));
  type('Code', 'abcd-efgh');
  press('Connect');
  await expect.poll(() => host.querySelector('[role=alert]')?.textContent).toContain('That code is wrong');
  press('Connect');
  await expect.poll(() => host.querySelector('[role=alert]')).toBeNull();
  // The second request shows what the form adds: the code typed in small letters arrives in
  // capitals, and host, port and name come from the machine that was heard.
  expect(asked[1]).toEqual({ host: '10.0.0.2', port: 7999, code: 'ABCD-EFGH', name: 'Sim room' });
});

test('who can’t share since another program has the port hears which one', async () => {
  const host = open({
    async dataLinkStart() {
      // The message needs this shape, with the port before the error code, because the panel reads
      // 7874 out of it.
      throw new Error(
        'Data Link could not listen on 0.0.0.0:7874: listen EADDRINUSE: address already in use',
      );
    },
  });
  await expect.poll(() => host.querySelector('form')).toBeTruthy();
  press('Share');
  await expect.poll(() => host.querySelector('[role=alert]')?.textContent).toContain('port 7874');
});

test('a share that waits for its port is told in the head, and can be ended there', async () => {
  const changes = listeners<DataLinkSenderStatus>();
  const waiting = { active: false, port: 7874, name: 'Sim room', isWaiting: true } as DataLinkSenderStatus;
  // The key is taken out and not set to false, since the banner only asks whether it is there.
  const { isWaiting: _ended, ...ended } = waiting;
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      dataLinkSenderStatus: async () => waiting,
      onDataLinkSenderStatus: changes.subscribe,
      // Stopping answers through the pushed status, as the banner has no other way to learn that
      // the share has ended.
      dataLinkStop: async () => changes.emit(ended),
    },
  });
  const { host } = show(<ShareWaitsBanner />);
  await expect.poll(() => host.textContent).toMatch(/port 7874 isn’t free.*same code/);
  press('Stop sharing');
  await expect.poll(() => host.textContent).toBe('');
});

test('the way back is there while the other machine is gone', async () => {
  const changes = listeners<DataLinkReceiverStatus | null>();
  let isBack = false;
  const host = open({
    dataLinkReceiverStatus: async () => status,
    onDataLinkStatus: changes.subscribe,
    async dataLinkDisconnect() {
      isBack = true;
    },
  });
  await expect.poll(() => host.textContent).toContain('This is the race of Sim room');
  // 'reconnecting' is neither 'connected' nor 'connecting', so the panel must treat the link as
  // lost while the way back stays.
  flushSync(() => changes.emit({ ...status, state: 'reconnecting' }));
  expect(host.querySelector('.cp-pill')?.textContent).toBe('Race from Sim room · reconnecting');
  expect(host.querySelector('[role=alert]')?.textContent).toContain('No connection to Sim room');
  // The first press only opens the confirmation; the second one, inside the dialog, makes the
  // call.
  press('own race');
  press('Switch');
  await expect.poll(() => isBack).toBe(true);
});

test('a machine that was lost is asked where it is heard now', async () => {
  const senders = listeners<LinkSenderEntry[]>();
  const asked: unknown[] = [];
  const host = open({
    dataLinkReceiverStatus: async () => ({ ...status, state: 'reconnecting', senderId: 'sim-room' }),
    onDataLinkSenders: senders.subscribe,
    async dataLinkConnect(target) {
      asked.push(target);
      return 'ok';
    },
  });
  await expect.poll(() => host.textContent).toContain('No connection to Sim room');
  // Both entries share this name and port and differ only in host and `senderId`. A match by name,
  // or simply taking the first entry, would connect to the wrong machine; the expected host is the
  // second one's.
  const heard = { name: 'Sim room', port: 7874, appVersion: '', lastSeen: 0 };
  flushSync(() =>
    senders.emit([
      { ...heard, host: '10.0.0.8', senderId: 'other' },
      { ...heard, host: '10.0.0.9', senderId: 'sim-room' },
    ]),
  );
  type('Code', 'abcd-efgh');
  press('Connect');
  await expect.poll(() => asked).toMatchObject([{ host: '10.0.0.9', code: 'ABCD-EFGH' }]);
});
