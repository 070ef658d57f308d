/*
 * Runs the monitor's hooks and its layers panel in a real DOM: the status of a board, the pick for
 * the preview, the layers list and the resting picture. Live data is injected into the page's hub
 * client before each test, and the scene comes from a stand-alone store that records changes.
 * Small probe components call the hooks and pass the results to variables of the test, since hooks
 * can't run outside a component.
 */
import { flushSync } from 'react-dom';
import { beforeEach, expect, test, vi } from 'vitest';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { useLayoutEditBridge } from '../../core/edit/useLayoutEditBridge.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { SceneStoreContext } from '../../core/scene/sceneStore.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { useAvailabilityContext } from '../availability/availabilityContext.ts';
import { type GoLiveKey, goLiveStatus, useGoLiveOnAir } from './golive/goLiveStatus.ts';
import { useGoLive } from './golive/useGoLive.ts';
import { ProgramLayersPanel } from './layers/ProgramLayersPanel.tsx';
import type { MonitorEdit } from './monitorEdit.ts';
import { useMonitorActive } from './useMonitorActive.ts';

const client = getOverlayHubClient();
let sent: ScenePatch[] = [];

/**
 * The store records patches without applying them: `read` returns the same config throughout. A
 * test therefore checks what was sent, and the panel still shows the old scene after a click.
 */
function inScene(patch: ScenePatch, content: React.ReactNode) {
  const config = mergeSceneConfig(defaultSceneConfig, patch);
  // `push` returns the new length, which is at least 1, so a change is always reported as
  // accepted.
  const change = (next: ScenePatch) => sent.push(next) > 0;
  const store = { read: () => config, subscribe: () => () => {}, change };
  return show(<SceneStoreContext value={store}>{content}</SceneStoreContext>);
}

beforeEach(() => {
  sent = [];
  const race = { sessionKind: 'race', racePhase: 'racing', subSessionId: 7, sessionNum: 2 } as const;
  // Just the podium counts as seen. That lets a held podium be live, while results that are up
  // still get the reason that OBS doesn't show graphics.
  const obsSources = { program: 1, programSizes: [], overlays: [], seen: ['podium'] };
  client.injectPayload('session', { ...demoTopicPayload.session, ...race, obsSources });
  client.injectPayload('standings', { cars: [simCar(0)] });
  client.injectPayload('championship', { championshipId: '', standings: null });
});

/**
 * Builds the feature switches: on('a', 'b') gives { features: { a: true, b: true } }. Spread into
 * a larger patch, a later `features` would replace it whole.
 */
const on = (...keys: string[]) => ({ features: Object.fromEntries(keys.map((key) => [key, true])) });
const hidden = { layout: { podium: { hidden: true } } } as const;
/**
 * The session string joins the `subSessionId` 7 and `sessionNum` 2 injected above; change one and
 * the other has to follow.
 */
const held = { overlayCues: { podium: { mode: 'hold', nonce: 1, session: '7:2' } } } as const;

