// What the moments of winners, grid and podium have in common.

import type { MotionSpec } from '../../document/format/motion.ts';
import { type CarRef, selector } from '../kit/data.ts';
import { type Box, element, panel } from '../kit/elements.ts';
import { faded, texture } from '../kit/look.ts';

/** Around letters in the accent colour: at full strength it would fill them up. */
export const halo = faded('accent', 0.4);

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

/** A strip of the finish flag. */
export const chequered = (id: string, box: Box, opacity: number, enter: MotionSpec, scale?: number) =>
  panel(id, box, { fill: texture('chequer', { opacity, ...(scale && { scale }) }) }, { enter });
