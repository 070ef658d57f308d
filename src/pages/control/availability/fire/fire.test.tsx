/*
 * Mounts the fire button with its arrow menu and checks which scene patches a press or a choice
 * sends, what the operator is told and how the key looks. Live data goes through `setUp` into the
 * one hub client that all tests share, so it is called before the component is shown, and again to
 * let the session move on. The store of `fireButton` collects patches in `sent` but never applies
 * them: what is on air has to come from the patch it is given, or from the live data.
 */
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { resultRow } from '../../../../../tests/lib/resultRow.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { useGridRefusedNotice } from './gridRefused.ts';
import { SceneFireButton } from './SceneFireButton.tsx';
import type { SceneCue } from './sourceSessions.ts';

const client = getOverlayHubClient();
const finished = (sessionNum: number, kind: 'qualifying' | 'race', label: string) => ({
  sessionNum,
  kind,
  label,
  current: false,
  rows: [resultRow(1), resultRow(2)],
});
let sent: ScenePatch[] = [];

/**
 * The running session is number 2 of event 7, which makes sessions 0 and 1 earlier ones that can
 * be chosen. Fields of `session` win over these defaults. The single car has a best lap of 90
 * seconds, so a test about missing times must pass cars of its own.
 */
function setUp(session: Partial<SessionPayload>, cars = [simCar(0, { bestLapTimeSec: 90 })]) {
  const live = { ...demoTopicPayload.session, subSessionId: 7, sessionNum: 2, roundResults: null };
  client.injectPayload('session', { ...live, ...session });
  client.injectPayload('standings', { cars });
  client.injectPayload('results', {
    sessionResults: [finished(0, 'qualifying', 'QUALIFY'), finished(1, 'race', 'HEAT 1')],
  });
}

/**
 * Makes the refusal readable as text, such as "partial 2/3"; without one the element stays empty.
 */
function Notice() {
  const [notice] = useGridRefusedNotice();
  return <output>{notice && `${notice.reason} ${notice.placed}/${notice.field}`}</output>;
}

function fireButton(cue: SceneCue, patch: ScenePatch = {}) {
  const config = mergeSceneConfig(defaultSceneConfig, patch);
  const store = {
    read: () => config,
    subscribe: () => () => {},
    // `push` returns the new length, which is at least 1, so the store always reports that it took
    // the change.
    change: (change: ScenePatch) => sent.push(change) > 0,
  };
  const { host } = show(
    <SceneStoreContext value={store}>
      <SceneFireButton cue={cue} />
      <Notice />
    </SceneStoreContext>,
  );
  // `flushSync` has React render before the press returns, so the tests can read the result at
  // once. A selector that finds nothing is passed over in silence.
  const press = (selector: string) => flushSync(() => host.querySelector<HTMLElement>(selector)?.click());
  const items = () => [...host.querySelectorAll<HTMLElement>('[role=menuitemradio]')];
  return {
    host,
    press: () => press('.ui-cue'),
    // Leaves the menu open. The arrow is a toggle, so `choose` on the same button afterwards would
    // close the menu and find no item.
    offered() {
      press('.fire-arrow');
      return items().map((item) => item.textContent);
    },
    choose(text: string) {
      press('.fire-arrow');
      const item = items().find((one) => one.textContent?.startsWith(text));
      if (!item) throw new Error(`${text} isn't offered`);
      flushSync(() => item.click());
    },
    told: () => host.querySelector('[role=status]')?.textContent,
  };
}

beforeEach(() => {
  // Several tests expect `sent` to be empty or to hold exactly one patch, so nothing may be left
  // over from the test before.
  sent = [];
  // Other tests of this page may have looked for a service in vain.
  vi.spyOn(client, 'hasEverOpened').mockReturnValue(false);
  vi.spyOn(client, 'hasEverFailed').mockReturnValue(false);
});

test('half a grid stays off the air, and the operator hears why', () => {
  // Cars 0 and 1 have a slot and car 2 has none, which gives the 2 of 3 in both texts below.
  const entries = [0, 1, 2].map((carIdx) => ({ carIdx, slot: carIdx === 2 ? null : carIdx }));
  setUp({ gridReady: { ready: false, reason: 'partial', entries } });
  const grid = fireButton('grid');
  grid.press();
  expect(sent).toEqual([]);
  expect(grid.told()).toBe('The simulator has placed only 2 of 3 cars.');
  expect(grid.host.querySelector('output')?.textContent).toBe('partial 2/3');
  // A finished session can be chosen although the automatic grid is refused. The pick also stores
  // that session 2 was running, and the empty notice shows that the earlier refusal is cleared.
  grid.choose('QUALIFY');
  expect(sent).toMatchObject([
    { grid: { active: true, sourcePick: { subSessionId: 7, whileSessionNum: 2, sessionNum: 0 } } },
  ]);
  expect(grid.told()).toBe('');
});

