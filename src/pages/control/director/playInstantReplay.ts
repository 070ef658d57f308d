import type { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { instantReplayTarget, jumpReplay } from '../../logic/director/instantReplay.ts';
import type { LiveShot } from './liveShot.ts';
import type { ReplayWipes } from './replayWipes.ts';

/** Shows the last seconds again; a further press goes further back. Nothing happens while the picture isn't known. */
export function playInstantReplay(
  { replayState: state, framesToLive, liveSessionTime }: LiveShot,
  rewindSec: number,
  { replayWipe }: Pick<ReplayWipes, 'replayWipe'>,
  send: typeof sendDirectorCommand,
): void {
  const target = instantReplayTarget({ state, framesToLive, liveSessionTime }, rewindSec);
  if (!target) return;
  if (target.anchor === 'live' && replayWipe(liveSessionTime ?? 0, rewindSec)) return;
  jumpReplay((command, params) => send(command, params), target.time, state === 'paused');
}
