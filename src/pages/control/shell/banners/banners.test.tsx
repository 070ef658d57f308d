/*
 * Mounts the control page's banners and checks their words as the state behind them changes.
 * Session, championship and note payloads are injected into the page's own hub client, bridge
 * events come from listeners that a test emits on, and scene or theme come from context values.
 * Most steps run inside flushSync, so the text can be read on the next line; where a promise or a
 * later effect is involved, the test polls instead.
 */
import { flushSync } from 'react-dom';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { DataLinkReceiverStatus, LinkSendFailure } from '#common/domain/bridge/dataLink.ts';
import type { RelayStatus } from '#common/domain/bridge/relay.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { RaceControlBlock } from '#common/domain/live/raceRecords.ts';
import { noNotes, withNote } from '#common/domain/live/showNotes.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { listeners } from '#common/lib/listeners.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../../core/bridge/getBridge.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { isSameMachine } from '../../../core/server/mayChange.ts';
import { ThemeStateContext } from '../../../core/theme/ThemeStateContext.ts';
import { ConnectionBanner } from './ConnectionBanner.tsx';
import { GuestRoomBanner } from './GuestRoomBanner.tsx';
import { DataLinkSendFailedBanner } from './OperationBanners.tsx';
import { QualifyingArmBanner } from './QualifyingArmBanner.tsx';
import { SafetyCarBanner } from './SafetyCarBanner.tsx';
import { SeasonWithdrawnBanner } from './SeasonWithdrawnBanner.tsx';
import { TelemetryRestartBanner } from './TelemetryRestartBanner.tsx';
import { ThemeMissingBanner } from './ThemeMissingBanner.tsx';
import { useConnection } from './useConnection.ts';

// With spy set, the module keeps its real functions, and a test can still replace the result of a
// single call.
vi.mock('../../../core/server/mayChange.ts', { spy: true });

const failures = listeners<LinkSendFailure>();
// Every test starts with empty storage and a bridge that knows nothing but failed sends. Tests
// that need other bridge calls replace it again before they mount.
beforeEach(() => {
  localStorage.clear();
  replaceBridges({ ...buildBridges([], null), qor: { onDataLinkSendFailed: failures.subscribe } });
});
afterEach(() => replaceBridges(null));

const client = getOverlayHubClient();
/**
 * Each call starts from the demo session, not from what was told before: a field left out goes
 * back to its demo value. That is why the tests below repeat fields such as sessionKind.
 */
const tell = (session: Partial<SessionPayload>) =>
  flushSync(() => client.injectPayload('session', { ...demoTopicPayload.session, ...session }));
/**
 * The label is searched too, since a button with just an icon has no words in its text. If no
 * button matches, nothing is clicked and nothing throws, so the expectation after it has to show
 * that the press worked.
 */
const press = (host: HTMLElement, words: string) =>
  flushSync(() =>
    [...host.querySelectorAll('button')]
      .find((button) => `${button.textContent}${button.ariaLabel}`.includes(words))
      ?.click(),
  );

test('a lost link is told whatever was closed before, and can’t be closed', async () => {
  const state = {
    lostLink: false,
    frozen: true,
    waitingForSim: true,
    bannerKey: 'control.cp.staleBanner.waiting',
  };
  const { host, update } = show(<ConnectionBanner {...state} />);
  expect(host.querySelector('.calm')?.textContent).toMatch(/^No simulator/);
  press(host, 'Close');
  expect(host.textContent).toBe('');
  // The state is the one just closed, apart from lostLink, so this shows that closing doesn't
  // cover a lost connection.
  update(<ConnectionBanner {...state} lostLink />);
  expect(host.textContent).toMatch(/^Connection to the service lost/);
  expect(host.querySelector('button')).toBeNull();
  // The link is back and the closed notice was for another bannerKey, so the new one has to
  // appear.
  update(<ConnectionBanner {...state} waitingForSim={false} bannerKey="control.cp.staleBanner.stale" />);
  await expect.poll(() => host.textContent, { message: 'another state is news' }).toMatch(/stand still/);
});

test('a service that stays away has to be started again', () => {
  vi.useFakeTimers();
  const { host } = show(<ConnectionBanner lostLink frozen={false} waitingForSim={false} bannerKey="" />);
  expect(host.textContent).toMatch(/by itself/);
  // Advancing inside flushSync renders what the timer changed before the next line reads it.
  flushSync(() => vi.advanceTimersByTime(30_000));
  expect(host.textContent).toMatch(/start it again/);
});

