/*
 * Checks the numbers that `motionRecipe` works out for single layers, and which recipe adds an
 * emphasis.
 */
import { expect, test } from 'vitest';
import { type LayerMotion, motionRecipe } from './motionRecipe.ts';

// First row: a step of 45 ms at 1.5 rounds to 68, and place 20 counts as 12, so the delay is 12 ×
// 68 = 816. Rows without `delayMs` have a step of 0, no step, or the first place.
test.each<[Parameters<typeof motionRecipe>, Partial<LayerMotion['enter']>]>([
  [['rise', 'slow', false, 20], { kind: 'slide', from: 'bottom', durationMs: 900, delayMs: 816 }],
  [['cascade', 'normal', false, 2], { kind: 'slide', from: 'left', durationMs: 420, delayMs: 140 }],
  [['alternating', 'normal', false, 1], { kind: 'slide', from: 'right', durationMs: 420 }],
  [['scoreboard', 'fast', false, 1], { kind: 'slide', from: 'top', durationMs: 208, delayMs: 65 }],
  [['sponsor', 'normal', true, 0], { kind: 'fade', durationMs: 420 }],
  [['celebrate', 'normal', false, 0], { kind: 'scale', durationMs: 420 }],
])('%j', (recipe, enter) => expect(motionRecipe(...recipe).enter).toEqual({ easing: 'ease-out', ...enter }));

test('only what celebrates glows, and not when it is to be gentle', () => {
  const glows = (isGentle: boolean) => motionRecipe('celebrate', 'normal', isGentle, 0).emphasis?.kind;
  expect([glows(false), glows(true)]).toEqual(['glow', undefined]);
});
