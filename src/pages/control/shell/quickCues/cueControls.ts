// Controls of single overlays that stand beside their quick cue, such as what the board of movers shows.
import type { ComponentType } from 'react';
import { isOverlayCueKey } from '#common/domain/control/cues.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';

export interface CueControlProps {
  readonly overlayKey: string;
  readonly label: string;
}

type LoadControl = () => Promise<ComponentType<CueControlProps>>;

/** One function for all of them, so that their code is fetched once. */
const cueButtons: LoadControl = () =>
  import('../../board/QuickCueButtons.tsx').then((m) => m.QuickCueButtons);

const ofOverlays: { readonly [K in OverlayKey]?: LoadControl } = {
  movers: () => import('../../board/MoversShowDropdown.tsx').then((m) => m.MoversShowDropdown),
  leaderboard: () =>
    import('../../../forms/tower/PylonDockQuickButtons.tsx').then((m) => m.PylonDockQuickButtons),
  'stayed-out': () => import('../../board/StayedOutCueControls.tsx').then((m) => m.StayedOutCueControls),
};

export function cueControlOf(overlayKey: string): LoadControl | undefined {
  return ofOverlays[overlayKey as OverlayKey] ?? (isOverlayCueKey(overlayKey) ? cueButtons : undefined);
}
