import type { OvalPylon, RowDataMode } from '#common/domain/scene/ovalPylon/section.ts';
import { themeFamily } from '#common/domain/themes/lookup.ts';

const widths = {
  kelp: { broadcast: 392, classic: 400 },
  others: { broadcast: 360, classic: 400 },
};

/** Of the tower, in its own px: as wide as the operator has made it, else as its look is. */
export function pylonWidth(themeId: string, style: OvalPylon['towerStyle'], own: number | undefined): number {
  return own ?? widths[themeFamily(themeId) === 'kelp' ? 'kelp' : 'others'][style];
}

/** Beside the name: place, number and edges; the names of classes where they stand upright beside the rows. */
const BESIDE_NAME = 146;
const CLASS_TAGS = 26;

/** For a name, in px of the picture. `value`: the width of the cell at the end. */
export function nameRoom(tower: number, value: number, hasClassTags: boolean): number {
  return (tower - BESIDE_NAME - value - (hasClassTags ? CLASS_TAGS : 0)) / 1.5 - 6;
}

/** Of the cell at the end of a row, in the tower's px. */
export function valueWidth(
  mode: RowDataMode,
  { carImageScalePct, fuelBar }: Pick<OvalPylon, 'carImageScalePct' | 'fuelBar'>,
): number {
  switch (mode) {
    case 'positionsGained':
    case 'pitRoad':
    case 'manufacturer':
      return 78;
    case 'lastLap':
    case 'bestLap':
      return 112;
    case 'team':
      return 134;
    case 'carImage':
      return 1.2 * carImageScalePct;
    case 'fuel':
      return fuelBar.display === 'icon' ? 78 : 16 + fuelBar.widthPx + (fuelBar.showPct ? 50 : 0);
    default:
      return 98;
  }
}