test('a machine whose race is shown here is named while it is away', async () => {
  const changes = listeners<DataLinkReceiverStatus | null>();
  const link = { state: 'reconnecting', senderName: 'Studio 2' } as DataLinkReceiverStatus;
  const qor = { dataLinkReceiverStatus: async () => link, onDataLinkStatus: changes.subscribe };
  replaceBridges({ ...buildBridges([], null), qor });
  tell({ health: { status: 'reconnecting', lastTickAgeMs: null, restarts: 0 } });
  // useConnection is a hook and needs a component to run in; this one passes its result straight
  // to the banner.
  const Shown = () => <ConnectionBanner {...useConnection()} />;
  const { host } = show(<Shown />);
  await expect.poll(() => host.textContent).toMatch(/^No connection to Studio 2.*has to run there/);
  // The link is still not connected, so the sender stays named; refused just swaps the advice from
  // the first fix text to the one about a new code.
  flushSync(() => changes.emit({ ...link, refused: 'code' }));
  expect(host.textContent, 'it does run there').toMatch(/^No connection to Studio 2.*new code/);
  // Once the link is connected, useConnection falls through to the session's health. That still
  // says reconnecting, which gives the text without a sender.
  flushSync(() => changes.emit({ ...link, state: 'connected' }));
  expect(host.textContent).toMatch(/^Reading the simulator again/);
});

test('a simulator that ended in the middle of a race is told as what viewers see, and how it goes on', () => {
  const Shown = () => <ConnectionBanner {...useConnection()} />;
  const { host } = show(<Shown />);
  const health = { status: 'searching', lastTickAgeMs: 60_000, restarts: 0 };
  // Searching during a race that should go on counts as a simulator that is gone, not as one still
  // awaited.
  tell({ health, sessionKind: 'race', racePhase: 'racing' });
  expect(host.textContent).toMatch(/graphics on air stand still.*Start it/);
  tell({ health: { ...health, status: 'stale' }, sessionKind: 'race', racePhase: 'racing' });
  expect(host.textContent).toMatch(/sends no data.*start it again/);
  // Without a session key there is no race left on air, so the same stale status takes the text
  // for empty graphics.
  tell({ health: { ...health, status: 'stale' }, sessionKind: 'unknown', subSessionId: 0 });
  expect(host.textContent, 'minutes later').toMatch(/sends no data: graphics on air are empty/);
  // In the cooldown the race needn't go on, so searching is again plain waiting.
  tell({ health, sessionKind: 'race', racePhase: 'cooldown' });
  expect(host.textContent).toMatch(/^No simulator is running/);
});

test('a restart of the reader is told when it happens under graphics, not for those before', async () => {
  const health = (restarts: number) => ({ status: 'connected', lastTickAgeMs: 0, restarts });
  const obs = (program: number) => ({ obsSources: { program, programSizes: [], overlays: [] } });
  // The 3 restarts are there before the banner mounts and become its baseline.
  tell({ health: health(3), ...obs(1) });
  const { host } = show(<TelemetryRestartBanner />);
  expect(host.textContent).toBe('');
  // The count of 4 is remembered although no source shows graphics, so the next rise has to be
  // measured from 4.
  tell({ health: health(4), ...obs(0) });
  expect(host.textContent, 'nobody saw it').toBe('');
  tell({ health: health(5), ...obs(1) });
  await expect.poll(() => host.textContent).toMatch(/broke off/);
  press(host, 'Checked');
  // More sources run the effect again, but 5 isn't above 5: the dismissed notice must not return.
  tell({ health: health(5), ...obs(2) });
  expect(host.textContent).toBe('');
  tell({ health: health(6), ...obs(2) });
  await expect.poll(() => host.textContent).toMatch(/broke off/);
});

test('data that could not be sent is told for eight seconds after the last time', async () => {
  vi.useFakeTimers();
  const { host } = show(<DataLinkSendFailedBanner />);
  // Without a line the field is left out altogether, which lets the second failure below show that
  // the earlier line stays on screen.
  const fail = (line?: string) =>
    flushSync(() => failures.emit({ senderName: 'Studio 2', ...(line && { line }) }));
  const text = () => host.textContent;
  fail('!dq #7');
  await vi.advanceTimersByTimeAsync(5000);
  fail();
  expect(text()).toContain('!dq #7');
  // This is 12.9 seconds after the first failure but 7.9 after the second, so the notice must
  // still stand. The 200 ms that follow bring it to 8.1 and it has to go.
  await vi.advanceTimersByTimeAsync(7900);
  expect(text()).toContain('Studio 2');
  await vi.advanceTimersByTimeAsync(200);
  await expect.poll(text).toBe('');
});

