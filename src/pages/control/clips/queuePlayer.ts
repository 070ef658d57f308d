// Shows the frames of the clip queue one after another, then goes back to the live race.
import type { QueuedClip } from '#common/domain/live/showNotes.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { pauseAutoDirector, resumeAutoDirector } from '../automation/directorPause.ts';
import { goLive } from '../director/goLive.ts';
import { replayTurn, sendInTurn, takeReplayTurn, waitInTurn } from '../replay/replayTurn.ts';
import { noteReplayUse } from '../replay/replayUse.ts';

/** The simulator drops a command that comes together with another. */
const APART_MS = 150;

/** Stops by itself when somebody else moves the replay. */
export async function playClips(
  clips: readonly Pick<QueuedClip, 'id' | 'frame' | 'holdSec'>[],
): Promise<void> {
  const turn = takeReplayTurn();
  let endNote = () => {};
  for (const { id, frame, holdSec } of clips) {
    const forMs = holdSec * 1000;
    pauseAutoDirector(forMs + 1000);
    endNote = noteReplayUse({ for: 'queue', what: id, forMs });
    await playFrom(frame);
    await waitInTurn(forMs);
    if (replayTurn() !== turn) return endNote();
  }
  endNote();
  stopClips();
}

/** In whichever window they play. */
export function stopClips(): void {
  takeReplayTurn();
  goLive(true);
  resumeAutoDirector();
}

export async function playFrom(frame: number): Promise<void> {
  sendInTurn('seek', { frame });
  await new Promise((resolve) => setTimeout(resolve, APART_MS));
  sendInTurn('play');
}

/** The id of the entry that viewers see; null while the queue stands. */
export function usePlayingClip(): string | null {
  return useTopic('desk', ({ replayUse }) => (replayUse?.for === 'queue' ? replayUse.what : null)) ?? null;
}
