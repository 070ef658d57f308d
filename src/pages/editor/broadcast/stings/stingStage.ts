// The stings of the open look are tried on their page, one moment at a time. Nothing of that reaches viewers.
import type { StingKind } from '#common/domain/stings.ts';
import type { StingOverlay } from '../../../logic/stings/stingPlay.ts';
import { createStore, type Store } from '../../state/store.ts';

/** The overlay of stings that the page is, or null. */
export function asStingOverlay(page: string | null): StingOverlay | null {
  return page === 'stings' || page === 'flag-stings' ? page : null;
}

interface StingStage {
  /** What was looked at last, for each of the two pages. */
  readonly moments: { readonly [O in StingOverlay]: StingKind };
  /** Goes up when the sting is to be played once more. */
  readonly plays: number;
}

export const stingStage: Store<StingStage> = createStore<StingStage>({
  moments: { stings: 'replay', 'flag-stings': 'caution' },
  plays: 1,
});

export function showMoment(overlay: StingOverlay, moment: StingKind): void {
  const { moments, plays } = stingStage.get();
  stingStage.set({ moments: { ...moments, [overlay]: moment }, plays: plays + 1 });
}

export function playAgain(): void {
  const stage = stingStage.get();
  stingStage.set({ ...stage, plays: stage.plays + 1 });
}
