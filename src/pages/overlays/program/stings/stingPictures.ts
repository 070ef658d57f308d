/*
 * Maps each kind of picture to a loader for its React component, so that its module is fetched
 * when first asked for.
 */
import type { ComponentType } from 'react';
import type {
  FerroFlagStingProps,
  FerroPenaltyFlashProps,
  StingBandProps,
  TakeoverStingProps,
  ZebStingProps,
} from './contracts.ts';

/**
 * The module's named export is taken out, so the promise gives the component itself.
 */
type Load<Props> = () => Promise<ComponentType<Props>>;

/** What the engine shows. */
export const stingPictures: {
  readonly takeover: Load<TakeoverStingProps>;
  readonly band: Load<StingBandProps>;
  readonly zeb: Load<ZebStingProps>;
  readonly ferroFlag: Load<FerroFlagStingProps>;
  readonly ferroPenalty: Load<FerroPenaltyFlashProps>;
} = {
  takeover: () => import('./pictures/TakeoverSting.tsx').then((m) => m.TakeoverSting),
  band: () => import('./pictures/StingBand.tsx').then((m) => m.StingBand),
  zeb: () => import('./pictures/ZebSting.tsx').then((m) => m.ZebSting),
  ferroFlag: () => import('./pictures/FerroFlagSting.tsx').then((m) => m.FerroFlagSting),
  ferroPenalty: () => import('./pictures/FerroPenaltyFlash.tsx').then((m) => m.FerroPenaltyFlash),
};
