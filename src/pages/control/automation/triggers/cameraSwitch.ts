/*
 * Sorts the rules for one change of camera into those for the camera left and those for the one
 * entered, and hands back the ids of their sequences.
 */
import type { CameraTrigger } from '#common/domain/scene/triggers.ts';
import type { CameraSwitch } from '../../../core/scene/sequenceActions.ts';

/** What the change of camera fires and ends; null when no rule is about it. */
export function cameraSwitch(
  rules: readonly CameraTrigger[],
  left: string | null,
  entered: string,
  isHeld: boolean,
): CameraSwitch | null {
  const free = rules.filter(({ enabled, overridesRace }) => enabled && (overridesRace || !isHeld));
  const leaving = free.filter(({ on, camera }) => on === 'leave' && camera === left);
  // A rule without `on` counts as one for entering.
  const entering = free.filter(({ on, camera }) => on !== 'leave' && camera === entered);
  if (leaving.length + entering.length === 0) return null;
  // Taken from all enabled rules, not from `free`: a hold by the race must not hide what the left
  // camera may have fired earlier.
  const ofLeft = rules.filter(({ on, camera, enabled }) => enabled && on !== 'leave' && camera === left);
  // A leave rule with `undo` only sets `undoLeft`; its own sequence id is left out of `leaveIds`.
  return {
    left,
    undoLeft: leaving.some(({ undo }) => undo),
    leftIds: ofLeft.map(({ sequenceId }) => sequenceId),
    leaveIds: leaving.filter(({ undo }) => !undo).map(({ sequenceId }) => sequenceId),
    entered,
    enterIds: entering.map(({ sequenceId }) => sequenceId),
  };
}
