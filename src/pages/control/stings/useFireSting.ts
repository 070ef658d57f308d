import type { StingId } from '#common/domain/stings.ts';
import { useSceneStore } from '../../core/scene/sceneStore.ts';

/** Plays the sting on every page that shows stings. */
export function useFireSting(): (id: StingId) => void {
  const store = useSceneStore();
  return (id) => {
    const nonce = (store.read().stings.fire?.nonce ?? 0) + 1;
    store.change({ stings: { fire: { id, nonce } } });
  };
}
