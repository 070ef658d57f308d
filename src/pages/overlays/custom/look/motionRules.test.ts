/*
 * Checks the rules of motion as plain values, without drawing anything: what frames and timing a
 * track of keys becomes, which easing an entrance or exit falls back to, and how long a change of
 * states takes.
 */
import { expect, test } from 'vitest';
import type { ElementState } from '#common/document/format/elements.ts';
import type { KeyframeTrack } from '#common/document/format/motion.ts';
import { stateTransitionCss } from './activeStates.ts';
import { keyframeTrack } from './keyframeTrack.ts';
import { enterAnimation, exitStyle } from './useElementMotion.ts';

/**
 * The duration of 2 doubles the times, and the opacity of 0.5 scales the opacity keys.
 */
const context = { el: { type: 'panel' as const }, opacity: 0.5, duration: 2 };

// Keys at 100 and 300 ms become a delay of 200 and a duration of 400. A key's easing moves to the
// frame before it, since a frame's easing leads to the next one. A way that ends off the element's
// own look is held by 'both'; the fade ends at 1 * 0.5, its own opacity, and needs only
// 'backwards'.
test.each<[string, KeyframeTrack, object | null]>([
  ['a single key', { prop: 'x', keys: [{ t: 0, v: 1 }] }, null],
  ['keys of one moment', { prop: 'x', keys: [0, 0].map((t) => ({ t, v: 1 })) }, null],
  [
    'a way that ends elsewhere',
    {
      prop: 'x',
      keys: [
        { t: 100, v: 0 },
        { t: 300, v: 40, ease: 'ease-out' },
      ],
    },
    {
      frames: [
        { transform: 'translateX(0px)', offset: 0, easing: 'ease-out' },
        { transform: 'translateX(40px)', offset: 1 },
      ],
      timing: { delay: 200, duration: 400, fill: 'both', composite: 'add' },
    },
  ],
  [
    'a fade of something half transparent',
    {
      prop: 'opacity',
      keys: [
        { t: 0, v: 0 },
        { t: 100, v: 1 },
      ],
    },
    {
      frames: [{ opacity: 0, easing: 'linear' }, { opacity: 0.5 }],
      timing: { fill: 'backwards', composite: 'replace' },
    },
  ],
])('%s', (_, track, played) => {
  const result = keyframeTrack(track, context);
  if (played) expect(result).toMatchObject(played);
  else expect(result).toBeNull();
});

test('what names no pace moves as the editors say', () => {
  const fade = { kind: 'fade', durationMs: 400 } as const;
  const feel = { duration: 1, stagger: 1 } as Parameters<typeof exitStyle>[1];
  expect(enterAnimation(fade, 0, feel)).toContain('400ms ease-out ');
  expect(exitStyle(fade, feel)).toMatchObject({ animation: expect.stringContaining('400ms ease-in ') });
});

test('states that change together take the longest of their times', () => {
  const when = { all: [] };
  const states: ElementState[] = [
    { id: 'a', when, transitionMs: 200, transitionEasing: 'ease-in' },
    { id: 'b', when, transitionMs: 600 },
    { id: 'c', when },
  ];
  // The 600 ms come from b, the easing from a, as b names none.
  expect(stateTransitionCss(states, [], ['a', 'b'])).toContain('opacity 600ms ease-in, ');
  // Only c differs between the lists, and it has no time.
  expect(stateTransitionCss(states, ['a'], ['a', 'c'])).toBe('');
  expect(stateTransitionCss([{ when }], [], ['0'])).toBeUndefined();
});
