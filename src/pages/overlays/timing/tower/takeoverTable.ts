import type { OverlayLoader } from '../../overlayTable.ts';

/** Layers over the tower's rows, one line each. Each decides by itself when it shows. */
export const towerTakeovers: readonly {
  /** Themes or families of towers that have it; absent = all. */
  readonly looks?: readonly string[];
  readonly load: OverlayLoader;
}[] = [
  {
    load: () => import('../takeovers/AnyBoardTakeover.tsx').then((m) => m.AnyBoardTakeover),
  },
  {
    load: () => import('../takeovers/QorPromoTakeover.tsx').then((m) => m.QorPromoTakeover),
  },
  {
    looks: ['ferro-signal'],
    load: () => import('../takeovers/ferro/FerroTakeoverStrip.tsx').then((m) => m.FerroTakeoverStrip),
  },
  {
    looks: ['morvat-nz'],
    load: () => import('../takeovers/MorvatTakeover.tsx').then((m) => m.MorvatTakeover),
  },
  {
    looks: ['morvat-nz'],
    load: () => import('../takeovers/TowerFlagTakeover.tsx').then((m) => m.TowerFlagTakeover),
  },
  {
    looks: ['zeb'],
    load: () => import('../takeovers/ZebTakeover.tsx').then((m) => m.ZebTakeover),
  },
  {
    looks: ['zeb'],
    load: () => import('../takeovers/TowerFlagTakeover.tsx').then((m) => m.ZebFlagTakeover),
  },
];
