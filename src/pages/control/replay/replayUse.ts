// Tells all windows what the replay is used for while clips are made or shown one after another, and hears when somebody
// else has moved it: in another window, on a button box, on a linked machine.
import type { ReplayUse } from '#common/domain/live/deskState.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';
import { replayPage, takeReplayTurn } from './replayTurn.ts';

type Use = Omit<ReplayUse, 'id' | 'by'> & { readonly forMs: number };

let end = () => {};

/** Until the returned function is called, or the next use begins. */
export function noteReplayUse(use: Use): () => void {
  end();
  const client = getOverlayHubClient();
  const id = randomUuid();
  /** Until then the service may still tell of what was before. */
  let isKnown = false;
  const tell = () => {
    isKnown = false;
    client.noteReplayUse(replayPage, { id, ...use });
  };
  tell();
  const leaves = [
    client.on('desk', ({ replayUse }) => {
      if (replayUse?.id === id) isKnown = true;
      else if (isKnown) {
        leave();
        takeReplayTurn();
      }
    }),
    // The service may have started anew.
    client.onOpenChange((isOpen) => {
      if (isOpen) tell();
    }),
  ];
  function leave() {
    for (const one of leaves.splice(0)) one();
  }
  end = leave;
  return () => {
    if (leaves.length === 0) return;
    leave();
    client.noteReplayUse(replayPage, null);
  };
}
