import type { BoardTakeover } from '#common/domain/scene/partners/boardTakeover.ts';
import type { RaceState } from '#common/domain/scene/raceStates.ts';
import { useSceneStore } from '../../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../../core/scene/useSceneConfig.ts';
import { useStudio } from '../../StudioContext.ts';

type Rehearsed =
  | { readonly kind: 'preset'; readonly presetId: string }
  | { readonly kind: 'state'; readonly state: RaceState };

/**
 * Plays a partner's piece, or the flag of a state with what follows it, in all previews and never on air. A number that
 * began again after the last one was forgotten would be taken for one that has been played: it follows the clock.
 */
export function rehearsalOf(
  what: Rehearsed,
  before: BoardTakeover['previewFire'],
  now = Date.now(),
): NonNullable<BoardTakeover['previewFire']> {
  return { ...what, nonce: Math.max(now, (before?.nonce ?? 0) + 1) };
}

/** It shows in the preview alone, which opens beside the section for it. */
export function useRehearse(): (what: Rehearsed) => void {
  const store = useSceneStore();
  const { setters } = useSceneControls();
  const { dock } = useStudio();
  return (what) => {
    setters.setBoardTakeover({ previewFire: rehearsalOf(what, store.read().boardTakeover.previewFire) });
    if (dock && !dock.isOpen) dock.show();
  };
}
