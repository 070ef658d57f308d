import type { OverlayLoader } from '../../overlayTable.ts';

/** Layers over the tower's rows, one line each. Each decides by itself when it shows. */
export const towerTakeovers: readonly {
  /** Themes or families of towers that have it; absent = all. */
  readonly looks?: readonly string[];
  readonly load: OverlayLoader;
}[] = [
  {
    load: () => import('../../program/takeover/AnyBoardTakeover.tsx').then((m) => m.AnyBoardTakeover),
  },
];
