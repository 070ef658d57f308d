import {
  type YazrekStaleness,
  yazrekShouldShow,
  yazrekStaleness,
} from '../../../logic/race/yazrekFreshness.ts';
import type { YazrekSeason } from './useYazrekSeason.ts';

/** Whether scores of this age may still be shown. `hideWhenBehind`: so many missing rounds are too many; 0 = none are. */
export function yazrekProvenance(
  { isActive, meta }: Pick<YazrekSeason, 'isActive' | 'meta'>,
  hideWhenBehind: number,
): { show: boolean; staleness: YazrekStaleness } {
  return {
    show: isActive && yazrekShouldShow(meta?.provenance, hideWhenBehind),
    staleness: yazrekStaleness(meta?.provenance),
  };
}
