import type { ComponentType } from 'react';
import { SceneErrorBoundary } from '../../core/frame/SceneErrorBoundary.tsx';
import { lazyPage } from '../../core/page/lazyPage.ts';

/** A part of the frame that another feature brings. When it fails, the rest of the window goes on. */
export function FramePiece({ load }: { load: () => Promise<ComponentType> }) {
  const Piece = lazyPage(load);
  return (
    <SceneErrorBoundary label="part of the frame" source="control-window">
      <Piece />
    </SceneErrorBoundary>
  );
}
