import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { type ReplayWipes, replayWipes } from './replayWipes.ts';

/** Back to the live race: behind the sting when one is armed, which then cuts itself. */
export function goLive(
  hasWipe: boolean,
  { liveWipe }: Pick<ReplayWipes, 'liveWipe'> = replayWipes,
  send: typeof sendDirectorCommand = sendDirectorCommand,
): void {
  if (!hasWipe || !liveWipe()) send('live');
}
