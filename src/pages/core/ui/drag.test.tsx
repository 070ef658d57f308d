/*
 * Drives `drag` with pointer events on a mounted handle and compares what the gesture's callbacks
 * recorded. `hold` mounts the handle, presses it and returns `hand`, which sends the events that
 * follow. `steps` and `ends` collect the outcome and are emptied before each test. Pictures are
 * drawn by hand: the stub keeps the callback in `frame` until a test runs it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { drag, type Gesture } from './drag.ts';

const steps: (readonly [number, number])[] = [];
const ends: string[] = [];
let frame: FrameRequestCallback | undefined;

beforeEach(() => {
  steps.length = 0;
  ends.length = 0;
  vi.stubGlobal('requestAnimationFrame', (run: FrameRequestCallback) => {
    frame = run;
    // Must not be 0, which `drag` takes for no frame waiting.
    return 1;
  });
  vi.stubGlobal('cancelAnimationFrame', () => {
    frame = undefined;
  });
});

/** A handle that is taken hold of at 100, 100. */
function hold(gesture: Partial<Gesture> = {}) {
  const { host } = show(
    <i
      onPointerDown={(event) =>
        drag(event, {
          move: (dx, dy) => steps.push([dx, dy]),
          end: (isDragged) => ends.push(isDragged ? 'dropped' : 'pressed'),
          cancel: () => ends.push('cancelled'),
          ...gesture,
        })
      }
    />,
  );
  const handle = host.querySelector('i') as HTMLElement;
  // No real pointer is down.
  handle.setPointerCapture = () => {};
  const hand = (type: string, clientX = 100, clientY = 100, pointerId = 1) =>
    handle.dispatchEvent(new PointerEvent(type, { bubbles: true, clientX, clientY, pointerId }));
  hand('pointerdown');
  return hand;
}

test('a long drag on a fast monitor ends where it was let go, and the service takes all of it', () => {
  const hand = hold({ scale: 0.5 });
  for (let picture = 1; picture <= 1000; picture++) {
    hand('pointermove', 100 + picture);
    const run = frame;
    // Emptied before the run, which may ask for another frame. Emptied afterwards, that one would
    // be lost, and `drag`, still counting it as waiting, would not ask again.
    frame = undefined;
    run?.((picture * 1000) / 240);
  }
  hand('pointerup', 1100);
  hand('pointermove', 0);
  expect(steps.at(-1)).toEqual([2000, 0]);
  // Frames come 4.17 ms apart, so a step falls on every third: 12.5 ms, or about 80 a second.
  expect(steps.length / (1000 / 240)).toBeLessThan(100);
  expect(ends).toEqual(['dropped']);
});

test('a trembling hand presses, and another finger drags nothing', () => {
  const hand = hold({ from: 3 });
  // 2 pixels on either axis stay below 3. No frame runs here, so it is the release that measures
  // them.
  hand('pointermove', 102, 98);
  hand('pointermove', 400, 400, 2);
  hand('pointerup', 400, 400, 2);
  hand('pointerup');
  expect([steps, ends]).toEqual([[], ['pressed']]);
});

test.each(['Escape', 'pointercancel', 'lostpointercapture'])('%s leaves all as it was', (reason) => {
  const hand = hold();
  const heard = vi.fn();
  addEventListener('keydown', heard, { once: true });
  hand('pointermove', 300);
  if (reason === 'Escape')
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: reason, bubbles: true }));
  else hand(reason);
  hand('pointerup', 300);
  removeEventListener('keydown', heard);
  // The move to 300 was still waiting for its frame and is dropped with it.
  expect([steps, ends]).toEqual([[], ['cancelled']]);
  expect(heard).not.toHaveBeenCalled();
});
