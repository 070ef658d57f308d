import { type RefObject, useLayoutEffect, useRef, useState } from 'react';

interface Fit<E extends HTMLElement> {
  /** On the element that has the room. */
  frame: RefObject<E | null>;
  /** On the one inside that has to fit. */
  content: RefObject<E | null>;
  scale: number;
}

/** How far the content must shrink to be as high as its frame; `scaleOf` gets both heights, px. */
export function useFit<E extends HTMLElement>(scaleOf: (room: number, height: number) => number): Fit<E> {
  const frame = useRef<E>(null);
  const content = useRef<E>(null);
  const [scale, setScale] = useState(1);
  const latest = useRef(scaleOf);
  latest.current = scaleOf;
  useLayoutEffect(() => {
    const room = frame.current;
    const inside = content.current;
    if (!room || !inside) return;
    // Heights before transforms: a scaled stage or content measures the same.
    const measure = () => {
      const [visible, height] = [room.clientHeight, inside.offsetHeight];
      setScale(visible > 0 && height > visible + 1 ? latest.current(visible, height) : 1);
    };
    measure();
    let frameId = 0;
    const observer = new ResizeObserver(() => {
      cancelAnimationFrame(frameId);
      frameId = requestAnimationFrame(measure);
    });
    observer.observe(room);
    observer.observe(inside);
    return () => {
      cancelAnimationFrame(frameId);
      observer.disconnect();
    };
  }, []);
  return { frame, content, scale };
}
