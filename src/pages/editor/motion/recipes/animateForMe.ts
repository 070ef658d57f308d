// A whole graphic gets movements that go together, after what it is for.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement, RepeaterElement } from '#common/document/format/elements.ts';
import { costLimits } from '#common/document/format/limits.ts';
import type { MotionSpec } from '#common/document/format/motion.ts';
import { countAnimatedInstances } from '#common/document/format/motionBudget.ts';
import type { MotionFeel } from '#common/domain/themes/scales.ts';
import { patched } from '#common/lib/patched.ts';
import { type ExitChoice, exitFor } from '../../doc/exits.ts';
import type { DesignTypeId } from '../../state/designTypes.ts';
import { feelTimings, stepFor } from './feels.ts';

/**
 * What a layer counts as when its movement is looked up; `roleOf` decides it from type and size,
 * not from names or content.
 */
type Role = 'ground' | 'line' | 'text' | 'picture' | 'data';
/**
 * Duration and easing are left out, as they don't depend on the kind of design: `animateForMe`
 * adds them from the feel.
 */
type Movement = Pick<MotionSpec, 'kind' | 'from'>;

/**
 * One row of the table: how each role comes in, how the layers leave, and whether they start one
 * by one or together.
 */
interface MotionStyle {
  readonly moves: Readonly<Record<Role, Movement>>;
  readonly exit: ExitChoice;
  /** One layer after another. */
  readonly cascade: boolean;
}

const fade: Movement = { kind: 'fade' };
const grow: Movement = { kind: 'scale' };
const rise: Movement = { kind: 'slide', from: 'bottom' };
const slide: Movement = { kind: 'slide', from: 'left' };
const wipe: Movement = { kind: 'wipe', from: 'left' };
const unroll: Movement = { kind: 'wipe', from: 'top' };

// biome-ignore format: one kind of design a line
const motionStyles: Readonly<Record<Exclude<DesignTypeId, 'broadcast'> | 'generic', MotionStyle>> = {
  generic: { moves: { ground: wipe, line: wipe, text: rise, picture: fade, data: fade }, exit: 'fade', cascade: true },
  lowerThird: { moves: { ground: wipe, line: wipe, text: wipe, picture: wipe, data: wipe }, exit: 'match', cascade: true },
  leaderboard: { moves: { ground: unroll, line: wipe, text: fade, picture: fade, data: fade }, exit: 'fade', cascade: false },
  popup: { moves: { ground: grow, line: wipe, text: fade, picture: grow, data: fade }, exit: 'shrink', cascade: false },
  fullScreen: { moves: { ground: fade, line: wipe, text: rise, picture: fade, data: rise }, exit: 'fade', cascade: true },
  sting: { moves: { ground: wipe, line: slide, text: grow, picture: grow, data: fade }, exit: 'match', cascade: true },
  stream: { moves: { ground: fade, line: wipe, text: rise, picture: fade, data: fade }, exit: 'fade', cascade: true },
  sponsor: { moves: { ground: fade, line: fade, text: fade, picture: grow, data: fade }, exit: 'fade', cascade: false },
  results: { moves: { ground: fade, line: wipe, text: slide, picture: fade, data: rise }, exit: 'fade', cascade: true },
  social: { moves: { ground: fade, line: wipe, text: rise, picture: fade, data: rise }, exit: 'fade', cascade: true },
};

/** A panel up to here is a stripe or a rule, px. */
const LINE_PX = 12;
/**
 * Types missing here that are neither panel nor text count as 'data', repeaters among them. A new
 * picture type has to be added, or it moves like data.
 */
const pictures: readonly GraphicElement['type'][] = [
  'image',
  'icon',
  'driverPhoto',
  'carRender',
  'cameraFrame',
  'nationFlag',
  'flag',
  'tyre',
  'vector',
];

/**
 * The shorter side decides, so upright stripes are lines too: 400 × 4 and 4 × 400 are both 'line',
 * while 400 × 13 is 'ground'.
 */
function roleOf({ type, frame: { w, h } }: GraphicElement): Role {
  if (type === 'panel') return Math.min(w, h) <= LINE_PX ? 'line' : 'ground';
  if (type === 'text' || type === 'dataText') return 'text';
  return pictures.includes(type) ? 'picture' : 'data';
}

/** Without a type it gets what suits most graphics. */
export const animateForMe =
  (type: DesignTypeId | undefined, feel: MotionFeel) =>
  (doc: GraphicDoc): GraphicDoc => {
    // 'broadcast' has no row of its own in the table, so it shares the generic one with graphics
    // that have no type.
    const style = motionStyles[type === undefined || type === 'broadcast' ? 'generic' : type];
    const { enterMs, exitMs } = feelTimings[feel];
    const animated = doc.elements.map((element): GraphicElement => {
      // For a leaderboard, a panel of 300 × 200 is 'ground' and unrolls from the top, while a text
      // in it fades; both take `enterMs` of the feel.
      const enter: MotionSpec = { ...style.moves[roleOf(element)], durationMs: enterMs, easing: 'ease-out' };
      // The exit is worked out from the new entrance, so that has to be built first. Both take the
      // place of what the layer had.
      const moved = patched(element, { enter, exit: exitFor(enter, style.exit, exitMs) });
      // A list moves as a layer and its rows move on their own besides, so it gets both sets.
      return moved.type === 'repeater' ? patched(moved, rowMotions(feel)) : moved;
    });
    // Without a cascade this is undefined and still goes into the patch, so a stagger from before
    // doesn't stay. `stepFor` gets the graphic as it came in, before the new movements.
    const stagger = style.cascade ? { stepMs: stepFor(doc, feel) } : undefined;
    return patched(doc, { elements: withinBudget(animated), stagger });
  };

/**
 * The same for each kind of design: rows slide in from the left, beginning with the top one, and
 * fade out. Only the times differ, by feel.
 */
function rowMotions(feel: MotionFeel): Partial<RepeaterElement> {
  const { enterMs, exitMs, stepMs } = feelTimings[feel];
  return {
    rowEnter: { ...slide, durationMs: enterMs, easing: 'ease-out' },
    rowStagger: { stepMs, from: 'top' },
    rowExit: { ...fade, durationMs: exitMs, easing: 'ease-in' },
  };
}

/** Where a graphic may not move that much, the rows of its lists go as one, and then come as one. */
function withinBudget(elements: readonly GraphicElement[]): readonly GraphicElement[] {
  // From the fullest to the quietest: first all row movements, then none on leaving, then none at
  // all. The order matters, as the loop stops at the first that fits.
  const quieter: readonly Partial<Record<keyof RepeaterElement, undefined>>[] = [
    {},
    { rowExit: undefined },
    { rowExit: undefined, rowEnter: undefined, rowStagger: undefined },
  ];
  let fitting = elements;
  for (const without of quieter) {
    // Each try starts from `elements` again and not from the try before. An entry therefore has to
    // name all it takes away, which is why the last one repeats `rowExit`. Layers other than
    // repeaters pass through as they are.
    fitting = elements.map((element) => (element.type === 'repeater' ? patched(element, without) : element));
    // Counted on the whole graphic, so the lists are quietened together and not one by one. A
    // count equal to the limit still fits.
    if (countAnimatedInstances({ elements: fitting }) <= costLimits.animated.max) break;
  }
  // Holds the first try that fitted, or else the quietest one, with the movements of the layers
  // themselves untouched.
  return fitting;
}
