/*
 * Checks the order of steps in a capture, and what is put back when it fails, is taken over or
 * loses its window. A fake context writes each step into a shared log, and the tests compare that
 * log or its end. Raising the shared generation plays the part of somebody else moving the replay.
 * The last test uses the real captureContext with a stubbed fetch instead.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { guessFirstScene } from '../../core/scene/firstScene.ts';
import { replayPage } from '../replay/replayTurn.ts';
import { type CaptureContext, type CaptureRequest, captureClip } from './captureClip.ts';
import { captureContext } from './captureContext.ts';

/**
 * With the margin of 2 s this roll gives a jump of 6 + 2 = 8 s and a play time of (2 + 6 + 8) ×
 * 1000 = 16000 ms, the numbers found in the log below.
 */
const request: CaptureRequest = {
  target: { sessionTime: 100, carNumber: '7', lap: 3, kind: 'spin' },
  roll: { pre: 6, post: 8 },
  camGroup: 4,
  tvGroup: 9,
  label: '#7',
};

let generation: number;
let said: string[];
let simUiState: number | null;

beforeEach(() => {
  generation = 1;
  said = [];
  simUiState = 0;
});

/**
 * Changes are spread last and so replace the default steps. A replaced step no longer writes to
 * the log unless it does so itself.
 */
function context(changes: Partial<CaptureContext> = {}): CaptureContext {
  return {
    pauseAutoDirector: () => {},
    resumeAutoDirector: () => void said.push('resume'),
    jump: async ({ rewindSec }) => void said.push(`jump ${rewindSec}`),
    generation: () => generation,
    camState: () => simUiState,
    isInReplay: () => true,
    hideSimUi: async () => void said.push('hide'),
    showSimUi: async () => void said.push('show'),
    async fire(command) {
      said.push(command);
      return { ok: true };
    },
    sleep: async () => {},
    sleepInTurn: async (ms) => void said.push(`play ${ms}`),
    goLive: () => void said.push('live'),
    noteReplay: () => () => {},
    ifClosed: () => () => {},
    ...changes,
  };
}

test('a clip is saved without the display of the simulator, which is back before the race is live again', async () => {
  expect(await captureClip(request, context())).toBe('saved');
  expect(said).toEqual(['jump 8', 'hide', 'speed', 'play 16000', 'save-clip', 'show', 'live', 'resume']);
});

test.each([
  ['hidden already', 0x8],
  ['unknown', null],
])('a display that is %s is left alone', async (_, state) => {
  simUiState = state;
  expect(await captureClip(request, context())).toBe('saved');
  expect(said).not.toContain('hide');
  expect(said).not.toContain('show');
});

const refuse: CaptureContext['fire'] = async () => ({ ok: false, error: 'no key' });
test.each<[string, Partial<CaptureContext>]>([
  ['the simulator refuses the key', { fire: refuse }],
  ['the replay has not begun', { isInReplay: () => false }],
  ['the display can’t be hidden', { hideSimUi: () => Promise.reject(new Error('gone')) }],
])('when %s, it fails with the display shown and the race live', async (_, fault) => {
  await expect(captureClip(request, context(fault))).rejects.toThrow();
  // Hiding is inside the try block whose finally shows the display, so 'show' is logged even when
  // hiding itself was what failed.
  expect(said.slice(-3)).toEqual(['show', 'live', 'resume']);
});

test('who moves the replay meanwhile keeps it, and nothing is saved', async () => {
  const sleepInTurn = async () => void generation++;
  expect(await captureClip(request, context({ sleepInTurn }))).toBe('aborted');
  // The display comes back in any case, but 'live' and 'resume' are missing: they would take the
  // replay from whoever has just moved it.
  expect(said).toEqual(['jump 8', 'hide', 'speed', 'show']);
});

test('clips that wait behind one that was cut short are not made', async () => {
  // The queue keeps its epoch and its tail in the module, so this test loads a fresh copy.
  vi.resetModules();
  const { enqueueClipCapture } = await import('./captureQueue.ts');
  const cutShort = context({ sleepInTurn: async () => void generation++ });
  // Both are queued under the same epoch. The first one's abort raises it, so the second is
  // dropped before its jump; the request after them carries the new epoch and is made.
  const results = [request, request].map((clip) => enqueueClipCapture(clip, cutShort));
  expect(await Promise.all(results)).toEqual(['aborted', 'aborted']);
  expect(said.filter((word) => word.startsWith('jump'))).toHaveLength(1);
  expect(await enqueueClipCapture(request, context())).toBe('saved');
});

test.each([
  ['goes back to the race', 0, ['live']],
  ['leaves the replay to whoever has moved it', 1, []],
])('a window that closes in the middle %s', async (_, moves, expected) => {
  let close = () => {};
  let after: string[] = [];
  const ifClosed: CaptureContext['ifClosed'] = (run) => {
    close = run;
    return () => {};
  };
  const sleepInTurn = async () => {
    generation += moves;
    // The log is swapped around close(), so that `after` holds just what closing the window sent
    // and not the steps of the capture.
    said = [];
    close();
    after = said;
    said = [];
  };
  await captureClip(request, context({ ifClosed, sleepInTurn }));
  expect(after).toEqual(expected);
});

test('the way back to the race ends no clip that has begun meanwhile', () => {
  const fetch = vi.fn(async (_: string) => Response.json({ ok: true }));
  vi.stubGlobal('fetch', fetch);
  guessFirstScene(defaultSceneConfig);
  captureContext.goLive();
  expect(fetch.mock.lastCall?.[0]).toContain(`live?turn=${replayPage}`);
});
