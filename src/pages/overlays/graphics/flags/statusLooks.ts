// Scoreboards that leagues have in place of the status strip, one line each: theme → its drawing.
import type { ComponentType, CSSProperties } from 'react';
import type { StatusCells } from './statusCells.ts';

export interface StatusLookProps {
  readonly cells: StatusCells;
  /** The size that the operator has chosen. */
  readonly style: CSSProperties | undefined;
}

export const statusLooks: Readonly<Record<string, () => Promise<ComponentType<StatusLookProps>>>> = {
  'ferro-signal': () => import('../looks/FerroStatus.tsx').then((m) => m.FerroStatus),
  norvane: () => import('../looks/NorvaneBugBar.tsx').then((m) => m.NorvaneBugBar),
  zeb: () => import('../looks/ZebScoreboard.tsx').then((m) => m.ZebScoreboard),
};
