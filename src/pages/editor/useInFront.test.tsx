/*
 * Shows two places for the editors side by side, hides one and checks that only the visible one
 * draws its name.
 */
import { expect, test } from 'vitest';
import { show } from '../../../tests/setup/show.tsx';
import { useInFront } from './useInFront.ts';

function Editors({ name }: { name: string }) {
  // The fixed height gives the observer something to see even while the place draws nothing.
  const { setRoot, isInFront } = useInFront();
  return (
    <div ref={setRoot} style={{ height: 20 }}>
      {isInFront && name}
    </div>
  );
}

test('of two places for the editors the one that was seen last draws them', async () => {
  const places = (front: 'page' | 'dock') => (
    <>
      <div hidden={front !== 'page'}>
        <Editors name="page" />
      </div>
      <div hidden={front !== 'dock'}>
        <Editors name="dock" />
      </div>
    </>
  );
  const { host, update } = show(places('page'));
  await expect.poll(() => host.textContent).toBe('page');
  update(places('dock'));
  await expect.poll(() => host.textContent).toBe('dock');
});
