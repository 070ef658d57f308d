import { cameraPosition } from '#common/domain/control/directorActions.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { keepAngle } from '../automation/directorPause.ts';

/** Another camera on the same car; without a car, on the leader. */
export function fireCameraGroup(
  group: number,
  carNumber: string | null,
  send: typeof sendDirectorCommand = sendDirectorCommand,
): void {
  keepAngle(group);
  if (carNumber) send('cam-number', { n: carNumber, group }, 'operator-angle');
  else send('cam-position', { p: cameraPosition.leader, group }, 'operator-angle');
}
