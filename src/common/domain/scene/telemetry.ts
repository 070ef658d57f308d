/*
 * Declares the telemetry graphic's settings: a choice of three designs, whose words
 * `styleVariants` offers as options, and switches for its parts.
 */
import { bool, oneOf, section, type ValueOf } from './section.ts';

/** The focused car's inputs and figures. */
export const telemetry = section({
  style: oneOf(['card', 'hud', 'sweep'], 'sweep'),
  show: section({
    name: bool(true),
    livery: bool(true),
    lapTimes: bool(true),
    sectors: bool(true),
    tyre: bool(true),
    gaps: bool(true),
  }),
});
export type Telemetry = ValueOf<typeof telemetry>;
