// The stings that cover a jump into the replay and back. Each answers whether it takes the jump over.

/** No sting plays here yet, so every jump is a plain one. */
export const replayWipes = {
  replayWipe: (_liveSessionTime: number, _rewindSec: number): boolean => false,
  liveWipe: (): boolean => false,
};
export type ReplayWipes = typeof replayWipes;
