/*
 * Checks that `whenIn` measures a card at its full 90 px while the layer's entrance has barely
 * begun, then puts the animation back: the card has no width again, and the entrance still runs.
 */
import { expect, test } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { rectOf, whenIn } from './rectOf.ts';

test('an overlay that turns into the picture is measured as it will stand, and goes on turning', () => {
  const { host } = show(
    <div className="ovl-anim">
      <i style={{ position: 'fixed', width: 90, height: 50 }} />
    </div>,
  );
  const [layer, card] = [host.querySelector('.ovl-anim'), host.querySelector('i')];
  const entrance = layer?.animate([{ transform: 'scaleX(0)' }, { transform: 'none' }], 60_000);
  expect(rectOf(card)).toBeNull();
  expect(card && whenIn(card, () => rectOf(card)?.w)).toBe(90);
  expect(rectOf(card)).toBeNull();
  expect(entrance?.playState).toBe('running');
});
