/*
 * Checks in a real layout that a list keeps its place on the screen while a hint above it changes
 * height, first through keepPressed and then through the browser's own scroll anchoring.
 */
import { expect, test } from 'vitest';
import { keepPressed } from './keepPressed.ts';

test('what was pressed stays where it is when something comes above it, also when it goes itself', async () => {
  const scroller = document.createElement('div');
  scroller.style.cssText = 'height:200px;overflow:auto';
  scroller.innerHTML =
    '<p></p><ul style="height:900px"><li><button>One</button><button>Two</button></li></ul>';
  document.body.append(scroller);
  const end = keepPressed(scroller);
  const [hint, list] = scroller.children as unknown as HTMLElement[];
  const [one, two] = scroller.querySelectorAll('button');
  const top = () => list?.getBoundingClientRect().top;
  const before = top();
  for (const [key, height] of [
    [one, 120],
    [two, 70],
  ] as const) {
    key?.click();
    if (hint) hint.innerHTML = `<div style="height:${height}px"></div>`;
    // The pressed button goes in the same turn, so its surroundings have to serve as the
    // reference.
    key?.remove();
    // Mutation observers report in a microtask; this lets theirs run before measuring.
    await Promise.resolve();
    expect(top()).toBe(before);
  }
  // Later the browser sees to it.
  await expect.poll(() => getComputedStyle(scroller).overflowAnchor).toBe('auto');
  if (hint) hint.innerHTML = '<div style="height:140px"></div>';
  await new Promise(requestAnimationFrame);
  expect(top()).toBe(before);
  end?.();
  scroller.remove();
});
