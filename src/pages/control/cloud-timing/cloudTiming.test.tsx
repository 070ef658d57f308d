/*
 * Runs the cloud timing panel in a browser against a made-up bridge, and tests the helpers for
 * links, names, durations and error texts directly. Panel tests mostly start with open(), which
 * records what the panel asks for in the order it asks, so a test can compare whole requests.
 * Answers come as promises, so what follows from them is polled for, while clicks and status
 * changes are flushed at once. Some state lives outside the components, such as the switch for
 * remote race administration and the kept choices of a form, and can reach from one opening of the
 * panel into the next.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { DataLinkReceiverStatus } from '#common/domain/bridge/dataLink.ts';
import type { LiveSettings } from '#common/domain/bridge/league.ts';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import type { RelayGuestInfo, RelayManageAction, RelayStatus } from '#common/domain/bridge/relay.ts';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { currentToasts } from '../../core/ui/toasts.ts';
import { CloudTimingPanel } from './CloudTimingPanel.tsx';
import { formatDuration } from './formatDuration.ts';
import { buildInviteLink, uniqueLabel } from './inviteLink.ts';
import { roomErrorText } from './roomWords.ts';

// The bridges are module-wide, so a fake one left in place would answer in the next test too.
afterEach(() => replaceBridges(null));

// The second row has two hash signs: only the part between them is kept, so 'lost' goes. Its name
// is blank after trimming and leaves no name part behind. The third has no fragment, so the
// invitation starts right after the hash.
test.each([
  ['https://t.example/#room=A&v=1', 'a b', ' Ana ', 'https://t.example/#room=A&v=1&invite=a%20b&name=Ana'],
  ['https://t.example/#room=A#lost', 't', '  ', 'https://t.example/#room=A&invite=t'],
  ['https://t.example/', 't', '', 'https://t.example/#invite=t'],
])('an invitation keeps the link of the room: %s', (room, token, name, link) => {
  expect(buildInviteLink(room, token, name)).toBe(link);
});

// Names are compared trimmed and in lower case, so 'Steward 2 ' occupies number 2 and the next
// free one is 3. The durations sit on both sides of each change of unit: 59 and 60, 3599 and 3600.
test('namesakes get numbers, and times their units', () => {
  expect(uniqueLabel(' Steward', ['steward', 'Steward 2 '])).toBe('Steward 3');
  expect(uniqueLabel(' Maria ', ['Steward'])).toBe('Maria');
  expect([59, 60, 3599, 3600, -1].map(formatDuration)).toEqual(['59s', '1m 0s', '59m 59s', '1h 0m', '—']);
});

/**
 * Only part of a RelayStatus, hence the double cast. What isn't listed reads as undefined in the
 * panel.
 */
const status = {
  state: 'open',
  lastError: null,
  viewerLink: 'https://t.example/#room=A',
  roomCode: 'A',
  accessMode: 'open',
  controlFrozen: false,
  guests: [] as RelayGuestInfo[],
} as unknown as RelayStatus;

/**
 * Shows the panel with an open room and these guests. A refusal is the answer to each relayManage
 * request; grants are still accepted.
 */
async function open(guests: readonly Partial<RelayGuestInfo>[] = [], refusal?: string) {
  const asked: unknown[] = [];
  // Makes a bridge method that only writes down its name and arguments and resolves with nothing.
  const note =
    (name: string) =>
    async (...args: unknown[]) =>
      void asked.push([name, ...args]);
  // Methods left out here are missing from the bridge, so the panel's optional calls skip them.
  const qor: Partial<QorBridge> = {
    relayGetStatus: async () => ({ ...status, guests: guests as RelayGuestInfo[] }),
    relayGetOptions: async () => ({
      accessMode: 'open',
      maxViewers: 9,
      maxControllers: 5,
      publicColumns: false,
    }),
    relayStewardChat: async () => ({ epoch: 'ep-1', entries: [] }),
    // The allowed state is kept in a module variable that outlives a test. This answer sets it
    // back to false when the panel subscribes, so a yes given in an earlier test doesn't spare a
    // later one the dialog.
    getAllowRemoteRaceAdmin: async () => false,
    setAllowRemoteRaceAdmin: note('allow'),
    relaySetStewardGrants: async (...args) => {
      asked.push(['grants', ...args]);
      return { ok: true };
    },
    // requestId is random and is taken out, so that requests can be compared exactly.
    async relayManage({ requestId: _, ...request }: RelayManageAction) {
      asked.push(request);
      if (refusal) return { ok: false, error: refusal };
      // The id counts everything asked so far, this request included: after ['allow', true] the
      // first invitation is i2.
      return { ok: true, data: { inviteToken: 'token', invite_id: `i${asked.length}` } };
    },
  };
  const changes = listeners<RelayStatus>();
  // The fake replaces the whole qor bridge, not single methods of it. Its onRelayStatus is what
  // change() emits to.
  replaceBridges({ ...buildBridges([], null), qor: { ...qor, onRelayStatus: changes.subscribe } });
  const { host } = show(<CloudTimingPanel />);
  // Each change is laid over the status above, not over the change before it, so earlier changes
  // and the guests given to open() are dropped.
  const change = (now: Partial<RelayStatus>) => flushSync(() => changes.emit({ ...status, ...now }));
  // The first status arrives by promise. Before the rows are there, a test would look for forms
  // that don't exist yet.
  await expect.poll(() => host.querySelector('.ctp-rows')).not.toBeNull();
  const form = (name: string) => host.querySelector(`form[aria-label="${name}"]`);
  return { host, asked, form, change };
}
/**
 * Matches by the start of the text. A button that isn't found is no error here: the click is
 * skipped, and only a later expectation fails.
 */
