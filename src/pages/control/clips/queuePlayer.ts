// Shows the frames of the clip queue one after another, then goes back to the live race.
import { useSyncExternalStore } from 'react';
import type { QueuedClip } from '#common/domain/live/showNotes.ts';
import { listeners } from '#common/lib/listeners.ts';
import { pauseAutoDirector, resumeAutoDirector } from '../automation/directorPause.ts';
import { goLive } from '../director/goLive.ts';
import { replayTurn, sendInTurn, takeReplayTurn, waitInTurn } from '../replay/replayTurn.ts';

let playing: string | null = null;
const changes = listeners<void>();
/** The simulator drops a command that comes together with another. */
const APART_MS = 150;

/** Stops by itself when somebody else moves the replay. */
export async function playClips(
  clips: readonly Pick<QueuedClip, 'id' | 'frame' | 'holdSec'>[],
): Promise<void> {
  const turn = takeReplayTurn();
  for (const { id, frame, holdSec } of clips) {
    pauseAutoDirector(holdSec * 1000 + 1000);
    show(id);
    await playFrom(frame);
    await waitInTurn(holdSec * 1000);
    if (replayTurn() !== turn) {
      if (playing === id) show(null);
      return;
    }
  }
  stopClips();
}

export function stopClips(): void {
  takeReplayTurn();
  show(null);
  goLive(true);
  resumeAutoDirector();
}

export async function playFrom(frame: number): Promise<void> {
  sendInTurn('seek', { frame });
  await new Promise((resolve) => setTimeout(resolve, APART_MS));
  sendInTurn('play');
}

function show(id: string | null): void {
  playing = id;
  changes.emit();
}

/** The id of the entry that viewers see; null while the queue stands. */
export function usePlayingClip(): string | null {
  return useSyncExternalStore(changes.subscribe, () => playing);
}
