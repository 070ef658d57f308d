/*
 * Runs lists of actions through `frameStep`, from a studio with no panel open, and compares what
 * is left. The width rule of `closesAt` needs no state and is called directly.
 */
import { expect, test } from 'vitest';
import { closesAt, type FrameAction, type FrameState, frameStep } from './frameState.ts';

const closed: FrameState = { open: null, last: null, tabs: {} };
/**
 * Applies the actions from left to right, each to the result of the one before.
 */
const after = (...actions: readonly FrameAction[]) => actions.reduce(frameStep, closed);

test.each<[what: string, actions: readonly FrameAction[], open: string | null, last: string | null]>([
  ['its key opens a panel', [{ kind: 'rail', id: 'text' }], 'text', 'text'],
  [
    'a second press closes it',
    [
      { kind: 'rail', id: 'text' },
      { kind: 'rail', id: 'text' },
    ],
    null,
    'text',
  ],
  [
    'another key changes panels',
    [
      { kind: 'rail', id: 'text' },
      { kind: 'rail', id: 'data' },
    ],
    'data',
    'data',
  ],
  ['the handle has nothing to bring back at first', [{ kind: 'toggle' }], null, null],
  [
    'the handle brings back what was closed',
    [{ kind: 'open', id: 'data' }, { kind: 'collapse' }, { kind: 'toggle' }],
    'data',
    'data',
  ],
])('%s', (_, actions, open, last) => expect(after(...actions)).toMatchObject({ open, last }));

test('a tab is kept for a panel that is closed', () => {
  const tabs = { position: 'layers' };
  expect(
    after({ kind: 'tab', id: 'position', tab: 'layers' }, { kind: 'open', id: 'position' }),
  ).toMatchObject({ tabs });
  // Collapsing changes `open` alone, so the tab given on opening is still there.
  expect(after({ kind: 'open', id: 'position', tab: 'layers' }, { kind: 'collapse' })).toMatchObject({
    tabs,
  });
});

test('only a window that becomes narrow closes the panel', () => {
  // With the limit at 1100, only 1400 to 1000 crosses it downwards. 1000 to 900 was narrow before,
  // 1000 to 1400 grows, and a start at 0 counts as narrow already.
  expect([closesAt(1400, 1000), closesAt(1000, 900), closesAt(1000, 1400), closesAt(0, 900)]).toEqual([
    true,
    false,
    false,
    false,
  ]);
});