// Each row gives a title, the board, the scene patch, whether the picture has content for the
// board, and the part of the status that must match. Fields left out are not checked, so the row
// with just `notOnAir` leaves the reason open.
test.each<[string, GoLiveKey, ScenePatch, boolean, object]>([
  [
    'waits for the finish',
    'results',
    on('results'),
    true,
    { state: 'preview', nothing: null, waitingFinish: true },
  ],
  ['viewers see', 'podium', { ...on('podium'), ...held }, true, { state: 'live' }],
  [
    'is up, but OBS shows nothing',
    'results',
    { ...on('results'), results: { autoAtFinish: false } },
    true,
    { state: 'notOnAir', why: { reason: 'OBS doesn’t show graphics yet.' } },
  ],
  [
    'goes with the kill switch',
    'podium',
    { ...on('podium'), ...held, overlaysHidden: true },
    true,
    { state: 'notOnAir', why: { reason: 'All graphics are hidden.' } },
  ],
  [
    'is hidden by its layout',
    'podium',
    { ...on('podium'), ...held, ...hidden },
    true,
    { state: 'notOnAir', why: { reason: 'The layout hides it from viewers.' } },
  ],
  [
    'lies under another board',
    'series-standings',
    { ...on('series-standings', 'podium'), ...held },
    true,
    { state: 'notOnAir', why: { reason: '“Podium” keeps it off the air.' } },
  ],
  [
    'makes room for an own graphic',
    'series-standings',
    {
      ...on('series-standings', 'custom:mine'),
      autoHideRules: [{ enabled: true, when: 'custom:mine', hide: ['series-standings'] }],
    },
    true,
    { state: 'notOnAir', why: { reason: '“Yours: Lower third” keeps it off the air.' } },
  ],
  [
    'has no data, switched on',
    'championship-standings',
    on('championship-standings'),
    true,
    { state: 'notOnAir' },
  ],
  [
    'has no data, switched off',
    'championship-standings',
    {},
    true,
    { state: 'preview', nothing: { reason: 'The championship has no standings yet.' } },
  ],
  [
    'is empty in the picture',
    'podium',
    {},
    false,
    { state: 'preview', nothing: { reason: 'The board is empty.' } },
  ],
])('a board that %s', (_, key, patch, has, expected) => {
  let status: unknown;
  function Probe() {
    const onAir = useGoLiveOnAir();
    const context = useAvailabilityContext();
    const config = mergeSceneConfig(defaultSceneConfig, patch);
    const t = (text: string, vars?: Record<string, string | number>) => translateIn('en', text, vars);
    // All rows get the same `covered` map, though the podium is not on in each. The row with the
    // own graphic expects that graphic as the reason, not the podium.
    status = goLiveStatus(key, {
      config,
      context,
      onAir,
      covered: { 'series-standings': 'podium' },
      hasSource: false,
      isBuilt: true,
      content: { key, has },
      // Gives the name that appears in the expected “Yours: Lower third”.
      ownNameOf: () => 'Lower third',
      t,
    });
    return null;
  }
  inScene(patch, <Probe />);
  expect(status).toMatchObject(expected);
});

test('the picked board leaves the preview for good when the layout is edited', async () => {
  let shown: ReturnType<typeof useGoLive> | undefined;
  let edit: MonitorEdit | undefined;
  function Probe({ offered }: { offered: boolean }) {
    edit = useLayoutEditBridge(null);
    shown = useGoLive(edit, offered);
    return null;
  }
  const { update } = show(<Probe offered />);
  flushSync(() => shown?.pick('podium'));
  // Polled, because the preview key need not have followed by the time `flushSync` returns.
  await expect.poll(() => edit?.previewKey).toBe('podium');
  update(<Probe offered={false} />);
  await expect.poll(() => edit?.previewKey).toBeNull();
  // Offering the boards again must not bring the old pick back, which is why `picked` is checked
  // after this update and not before.
  update(<Probe offered />);
  expect(shown?.picked).toBeNull();
});