const press = (within: Element | null, words: string) =>
  flushSync(() =>
    [...(within?.querySelectorAll('button') ?? [])]
      .find((key) => key.textContent?.startsWith(words))
      ?.click(),
  );

test('whoever is invited for everything is invited without limits, and nobody for nothing', async () => {
  const { host, asked, form } = await open();
  const crew = form('Somebody who takes part');
  const boxes = () => [...(crew?.querySelectorAll<HTMLInputElement>('input[type=checkbox]') ?? [])];
  press(crew, 'Invite');
  await expect.poll(() => host.querySelectorAll('.ctp-rows > li').length).toBe(1);
  // Ticks what is still open, which makes all five. The second request below therefore carries no
  // capabilities, while the first names its three.
  for (const box of boxes()) if (!box.checked) flushSync(() => box.click());
  press(crew, 'Invite');
  await expect.poll(() => asked.length).toBe(2);
  expect(asked).toEqual([
    { action: 'inviteCreate', role: 'controller', capabilities: ['cameras', 'flags', 'raceAdmin'] },
    { action: 'inviteCreate', role: 'controller' },
  ]);
  // A form that is still busy could ignore the next press, and the check that nothing was sent
  // would then prove nothing.
  await expect.poll(() => crew?.querySelector('[aria-busy]')).toBeNull();
  // All five are ticked at this point, so one click each leaves none. The count of requests must
  // stay at 2.
  for (const box of boxes()) flushSync(() => box.click());
  press(crew, 'Invite');
  expect(asked).toHaveLength(2);

  // Another page was open meanwhile.
  flushSync(() => boxes()[2]?.click());
  // Opens the panel anew with a fresh list of requests, as after a visit to another page. What is
  // still ticked must come from kept state.
  const comeBack = async () => {
    const { asked: sent, form: laterForm } = await open();
    const later = laterForm('Somebody who takes part');
    const rights = [...(later?.querySelectorAll<HTMLInputElement>('input[type=checkbox]') ?? [])];
    return { sent, later, rights: rights.map(({ checked }) => checked) };
  };
  const { sent, later, rights } = await comeBack();
  // Only the third box, the one clicked before leaving, is on.
  expect(rights).toEqual([false, false, true, false, false]);
  press(later, 'Invite');
  await expect.poll(() => sent.length).toBe(1);
  await expect.poll(() => later?.querySelector('[aria-busy]')).toBeNull();
  // The next one is to be let in for what still stands there.
  await userEvent.fill(later?.querySelector('input:not([type=checkbox])') ?? expect.fail('no name'), 'Kim');
  // Neither a sent invitation nor a name typed for the next guest may reset the rights.
  expect((await comeBack()).rights).toEqual(rights);
});

test('a race steward is let into race administration only after a yes, and before he is invited', async () => {
  const { host, asked } = await open([{ guestId: 'g', label: 'race steward', role: 'viewer' }]);
  const card = host.querySelector('[data-testid=ctp-race-steward]');
  press(card, 'Invite');
  // The first press only opens the dialog: neither the permission nor the invitation may go out
  // before the yes.
  expect(asked).toEqual([]);
  press(document.querySelector('[role=dialog]'), 'Allow');
  await expect.poll(() => card?.querySelector('.ctp-qr')).not.toBeNull();
  const grants = { chat: true, important: true, approvalMessage: true, directAir: false, raceAdmin: true };
  // The order matters: permission first, invitation second. The label gets a 2 because a guest is
  // already called 'race steward', and case doesn't count.
  expect(asked).toEqual([
    ['allow', true],
    { action: 'inviteCreate', role: 'controller', label: 'Race steward 2', steward: true, grants },
  ]);
});

