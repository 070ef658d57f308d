// The stings that cover a jump into the replay and back.
import type { StingFire } from '#common/domain/scene/stings/section.ts';

/** What the replay is about, for the sting to name. */
export interface ReplayCut {
  /** The replay stands behind the sting, which still covers the picture: the time to change the camera. */
  readonly onCut: () => void;
  readonly carNumber?: string;
  readonly incident?: StingFire['incident'];
}

/** Each answers whether it takes the jump over; if not, nothing has happened and the caller jumps. */
export interface ReplayWipes {
  replayWipe(liveSessionTime: number, rewindSec: number, cut?: ReplayCut): boolean;
  /** `beforeCut` runs as soon as the sting is on its way. */
  liveWipe(beforeCut?: () => void): boolean;
}

/** No sting plays here yet, so every jump is a plain one. */
export const replayWipes: ReplayWipes = {
  replayWipe: () => false,
  liveWipe: () => false,
};