test('each qualifying session asks once whether to call the hot laps, or does so by itself', async () => {
  const qualifying = (subSessionId: number, racePhase: SessionPayload['racePhase'] = 'racing') =>
    tell({ subSessionId, sessionNum: 1, sessionKind: 'qualifying', racePhase });
  const sent: ScenePatch[] = [];
  // The config of such a store never changes: change records the patch and returns true, because
  // push gives the new length. Each call mounts one more banner, like another window, and they
  // share the notes and the list of sent patches.
  const open = (patch: ScenePatch) => {
    const config = mergeSceneConfig(defaultSceneConfig, patch);
    const store = {
      read: () => config,
      subscribe: () => () => {},
      change: (change: ScenePatch) => sent.push(change) > 0,
    };
    return show(
      <SceneStoreContext value={store}>
        <QualifyingArmBanner />
      </SceneStoreContext>,
    ).host;
  };
  let notes = noNotes;
  const tellNotes = () => flushSync(() => client.injectPayload('showNotes', notes));
  // Plays the part of the service for notes: the change is merged at once, but told to the page in
  // a microtask, after setNote has returned. Every mounted banner then sees the same answer.
  vi.spyOn(client, 'setNote').mockImplementation((change) => {
    notes = withNote(notes, change);
    queueMicrotask(tellNotes);
    return true;
  });
  // Has to come before the first expectations, since a banner whose notes are still undefined
  // would stay closed for that reason alone.
  tellNotes();
  qualifying(1, 'checkered');
  const asking = open({});
  expect(asking.textContent, 'nothing begins after the flag').toBe('');
  qualifying(1);
  expect(asking.textContent).toMatch(/^Qualifying is on/);
  press(asking, 'Not now');
  await expect.poll(() => asking.textContent).toBe('');
  expect(sent).toEqual([]);
  // A freshly mounted banner for session 1 finds the answer in the shared notes.
  expect(open({}).textContent, 'another window asks no more').toBe('');
  qualifying(2);
  press(asking, 'Always');
  expect(sent).toMatchObject([{ showcaller: { enabled: true, qualifying: { autoArm: true } } }]);

  qualifying(3);
  // These laps are armed from the start, so this banner records the answer for session 3 and sends
  // no patch. The first banner, whose own config isn't armed, closes through the shared note.
  open({ features: { 'hot-lap-cards': true }, showcaller: { enabled: true } });
  // Whoever has called them and takes them off is not asked.
  await expect.poll(() => asking.textContent).toBe('');
  qualifying(4);
  const acting = open({ showcaller: { qualifying: { autoArm: true } } });
  // An empty flushSync also runs effects that are still pending, and the automatic call is made in
  // one.
  flushSync(() => {});
  expect(acting.textContent).toBe('');
  // One patch is from the Always button and one from the automatic call in session 4; the armed
  // scene in session 3 added none.
  expect(sent).toHaveLength(2);
});

test('a season that its league withdraws is told', () => {
  const { standings } = demoTopicPayload.championship;
  // When false, the withdrawn field is missing rather than false, and the banner must treat that
  // as not withdrawn.
  const tellSeason = (withdrawn: boolean) =>
    flushSync(() =>
      client.injectPayload('championship', {
        championshipId: 'cup',
        standings,
        cloudSource: { state: 'stale', ...(withdrawn && { withdrawn }) } as never,
      }),
    );
  tellSeason(true);
  const { host } = show(<SeasonWithdrawnBanner />);
  expect(host.textContent).toMatch(/^The league has withdrawn/);
  // The championship is the same and nobody closed the notice: it goes because the mark is gone.
  tellSeason(false);
  expect(host.textContent).toBe('');
});

