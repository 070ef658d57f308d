import type { BannerPlacement } from './windscreenJob.ts';

/** The made-up cars are all drawn from the same side. */
const madeUpCar: BannerPlacement = {
  rev: 1,
  render: { width: 1200, height: 440 },
  src: [
    [0, 0.125],
    [1, 0.125],
    [1, 0.25],
    [0, 0.25],
  ],
  dst: [
    [556, 143],
    [706, 127],
    [711, 147],
    [530, 163],
  ],
};

/** By car path. A car that isn't listed is shown without the banner: nobody has measured its pictures yet. */
export const bannerPlacements: ReadonlyMap<string, BannerPlacement> = new Map(
  ['tarrow pro', 'tarrow am', 'veldmoor gtp', 'veldmoor lmp2', 'veldmoor gt3', 'veldmoor gt4'].map(
    (carPath) => [carPath, madeUpCar],
  ),
);
