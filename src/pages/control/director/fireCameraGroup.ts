/*
 * Hands the group to keepAngle, then sends one camera command, tagged 'operator-angle' with or
 * without a car. The send parameter lets a caller put its own function in place of
 * sendDirectorCommand.
 */
import { cameraPosition } from '#common/domain/control/directorActions.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { keepAngle } from '../automation/directorPause.ts';
import type { ShotCar } from './liveShot.ts';

/** Another camera on the same car; without a car, on the leader. */
export function fireCameraGroup(
  group: number,
  car: ShotCar | null,
  send: typeof sendDirectorCommand = sendDirectorCommand,
): void {
  keepAngle(group);
  if (car) send('cam-number', { n: car.carNumber, ci: car.carIdx, group }, 'operator-angle');
  else send('cam-position', { p: cameraPosition.leader, group }, 'operator-angle');
}