// The QR path is compared as text: a different link draws a different path.
test('an invitation leads to the room by its present link, and ends with the room', async () => {
  const { host, change } = await open();
  press(host.querySelector('[data-testid=ctp-race-steward]'), 'Invite');
  press(document.querySelector('[role=dialog]'), 'Allow');
  const code = () => host.querySelector('.ctp-qr > path')?.getAttribute('d');
  await expect.poll(code).toBeTruthy();
  const before = code();
  change({ viewerLink: 'https://t.example/#room=B' });
  expect(code()).not.toBe(before);
  // This status has the first link again but another roomId, so it is the change of room that
  // takes the code away.
  change({ roomId: 'another' });
  expect(code()).toBeUndefined();
});

test('a machine that shows another one’s race says at once where the room opens', async () => {
  const qor: Partial<QorBridge> = {
    relayGetStatus: async () => ({ ...status, state: 'closed' }),
    dataLinkReceiverStatus: async () => ({ senderName: 'Sim room' }) as DataLinkReceiverStatus,
  };
  replaceBridges({ ...buildBridges([], null), qor });
  const { host } = show(<CloudTimingPanel />);
  // The text of the whole host is compared, so nothing else may be shown beside this sentence.
  await expect.poll(() => host.textContent).toBe('Open the room on the machine whose race is shown here.');
});

test('one grant changes and the others stay; a refusal is told in words', async () => {
  const grants = { chat: true, important: false, approvalMessage: true, directAir: false, raceAdmin: false };
  const steward = { guestId: 'g1', label: 'Eva', role: 'controller', steward: true, grants } as const;
  const { host, asked } = await open([steward], 'FORBIDDEN: no');
  const seat = host.querySelector('.ctp-seat');
  await expect.poll(() => seat?.querySelectorAll('input').length).toBe(5);
  // Gives the answer of relayStewardChat a turn to arrive, since the request expected below
  // carries its epoch.
  await new Promise((resolve) => setTimeout(resolve));
  // Index 3 is directAir, after chat, important and approvalMessage. The other four must go out as
  // they were.
  flushSync(() => seat?.querySelectorAll('input')[3]?.click());
  expect(asked).toEqual([['grants', 'ep-1', 'g1', { ...grants, directAir: true }]]);
  // Remove is a ConfirmButton, so it is pressed twice; the kick that follows is the request that
  // gets refused.
  press(seat, 'Remove');
  press(seat, 'Remove');
  await expect.poll(() => currentToasts().at(-1)?.text).toBe('Your account may not do that.');
});

test('what the service says in codes has words of its own', () => {
  // Gives back the last part of the key, so the expected values are key endings and not translated
  // words.
  const t = (key: string) => key.split('.').at(-1) ?? '';
  // 'stale_epoch' and 'no open room' are matched by the list in roomWords; the other three go on
  // to hostedFailure, and the last ends as 'other'.
  const codes = ['NOT_SIGNED_IN', 'OFFLINE: fetch failed', 'stale_epoch', 'no open room', 'TEAPOT: short'];
  expect(codes.map((code) => roomErrorText(t, code))).toEqual([
    ...['signedOut', 'offline', 'otherRoom', 'noRoom', 'other'],
  ]);
});

test('rooms open by themselves, and races are public, only once the operator has said so', async () => {
  let stored: LiveSettings = {
    leagueLive: { enabled: false, adoptOpenRoom: false, publicName: 'Cup' },
    liveRoom: { autoOpen: false },
  };
  const qor: Partial<QorBridge> = {
    relayGetStatus: async () => ({ ...status, state: 'closed' }),
    getLiveSettings: async () => stored,
    async setLiveSettings(change) {
      // Merges only the top level: a change of leagueLive replaces that object entirely. The last
      // expectation thus also shows that the panel sends adoptOpenRoom and publicName along with
      // enabled.
      stored = { ...stored, ...change };
      return stored;
    },
  };
  replaceBridges({ ...buildBridges([], null), qor });
  const { host } = show(<CloudTimingPanel />);
  const toggle = (words: string) => host.querySelector<HTMLElement>(`[aria-pressed][aria-label="${words}"]`);
  await expect.poll(() => host.querySelector('[aria-label="By itself"]')).not.toBeNull();
  press(host, 'By itself');
  // This choice depends on official seasons being public, and appears only after that switch is
  // on.
  expect(toggle('Also in a room that you opened')).toBeNull();
  toggle('Open with each session')?.click();
  await expect.poll(() => stored.liveRoom.autoOpen).toBe(true);
  toggle('Official seasons in public')?.click();
  await expect.poll(() => toggle('Also in a room that you opened')).not.toBeNull();
  expect(stored.leagueLive).toEqual({ enabled: true, adoptOpenRoom: false, publicName: 'Cup' });
});