test('a heat whose inversion nobody knows is shown as it finished, with a word about it', () => {
  setUp({});
  const grid = fireButton('grid');
  // A notice doesn't mean a refusal: here the patch is sent and the operator is told something as
  // well.
  grid.choose('HEAT 1 (suggested)');
  expect(sent).toHaveLength(1);
  expect(grid.told()).toMatch(/^HEAT 1 is on air in its finishing order/);
});

test('empty results stay off the air; those of a finished session can be shown', () => {
  setUp({}, []);
  const results = fireButton('results');
  results.press();
  expect(sent).toEqual([]);
  expect(results.told()).toBe('There is no race data yet.');
  results.choose('QUALIFY');
  expect(sent).toMatchObject([{ results: { sourcePick: { subSessionId: 7, sessionNum: 0 } } }]);
});

test.each([
  ['racing', /^HEAT 1 \(suggested\)/],
  ['checkered', /^Automatic/],
  ['cooldown', /^Automatic/],
] as const)('the results that come first while a race is %s: %s', (racePhase, first) => {
  setUp({ racePhase, sessionKind: 'race' });
  // A suggested session stands above the automatic choice, so the first item alone tells whether
  // heat 1 is suggested.
  expect(fireButton('results').offered()[0]).toMatch(first);
});

test.each([
  ['racing', 'race', 'wait', /^The race isn’t over/],
  ['cooldown', 'race', 'off', /^$/],
  ['racing', 'qualifying', 'off', /^$/],
] as const)(
  'a podium called up while a session is %s, %s: the key warns before, and says why',
  (racePhase, sessionKind, lamp, told) => {
    setUp({ racePhase, sessionKind });
    const podium = fireButton('podium');
    expect(podium.host.querySelector('.ui-cue')?.classList).toContain(lamp);
    podium.press();
    // The warning doesn't hold the podium back: a patch is sent in all three cases, and only the
    // text differs.
    expect(sent).toHaveLength(1);
    expect(podium.told()).toMatch(told);
  },
);

test('a podium that is called up and waits for the first lap time is taken off with the next press', () => {
  setUp({ sessionKind: 'practice', racePhase: 'racing' }, [simCar(0)]);
  // The session '7:2' is made of the event and session numbers from `setUp`, so the hold belongs
  // to the running session. The car has no best lap, yet the key has to count as pressed, or the
  // next press would call the podium up again.
  const overlayCues = { podium: { mode: 'hold', nonce: 1, session: '7:2' } } as const;
  const podium = fireButton('podium', { features: { podium: true }, overlayCues });
  expect(podium.host.querySelector('.ui-cue')?.ariaPressed).toBe('true');
  podium.press();
  expect(sent).toMatchObject([{ features: { podium: false } }]);
});

test('whoever presses as the podium comes up by itself doesn’t take it off', () => {
  // The clock stands at 10,000 ms when the podium comes up, so the first press is 0 ms late,
  // within the 1,500 ms in which a press is ignored. At 12,000 ms it is 2,000 ms late and takes
  // the podium off.
  const now = vi.spyOn(performance, 'now').mockReturnValue(10_000);
  setUp({ racePhase: 'checkered', sessionKind: 'race' });
  const podium = fireButton('podium', { features: { podium: true }, podium: { autoAtFinish: true } });
  flushSync(() => setUp({ racePhase: 'cooldown', sessionKind: 'race' }));
  expect(podium.host.querySelector('.ui-cue')?.ariaPressed).toBe('true');
  podium.press();
  expect(sent).toEqual([]);
  now.mockReturnValue(12_000);
  podium.press();
  expect(sent).toMatchObject([{ features: { podium: false } }]);
  now.mockRestore();
});

test('what is on air is taken off with the same button', () => {
  // The grid would be refused now, but a board that is on air is taken off without asking for a
  // source.
  setUp({ gridReady: { ready: false, reason: 'raceStarted', entries: [] } });
  const grid = fireButton('grid', { grid: { active: true } });
  grid.press();
  expect(sent).toMatchObject([{ grid: { active: false } }]);
});

