/*
 * Gives a component one selected part of the scene configuration and renders it again only when
 * `equal` says that part differs. A configuration from the override context goes before the
 * store's, though the component still listens to the store.
 */
import { use, useCallback, useRef, useSyncExternalStore } from 'react';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { SceneConfigOverrideContext } from './SceneConfigOverrideContext.ts';
import { useSceneStore } from './sceneStore.ts';

/** The selected part of the configuration. */
export function useSceneValue<V>(
  select: (config: SceneConfig) => V,
  equal: (a: V, b: V) => boolean = Object.is,
): V {
  const store = useSceneStore();
  const override = use(SceneConfigOverrideContext);
  const last = useRef<{ value: V }>(undefined);
  const subscribe = useCallback((onChange: () => void) => store.subscribe(onChange), [store]);
  return useSyncExternalStore(subscribe, () => {
    const value = select(override ?? store.read());
    // React compares snapshots by identity. A `select` that builds a new object each time needs an
    // `equal` that looks inside; then the old object is returned and React sees no change.
    if (!last.current || !equal(last.current.value, value)) last.current = { value };
    return last.current.value;
  });
}
