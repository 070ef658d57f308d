/*
 * Checks the director by the bare figures it broadcasts, without a simulator. The table runs one
 * call per case and compares the whole list of messages, so a message too many, or two in the
 * wrong order, fails as well. The screenshot test drives the director's timers with a fake clock,
 * and empties the list after each step to see only what came since.
 */
import { expect, test, vi } from 'vitest';
import type { SimDirector } from '../types.ts';
import { createIracingDirector } from './director.ts';

function director() {
  const sent: number[][] = [];
  const warn = vi.fn();
  const camToCarNumber = vi.fn();
  const broadcast = (...message: number[]) => void sent.push(message);
  return {
    sent,
    warn,
    director: createIracingDirector({ broadcast, camToCarNumber, sendChatLine() {}, log: { warn } }),
  };
}

test.for<[string, (to: SimDirector) => void, number[][]]>([
  ['leader, another camera group', (to) => to.camToPosition(-2, 9), [[0, -2, 9, 0]]],
  ['pause', (to) => to.replaySetState('pause'), [[3, 0, 0]]],
  ['a quarter of the speed', (to) => to.replaySetSpeed(4, true), [[3, 4, 1]]],
  ['rewind', (to) => to.replaySetSpeed(-16), [[3, -16, 0]]],
  ['to a frame', (to) => to.replaySeekToFrame(12000), [[4, 0, 12000]]],
  ['to a time', (to) => to.replayJumpToSessionTime(2, 61.5), [[12, 2, 61500]]],
  ['the incident before', (to) => to.replaySearch('prevIncident'), [[5, 8]]],
  [
    'live',
    (to) => to.replayGoLive(),
    [
      [5, 1],
      [3, 1, 0],
    ],
  ],
  ['display off', (to) => to.setSimUiHidden?.(true, 0x2), [[2, 0xa]]],
  ['display on', (to) => to.setSimUiHidden?.(false, 0xa), [[2, 0x2]]],
  ['display in an unknown state', (to) => to.setSimUiHidden?.(true, null), []],
])('%s', ([, act, expected]) => {
  const { director: to, sent } = director();
  act(to);
  expect(sent).toEqual(expected);
});

// Hiding sets bit 8 beside what was there: 2 becomes 0xa, and 2 is put back at the end.
test('a screenshot hides the display, and one at a time is taken', () => {
  vi.useFakeTimers();
  const { director: to, sent, warn } = director();
  to.captureShot({ hideUi: true, camState: 2 });
  expect(sent.splice(0)).toEqual([[2, 0xa]]);
  vi.advanceTimersByTime(250);
  expect(sent.splice(0)).toEqual([[13, 0]]);
  // The first shot has been triggered, but the display isn't back yet, so this one is dropped with
  // a warning, though it wouldn't hide anything.
  to.captureShot({ hideUi: false, camState: 2 });
  expect(warn).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(1200);
  expect(sent.splice(0)).toEqual([[2, 2]]);

  // The display is hidden already in 0xa, so the shot goes out at once, with no change of the
  // camera state before or after.
  to.captureShot({ hideUi: true, camState: 0xa });
  expect(sent).toEqual([[13, 0]]);
});
