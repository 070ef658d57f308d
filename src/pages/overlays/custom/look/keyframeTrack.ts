import { styleDefaults } from '#common/document/format/defaults.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { type KeyframeProp, type KeyframeTrack, keyframeRest } from '#common/document/format/motion.ts';
import type { ColourValue, Inset } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { colourValueCss } from './colourCss.ts';
import { easingCss } from './easing.ts';
import { clipShapeCss } from './effects.ts';

export interface KeyframeContext {
  el: Pick<GraphicElement, 'type' | 'mask'>;
  /** Of the drawn node at rest. */
  opacity: number;
  /** Factor on all times. */
  duration: number;
  /** Pixels from which a tilt is looked at; none where the element's own style sees to that. */
  perspective?: number | undefined;
}

/** Of these a colour is that of what is drawn; of all others that of their ground. */
export const drawnAsInk: ReadonlySet<string> = new Set<GraphicElement['type']>([
  'text',
  'dataText',
  'icon',
  'ticker',
]);

/** What the browser plays; none for a value that the property can't have. */
export function keyframeCss(
  prop: KeyframeProp,
  value: KeyframeTrack['keys'][number]['v'],
  { el, opacity, perspective }: KeyframeContext,
): Keyframe | undefined {
  if (prop === 'color') {
    const colour = colourValueCss(value as ColourValue);
    return drawnAsInk.has(el.type) ? { color: colour } : { backgroundColor: colour };
  }
  if (prop === 'clip') {
    const clipPath = clipShapeCss({ kind: 'inset', inset: value as Inset, ...rounding(el.mask) });
    return clipPath ? { clipPath } : undefined;
  }
  if (typeof value !== 'number' || !Number.isFinite(value)) return undefined;
  if (prop === 'opacity') return { opacity: clamp(value * opacity, 0, 1) };
  return { transform: transformOf(prop, value, perspective) };
}

function transformOf(
  prop: Exclude<KeyframeProp, 'opacity' | 'color' | 'clip'>,
  value: number,
  perspective: number | undefined,
): string {
  const depth = perspective ? `perspective(${perspective}px) ` : '';
  switch (prop) {
    case 'x':
      return `translateX(${value}px)`;
    case 'y':
      return `translateY(${value}px)`;
    case 'scale':
      return `scale(${value})`;
    case 'tiltX':
      return `${depth}rotateX(${value}deg)`;
    case 'tiltY':
      return `${depth}rotateY(${value}deg)`;
    default:
      return `${prop}(${value}deg)`;
  }
}

/** The clip takes the place of the element's mask, and so its round corners. */
function rounding(mask: GraphicElement['mask']): { radiusPct?: number } {
  if (mask?.kind === 'circle' || mask?.kind === 'ellipse') return { radiusPct: 50 };
  const hasRounding = (mask?.kind === 'rounded' || mask?.kind === 'inset') && mask.radiusPct !== undefined;
  return hasRounding ? { radiusPct: mask.radiusPct } : {};
}

/** Null for a track that can't be played whole. */
export function keyframeTrack(
  { prop, keys, repeat }: KeyframeTrack,
  context: KeyframeContext,
): { frames: Keyframe[]; timing: KeyframeEffectOptions } | null {
  const start = keys[0]?.t ?? 0;
  const span = (keys.at(-1)?.t ?? 0) - start;
  const isRising = keys.every(
    ({ t }, at) => Number.isFinite(t) && t >= 0 && (at === 0 || t > (keys[at - 1]?.t ?? 0)),
  );
  if (keys.length < 2 || !isRising) return null;
  const frames = keys.flatMap(({ t, v }, at) => {
    const css = keyframeCss(prop, v, context);
    const next = keys[at + 1];
    return css
      ? [{ ...css, offset: (t - start) / span, ...(next && { easing: easingCss(next.ease ?? 'linear') }) }]
      : [];
  });
  if (frames.length < keys.length) return null;
  const isLoop = repeat === 'loop';
  return {
    frames,
    timing: {
      duration: Math.max(1, span * context.duration),
      delay: start * context.duration,
      iterations: isLoop ? Number.POSITIVE_INFINITY : 1,
      fill: isLoop || !endsAtRest(prop, keys.at(-1)?.v) ? 'both' : 'backwards',
      composite: frames[0] && 'transform' in frames[0] ? 'add' : 'replace',
    },
  };
}

/** What ends at rest lets go of the element. */
export function endsAtRest(
  prop: KeyframeProp,
  last: KeyframeTrack['keys'][number]['v'] | undefined,
): boolean {
  if (prop === 'color') return true;
  if (prop !== 'clip') return last === keyframeRest[prop];
  return Object.values(last as Inset).every((side) => side === 0);
}

/** Of several tilts the first one brings the depth for all. */
export function keyframeTracks(
  el: GraphicElement,
  context: Pick<KeyframeContext, 'opacity' | 'duration'>,
): NonNullable<ReturnType<typeof keyframeTrack>>[] {
  const tracks = el.keyframes ?? [];
  const firstTilt =
    el.style?.tiltX || el.style?.tiltY ? undefined : tracks.find(({ prop }) => /^tilt/.test(prop));
  const perspective = el.style?.perspective ?? styleDefaults.perspective;
  return tracks.flatMap(
    (track) =>
      keyframeTrack(track, { ...context, el, perspective: track === firstTilt ? perspective : undefined }) ??
      [],
  );
}
