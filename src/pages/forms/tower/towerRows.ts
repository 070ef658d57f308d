import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { FormRow } from '../kit/rows.ts';
import { showWhen } from '../kit/showWhen.ts';
import { ferroTakeoverRows } from './ferroTakeoverRows.ts';
import { fieldRows } from './fieldRows.ts';
import { numberArtRows } from './numberArt/numberArtRows.ts';
import { popoutRows } from './popoutRows.ts';
import { promoRows } from './promoRows.ts';
import { pylonDockRows, pylonResultsRows } from './pylonCardRows.ts';
import { fuelRows, pylonFuelRows } from './pylonFuelRows.ts';
import {
  pylonHeadRows,
  pylonRowRows,
  pylonSeriesRows,
  pylonSponsorRows,
  pylonWipeRows,
  towerFlagRows,
} from './pylonRows.ts';
import { boardTakeoverRows } from './takeover/boardTakeoverRows.tsx';
import { isFerro, isLeagueTower, isPylon } from './towerLooks.ts';

/** All about the timing tower but its quick settings. Each look shows what it has. */
export const towerRows = (read: () => SceneConfig): readonly FormRow[] => [
  ...showWhen(isPylon, [...pylonHeadRows, ...pylonSeriesRows, ...pylonSponsorRows, ...pylonRowRows]),
  ...fieldRows(read),
  ...popoutRows,
  ...fuelRows(read),
  ...showWhen(isPylon, [
    ...pylonFuelRows,
    ...pylonResultsRows,
    ...pylonDockRows(read),
    ...pylonWipeRows(read),
  ]),
  ...showWhen(isLeagueTower, towerFlagRows),
  ...showWhen(isFerro, ferroTakeoverRows(read)),
  ...boardTakeoverRows,
  ...promoRows,
  // Many other graphics show them, too, whatever the tower looks like.
  ...numberArtRows,
];
