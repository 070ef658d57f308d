// What the cards of the design packs have in common.
import { move } from '../kit/elements.ts';
import type { Look } from '../kit/look.ts';

export const softShadow: Look = { shadows: [[0, 16, 32, 'rgba(0,0,0,0.35)']] };

/** A small heading in wide capitals. */
export const wideCapitals: Look = { font: [18, 600], uppercase: true, letterSpacing: 2.5 };

export const exit = move('fade', 220);
/** Comes after `delayMs`; all parts of a graphic leave together. */
export const fades = (delayMs = 0) => ({ enter: move('fade', 420, undefined, delayMs), exit });
