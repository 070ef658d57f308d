import type { ComponentType } from 'react';

/** How the league's staff confirms results from here. A piece that isn't there isn't shown. */
export const resultPieces: {
  /** The finish that was sent last, to be confirmed. */
  readonly lastResult?: () => Promise<
    ComponentType<{
      championshipId: string;
      submit: Readonly<Record<string, unknown>> | null;
      /** Wall clock, milliseconds. */
      lastSyncAt: number | null;
      variant: 'panel';
    }>
  >;
  /** Which machine confirms results by itself. */
  readonly autoConfirm?: () => Promise<ComponentType<{ championshipId: string; leagueName: string }>>;
} = {
  lastResult: () => import('../../../control/league/LastResultConfirm.tsx').then((m) => m.LastResultConfirm),
  autoConfirm: () =>
    import('../../../control/league/AutoConfirmControl.tsx').then((m) => m.AutoConfirmControl),
};
