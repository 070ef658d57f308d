/*
 * Checks three hooks through small components that call them: whether an overlay is forced to
 * show, which classes the page carries, and what is reported when an overlay takes the screen. The
 * contexts are supplied directly, without a frame or a provider around them, so each result
 * depends only on the values given here.
 */
import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { idleLayoutEdit, LayoutEditContext } from '../edit/LayoutEditContext.ts';
import { ForcedOverlay } from './ForcedOverlay.tsx';
import { OverlayKeyContext } from './OverlayKeyContext.ts';
import { ShowingOverlaysContext } from './ShowingOverlaysContext.ts';
import { useForcedShow } from './useForcedShow.ts';
import { useReportShowing } from './useReportShowing.ts';
import { useSceneClass } from './useSceneClass.ts';

function Forced() {
  return useForcedShow() ? 'forced' : 'waits';
}

test('an overlay is forced in its own preview and while its place is chosen', () => {
  const edit = { ...idleLayoutEdit, editing: true, forcedKeys: ['podium'] };
  const { host } = show(
    <>
      <ForcedOverlay overlayKey="podium">
        <Forced />
        <OverlayKeyContext value="results">
          <Forced />
        </OverlayKeyContext>
      </ForcedOverlay>
      <OverlayKeyContext value="podium">
        <LayoutEditContext value={edit}>
          <Forced />
        </LayoutEditContext>
        <LayoutEditContext value={{ ...edit, editing: false }}>
          <Forced />
        </LayoutEditContext>
      </OverlayKeyContext>
    </>,
  );
  // In order: the preview's own key is forced, another key inside that preview is not, a key in
  // `forcedKeys` is forced while editing, and the same key is not once `editing` is false.
  expect(host.textContent).toBe('forcedwaitsforcedwaits');
});

function Scene({ name }: { name: string }) {
  useSceneClass(name);
  return null;
}

test('two overlays may share a class of the page', () => {
  const classes = () => [...document.documentElement.classList].sort();
  const { update } = show([<Scene key="a" name="x-scene" />, <Scene key="b" name="x-scene" />]);
  expect(classes()).toEqual(['overlay', 'x-scene']);
  // One of the two users leaves and the class has to stay for the other. Only when the last has
  // gone do `x-scene` and `overlay` both disappear.
  update(<Scene key="b" name="x-scene" />);
  expect(classes()).toEqual(['overlay', 'x-scene']);
  update(null);
  expect(classes()).toEqual([]);
});

function Takeover({ on }: { on: boolean }) {
  useReportShowing('podium', on, ['status', 'ticker']);
  return null;
}

test('an overlay with the whole screen says so, and takes it back when it goes', async () => {
  const report = vi.fn();
  const page = (on: boolean) => (
    <ShowingOverlaysContext value={{ active: false, showing: [], report }}>
      <Takeover on={on} />
    </ShowingOverlaysContext>
  );
  const { update } = show(page(false));
  expect(report).not.toHaveBeenCalled();
  // `Takeover` passes a new array on each render, so the second update brings an equal list under
  // a new identity. It must still end in a single report.
  update(page(true));
  update(page(true));
  // The others stay until it covers the picture.
  expect(report).not.toHaveBeenCalled();
  await vi.waitFor(() => expect(report.mock.calls).toEqual([['podium', true, ['status', 'ticker'], false]]));
  // Unmounting takes the report back at once, without the delay that it had on the way in.
  update(null);
  expect(report).toHaveBeenLastCalledWith('podium', false);
});
