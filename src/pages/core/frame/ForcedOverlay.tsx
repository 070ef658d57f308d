import { createContext, type ReactNode } from 'react';
import { OverlayKeyContext } from './OverlayKeyContext.ts';

export const ForcedOverlayContext = createContext<string | null>(null);

/** Draws the overlay inside with whatever data it has, without waiting for a cue or its moment. */
export function ForcedOverlay({ overlayKey, children }: { overlayKey: string; children: ReactNode }) {
  return (
    <ForcedOverlayContext value={overlayKey}>
      <OverlayKeyContext value={overlayKey}>{children}</OverlayKeyContext>
    </ForcedOverlayContext>
  );
}
