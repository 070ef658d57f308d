// How elements move, as documents store it.
import type { VisibilityCondition } from '../visibility.ts';
import type { ColourValue, Inset } from './style.ts';

/**
 * `none` is a stored value of its own: `moves` in motionBudget.ts treats a spec of that kind like
 * a missing one, so its duration and delay cost nothing.
 */
export const motionKinds = ['fade', 'slide', 'wipe', 'scale', 'blur', 'flip', 'none'] as const;
export const motionSides = ['left', 'right', 'top', 'bottom'] as const;
export const easings = ['linear', 'ease', 'ease-in', 'ease-out', 'ease-in-out', 'overshoot'] as const;
export type EasingName = (typeof easings)[number];
/** A name, or the two control points of a cubic curve: x1, y1, x2, y2. */
export type Easing = EasingName | readonly [number, number, number, number];

/** How something comes or goes. */
export interface MotionSpec {
  readonly kind: (typeof motionKinds)[number];
  readonly from?: (typeof motionSides)[number];
  readonly durationMs: number;
  /**
   * Enters the length of the intro only where a stagger runs; missing, negative or not finite, it
   * counts there as 0.
   */
  readonly delayMs?: number;
  /**
   * Names only; the control points that `Easing` also takes are for keys and text animators.
   */
  readonly easing?: EasingName;
}

export const emphasisKinds = ['pulse', 'glow', 'blink', 'drift'] as const;

/** A loop that draws the eye, always or while a condition holds. */
export interface EmphasisSpec {
  readonly kind: (typeof emphasisKinds)[number];
  readonly durationMs?: number;
  /**
   * `isAnimatedElement` counts the loop whether or not the condition holds, so a conditional
   * emphasis weighs as much as a constant one.
   */
  readonly when?: VisibilityCondition;
  readonly strength?: number;
  readonly color?: ColourValue;
}

/** What keys can move, with its value at rest. */
export const keyframeRest = {
  x: 0,
  y: 0,
  scale: 1,
  rotate: 0,
  opacity: 1,
  color: null,
  clip: { t: 0, r: 0, b: 0, l: 0 },
  tiltX: 0,
  tiltY: 0,
  skewX: 0,
  skewY: 0,
} as const;
/**
 * Follows the keys of `keyframeRest`: a property becomes movable by getting a value at rest there.
 */
export type KeyframeProp = keyof typeof keyframeRest;

/**
 * Each track moves one property, so moving along both `x` and `y` takes two of them.
 */
export interface KeyframeTrack {
  readonly prop: KeyframeProp;
  readonly keys: readonly {
    /** Milliseconds from the start. */
    readonly t: number;
    /**
     * The type does not tie the kind of value to `prop`. The values at rest show what fits: four
     * sides for `clip`, numbers for `x` or `scale`.
     */
    readonly v: number | ColourValue | Inset;
    /** On the way to this key. */
    readonly ease?: Easing;
  }[];
  readonly repeat?: 'once' | 'loop';
}

export const textUnits = ['letter', 'word', 'line'] as const;
export const textMotions = ['fade', 'slide', 'scale', 'blur'] as const;

/** Brings a text in piece by piece. */
export interface TextAnimator {
  readonly by: (typeof textUnits)[number];
  readonly kind: (typeof textMotions)[number];
  readonly from?: (typeof motionSides)[number];
  readonly durationMs: number;
  /**
   * `introCascadeMs` does not look at text animators, so this time adds nothing to the intro that
   * it reports.
   */
  readonly staggerMs: number;
  readonly easing?: Easing;
}

/**
 * Checked with `satisfies` rather than given as the type of the list: a wrong kind or side fails
 * to compile, while `as const` keeps the literal ids that `MotionPresetId` is made of.
 */
interface MotionPresetRow {
  id: string;
  label: string;
  description: string;
  enter?: MotionSpec;
  exit?: MotionSpec;
  emphasis?: EmphasisSpec;
}

/** Applied by copying its motions into an element. */
// biome-ignore format: one preset a line
export const motionPresets = [
  { id: 'fade-in', label: 'Fade in', description: 'Soft opacity fade on entrance.', enter: { kind: 'fade', durationMs: 400, easing: 'ease-out' }, exit: { kind: 'fade', durationMs: 250, easing: 'ease-in' } },
  { id: 'slide-left', label: 'Slide from left', description: 'Slides in from the left edge — the broadcast lower-third staple.', enter: { kind: 'slide', from: 'left', durationMs: 450, easing: 'ease-out' }, exit: { kind: 'slide', from: 'left', durationMs: 300, easing: 'ease-in' } },
  { id: 'slide-up', label: 'Slide up', description: 'Rises in from the bottom.', enter: { kind: 'slide', from: 'bottom', durationMs: 450, easing: 'ease-out' } },
  { id: 'wipe-right', label: 'Wipe right', description: 'Reveals with a left-to-right wipe.', enter: { kind: 'wipe', from: 'left', durationMs: 500, easing: 'ease-in-out' } },
  { id: 'pop', label: 'Pop', description: 'Scales up on entrance for a snappy sting.', enter: { kind: 'scale', durationMs: 350, easing: 'ease-out' } },
  { id: 'blur-in', label: 'Blur in', description: 'Defocus-to-crisp reveal — the modern cinematic entrance.', enter: { kind: 'blur', durationMs: 550, easing: 'ease-out' }, exit: { kind: 'blur', durationMs: 300, easing: 'ease-in' } },
  { id: 'drive-in', label: 'Drive in', description: 'Slides in and SETTLES past the mark (overshoot easing) — the car-arrival feel.', enter: { kind: 'slide', from: 'left', durationMs: 620, easing: 'overshoot' } },
  { id: 'ken-burns', label: 'Ken Burns', description: 'A slow, looping scale drift — the cinematic hero-shot treatment for a car render or image.', emphasis: { kind: 'drift', durationMs: 8000 } },
  { id: 'flip-down', label: 'Flip down', description: '3D flip about the horizontal axis — kinetic headline type.', enter: { kind: 'flip', from: 'top', durationMs: 550, easing: 'ease-out' } },
  { id: 'pulse', label: 'Pulse', description: 'Looping scale pulse — draw the eye to a chip while a condition holds.', emphasis: { kind: 'pulse', durationMs: 1200 } },
  { id: 'glow', label: 'Glow', description: 'Looping glow — a soft attention halo.', emphasis: { kind: 'glow', durationMs: 1600 } },
  { id: 'blink', label: 'Blink', description: 'Looping blink — a hard alert (penalty / caution).', emphasis: { kind: 'blink', durationMs: 900 } },
] as const satisfies readonly MotionPresetRow[];
/**
 * The union of the literal ids in the list, such as `'fade-in'`. Renaming or dropping a preset
 * breaks code that names the old id at compile time.
 */
export type MotionPresetId = (typeof motionPresets)[number]['id'];
