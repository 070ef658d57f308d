import type { ComponentType } from 'react';
import type {
  FerroFlagStingProps,
  FerroPenaltyFlashProps,
  StingBandProps,
  TakeoverStingProps,
  ZebStingProps,
} from './contracts.ts';

type Load<Props> = () => Promise<ComponentType<Props>>;

/** What the engine shows; nothing where a line is missing. */
export const stingPictures: {
  readonly takeover?: Load<TakeoverStingProps>;
  readonly band?: Load<StingBandProps>;
  readonly zeb?: Load<ZebStingProps>;
  readonly ferroFlag?: Load<FerroFlagStingProps>;
  readonly ferroPenalty?: Load<FerroPenaltyFlashProps>;
} = {
  takeover: () => import('./pictures/TakeoverSting.tsx').then((m) => m.TakeoverSting),
};
