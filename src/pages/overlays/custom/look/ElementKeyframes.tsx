import { type ReactNode, useContext, useLayoutEffect, useMemo, useRef } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { MotionSwitchContext } from '../contexts.ts';
import { drawnNode, neutral } from './drawnNode.ts';
import { keyframeTracks } from './keyframeTrack.ts';

interface Props {
  el: GraphicElement;
  /** Draws the element that it is given. */
  render(el: GraphicElement): ReactNode;
}

/** Plays the element's keyframes on the node that is drawn for it, whatever that is. */
export function ElementKeyframes({ el, render }: Props) {
  const wrapper = useRef<HTMLDivElement>(null);
  const moves = useContext(MotionSwitchContext);
  const { duration } = useMotionFeel();
  const { keyframes, mask, type, style } = el;
  const tilt = `${style?.perspective} ${style?.tiltX || style?.tiltY ? 'tilted' : ''}`;

  useLayoutEffect(() => {
    const { current } = wrapper;
    if (!current || !moves) return;
    let node: HTMLElement | null = null;
    let running: Animation[] = [];
    let time: CSSNumberish = 0;

    /** A node drawn anew goes on where the one before it was. */
    function follow() {
      const next = drawnNode(current);
      if (next === node) return;
      time = running[0]?.currentTime ?? time;
      stop();
      node = next;
      if (!node) return;
      const { opacity } = node.style;
      const tracks = keyframeTracks(el, { opacity: opacity === '' ? 1 : Number(opacity), duration });
      running = tracks.map(({ frames, timing }) => (node as HTMLElement).animate(frames, timing));
      for (const animation of running) animation.currentTime = time;
    }

    function stop() {
      for (const animation of running) animation.cancel();
      running = [];
    }

    follow();
    const watch = new MutationObserver(follow);
    watch.observe(current, { childList: true, subtree: true });
    return () => {
      watch.disconnect();
      stop();
    };
  }, [keyframes, mask, type, tilt, moves, duration]);

  const still = useMemo(() => {
    const { keyframes: _, ...rest } = el;
    return rest as GraphicElement;
  }, [el]);
  return (
    <div ref={wrapper} data-kf={el.id} style={neutral}>
      {render(still)}
    </div>
  );
}
