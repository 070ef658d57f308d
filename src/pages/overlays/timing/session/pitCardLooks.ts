// Leagues that draw pit stops in their own way, one line each: theme → its drawing.
import type { ComponentType } from 'react';

/** A car's visit to the pit lane, as it stands now. */
export interface ShownPitCard {
  readonly key: number;
  readonly carIdx: number;
  readonly custId: number;
  readonly carNumber: string;
  readonly driverName: string;
  readonly team: string | null;
  /** Still in the lane. */
  readonly live: boolean;
  readonly position: number;
  readonly entryPosition: number;
  /** Stops of the race; `entryStops` before this visit. */
  readonly stopCount: number;
  readonly entryStops: number;
  /** There may have been more. */
  readonly stopsMissed?: boolean | undefined;
  /** It has stood in its box. */
  readonly served: boolean;
  /** Runs on between two readings; null when not known. */
  readonly laneSec: number | null;
  readonly boxSec: number | null;
  /** It vanishes without a way out: it was no stop after all. */
  readonly leavesAtOnce: boolean;
}

export interface PitCardLookProps {
  /** In the order of their places on screen. */
  readonly cards: readonly ShownPitCard[];
}

export const pitCardLooks: Readonly<Record<string, () => Promise<ComponentType<PitCardLookProps>>>> = {
  norvane: () => import('./NorvanePitCards.tsx').then((m) => m.NorvanePitCards),
};

/** Of taller cards, so many stay below the middle of the picture, where the cars fight. */
export const mostPitCards: Readonly<Record<string, number | undefined>> = { norvane: 2 };
