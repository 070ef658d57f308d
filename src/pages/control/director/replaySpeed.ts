// The speeds at which the simulator plays its replay, as keys and buttons step through them.
import { replaySpeedSteps } from '#common/domain/control/directorActions.ts';
import type { ReplayRecord } from '#common/domain/live/simState.ts';

const TOLERANCE = 0.000_001;
const MAX_SHUTTLE = 16;

/** 0.25 in slow motion, minus while rewinding. */
export function effectiveSpeed({ speed, slowMotion }: Pick<ReplayRecord, 'speed' | 'slowMotion'>): number {
  return slowMotion && speed > 0 ? 1 / speed : speed;
}

/** Place of the speed among the steps; -1 for one that is none of them, and while nothing plays. */
export function replaySpeedSegment(isPlaying: boolean, speed: number): number {
  if (!isPlaying) return -1;
  return replaySpeedSteps.findIndex((step) => Math.abs(step - speed) < TOLERANCE);
}

/** The next step up or down; at the end it stays. */
export function steppedSpeed(speed: number, direction: 1 | -1): number {
  const next =
    direction > 0
      ? replaySpeedSteps.find((step) => step > speed + TOLERANCE)
      : replaySpeedSteps.findLast((step) => step < speed - TOLERANCE);
  return next ?? (direction > 0 ? 4 : 0.25);
}

/** The speed of rewinding or winding on, twice as fast with each press: 2, 4, 8, 16. */
export function shuttleSpeed(speed: number): number {
  return speed < 2 ? 2 : Math.min(MAX_SHUTTLE, speed * 2);
}
