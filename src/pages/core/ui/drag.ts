import type { PointerEvent } from 'react';

/** The service takes 100 messages a second from a page; fast monitors show more pictures than that. */
const STEP_MS = 12;

/** What a drag does. Lengths are counted from the press, in units of whatever is dragged. */
export interface Gesture {
  /** Screen pixels of one unit. */
  readonly scale?: number;
  /** Units that the pointer must travel on either axis before it counts: up to there it is a press. */
  readonly from?: number;
  /** At most once a picture. The last step always counts. */
  move(dx: number, dy: number, event: globalThis.PointerEvent): void;
  /** The pointer was let go: after a drag, or after a mere press. */
  end?(isDragged: boolean): void;
  /** Escape, or the browser took the pointer away: all is to be as it was before. */
  cancel?(): void;
}

/** Follows the pointer from this press on, wherever it goes. Answers what breaks it off; other buttons drag nothing. */
export function drag(press: PointerEvent<Element>, { scale = 1, from = 0, ...gesture }: Gesture): () => void {
  if (press.button !== 0) return () => {};
  press.preventDefault();
  press.stopPropagation();
  const { clientX, clientY, pointerId } = press;
  press.currentTarget.setPointerCapture(pointerId);
  let isDragged = false;
  let latest: globalThis.PointerEvent | null = null;
  let steppedAt = Number.NEGATIVE_INFINITY;
  let frame = 0;

  const step = () => {
    if (!latest) return;
    const [dx, dy] = [(latest.clientX - clientX) / scale, (latest.clientY - clientY) / scale];
    isDragged ||= Math.max(Math.abs(dx), Math.abs(dy)) >= from;
    if (isDragged) gesture.move(dx, dy, latest);
    latest = null;
  };
  const onFrame = (now: number) => {
    frame = now - steppedAt < STEP_MS ? requestAnimationFrame(onFrame) : 0;
    if (frame) return;
    steppedAt = now;
    step();
  };
  const own = new AbortController();
  const finish = () => {
    own.abort();
    cancelAnimationFrame(frame);
  };
  const cancel = () => {
    if (own.signal.aborted) return;
    finish();
    gesture.cancel?.();
  };

  const listen = (
    type: 'pointermove' | 'pointerup' | 'pointercancel' | 'lostpointercapture',
    run: (event: globalThis.PointerEvent) => void,
  ) =>
    addEventListener(type, (event) => event.pointerId === pointerId && run(event), {
      signal: own.signal,
      capture: true,
    });
  listen('pointermove', (event) => {
    latest = event;
    frame ||= requestAnimationFrame(onFrame);
  });
  listen('pointerup', () => {
    step();
    finish();
    gesture.end?.(isDragged);
  });
  listen('pointercancel', cancel);
  // The handle is gone, and with it what was dragged.
  listen('lostpointercapture', cancel);
  addEventListener(
    'keydown',
    (event) => {
      if (event.key !== 'Escape') return;
      event.stopPropagation();
      cancel();
    },
    { signal: own.signal, capture: true },
  );
  return cancel;
}
