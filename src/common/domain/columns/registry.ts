// What a column or statistic shows, whichever surface it stands on.
import type { SimCapability } from '../simulators.ts';
import {
  battleHeadlineKeys,
  battleLapKeys,
  driverCardKeys,
  horizontalKeys,
  hotLapKeys,
  popoutKeys,
  repeaterPopoutKeys,
  tickerKeys,
  towerKeys,
  watchKeys,
} from './surfaces.ts';

/** "own" is drawn by a cell of its own, which no shared formatter replaces. */
export type ColumnFormat =
  'plain' | 'integer' | 'ordinal' | 'lapTime' | 'raceGap' | 'raceInterval' | 'speed' | 'own';

interface ColumnRow {
  id: string;
  /** Field of the car's row, or "computed". */
  source: string;
  format: ColumnFormat;
  label: string;
  labelKey: string;
  /** With simulators that lack it the tower leaves the column out. */
  needs?: SimCapability;
}

// biome-ignore format: one column a line
const rows = [
  { id: 'pos', source: 'position', format: 'ordinal', label: 'Pos', labelKey: 'overlay.leaderboard.pos' },
  { id: 'num', source: 'carNumber', format: 'plain', label: '#', labelKey: 'overlay.leaderboard.num' },
  { id: 'name', source: 'driverName', format: 'plain', label: 'Name', labelKey: 'overlay.leaderboard.name' },
  { id: 'class', source: 'className', format: 'plain', label: 'Class', labelKey: 'overlay.leaderboard.class' },
  { id: 'classpos', source: 'classPosition', format: 'ordinal', label: 'Cls Pos', labelKey: 'overlay.leaderboard.clsPos' },
  { id: 'division', source: 'division', format: 'plain', label: 'Div', labelKey: 'overlay.leaderboard.div' },
  { id: 'divpos', source: 'divisionPosition', format: 'ordinal', label: 'Div Pos', labelKey: 'overlay.leaderboard.divPos' },
  { id: 'gap', source: 'gapToLeaderSec', format: 'raceGap', label: 'Gap', labelKey: 'overlay.leaderboard.gap' },
  { id: 'best', source: 'bestLapTimeSec', format: 'lapTime', label: 'Best', labelKey: 'overlay.leaderboard.best' },
  { id: 'avg', source: 'avgLapTimeSec', format: 'lapTime', label: 'Avg', labelKey: 'overlay.leaderboard.avg' },
  { id: 'compound', source: 'tyreCompound', format: 'own', label: 'Tyre', labelKey: 'overlay.leaderboard.tyre' },
  { id: 'mfr', source: 'carId', format: 'own', label: 'Make', labelKey: 'overlay.leaderboard.make' },
  { id: 'flag', source: 'country', format: 'own', label: 'Flag', labelKey: 'overlay.leaderboard.flag' },
  { id: 'last', source: 'lastLapTimeSec', format: 'lapTime', label: 'Last', labelKey: 'overlay.leaderboard.last' },
  { id: 'sectors', source: 'sectorTimes', format: 'own', label: 'Sectors', labelKey: 'overlay.leaderboard.sectors', needs: 'sectors' },
  { id: 'int', source: 'intervalSec', format: 'raceInterval', label: 'Int', labelKey: 'overlay.leaderboard.interval' },
  { id: 'stops', source: 'pitStopCount', format: 'integer', label: 'Stops', labelKey: 'overlay.leaderboard.stops', needs: 'pitStatus' },
  { id: 'gained', source: 'computed', format: 'own', label: '+/−', labelKey: 'overlay.leaderboard.gained' },
  { id: 'pitcycle', source: 'pitCycleDelta', format: 'own', label: 'PIT +/−', labelKey: 'overlay.leaderboard.pitCycle', needs: 'pitStatus' },
  { id: 'falloff', source: 'stintFalloffSec', format: 'own', label: 'Fall-off', labelKey: 'overlay.leaderboard.falloff' },
  { id: 'stintLaps', source: 'computed', format: 'integer', label: 'Stint', labelKey: 'overlay.leaderboard.stint', needs: 'pitStatus' },
  { id: 'freepass', source: 'paceFlags', format: 'own', label: 'FP', labelKey: 'overlay.leaderboard.fp', needs: 'cautions' },
  { id: 'pitRoad', source: 'pitRoadDelta', format: 'own', label: 'Pit road', labelKey: 'overlay.pylonPopout.pitRoad', needs: 'pitStatus' },
  { id: 'fuel', source: 'computed', format: 'own', label: 'Fuel', labelKey: 'overlay.pylonPopout.fuel', needs: 'pitStatus' },
  { id: 'start', source: 'startPosition', format: 'ordinal', label: 'Start', labelKey: 'overlay.otw.stat.start' },
  { id: 'laps', source: 'lapsCompleted', format: 'integer', label: 'Laps', labelKey: 'overlay.otw.stat.laps' },
  { id: 'incidents', source: 'incidentCount', format: 'integer', label: 'Incidents', labelKey: 'overlay.otw.stat.incidents', needs: 'incidentPoints' },
  { id: 'ir', source: 'iRating', format: 'own', label: 'iRating', labelKey: 'overlay.stat.irating', needs: 'iracingData' },
  { id: 'lic', source: 'licString', format: 'own', label: 'Licence', labelKey: 'overlay.otw.stat.licence', needs: 'iracingData' },
  { id: 'form', source: 'computed', format: 'own', label: 'Form', labelKey: 'overlay.stat.form', needs: 'iracingData' },
  { id: 'career', source: 'computed', format: 'own', label: 'Career', labelKey: 'overlay.stat.career', needs: 'iracingData' },
  { id: 'speed', source: 'speedKph', format: 'speed', label: 'Speed', labelKey: 'overlay.stat.speed' },
  { id: 'topspeed', source: 'topSpeedKph', format: 'speed', label: 'Top speed', labelKey: 'overlay.stat.topSpeed' },
  { id: 'splitsum', source: 'computed', format: 'lapTime', label: 'Lap', labelKey: 'overlay.battle.lap', needs: 'sectors' },
  { id: 'team', source: 'team', format: 'plain', label: 'Team', labelKey: 'overlay.stat.team' },
  { id: 'champ', source: 'computed', format: 'own', label: 'Championship', labelKey: 'overlay.stat.champ' },
] as const satisfies readonly ColumnRow[];

