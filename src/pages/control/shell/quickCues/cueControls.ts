// Controls of single overlays that stand beside their quick cue, such as what the board of movers shows.
import type { ComponentType } from 'react';
import { isOverlayCueKey } from '#common/domain/control/cues.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { PylonDockQuickButtons } from '../../../forms/tower/PylonDockQuickButtons.tsx';
import { MoversShowDropdown } from '../../board/MoversShowDropdown.tsx';
import { QuickCueButtons } from '../../board/QuickCueButtons.tsx';
import { StayedOutCueControls } from '../../board/StayedOutCueControls.tsx';

export interface CueControlProps {
  readonly overlayKey: string;
  readonly label: string;
}

/** Here with the keys themselves: what came later would push the keys after it aside. */
const ofOverlays: { readonly [K in OverlayKey]?: ComponentType<CueControlProps> } = {
  movers: MoversShowDropdown,
  leaderboard: PylonDockQuickButtons,
  'stayed-out': StayedOutCueControls,
};

export function cueControlOf(overlayKey: string): ComponentType<CueControlProps> | undefined {
  return ofOverlays[overlayKey as OverlayKey] ?? (isOverlayCueKey(overlayKey) ? QuickCueButtons : undefined);
}
