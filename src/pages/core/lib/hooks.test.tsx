/*
 * Draws small throwaway components around the hooks of this folder and reads the outcome from the
 * page's text, its classes or a spy. `show` draws a tree and its `update` draws another in its
 * place; null takes everything down, which is how the clean-up of the hooks is tested. The last
 * two tests run on fake timers, so time moves there only when they advance it.
 */
import { useEffect } from 'react';
import { expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { ForcedOverlay } from './contexts/ForcedOverlay.tsx';
import { idleLayoutEdit, LayoutEditContext } from './contexts/LayoutEditContext.ts';
import { OverlayKeyContext } from './contexts/OverlayKeyContext.ts';
import { ShowingOverlaysContext } from './contexts/ShowingOverlaysContext.ts';
import { TimersPausedContext } from './contexts/TimersPausedContext.ts';
import { useForcedShow } from './useForcedShow.ts';
import { usePausableClock } from './usePausableClock.ts';
import { usePausableTimers } from './usePausableTimers.ts';
import { useReportShowing } from './useReportShowing.ts';
import { useSceneClass } from './useSceneClass.ts';
import { useSettled } from './useSettled.ts';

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
  // One word for each `Forced`, in order of drawing: podium in its own preview, another key inside
  // that preview, a forced key while the layout is edited, and the same key with editing off.
  // Being listed in `forcedKeys` is not enough by itself.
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
  // Scene b keeps its key and stays mounted while a goes. A hook that simply removed its class on
  // unmount would take it from b here.
  update(<Scene key="b" name="x-scene" />);
  expect(classes()).toEqual(['overlay', 'x-scene']);
  update(null);
  expect(classes()).toEqual([]);
});

function Takeover({ on }: { on: boolean }) {
  useReportShowing('podium', on, ['status', 'ticker']);
  return null;
}

test('an overlay with the whole screen says so, and takes it back when it goes', () => {
  const report = vi.fn();
  const page = (on: boolean) => (
    <ShowingOverlaysContext value={{ active: false, showing: [], report }}>
      <Takeover on={on} />
    </ShowingOverlaysContext>
  );
  const { update } = show(page(false));
  expect(report).not.toHaveBeenCalled();
  update(page(true));
  // Nothing has changed, so there must be no second report, although `Takeover` writes its list of
  // names anew at each drawing.
  update(page(true));
  expect(report.mock.calls).toEqual([['podium', true, ['status', 'ticker']]]);
  update(null);
  expect(report).toHaveBeenLastCalledWith('podium', false);
});

test('a value settles once it has stood still', () => {
  vi.useFakeTimers();
  function Settled({ value, holdMs = 100 }: { value: string; holdMs?: number }) {
    return useSettled(value, holdMs);
  }
  const { host, update } = show(<Settled value="a" />);
  const after = (ms: number) => {
    vi.advanceTimersByTime(ms);
    return host.textContent;
  };
  expect(host.textContent).toBe('a');
  update(<Settled value="b" />);
  vi.advanceTimersByTime(60);
  update(<Settled value="c" />);
  // The wait starts again with each new value: c came at 60 ms, so at 120 ms it has stood for only
  // 60 of its 100. The short-lived b is never shown.
  expect(after(60)).toBe('a');
  vi.advanceTimersByTime(40);
  // Drawing the same value again brings the settled one onto the page and must not restart the
  // wait.
  update(<Settled value="c" />);
  expect(host.textContent).toBe('c');
  update(<Settled value="d" holdMs={0} />);
  expect(host.textContent).toBe('d');
});

test('timers and clock of a held overlay stand still, also those that it sets meanwhile', () => {
  vi.useFakeTimers();
  const fired = vi.fn();
  // The popup hands its clock out through this variable, so that the test can read it between
  // drawings.
  let now = () => 0;
  function Popup() {
    const timers = usePausableTimers();
    now = usePausableClock();
    // `void` keeps whatever `setTimeout` returns from being taken for the effect's clean-up.
    useEffect(() => void timers.setTimeout(fired, 5000), [timers]);
    return null;
  }
  const page = (held: boolean) => (
    <TimersPausedContext value={held}>
      <Popup />
    </TimersPausedContext>
  );
  const { update } = show(page(true));
  const start = now();
  vi.advanceTimersByTime(9000);
  update(page(false));
  vi.advanceTimersByTime(2000);
  update(page(true));
  vi.advanceTimersByTime(60_000);
  // Of the 71 seconds gone by, only the 2 that the overlay wasn't held count. The timer of 5000 ms
  // therefore has 3000 left when it is let go: silent at 2999, fired one later.
  expect(now() - start).toBe(2000);
  update(page(false));
  vi.advanceTimersByTime(2999);
  expect(fired).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(fired).toHaveBeenCalledOnce();
});
