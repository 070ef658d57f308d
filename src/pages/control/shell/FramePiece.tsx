import type { ComponentType } from 'react';
import { lazyPage } from '../../core/page/lazyPage.ts';

/** A part of the frame that another feature brings. */
export function FramePiece({ load }: { load: () => Promise<ComponentType> }) {
  const Piece = lazyPage(load);
  return <Piece />;
}
