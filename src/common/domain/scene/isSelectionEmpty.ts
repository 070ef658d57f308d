/*
 * Tells whether a camera selection names nothing: a single entry in one of its four lists makes it
 * non-empty.
 */
import type { CameraSelection } from './autoDirector.ts';

export function isSelectionEmpty({ classIds, carNumbers, teams, driverNames }: CameraSelection): boolean {
  return !(classIds.length || carNumbers.length || teams.length || driverNames.length);
}
