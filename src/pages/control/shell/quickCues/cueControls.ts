// Controls of single overlays that stand beside their quick cue, such as what the board of movers shows.
import type { ComponentType } from 'react';
import type { OverlayKey } from '../../../../common/domain/overlays/registry.ts';

export interface CueControlProps {
  readonly overlayKey: string;
  readonly label: string;
}

/** One line an overlay: `movers: () => import('../../board/X.tsx').then((m) => m.X)`. */
export const cueControls: { readonly [K in OverlayKey]?: () => Promise<ComponentType<CueControlProps>> } = {};
