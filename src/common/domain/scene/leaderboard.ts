/*
 * Describes the tower's stored settings as one section. The fields carry their own fallbacks and
 * limits, and a closing function then settles the one rule that spans two of them. The column list
 * and the column widths draw on the same set of tower keys, so a width can be held for a column
 * that is not currently chosen.
 */
import { towerDefaultColumns, towerKeys } from '../columns/surfaces.ts';
import { popout } from './popout.ts';
import {
  bool,
  classId,
  decimal,
  int,
  list,
  map,
  oneOf,
  orNull,
  orZero,
  record,
  same,
  section,
  type ValueOf,
} from './section.ts';

/**
 * The closing function keeps the fixed top rows below the row limit, so that at least one row is
 * left to cycle: `maxRows` 5 with `cycleTopRows` 8 gives 4. A limit of 0 is passed over, as it
 * means the look's own limit and would otherwise give -1. With the smallest real limit, 3, the
 * result is still 2, inside the field's own range.
 */
export const leaderboard = section(
  {
    /** Equal to the default = not customised: the look's own columns apply. */
    columns: list(oneOf(towerKeys), { by: same, fallback: towerDefaultColumns, filled: true }),
    columnWidths: map(oneOf(['s', 'm', 'l'], 'm'), { keys: towerKeys }),
    /** 0 = the look's own limit. */
    maxRows: orZero(int(17, 3, 60)),
    cycleBottom: bool(false),
    cycleTopRows: int(5, 1, 59),
    cyclePageMs: int(6000, 1000, 600_000),
    groupByClass: bool(true),
    showClassPos: bool(true),
    focusedClassOnly: bool(true),
    top3PerClass: bool(false),
    maxPerClass: int(15, 1, 60),
    classOnly: orNull(classId()),
    /** The followed car's class must hold this long before the tower turns to it. */
    classSwitchHoldMs: int(3000, 0, 60_000),
    classSwitchGlideMs: int(600, 0, 5000),
    followHighlight: oneOf(['off', 'row', 'bar', 'number'], 'row'),
    /** 0 = no flash on a change of place. */
    flashMs: int(5000, 0, 60_000),
    pitTimer: bool(true),
    showCompound: bool(true),
    showClass: bool(true),
    columnHeadings: bool(true),
    raceInfoWhenNoStatus: bool(true),
    swapGapInt: bool(false),
    owPositionFlash: bool(false),
    showWinnerCar: bool(false),
    showMfr: bool(false),
    roadStyle: oneOf(['card', 'imsa']),
    owHeaderLogo: record({ heightPx: int(72, 0, 160), scalePct: int(100, 50, 150) }),
    battleHighlight: bool(false),
    battleThresholdSec: decimal(1, 0.1, 10),
    fitNames: bool(false),
    fitTeamNames: bool(false),
    popout,
  },
  (tower) =>
    tower.maxRows > 0 && tower.cycleTopRows >= tower.maxRows
      ? { ...tower, cycleTopRows: tower.maxRows - 1 }
      : tower,
);
export type Leaderboard = ValueOf<typeof leaderboard>;
