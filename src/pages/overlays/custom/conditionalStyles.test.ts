/*
 * Checks how looks are laid over a base style: which states win, what is merged, and which base
 * colours give way to a look's own.
 */
import { expect, test } from 'vitest';
import { applyConditionalStyles } from './conditionalStyles.ts';

test('of the looks whose conditions hold, the first wins', () => {
  const style = { color: 'white', borderGradient: 'g', filters: { blur: 1 } };
  const states = [
    { id: 'red', when: 1, style: { color: 'red', filters: { grey: 1 } } },
    { when: 1, style: { color: 'blue', borderColor: 'blue' }, hide: true },
    { id: 'never', when: 0, style: { color: 'black' } },
  ];
  // Red beats blue, yet the second state still adds its border colour, which removes the gradient,
  // and its `hide`. Having no id, it is named by its place, 1.
  expect(applyConditionalStyles(style, states, (when) => when === 1)).toEqual({
    style: { color: 'red', borderColor: 'blue', filters: { blur: 1, grey: 1 } },
    hide: true,
    active: ['red', '1'],
  });
  // Identity, not just equality: with no state active the same object comes back.
  expect(applyConditionalStyles(style, states, () => false).style).toBe(style);
});

test.each([
  [{ colorStyle: 'blue' }, { color: 'red' }, { color: 'red' }],
  [{ textGradient: 'g' }, { opacity: 0.5 }, { textGradient: 'g', opacity: 0.5 }],
  [{ textGradient: 'g' }, { color: 'red', textGradient: 'h' }, { color: 'red', textGradient: 'h' }],
])('no colour of %j hides that of %j', (style, look, shown) => {
  expect(applyConditionalStyles(style, [{ when: 1, style: look }], () => true).style).toEqual(shown);
});