test('guests who can’t get into the room are the operator’s business, with the panel closed as well', async () => {
  const changes = listeners<RelayStatus>();
  const waiting = { state: 'error', stranded: 'waiting', viewerLink: '' } as RelayStatus;
  const relayClose = vi.fn(async () => waiting);
  const signedOut = { loggedIn: false, firstRunPending: false, email: null, userId: null };
  const qor = {
    relayGetStatus: async () => waiting,
    onRelayStatus: changes.subscribe,
    relayClose,
    getSession: async () => signedOut,
  };
  replaceBridges({ ...buildBridges([], null), qor });
  const { host } = show(<GuestRoomBanner />);
  // Polled, because the relay's status and the account session both arrive through promises.
  await expect.poll(() => host.textContent).toMatch(/^Your guests wait.*Sign in, and it opens again/);
  press(host, 'Leave it closed');
  expect(relayClose).toHaveBeenCalledOnce();
  const open = (stranded: RelayStatus['stranded'], viewerLink: string) =>
    flushSync(() => changes.emit({ ...waiting, state: 'open', stranded, viewerLink }));
  open(null, 'a');
  expect(host.textContent).toBe('');
  open('oldLink', 'b');
  press(host, 'Close');
  expect(host.textContent).toBe('');
  // Closing holds for link b alone. A further link that guests don't have yet is told again.
  open('oldLink', 'c');
  expect(host.textContent).toMatch(/^Your guests need a new link/);
});

test('a theme of a newer version is named, with the one that viewers see in its place', () => {
  // Gives the banner a theme state that differs from the default in nothing but the id, so update
  // can switch themes without a new mount.
  const on = (themeId: string) => (
    <ThemeStateContext value={{ ...defaultThemeState, themeId }}>
      <ThemeMissingBanner />
    </ThemeStateContext>
  );
  const { host, update } = show(on('qor-night-2'));
  expect(host.textContent).toMatch(/^Viewers see QOR Broadcast.*“qor-night-2”/);
  // An older name of a theme that is here.
  update(on('f1-2026'));
  expect(host.textContent).toBe('');
});

// Each row lists the flags with their times, to be read against a safety car called at 30. A green
// at 10 is older than the call and says nothing; a green at 40 as the latest flag means the race
// went on without it. In the rows that end with a caution, the latest flag isn't green, so nothing
// is left over.
test.each<[string, boolean, ...(readonly [kind: 'safetyCar' | 'green', at: number])[]]>([
  ['called in a race that shows green throughout', false, ['green', 10]],
  ['under the simulator’s caution', false, ['green', 10], ['safetyCar', 20]],
  ['after its restart', true, ['safetyCar', 20], ['green', 40]],
  ['under the next caution', false, ['green', 40], ['safetyCar', 50]],
])('a safety car that the operator has called %s is left over: %s', (_, isLeft, ...flags) => {
  const session = { ...demoTopicPayload.session, sessionKind: 'race', racePhase: 'racing' } as const;
  const cues = flags.map(([kind, at], seq) => ({ kind, at, seq, restart: seq > 0, sessionTime: at, lap: 1 }));
  const log = { epoch: 1, sessionKey: '', lastSeq: 9, penalties: [], localYellows: [], raceTime: null };
  tell({ ...session, raceControl: { ...log, cues } as RaceControlBlock });
  // The deployment carries the key of the very session that is told; the banner looks it up for
  // that session.
  const config = mergeSceneConfig(defaultSceneConfig, {
    zebSafetyCar: { deployed: { since: 30, session: sessionKey(session) } },
  });
  const change = vi.fn(() => true);
  const { host } = show(
    <ThemeStateContext value={{ ...defaultThemeState, themeId: 'zeb' }}>
      <SceneStoreContext value={{ read: () => config, subscribe: () => () => {}, change }}>
        <SafetyCarBanner />
      </SceneStoreContext>
    </ThemeStateContext>,
  );
  // Read right after mounting, without waiting for OPERATOR_MS: the green was told before the
  // banner was there.
  expect(host.textContent !== '').toBe(isLeft);
  if (!isLeft) return;
  press(host, 'Green flag');
  // A single patch has to end the deployment and count the green flag, so no state in between
  // reaches the store.
  expect(change).toHaveBeenCalledExactlyOnceWith({ zebSafetyCar: { deployed: null, green: 1 } });
});

test('a guest whose own network fails isn’t told that viewers see a still', () => {
  // Holds for one call; later calls go to the real function again. The banner is then worded for
  // someone on another machine, who can't conclude from a lost link that the graphics have
  // stopped.
  vi.mocked(isSameMachine).mockReturnValueOnce(false);
  const { host } = show(<ConnectionBanner lostLink frozen={false} waitingForSim={false} bannerKey="" />);
  expect(host.textContent).toMatch(/may well go on/);
});
