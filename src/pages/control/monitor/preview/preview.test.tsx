/*
 * Plays one pass of the pointer over a locked overlay bar, with a fake bridge that records the
 * click-through calls. The steps build on each other: lock while hovering, turn on auto-hide,
 * leave, wait, come back.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { replaceBridges } from '../../../core/bridge/getBridge.ts';
import { PreviewBar } from './PreviewBar.tsx';

afterEach(() => {
  replaceBridges(null);
  // The switch outlives the component, so it would carry over into the next test.
  localStorage.removeItem('qor.preview.autoHideBar');
});

const button = (name: string) =>
  [...document.querySelectorAll('button')].find((one) => one.textContent?.includes(name));

test('a locked window lets clicks through, but not those on its bar; the bar hides when the pointer has left', async () => {
  const setPreviewClickThrough = vi.fn(async () => {});
  replaceBridges({ qor: { setPreviewClickThrough } });
  const { host } = show(<PreviewBar overlay hidden={false} matchProgram onMatchProgramChange={() => {}} />);
  const bar = host.querySelector<HTMLElement>('.pcb');
  const point = async (type: 'pointerover' | 'pointerout') => {
    // React derives its enter and leave handlers from these bubbling events, so dispatching
    // pointerenter itself would not reach them.
    bar?.dispatchEvent(new PointerEvent(type, { bubbles: true, relatedTarget: document.body }));
    await rendered();
  };
  await point('pointerover');
  button('Lock')?.click();
  await rendered();
  expect(setPreviewClickThrough).not.toHaveBeenCalledWith(true);
  button('Auto-hide')?.click();
  await point('pointerout');
  expect(setPreviewClickThrough).toHaveBeenLastCalledWith(true);
  // The limit must exceed the bar's delay of 1500 ms, as real timers run here.
  await vi.waitFor(() => expect(bar?.className).toContain('pcb-autohidden'), 3000);
  await point('pointerover');
  expect(setPreviewClickThrough).toHaveBeenLastCalledWith(false);
  expect(bar?.className).not.toContain('pcb-autohidden');
});
