// The scales between which the keys of the zoom step, and the place of a scale on its slider.
import { clamp } from '#common/lib/clamp.ts';
import { zoomLimits } from '../graphic/canvasTools.ts';

const { min, max } = zoomLimits;
const stops = [min, 0.25, 0.33, 0.5, 0.67, 0.75, 1, 1.25, 1.5, 2, 3, 4, 6, max];
/** A fitted scale is hardly ever a stop itself. */
const near = 0.005;

export function nextStop(scale: number, direction: 1 | -1): number {
  const further =
    direction > 0 ? stops.find((stop) => stop > scale + near) : stops.findLast((stop) => stop < scale - near);
  return further ?? (direction > 0 ? max : min);
}

/** Each step of the slider enlarges by the same share. */
export const sliderPlace = (scale: number): number => Math.log2(clamp(scale, min, max));
export const scaleAt = (place: number): number => clamp(2 ** place, min, max);
