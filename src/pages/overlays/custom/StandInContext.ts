import { createContext } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';

export interface StandIn {
  /** The built-in overlay whose settings the design follows. */
  readonly overlayKey: OverlayKey;
  /** A local yellow is no flag to it. */
  readonly localYellowsOff: boolean;
  /** In the championship it shows points and places as if the race ended now. */
  readonly countsRace?: boolean;
}

/** Around a design that stands in for a built-in overlay; null for a graphic of its own. */
export const StandInContext = createContext<StandIn | null>(null);
