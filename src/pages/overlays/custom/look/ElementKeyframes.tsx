import { type ReactNode, useContext, useLayoutEffect, useMemo, useRef } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { MotionSwitchContext } from '../contexts.ts';
import { drawnNode, neutral } from './drawnNode.ts';
import { keyframeTracks } from './keyframeTrack.ts';

interface Props {
  el: GraphicElement;
  exiting: boolean;
  /** Draws the element that it is given. */
  render(el: GraphicElement): ReactNode;
}

/** How far keyframes have played, in ms: what leaves is drawn anew, and does so from there. */
const played = new WeakMap<NonNullable<GraphicElement['keyframes']>, number>();

/** Plays the element's keyframes on the node that is drawn for it, whatever that is. On its way out they stand still. */
export function ElementKeyframes({ el, exiting, render }: Props) {
  const wrapper = useRef<HTMLDivElement>(null);
  const moves = useContext(MotionSwitchContext);
  const { duration } = useMotionFeel();
  const { keyframes, mask, type, style } = el;
  const tilt = `${style?.perspective} ${style?.tiltX || style?.tiltY ? 'tilted' : ''}`;

  useLayoutEffect(() => {
    const { current } = wrapper;
    if (!current || !moves || !keyframes) return;
    let node: HTMLElement | null = null;
    let running: Animation[] = [];
    let time = exiting ? (played.get(keyframes) ?? 0) : 0;

    /** A node drawn anew goes on where the one before it was. */
    function follow() {
      const next = drawnNode(current);
      if (next === node) return;
      stop();
      node = next;
      if (!node) return;
      const { opacity } = node.style;
      const tracks = keyframeTracks(el, { opacity: opacity === '' ? 1 : Number(opacity), duration });
      running = tracks.map(({ frames, timing }) => (node as HTMLElement).animate(frames, timing));
      for (const animation of running) {
        animation.currentTime = time;
        if (exiting) hold(animation);
      }
    }

    function stop() {
      time = Math.max(time, ...running.map(({ currentTime }) => Number(currentTime ?? 0)));
      for (const animation of running) animation.cancel();
      running = [];
    }

    follow();
    const watch = new MutationObserver(follow);
    watch.observe(current, { childList: true, subtree: true });
    return () => {
      watch.disconnect();
      stop();
      played.set(keyframes, time);
    };
  }, [keyframes, mask, type, tilt, moves, duration, exiting]);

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

/** The exit adds its movement to theirs, and fades what is left of it. */
function hold(animation: Animation): void {
  animation.pause();
  if ((animation.effect as KeyframeEffect).composite === 'add') return;
  animation.commitStyles();
  animation.cancel();
}
