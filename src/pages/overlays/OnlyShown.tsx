import { type ReactNode, useMemo } from 'react';
import { OverlayPreviewContext } from '../core/frame/OverlayPreviewContext.ts';
import { type SceneStore, SceneStoreContext, useSceneStore } from '../core/scene/sceneStore.ts';

/** Around pictures for operators: some overlays end their own moment on air, and must not do so from here. */
export function OnlyShown({ children }: { children: ReactNode }) {
  const around = useSceneStore();
  const store = useMemo<SceneStore>(
    () => ({ read: () => around.read(), subscribe: (tell) => around.subscribe(tell), change: () => true }),
    [around],
  );
  return (
    <OverlayPreviewContext value={true}>
      <SceneStoreContext value={store}>{children}</SceneStoreContext>
    </OverlayPreviewContext>
  );
}
