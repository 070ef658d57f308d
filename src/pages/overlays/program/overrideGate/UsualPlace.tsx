import type { ReactNode } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { MovedFrame } from './MovedFrame.tsx';

/**
 * Some overlays are drawn larger or elsewhere than they stand at first. A design is drawn as it is to stand: it moves
 * only by what the operator has changed.
 */
export function UsualPlace({ overlayKey, children }: { overlayKey: OverlayKey; children: ReactNode }) {
  const usual = defaultSceneConfig.layout[overlayKey];
  if (!usual) return children;
  const { x = 0, y = 0, scale = 1 } = usual;
  return (
    <MovedFrame transform={`scale(${1 / scale}) translate(${-x}px, ${-y}px)`} origin="0 0">
      {children}
    </MovedFrame>
  );
}