test.each([
  ['raceStarted', 'wait', /^The race has started, so there is no grid/],
  [null, 'off', /^Put it on air: Starting grid/],
] as const)('a grid that was taken off promises nothing: %s', (reason, lamp, hint) => {
  setUp({ sessionKind: 'race', gridReady: { ready: reason === null, reason, entries: [] } });
  const key = fireButton('grid', { features: { grid: true } }).host.querySelector<HTMLElement>('.ui-cue');
  // The feature is on but the grid isn't active, so the key would be 'off'. The 'wait' of the
  // first row is the warning that a press comes at the wrong time.
  expect(key?.classList).toContain(lamp);
  expect(key?.title).toMatch(hint);
});

test('the podium behind the results comes up in front of them, and goes with the next press', () => {
  const { obsSources } = demoTopicPayload.session;
  const features = { podium: true, results: true };
  // Each call mounts another button, and the last patch in `sent` is the one its press has caused.
  const pressWhile = (covered: Record<string, string>) => {
    setUp({ racePhase: 'cooldown', sessionKind: 'race', obsSources: { ...obsSources, covered } });
    fireButton('podium', { features }).press();
    return sent.at(-1);
  };
  expect(pressWhile({ podium: 'results' })).toMatchObject({ overlayCues: { podium: { mode: 'hold' } } });
  expect(pressWhile({})).toMatchObject({ features: { podium: false } });
});

test.each([
  ['an older one is known', { gridRefused: { nonce: 3, reason: 'partial', placed: 3, field: 9 } }, 4],
  ['there was none', { gridRefused: undefined }, 1],
])('a refusal after the window has opened is news: %s', async (_, before, nonce) => {
  setUp(before);
  const { host } = show(<Notice />);
  // The pause gives an old refusal time to appear, so the empty text shows that nonce 3 isn't
  // taken for news. Only the change to 4, or from none to 1, is.
  await new Promise((done) => setTimeout(done, 20));
  expect(host.textContent).toBe('');
  setUp({ gridRefused: { nonce, reason: 'partial', placed: 8, field: 9 } });
  await expect.poll(() => host.textContent).toBe('partial 8/9');
});

test('a refusal is no longer told once the grid is on air', async () => {
  setUp({ gridRefused: undefined });
  // Both notices are mounted together and hear the same refusal, so the grid being on air is all
  // that can make the difference.
  const notices = [false, true].map((active) => fireButton('grid', { grid: { active } }).host);
  await new Promise((done) => setTimeout(done, 20));
  setUp({ gridRefused: { nonce: 1, reason: 'noGrid', placed: 0, field: 9 } });
  const texts = () => notices.map((host) => host.querySelector('output')?.textContent);
  await expect.poll(texts).toEqual(['noGrid 0/9', '']);
});

test('a refusal doesn’t come back when the grid goes off air', async () => {
  // `fireButton` mounts anew each time, but here one and the same `Notice` has to live through the
  // change from off to on and back.
  const withGrid = (active: boolean) => {
    const config = mergeSceneConfig(defaultSceneConfig, { grid: { active } });
    const store = { read: () => config, subscribe: () => () => {}, change: () => true };
    return (
      <SceneStoreContext value={store}>
        <Notice />
      </SceneStoreContext>
    );
  };
  setUp({ gridRefused: undefined });
  const { host, update } = show(withGrid(false));
  await new Promise((done) => setTimeout(done, 20));
  setUp({ gridRefused: { nonce: 1, reason: 'noGrid', placed: 0, field: 9 } });
  await expect.poll(() => host.textContent).toBe('noGrid 0/9');
  update(withGrid(true));
  await expect.poll(() => host.textContent).toBe('');
  update(withGrid(false));
  await new Promise((done) => setTimeout(done, 20));
  expect(host.textContent).toBe('');
});

test('nothing can be pressed while the service is lost', () => {
  // Overrides the false set before each test. Two buttons are expected, the key and its arrow, and
  // both must be disabled.
  vi.spyOn(client, 'hasEverFailed').mockReturnValue(true);
  setUp({});
  const { host } = fireButton('podium', { features: { podium: true } });
  expect([...host.querySelectorAll('button')].map(({ disabled }) => disabled)).toEqual([true, true]);
});
