/*
 * Checks in a real layout that rows glide from their old place after a change of order, also
 * inside a scaled box, and that a card enters and leaves by `useEntrance`. Both tests render
 * through `show` and change the picture with its `update`.
 */
import { AnimatePresence, motion } from 'motion/react';
import { beforeAll, expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { useEntrance } from './entrance.ts';
import { LayoutMoves } from './LayoutMoves.tsx';

/**
 * The second callback comes a frame after the first, so the frame between them has been drawn.
 */
const painted = () => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)));

// Nothing glides in the first moment of a page.
beforeAll(async () => {
  show(<motion.div layout />);
  await new Promise((done) => setTimeout(done, 300));
});

test.each([0.5, 1, 1.34])('rows set off from where they stood, at a scale of %s', async (scale) => {
  // Scaling from the top left corner keeps the first row at 20 px at any scale. Sixty seconds of
  // gliding leave a row practically at its start when it is measured.
  const list = (order: string) => (
    <div style={{ position: 'fixed', top: 20, transform: `scale(${scale})`, transformOrigin: '0 0' }}>
      <LayoutMoves>
        {[...order].map((id) => (
          <motion.div key={id} layout transition={{ duration: 60 }} style={{ width: 80, height: 40 }}>
            {id}
          </motion.div>
        ))}
      </LayoutMoves>
    </div>
  );
  const { host, update } = show(list('abc'));
  const rowA = [...host.querySelectorAll('div')].filter((div) => div.textContent === 'a').at(-1);
  const place = () => Math.round(rowA?.getBoundingClientRect().top ?? 0);
  await painted();
  expect(place()).toBe(20);
  // "a" now belongs two rows down, at 100 px for a scale of 1 and 60 px for 0.5; still reading 20
  // shows that it starts from its old place.
  update(list('bca'));
  await painted();
  expect(place()).toBe(20);
});

function Card() {
  return <motion.p {...useEntrance('call')}>card</motion.p>;
}

test('a graphic comes the short way from its edge and leaves the same way', async () => {
  const { host, update } = show(<AnimatePresence>{null}</AnimatePresence>);
  update(
    <AnimatePresence>
      <Card />
    </AnimatePresence>,
  );
  const card = host.querySelector('p');
  expect(Number(card?.style.opacity)).toBeLessThan(0.1);
  expect(card?.style.transform).toBe('translateY(-28px) scale(0.96)');
  await vi.waitFor(() => expect([card?.style.opacity, card?.style.transform]).toEqual(['1', 'none']));
  // `AnimatePresence` keeps the card in the page until its exit has ended, so the text goes only
  // after a while.
  update(<AnimatePresence>{null}</AnimatePresence>);
  await vi.waitFor(() => expect(host.textContent).toBe(''));
});
