import type { OvalPylon } from '../../../../common/domain/scene/ovalPylon/section.ts';
import { themeFamily } from '../../../../common/domain/themes/lookup.ts';

const widths = {
  kelp: { broadcast: 392, classic: 400 },
  others: { broadcast: 360, classic: 400 },
};

/** Of the tower, in its own px: as wide as the operator has made it, else as its look is. */
export function pylonWidth(themeId: string, style: OvalPylon['towerStyle'], own: number | undefined): number {
  return own ?? widths[themeFamily(themeId) === 'kelp' ? 'kelp' : 'others'][style];
}
