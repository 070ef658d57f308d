// Movements for layers that come in together, by the place of each among them.
import type { EmphasisSpec, MotionSpec } from '#common/document/format/motion.ts';

export const motionRecipes = [
  'cascade',
  'rise',
  'alternating',
  'scoreboard',
  'sponsor',
  'clean',
  'celebrate',
] as const;
export type MotionRecipe = (typeof motionRecipes)[number];

/** Times the usual length. */
const speeds = { slow: 1.5, normal: 1, fast: 0.65 } as const;
export type MotionSpeed = keyof typeof speeds;
export const motionSpeeds = Object.keys(speeds) as MotionSpeed[];

/** Ms from one layer to the next; recipes without a step bring all layers at once. */
const steps: Partial<Record<MotionRecipe, number>> = {
  cascade: 70,
  rise: 45,
  alternating: 0,
  scoreboard: 100,
};
const lengths: Partial<Record<MotionRecipe, number>> = { rise: 600, scoreboard: 320 };
/** Later layers come with this one: else a full graphic would take seconds. */
const LAST_STEP = 12;

export interface LayerMotion {
  readonly enter: MotionSpec;
  readonly exit: MotionSpec;
  readonly emphasis?: EmphasisSpec;
}

/** `isGentle`: without any way through the picture. `index`: from 0. */
export function motionRecipe(
  recipe: MotionRecipe,
  speed: MotionSpeed,
  isGentle: boolean,
  index: number,
): LayerMotion {
  const factor = speeds[speed];
  const step = steps[recipe];
  const moves = !isGentle && (step !== undefined || recipe === 'sponsor');
  const delayMs = Math.min(index, LAST_STEP) * Math.round((step ?? 0) * factor);
  return {
    enter: {
      kind: kindOf(recipe, isGentle),
      ...(moves && { from: sideOf(recipe, index) }),
      durationMs: Math.round((lengths[recipe] ?? 420) * factor),
      ...(delayMs > 0 && { delayMs }),
      easing: 'ease-out',
    },
    exit: { kind: 'fade', durationMs: Math.round(240 * factor), easing: 'ease-in' },
    ...(recipe === 'celebrate' && !isGentle && { emphasis: { kind: 'glow', durationMs: 1800 } }),
  };
}

function kindOf(recipe: MotionRecipe, isGentle: boolean): MotionSpec['kind'] {
  if (isGentle || recipe === 'clean') return 'fade';
  if (steps[recipe] !== undefined) return 'slide';
  return recipe === 'sponsor' ? 'wipe' : 'scale';
}

function sideOf(recipe: MotionRecipe, index: number): NonNullable<MotionSpec['from']> {
  if (recipe === 'rise') return 'bottom';
  if (recipe === 'scoreboard') return 'top';
  return recipe === 'alternating' && index % 2 === 1 ? 'right' : 'left';
}
