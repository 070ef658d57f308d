import type { OverlayTransition } from '#common/domain/scene/scalars.ts';

/** What a layer of the program does when its overlay is switched on and off. At rest it is as `animate` says. */
export interface LayerMotion {
  readonly initial: Keyframe;
  readonly animate: Keyframe;
  readonly exit: Keyframe;
  readonly timing: { readonly duration: number; readonly delay: number; readonly easing: string };
}

/** A slide covers a short way, in stage pixels; the fade does the rest. */
const SLIDE_PX = 60;

const slideOffsets = {
  left: `translate(${-SLIDE_PX}px, 0)`,
  right: `translate(${SLIDE_PX}px, 0)`,
  top: `translate(0, ${-SLIDE_PX}px)`,
  bottom: `translate(0, ${SLIDE_PX}px)`,
};

const easings: Readonly<Record<OverlayTransition['ease'], string>> = {
  linear: 'linear',
  ease: 'ease',
  'ease-in': 'ease-in',
  'ease-out': 'ease-out',
  'ease-in-out': 'ease-in-out',
  overshoot: 'cubic-bezier(0.34, 1.56, 0.64, 1)',
};

/** Null for a cut. `durationScale`: the pace of the theme. */
export function overlayTransitionMotion(
  { mode, ms, delayMs = 0, ease, from }: OverlayTransition,
  durationScale = 1,
): LayerMotion | null {
  if (mode === 'cut') return null;
  const timing = {
    duration: Math.max(0, ms) * durationScale,
    delay: Math.max(0, delayMs),
    easing: easings[ease],
  };
  if (isShapeMode(mode)) {
    return { initial: { opacity: 1 }, animate: { opacity: 1 }, exit: { opacity: 0 }, timing };
  }
  const away = awayState(mode, from);
  return { initial: away, animate: { opacity: 1, filter: 'none', transform: 'none' }, exit: away, timing };
}

/** Their entrance is a shape, which the style sheet draws; they leave with a fade. */
export function isShapeMode(mode: OverlayTransition['mode']): boolean {
  return mode === 'wipe' || mode === 'scale' || mode === 'flip';
}

function awayState(mode: OverlayTransition['mode'], from: OverlayTransition['from']): Keyframe {
  const rest = { opacity: 0, filter: 'none', transform: 'none' };
  if (mode === 'fade') return rest;
  return mode === 'blur' ? { ...rest, filter: 'blur(10px)' } : { ...rest, transform: slideOffsets[from] };
}
