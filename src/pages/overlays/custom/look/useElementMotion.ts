import { type CSSProperties, useContext, useMemo } from 'react';
import { defaultCanvas } from '#common/document/format/canvas.ts';
import { emphasisDefaults } from '#common/document/format/defaults.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Easing, EmphasisSpec, MotionSpec } from '#common/document/format/motion.ts';
import { conditionHolds } from '#common/document/visibility.ts';
import { type MotionFeelTiming, useMotionFeel } from '../../../core/theme/motionFeel.tsx';
import { MotionSwitchContext } from '../contexts.ts';
import { conditionTopics } from '../core/conditionTopics.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { easingCss } from './easing.ts';
import { writeMotionSheet } from './motionSheet.ts';
import { useColours } from './useColours.ts';

if (typeof document !== 'undefined') writeMotionSheet();

/**
 * How the element comes, goes and draws the eye: goes last into the style of its outermost node. An entrance plays once,
 * whatever becomes of the emphasis meanwhile.
 */
export function useElementMotion(
  el: GraphicElement,
  staggerMs: number,
  exiting: boolean,
): CSSProperties | undefined {
  const moves = useContext(MotionSwitchContext);
  const feel = useMotionFeel();
  const emphasis = useEmphasis(exiting ? undefined : el.emphasis);
  return useMemo(() => {
    if (!moves) return undefined;
    if (exiting) return exitStyle(el.exit, feel, el);
    const enter = enterAnimation(el.enter, staggerMs, feel, el);
    // Of two that move the same thing the last one counts: the entrance, for as long as it runs.
    const animation = [emphasis?.animation, enter].filter(Boolean).join(', ');
    return animation ? { ...emphasis, animation } : undefined;
  }, [moves, el, staggerMs, exiting, feel, emphasis]);
}

/** The loop that draws the eye; none while its condition doesn't hold. */
export function useEmphasis(emphasis: EmphasisSpec | undefined): CSSProperties | undefined {
  const moves = useContext(MotionSwitchContext);
  const feel = useMotionFeel();
  const when = emphasis?.when;
  const holds = useLiveValue(conditionTopics(when), (context) => conditionHolds(when, context));
  const resolve = useColours(emphasis?.color ? [emphasis.color] : noColours);
  const colour = emphasis && resolve(emphasis.color ?? { token: 'accent' });
  return useMemo(() => {
    if (!emphasis || !moves || !holds) return undefined;
    const { kind, durationMs = emphasisDefaults.durationMs, strength } = emphasis;
    const timing = kind === 'blink' ? 'step-end' : 'ease-in-out';
    return {
      animation: `qor-emph-${kind} ${scaledMs(durationMs, feel.duration)} ${timing} infinite`,
      '--emph-strength': strength ?? emphasisDefaults.strength,
      '--emph-colour': colour,
    } as CSSProperties;
  }, [emphasis, moves, holds, colour, feel]);
}

const noColours: readonly [] = [];

/** Also the name of its animation. */
export function enterClassName(motion: Pick<MotionSpec, 'kind' | 'from'> | undefined): string | undefined {
  const name = movementName(motion);
  return name && `qor-enter-${name}`;
}

function movementName(motion: Pick<MotionSpec, 'kind' | 'from'> | undefined): string | undefined {
  switch (motion?.kind) {
    case 'fade':
    case 'scale':
    case 'blur':
      return motion.kind;
    case 'slide':
    case 'wipe':
      return `${motion.kind}-${motion.from ?? 'left'}`;
    case 'flip':
      return `flip-${motion.from ?? 'top'}`;
    default:
      return undefined;
  }
}

export function enterAnimation(
  enter: MotionSpec | undefined,
  staggerMs: number,
  feel: MotionFeelTiming,
  el?: Moved,
): string | undefined {
  const name = enterClassName(enter);
  if (!enter || !name) return undefined;
  return `${suited(name, el)} ${timing(enter, 'ease-out', feel)} ${enterDelayMs(enter, staggerMs, feel)}ms backwards`;
}

export function enterDelayMs(
  enter: Pick<MotionSpec, 'delayMs'> | undefined,
  staggerMs: number,
  feel: MotionFeelTiming,
): number {
  return Math.round((enter?.delayMs ?? 0) * feel.duration + staggerMs * feel.stagger);
}

/** What has gone stays away until it is taken out. */
export function exitStyle(
  exit: MotionSpec | undefined,
  feel: MotionFeelTiming,
  el?: Moved,
): CSSProperties | undefined {
  const name = movementName(exit);
  if (!exit || !name) return undefined;
  const delay = scaledMs(exit.delayMs ?? 0, feel.duration);
  return { animation: `${suited(`qor-exit-${name}`, el)} ${timing(exit, 'ease-in', feel)} ${delay} both` };
}

/** `usual`: the pace of a movement that names none. The editors show the same. */
function timing({ durationMs, easing }: MotionSpec, usual: Easing, feel: MotionFeelTiming): string {
  return `${scaledMs(durationMs, feel.duration)} ${easingCss(easing ?? usual)}`;
}

function scaledMs(ms: number, factor: number): string {
  return `${Math.round(ms * factor)}ms`;
}

type Moved = Pick<GraphicElement, 'frame' | 'style' | 'mask'>;

/** The movement as this element needs it. */
function suited(name: string, el: Moved | undefined): string {
  // A wipe can't cut out what has a shape already.
  if (el && name.includes('-wipe-') && isShaped(el)) return `${name}-shaped`;
  // Half faded, a door would show the picture that it closes.
  return el && name.includes('-slide-') && isDoor(name, el.frame) ? `${name}-door` : name;
}

function isShaped({ style, mask }: Moved): boolean {
  return style?.clipPath !== undefined || (mask !== undefined && mask.kind !== 'image');
}

/** Spans the picture and lies at the edge that it comes from. */
function isDoor(name: string, { x, y, w, h }: Moved['frame']): boolean {
  const { w: width, h: height } = defaultCanvas;
  if (name.endsWith('top')) return w >= width && y <= 0;
  if (name.endsWith('bottom')) return w >= width && y + h >= height;
  return h >= height && (name.endsWith('left') ? x <= 0 : x + w >= width);
}
