import type { ComponentType } from 'react';
import { lazyPage } from '../../core/boot/lazyPage.ts';

/** A part of the frame that another feature brings; nothing while there is none. */
export function FramePiece({ load }: { load: (() => Promise<ComponentType>) | undefined }) {
  if (!load) return null;
  const Piece = lazyPage(load);
  return <Piece />;
}
