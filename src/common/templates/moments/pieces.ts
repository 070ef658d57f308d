// What the moments of winners, grid and podium have in common.

import type { MotionSpec } from '../../document/format/motion.ts';
import { type CarRef, selector } from '../kit/data.ts';
import { type Box, element, panel } from '../kit/elements.ts';
import { faded, type Look, mixed, texture } from '../kit/look.ts';

/** Around letters in the accent colour: at full strength it would fill them up. */
export const halo = faded('accent', 0.4);

/** Shadow behind letters: black, and hardly there on light panels, where it would smear them. */
export const shadowInk = (alpha: number) => faded(mixed('panel', 0, '#000000'), alpha);

/** Light in a colour of the theme; on light panels it would be a stain. */
export const glowing: Look = { blendMode: 'screen' };

/** A picture of the car, or its number where there is none. */
export const carPicture = (
  id: string,
  box: Box,
  which: CarRef,
  motion: {
    readonly enter: MotionSpec;
    readonly emphasis?: { kind: 'drift'; durationMs: number };
    readonly replayEnter?: boolean;
  },
) =>
  element('carRender', id, box, { car: selector(which), fallback: 'numberBadge', shadow: true, ...motion });

/** Height of a row of the finish flag at its usual size. */
const chequerPx = 11;

/** A strip of the finish flag, as many whole rows high. */
export const chequered = (id: string, box: Box, rows: number, opacity: number, enter: MotionSpec) =>
  panel(id, box, { fill: texture('chequer', { opacity, scale: box[3] / rows / chequerPx }) }, { enter });
