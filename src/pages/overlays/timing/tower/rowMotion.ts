// How the rows of the tower come, move and go. The browser's compositor plays it, so that a moving field leaves the page
// as idle as a still one.

interface Place {
  readonly opacity: number;
  /** Px to the right of its own place. */
  readonly x?: number;
}

export type RowMove =
  | { readonly type: 'spring'; readonly stiffness: number; readonly damping: number }
  | { readonly type: 'tween'; readonly ease: string; readonly duration: number };

export interface RowMotion {
  readonly initial: Place;
  readonly animate: Place;
  readonly exit: Place;
  /** Times in seconds. */
  readonly transition: { readonly duration: number; readonly layout: RowMove };
}

/** Springing, or gliding for so long when the whole tower changes. */
export function lbRowMotion(glideMs: number): RowMotion {
  if (glideMs > 0) {
    const duration = glideMs / 1000;
    return {
      initial: { opacity: 0 },
      animate: { opacity: 1 },
      exit: { opacity: 0 },
      transition: { duration, layout: { type: 'tween', ease: 'ease-out', duration } },
    };
  }
  return {
    initial: { opacity: 0, x: -16 },
    animate: { opacity: 1, x: 0 },
    exit: { opacity: 0, x: 16 },
    transition: { duration: 0.2, layout: { type: 'spring', stiffness: 560, damping: 40 } },
  };
}

export interface MoveFrames {
  /** What is left of the way at each moment, from 1 to 0. */
  readonly left: readonly number[];
  /** The opacity of a row that is out of sight while it crosses another one. */
  readonly passed: readonly number[];
  readonly timing: { readonly duration: number; readonly easing: string };
}

const FRAMES = 24;
/** A spring has arrived when so little of the way is left. */
const ARRIVED = 0.002;
/** So near to its old or its new place a row is clear of the one that passes it. */
const CLEAR = 0.1;

export function moveFrames(move: RowMove): MoveFrames {
  if (move.type === 'tween') {
    return {
      left: [1, 0],
      passed: [1, 0, 0, 1],
      timing: { duration: move.duration * 1000, easing: move.ease },
    };
  }
  const { stiffness, damping } = move;
  const decay = damping / 2;
  const duration = -Math.log(ARRIVED) / Math.min(decay, stiffness / damping);
  const left = Array.from({ length: FRAMES + 1 }, (_, frame) =>
    frame === FRAMES ? 0 : springLeft((duration * frame) / FRAMES, stiffness, decay),
  );
  const passed = left.map((part) => (part > CLEAR && part < 1 ? 0 : 1));
  return { left, passed, timing: { duration: duration * 1000, easing: 'linear' } };
}

/** What a spring that was let go at rest has left of its way. */
function springLeft(sec: number, stiffness: number, decay: number): number {
  const turn = Math.sqrt(Math.max(1e-6, stiffness - decay ** 2));
  return Math.exp(-decay * sec) * (Math.cos(turn * sec) + (decay / turn) * Math.sin(turn * sec));
}
