import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ReplayState } from '#common/domain/enums.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { createReplayWipes } from './replayWipes.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const sting = { armed: true, stingId: 'takeover:tk-timecode' };
const both = { features: { stings: true }, media: { replaySting: sting, liveSting: sting } };

/** `landsMs`: how long the simulator takes for a jump. */
function openShow({ patch = {}, landsMs = 100 }: { patch?: ScenePatch; landsMs?: number } = {}) {
  // The patch is merged last, so that a test can undo one part of a setup in which both stings are
  // armed.
  let config = mergeSceneConfig(mergeSceneConfig(defaultSceneConfig, both), patch);
  const said: unknown[] = [];
  const hearers: ((command: string) => void)[] = [];
  const show = { state: 'live' as ReplayState };
  // Serves both as the wipes' send and as the operator's press, so the wipes hear their own
  // commands as well as his.
  const note = (command: string) => {
    said.push([Math.round(performance.now() - startedAt), command]);
    for (const hear of hearers) hear(command);
  };
  const startedAt = performance.now();
  const wipes = createReplayWipes({
    // Read through a function because fire below replaces the config object.
    config: () => config,
    replayState: () => show.state,
    // The fired sting goes into the config, where the next read finds it. The result is true, as
    // push returns the new length.
    fire: (fire) => {
      config = mergeSceneConfig(config, { stings: { fire } });
      return said.push([Math.round(performance.now() - startedAt), `${fire.id} ${fire.nonce}`]) > 0;
    },
    send: note,
    // True once the jump has landed, false when the timeout runs out first. The time asked for is
    // ignored.
    waitForReplayAt: (_, timeoutMs) =>
      new Promise((resolve) => setTimeout(() => resolve(landsMs <= timeoutMs), Math.min(landsMs, timeoutMs))),
    onCommand: (hear) => void hearers.push(hear),
  });
  return { ...wipes, show, said, press: note };
}

test('the replay is found and held behind the sting, and runs as it opens', async () => {
  const { replayWipe, said } = openShow();
  const onCut = vi.fn(() => said.push('cut'));
  expect(replayWipe(500, 6, { onCut })).toBe(true);
  await vi.runAllTimersAsync();
  expect(said).toEqual([[0, 'takeover:tk-timecode 1'], [115, 'jump'], 'cut', [355, 'pause'], [475, 'play']]);
});

// Against the test before, the pause slips from 355 to 415 while play stays at 475: a late
// simulator shortens how long the replay stands, not when it starts.
test('a simulator that is late holds the sting up no longer than its cover', async () => {
  const { replayWipe, said } = openShow({ landsMs: 9000 });
  replayWipe(500, 6);
  await vi.runAllTimersAsync();
  expect(said.slice(-2)).toEqual([
    [415, 'pause'],
    [475, 'play'],
  ]);
});

test('a page that comes too late to hold the replay lets it run', async () => {
  const { replayWipe, said } = openShow();
  // The change of camera takes until the sting is open.
  replayWipe(500, 6, { onCut: () => void vi.advanceTimersByTime(200) });
  // The async form lets promises settle between timers, which the waiting steps of a wipe need.
  await vi.runAllTimersAsync();
  // Only the names are compared here, since the blocked clock shifts the times.
  expect(said.map((line) => (line as unknown[])[1])).not.toContain('pause');
});

test('on the way back the cut lies behind the sting', async () => {
  const { liveWipe, show, said } = openShow();
  // Already live, so there is nothing to wipe back from.
  expect(liveWipe()).toBe(false);
  show.state = 'playing';
  expect(liveWipe()).toBe(true);
  await vi.runAllTimersAsync();
  expect(said).toEqual([
    [0, 'takeover:tk-timecode 1'],
    [405, 'live'],
  ]);
});

// Each row holds a name, the millisecond at which the operator presses, his command, and what is
// noted after the sting. His own press is in that list too. Whatever he presses, the planned play
// at 475 doesn't come. Only after his jump at 400 does a play follow, at 550, since the replay was
// standing and he wants to see more.
test.each<[string, number, string, unknown[]]>([
  ['before the jump', 50, 'live', [[50, 'live']]],
  [
    'on the way',
    200,
    'live',
    [
      [115, 'jump'],
      [200, 'live'],
    ],
  ],
  [
    'while the replay stands',
    400,
    'live',
    [
      [115, 'jump'],
      [355, 'pause'],
      [400, 'live'],
    ],
  ],
  [
    'while it stands, to see more',
    400,
    'jump',
    [
      [115, 'jump'],
      [355, 'pause'],
      [400, 'jump'],
      [550, 'play'],
    ],
  ],
  [
    'while it stands, to keep it so',
    400,
    'pause',
    [
      [115, 'jump'],
      [355, 'pause'],
      [400, 'pause'],
    ],
  ],
])('the operator takes over %s', async (_, at, command, expected) => {
  const { replayWipe, said, press } = openShow();
  replayWipe(500, 6);
  await vi.advanceTimersByTimeAsync(at);
  press(command);
  await vi.runAllTimersAsync();
  // The first entry is the sting itself, which has already fired at 0 in each row.
  expect(said.slice(1)).toEqual(expected);
});

// Each patch takes away one condition. False tells the caller to jump by itself, as
// playInstantReplay does, so no sting may have been fired and no command sent by then.
test.each<[string, ScenePatch]>([
  ['disarmed', { media: { replaySting: { armed: false } } }],
  ['switched off', { stings: { enabled: false } }],
  ['off the program', { features: { stings: false } }],
  ['without a sting', { media: { replaySting: { stingId: 'gone' } } }],
])('%s it leaves the jump to others', (_, patch) => {
  const { replayWipe, said } = openShow({ patch });
  expect(replayWipe(500, 6)).toBe(false);
  expect(said).toEqual([]);
});
