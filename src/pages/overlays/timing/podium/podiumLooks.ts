// Leagues that honour the winner in their own way, one line each: theme → its drawing.
import type { ComponentType } from 'react';
import type { PodiumGroup } from '../../../logic/boards/podiumGroups.ts';

export interface PodiumLookProps {
  /** These drawings show one class at a time, and only of races. */
  readonly group: PodiumGroup;
  readonly isMultiClass: boolean;
  /** Race control tells of this race, and of no earlier one. */
  readonly isLive: boolean;
  /** The number of the league's round on this track. */
  readonly round: number | null;
  /** That the winner of the group has driven; null while not known. */
  readonly lapsDone: number | null;
  /** His place on the grid, within the class where there are several. */
  readonly gridPlace: number | null;
  /** What the car at this place of the group, from 0, has come to: the first has won or leads, the others are behind it. */
  resultOf(index: number): string;
  /** Shown although there is nothing to celebrate, to arrange or preview it. */
  readonly isForced: boolean;
}

export const podiumLooks: Readonly<Record<string, () => Promise<ComponentType<PodiumLookProps>>>> = {
  'ferro-signal': () => import('../ferro/FerroWinHero.tsx').then((m) => m.FerroWinHero),
};
