import type { StingKind } from '#common/domain/stings.ts';

/** The words of each moment; the flags' own are the same as in the other graphics. */
export const momentLabelKeys: Readonly<Record<StingKind | 'finalLap', string>> = {
  caution: 'overlay.flags.caution',
  replay: 'overlay.sting.replay',
  live: 'overlay.sting.live',
  green: 'overlay.banner.greenFlag',
  checkered: 'overlay.flags.sub.finish',
  finalLap: 'overlay.progress.finalLap',
};
