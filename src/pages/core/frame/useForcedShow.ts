import { use } from 'react';
import { LayoutEditContext } from '../edit/LayoutEditContext.ts';
import { ForcedOverlayContext } from './ForcedOverlay.tsx';
import { OverlayKeyContext } from './OverlayKeyContext.ts';

/** True while the overlay is to show whatever it has: in previews, and while its place is being chosen. */
export function useForcedShow(): boolean {
  const key = use(OverlayKeyContext);
  const forcedKey = use(ForcedOverlayContext);
  const { editing, forcedKeys } = use(LayoutEditContext);
  return key !== null && (key === forcedKey || (editing && forcedKeys.includes(key)));
}
