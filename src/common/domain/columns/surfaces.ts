// The columns that each surface offers, in the order of its menu. The keys are stored in users' files.

export const towerKeys = [
  'pos',
  'num',
  'name',
  'class',
  'classpos',
  'division',
  'divpos',
  'gap',
  'best',
  'avg',
  'compound',
  'mfr',
  'flag',
  'last',
  'sectors',
  'int',
  'stops',
  'gained',
  'pitcycle',
  'falloff',
  'stintLaps',
  'freepass',
] as const;
export type TowerColumnKey = (typeof towerKeys)[number];
export const towerCoreKeys: readonly TowerColumnKey[] = ['pos', 'name'];
export const towerDefaultColumns: readonly TowerColumnKey[] = ['pos', 'num', 'name', 'class', 'int', 'last'];

export const popoutKeys = [
  'gained',
  'last',
  'best',
  'avg',
  'gap',
  'int',
  'stops',
  'stintLaps',
  'compound',
  'fuel',
  'pitRoad',
] as const;
export type PopoutStat = (typeof popoutKeys)[number];
/** The pop-out statistics that also fit a repeater row of a custom graphic. */
export const repeaterPopoutKeys: readonly PopoutStat[] = popoutKeys.slice(0, 9);

export const tickerKeys = ['pos', 'num', 'name', 'gap', 'int', 'last', 'best'] as const;
export type TickerColumnKey = (typeof tickerKeys)[number];
export const tickerCoreKeys: readonly TickerColumnKey[] = ['pos', 'name'];
export const tickerDefaultColumns: readonly TickerColumnKey[] = ['num', 'name', 'gap', 'last'];

/**
 * With those that are always on air. Entries never swap there: while half the field sets its first times, or pits, within
 * one pass, their order says nothing of the places.
 */
export function withTickerCore(columns: readonly TickerColumnKey[]): readonly TickerColumnKey[] {
  const placed: readonly TickerColumnKey[] = columns.includes('pos') ? columns : ['pos', ...columns];
  return placed.includes('name') ? placed : [...placed, 'name'];
}

export const horizontalKeys = ['interval', 'gap', 'last', 'best', 'avg', 'gained', 'none'] as const;

export const battleHeadlineKeys = [
  'speed',
  'topspeed',
  'last',
  'best',
  'avg',
  'splitsum',
  'gained',
  'gap',
  'interval',
  'none',
] as const;
export type BattleHeadlineStat = (typeof battleHeadlineKeys)[number];

export const battleLapKeys = ['splitsum', 'last', 'best', 'avg'] as const;
export type BattleLapStat = (typeof battleLapKeys)[number];

/** Figures of a hot-lap card, which shows at most two. */
export const hotLapKeys = ['ir', 'lic', 'best', 'laps', 'team', 'champ', 'flag'] as const;
export type HotLapStat = (typeof hotLapKeys)[number];

export const driverCardKeys = ['num', 'ir', 'best', 'last', 'overallpos', 'stops', 'form', 'career'] as const;
export type DriverCardStat = (typeof driverCardKeys)[number];
export const driverCardDefaultStats: readonly DriverCardStat[] = ['num', 'ir', 'best', 'last'];

export const watchKeys = [
  'start',
  'pos',
  'net',
  'classPos',
  'best',
  'last',
  'gap',
  'interval',
  'laps',
  'stops',
  'irating',
  'licence',
  'incidents',
] as const;
export type WatchStat = (typeof watchKeys)[number];
export const watchDefaultStats: readonly WatchStat[] = ['start', 'net'];

/** What the width choices of the tower's columns make of their design width. */
export const columnSizeFactors = { s: 0.8, m: 1, l: 1.25 } as const;
