// Leagues whose race control speaks in its own way, one line each: theme → its drawing.
import type { ComponentType } from 'react';
import type { ShownPenalty } from '#common/race/cardContent.ts';

export interface PenaltyItem extends Omit<ShownPenalty, 'id'> {
  /** Another one for each showing, so that it enters anew. */
  readonly key: number;
}

export interface PenaltyLookProps {
  /** Race control's news come up by themselves. */
  readonly isOn: boolean;
  /** So does the operator's announcement. */
  readonly announces: boolean;
  /** Flags that the simulator has just shown to cars, the newest last; empty while `isOn` is off. */
  readonly events: readonly PenaltyItem[];
  /** What the operator has called up. `id` names the penalty in the session's list, if it stands there. */
  readonly cue: (PenaltyItem & Pick<ShownPenalty, 'id'>) | null;
  /** Shown to arrange or preview it: an example takes the place of all else. */
  readonly sample: PenaltyItem | null;
}

export const penaltyLooks: Readonly<Record<string, () => Promise<ComponentType<PenaltyLookProps>>>> = {
  'ferro-signal': () => import('./FerroRaceControl.tsx').then((m) => m.FerroRaceControl),
  norvane: () => import('./NorvaneRaceControl.tsx').then((m) => m.NorvaneRaceControl),
};
