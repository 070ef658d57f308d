import equal from 'fast-deep-equal';
import { useEffect, useState, useSyncExternalStore } from 'react';
import type { PendingCapture } from '#common/domain/bridge/championships.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { createChampionshipEditor, type EditorState } from './championshipEditor.ts';

const lookEveryMs = 4000;

/**
 * The active championship, and the finish that waits to be counted. `staysAt`: whether the operator has begun something
 * for the championship, so that what another window makes active isn't followed.
 */
export function useChampionshipEditor(staysAt: (championshipId: string) => boolean = () => false) {
  const [editor] = useState(() => createChampionshipEditor(getBridge()));
  const [capture, setCapture] = useState<PendingCapture | null>(null);
  const [hasFailed, setFailed] = useState(false);
  const state: EditorState = useSyncExternalStore(editor.subscribe, editor.state);
  const staysHere = state.shown !== null && staysAt(state.shown.id);

  useEffect(() => {
    let isGone = false;
    const look = async () => {
      const { getPendingCapture } = getBridge();
      // A result that is being counted waits no more.
      await editor.settled();
      const read = editor.state().isLoaded ? editor.look(!staysHere) : editor.load();
      const [waiting] = await Promise.all([getPendingCapture?.(), read]);
      if (isGone) return;
      setCapture((known) => (equal(known, waiting) ? known : (waiting ?? null)));
      setFailed(false);
    };
    const lookAgain = () => void look().catch(() => !isGone && setFailed(true));
    lookAgain();
    const timer = setInterval(lookAgain, lookEveryMs);
    return () => {
      isGone = true;
      clearInterval(timer);
    };
  }, [editor, staysHere]);

  return {
    editor,
    state,
    /** The service doesn't answer. */
    hasFailed,
    capture,
    /** Asks once more: a race may have ended a moment ago. */
    async readCapture(): Promise<PendingCapture | null> {
      const waiting = (await getBridge().getPendingCapture?.()) ?? null;
      setCapture(waiting);
      return waiting;
    },
    async dropCapture(roundId: string): Promise<void> {
      setCapture(null);
      await getBridge().clearPendingCapture?.(roundId);
    },
  };
}