export type ColumnId = (typeof rows)[number]['id'];
export interface ColumnDef extends ColumnRow {
  id: ColumnId;
}
export const columnRegistry: readonly ColumnDef[] = rows;

/** Where a surface's key isn't the column's id. */
const columnOfKey: Readonly<Record<string, ColumnId | undefined>> = {
  interval: 'int',
  net: 'gained',
  classPos: 'classpos',
  irating: 'ir',
  licence: 'lic',
  overallpos: 'pos',
};

export const columnSurfaces = {
  tower: towerKeys,
  popout: popoutKeys,
  repeaterPopout: repeaterPopoutKeys,
  ticker: tickerKeys,
  horizontal: horizontalKeys,
  battleHeadline: battleHeadlineKeys,
  battleLap: battleLapKeys,
  hotLap: hotLapKeys,
  driverCard: driverCardKeys,
  watch: watchKeys,
} satisfies Record<string, readonly string[]>;
export type ColumnSurface = keyof typeof columnSurfaces;

const byId = new Map<string, ColumnDef>(columnRegistry.map((column) => [column.id, column]));
const bySurface = new Map(
  Object.entries(columnSurfaces).map(([surface, keys]) => [
    surface,
    new Map((keys as readonly string[]).map((key) => [key, byId.get(columnOfKey[key] ?? key)])),
  ]),
);
// Older driver cards stored the overall position under this name.
bySurface.get('driverCard')?.set('classpos', byId.get('pos'));

export function findColumn(id: string): ColumnDef | undefined {
  return byId.get(id);
}

/** The column behind a surface's key; none for "none", which is a choice and no column. */
export function columnOn(surface: ColumnSurface, key: string): ColumnDef | undefined {
  return bySurface.get(surface)?.get(key);
}
