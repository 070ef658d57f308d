// Leagues that announce a fastest lap in their own way, one line each: theme → its drawing.
import type { ComponentType } from 'react';
import type { FastestLapCard } from './fastestLapCard.ts';

export interface FastestLapLookProps {
  /** Null while there is none; the drawing then leaves as it came. */
  readonly card: FastestLapCard | null;
}

export const fastestLapLooks: Readonly<Record<string, () => Promise<ComponentType<FastestLapLookProps>>>> = {
  'ferro-signal': () => import('./FerroFastestLapCard.tsx').then((m) => m.FerroFastestLapCard),
  norvane: () => import('./NorvaneFastestLapCard.tsx').then((m) => m.NorvaneFastestLapCard),
};
