// What the drawings of the timing tower share, and where the drawings of single looks stand. A page loads only the look
// that it shows, so no drawing may be imported here.
import type { ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { towerFamily } from '#common/domain/themes/lookup.ts';
import type { SectorTimes } from '#common/race/sectorBests.ts';
import type { GapRow } from '../../../logic/race/statusGapText.ts';
import type { OverlayLoader } from '../../overlayTable.ts';

/** What a row says of its car's visit to the pits; "out" for a while after the car has left. `isOld`: nobody counts its time. */
export type PitSlot = { kind: 'in'; showTime: boolean; isOld?: true } | { kind: 'out'; timeSec: number };

/** What the operator has made of a car's result. */
export type OperatorStatus = 'dsq' | 'dnf';

export type PlaceChange = 'up' | 'down';

/** "projected": the race control of the simulator has not confirmed it. */
export type FreePassMark = 'official' | 'projected' | 'wave';

/** What the cells of a row know beside the car itself. */
export interface TowerRowContext extends GapRow {
  /** Overall or in class; 999 while the car has none. */
  shownPos: number;
  opStatus: OperatorStatus | null;
  isQuali: boolean;
  /** Holds the best lap of the class, or of the field in one list of all cars; outside races gaps are measured to it. */
  pole: Pick<StandingsCar, 'carIdx' | 'bestLapTimeSec'> | null;
  pitSlot: PitSlot | null;
  isFastest: boolean;
  /** Race control shows the car a flag. */
  flagged: boolean;
  /** Places won since the start. */
  gained: number | null;
  freePass: FreePassMark | null;
  /** Places won in the round of pit stops. */
  pitCycle: number | null;
  stintLaps: number | null;
  /** The car's name, as its room allows. */
  shownName: string;
  timeDecimals: number;
  /** There is no column of gaps, so the interval tells of the pits. */
  pitAtInterval: boolean;
  /** Gaps stand in the column of intervals and the other way round. */
  swapGapInt: boolean;
  /** By class id. */
  sectorBests: Readonly<Record<number, SectorTimes>>;
  sectorCount: number;
  /** Drawn by the look in place of the usual sector cells. */
  engineSectors?: ReactNode;
  /** Signs that a look puts after the name. They tell of the pits too, so the gap keeps its cell. */
  nameAside?: ReactNode;
  /** Stands in the winner's interval. */
  winnerText?: string;
}

/** One line each: the family of a tower, or a theme whose tower is like no other → its drawing. */
const drawings: Readonly<Record<string, OverlayLoader>> & { readonly standard: OverlayLoader } = {
  standard: () => import('./StandardTower.tsx').then((m) => m.StandardTower),
  road: () => import('./RoadTower.tsx').then((m) => m.RoadTower),
  imsa: () => import('./RoadImsaTower.tsx').then((m) => m.RoadImsaTower),
  pylon: () => import('../pylon/PylonTower.tsx').then((m) => m.PylonTower),
  supercars: () => import('../touringCar/TouringCarTower.tsx').then((m) => m.TouringCarTower),
  norvane: () => import('../norvane/NorvaneTower.tsx').then((m) => m.NorvaneTower),
  'ferro-signal': () => import('../ferro/FerroTower.tsx').then((m) => m.FerroTower),
  openWheel: () => import('../openWheel/OpenWheelTower.tsx').then((m) => m.OpenWheelTower),
};

/** The drawing of the tower in a theme; `roadStyle` is the setting of that name. */
export function towerDrawing(themeId: string, roadStyle: string): OverlayLoader {
  const family = towerFamily(themeId, roadStyle);
  const look = family === 'standard' ? themeId : family;
  return (Object.hasOwn(drawings, look) && drawings[look]) || drawings.standard;
}
