import { useEffect, useSyncExternalStore } from 'react';
import {
  sequencePreview,
  startSequencePreview,
  stopSequencePreview,
} from '../../../overlays/custom/sequence/sequencePreview.ts';
import { usePace } from '../usePace.ts';

/** After its end the last picture stays that long before the design is back, ms. */
const REST_MS = 1000;

/** Plays the sequence on the canvas. It ends by itself, and with the panel: nobody is left with an empty canvas. */
export function useSequencePlay({ totalMs, loop }: { readonly totalMs: number; readonly loop: boolean }) {
  const startedAt = useSyncExternalStore(sequencePreview.subscribe, sequencePreview.startedAt);
  const pace = usePace();
  const isPlaying = startedAt !== null;
  useEffect(() => {
    if (startedAt === null || loop) return;
    const left = startedAt + totalMs * Math.max(1, pace) + REST_MS - Date.now();
    const timer = setTimeout(stopSequencePreview, Math.max(0, left));
    return () => clearTimeout(timer);
  }, [startedAt, loop, totalMs, pace]);
  useEffect(() => stopSequencePreview, []);
  return {
    isPlaying,
    toggle: () => {
      if (isPlaying) stopSequencePreview();
      else requestAnimationFrame(startSequencePreview);
    },
  };
}
