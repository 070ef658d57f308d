import { type RefObject, useLayoutEffect, useRef, useState } from 'react';
import type { OverlayTransition } from '#common/domain/scene/scalars.ts';
import { measureOverlay } from '../../core/edit/measureOverlayBox.ts';
import { motionReduced } from '../../core/page/pageKind.ts';
import { useMotionFeel } from '../../core/theme/motionFeel.tsx';
import { isExit } from '../custom/core/isExit.ts';
import { isShapeMode, type LayerMotion, overlayTransitionMotion } from './overlayTransitionMotion.ts';

const calm: OverlayTransition = { mode: 'fade', ms: 150, ease: 'linear', from: 'left' };

/**
 * Brings the layer on and off air. True once nothing of it is to be seen any more. `partsLeave`: where parts of it have
 * a way out of their own, it waits for them.
 */
export function useLayerMotion(
  layer: RefObject<HTMLElement | null>,
  shown: boolean,
  transition: OverlayTransition,
  partsLeave = false,
): boolean {
  const [gone, setGone] = useState(!shown);
  if (shown && gone) setGone(false);
  const { duration } = useMotionFeel();
  const running = useRef<Animation>(undefined);
  const wasSeen = useRef(false);
  const arePartsLeaving = useRef(false);

  // A transition that the operator changes counts from the next time on.
  useLayoutEffect(() => {
    const element = layer.current;
    if (!element || shown === wasSeen.current) return;
    wasSeen.current = shown;
    const exits = partsLeave ? runningExits(element) : [];
    // Called back on their way out, the parts come in again by themselves.
    const isThere = shown && arePartsLeaving.current;
    arePartsLeaving.current = exits.length > 0;
    if (isThere) return;
    if (exits.length > 0) {
      void Promise.allSettled(exits.map(({ finished }) => finished)).then(() => {
        if (wasSeen.current) return;
        arePartsLeaving.current = false;
        setGone(true);
      });
      return;
    }
    const chosen = transition.mode !== 'cut' && motionReduced() ? calm : transition;
    const motion = overlayTransitionMotion(chosen, duration);
    const from = running.current?.playState === 'running' ? lookOf(element) : undefined;
    running.current?.cancel();
    running.current = undefined;
    // Called back on its way out, it is there already: drawn anew from its edge, it would be gone for a moment.
    const isShape = shown && !from && isShapeMode(chosen.mode);
    if (isShape) startShape(element, chosen, motion);
    else delete element.dataset.tr;
    if (!motion) {
      setGone(!shown);
      return;
    }
    const { initial, animate, exit, timing } = motion;
    // What a wipe has not opened yet stays closed, until it is called back and opens on from there.
    const away = from?.clipPath ? { ...exit, clipPath: from.clipPath } : exit;
    const isCut = from?.clipPath !== undefined && from.clipPath !== 'none';
    const back = isCut ? { ...animate, clipPath: 'var(--tr-open)' } : animate;
    const steps = shown ? [from ?? initial, back] : [from ?? animate, away];
    // The style sheet fades a shape in, which steps of ours would prevent.
    const animation = element.animate(isShape ? [{}, {}] : steps, { ...timing, fill: 'both' });
    running.current = animation;
    animation.onfinish = () => {
      if (shown) animation.cancel();
      else setGone(true);
    };
  }, [shown]);
  return gone;
}

/** Those of a graphic's parts. */
function runningExits(layer: HTMLElement): Animation[] {
  return layer.getAnimations({ subtree: true }).filter(isExit);
}

/** Where an interrupted motion stands. */
function lookOf(element: HTMLElement): Keyframe {
  const { opacity, filter, transform, clipPath } = getComputedStyle(element);
  return { opacity, filter, transform, clipPath };
}

/** The sheet needs the place of the overlay, so that a wipe begins at its edge and not at that of the picture. */
function startShape(layer: HTMLElement, { mode, from }: OverlayTransition, motion: LayerMotion | null): void {
  const { left, top, right, bottom } = placeOf(layer);
  const variables = {
    '--tr-left': `${left}px`,
    '--tr-top': `${top}px`,
    '--tr-right': `${right}px`,
    '--tr-bottom': `${bottom}px`,
    '--tr-timing': `${motion?.timing.duration}ms ${motion?.timing.easing} ${motion?.timing.delay}ms`,
  };
  for (const [name, value] of Object.entries(variables)) layer.style.setProperty(name, value);
  layer.dataset.tr = mode;
  layer.dataset.from = from;
}

/** In stage pixels from the upper left corner; the whole stage while the overlay draws nothing. */
function placeOf(layer: HTMLElement) {
  const stage = layer.getBoundingClientRect();
  const root = layer.querySelector('.layout-root');
  const { x, y, w, h } = (root && measureOverlay(root)) ?? {
    x: stage.x,
    y: stage.y,
    w: stage.width,
    h: stage.height,
  };
  const scale = stage.width / layer.offsetWidth || 1;
  const left = (x - stage.x) / scale;
  const top = (y - stage.y) / scale;
  return { left, top, right: left + w / scale, bottom: top + h / scale };
}