test('layers are found, shown in the monitor and put on air', () => {
  let edit: MonitorEdit | undefined;
  function Panel() {
    // Assigned on each render, so the checks below read the newest edit state and not the one from
    // the first render.
    edit = useLayoutEditBridge(null);
    return <ProgramLayersPanel edit={edit} inspector={false} />;
  }
  const { host } = inScene(
    { ...on('leaderboard', 'status', 'flag-banner'), quickToggles: ['corner-bug'] },
    <Panel />,
  );
  // Until this is set the panel renders nothing, and no selector would find a row.
  flushSync(() => edit?.setEditing(true));
  // `flushSync` commits the state before the next check reads the DOM. A selector that finds
  // nothing is passed over in silence here, whereas `button` throws.
  const press = (selector: string) => flushSync(() => host.querySelector<HTMLElement>(selector)?.click());
  function button(text: string) {
    const found = [...host.querySelectorAll('button')].find((one) => one.textContent === text);
    if (!found) throw new Error(`no button ${text}`);
    flushSync(() => found.click());
  }
  const listed = () =>
    [...host.querySelectorAll<HTMLElement>('.pll-row')].map((row) => row.dataset.overlayKey);

  const eye = (key: string) =>
    host.querySelector(`[data-overlay-key=${key}] [data-col=eye]`)?.getAttribute('aria-pressed');
  // The podium is off air and can be shown as a sample, but none is forced yet, so its eye is off.
  // The other two are shown because they are on.
  expect([eye('leaderboard'), eye('flag-banner'), eye('podium')]).toEqual(['true', 'true', 'false']);
  button('None');
  expect([eye('leaderboard'), eye('flag-banner')]).toEqual(['false', 'false']);
  press('[data-overlay-key=leaderboard] .pll-name');
  expect([edit?.activeKey, edit?.hiddenKeys.includes('leaderboard')]).toEqual(['leaderboard', false]);
  // After None the battle layer is hidden and off air, so selecting it both unhides it and forces
  // a sample. That 'battle' stands alone in the list also proves that the leaderboard, selected
  // before, got no sample.
  press('[data-overlay-key=battle] .pll-name');
  expect([edit?.activeKey, edit?.forcedKeys]).toEqual(['battle', ['battle']]);
  button('All');
  expect([edit?.hiddenKeys, edit?.forcedKeys.includes('podium')]).toEqual([[], true]);

  press('[data-overlay-key=corner-bug] .pll-air');
  press('[data-overlay-key=status] .pll-keep');
  // The air button changes the scene's features, the keep button its `takeoverKeepUp`; the monitor
  // actions before them sent no patch at all.
  expect(sent).toEqual([{ features: { 'corner-bug': true } }, { takeoverKeepUp: ['status'] }]);
  expect(host.querySelector('[data-overlay-key=podium] .pll-keep')).toBeNull();

  button('Only on');
  // The corner bug is still off, since the store didn't apply the patch; it stays listed because
  // it is one of the `quickToggles`. Sorting makes the check independent of the drawing order.
  expect(listed().sort()).toEqual(['corner-bug', 'flag-banner', 'leaderboard', 'status']);
  button('Only on');
});

test('the picture rests when nobody has looked for a while', () => {
  vi.useFakeTimers();
  const focus = vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  function Probe() {
    const [active, resume] = useMonitorActive(false);
    return (
      <button type="button" onClick={resume}>
        {active ? 'runs' : 'rests'}
      </button>
    );
  }
  const { host } = show(<Probe />);
  // Advances the fake clock and commits the state that the timers set, so the returned text is up
  // to date.
  const after = (ms: number) => {
    flushSync(() => vi.advanceTimersByTime(ms));
    return host.textContent;
  };
  try {
    // Focus is away for one second and comes back, which must not let the picture rest, even 5
    // seconds later.
    focus.mockReturnValue(false);
    dispatchEvent(new Event('blur'));
    expect(after(1000)).toBe('runs');
    dispatchEvent(new Event('focus'));
    expect(after(5000)).toBe('runs');
    // The operator works in the picture, then goes to another program.
    focus.mockReturnValue(true);
    // The window reports a blur while the document still has focus, as happens when focus moves
    // into an embedded frame. The picture has to keep running.
    dispatchEvent(new Event('blur'));
    expect(after(5000)).toBe('runs');
    // Focus is now lost without a further event, so the hook has to notice it by checking again on
    // its own; within 1.5 seconds the picture rests.
    focus.mockReturnValue(false);
    expect(after(1500)).toBe('rests');
    // The click resumes the picture although `hasFocus` still says false.
    flushSync(() => host.querySelector('button')?.click());
    expect(host.textContent).toBe('runs');
  } finally {
    // The spy sits on the shared `document`, so it is taken off even if a check fails.
    focus.mockRestore();
  }
});
