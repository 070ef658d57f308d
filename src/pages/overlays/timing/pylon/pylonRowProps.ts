// What the row of a car says, in plain words: a row is drawn again only when one of them has changed.
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Leaderboard } from '#common/domain/scene/leaderboard.ts';
import type { OvalPylon, RowDataMode } from '#common/domain/scene/ovalPylon/section.ts';
import type { FuelStrategy } from '#common/domain/scene/strategy.ts';
import { isHome } from '#common/race/raceStates.ts';
import type { CarMake } from '../../../core/cars/carMakes.ts';
import { positionText } from '../../../logic/race/positionText.ts';
import { type FuelBand, fuelBand, fuelLapsLeft, fuelPercent } from '../../../logic/tower/fuel.ts';
import { type TowerCell, towerCell } from '../../../logic/tower/towerCell.ts';
import { type ValueTone, valueTone } from '../../../logic/tower/valueTone.ts';
import type { PlaceChange } from '../tower/contracts.ts';
import { shortTowerName, towerSurname } from '../tower/shortTowerName.ts';
import type { TowerRowFacts } from '../tower/useTowerRows.ts';

export type PylonValue =
  | {
      kind: 'text';
      text: string;
      unit: string;
      lapsDown: number | null;
      tone: ValueTone | null;
      /** It is a lap that was deleted. */
      isStruck: boolean;
    }
  /** `scale`: per cent. */
  | { kind: 'car'; url: string; scale: number }
  | { kind: 'mfr'; carId: number; mfr: CarMake | null }
  | { kind: 'fuel'; pct: number; band: FuelBand; showPct: boolean; widthPx: number }
  | { kind: 'fuelCan'; laps: number; band: FuelBand };

export interface PylonRowProps {
  /** From the top of its pane. */
  slot: number;
  pos: string;
  num: string;
  /** Pictures that may stand for the number. */
  artUrls: readonly string[];
  name: string;
  value: PylonValue;
  /** "team": the value is a name. */
  valMode: 'team' | 'pit' | 'out' | null;
  classStyle: CSSProperties;
  /** The colour of the class runs along the row. */
  hasClassRail: boolean;
  teamColor: string | null;
  followStyle: Leaderboard['followHighlight'] | null;
  positionChange: PlaceChange | null;
  badge: 'fastest' | null;
  chev: PlaceChange | null;
}

/** What the rows of the tower have in common. */
export interface PylonRowLook {
  settings: Pick<
    OvalPylon,
    'fuelBar' | 'lappedFormat' | 'finishMargins' | 'outCells' | 'pitCells' | 'carImageScalePct'
  >;
  mode: RowDataMode;
  /** "auto" shows the places won on pit road. */
  pitRoadActive: boolean;
  fuel: Pick<FuelStrategy, 'warnPct' | 'criticalPct'>;
  /** Laps that a full tank lasts; null while no fuel is shown. */
  tankLaps: number | null;
  gapDecimals: number;
  isRace: boolean;
  hasNameFormat: boolean;
  hasNamesake: (driverName: string) => boolean;
  hasClassRail: boolean;
  /** Holds the fastest lap, if that is to be shown. */
  badgeIdx: number | null;
  lapsWord: (count: number) => string;
  pitText: string;
  /** Of a car that isn't running, as all graphics call it. */
  outTextOf: (car: StandingsCar) => string;
  artOf: (car: StandingsCar) => readonly string[];
  chevronOf: (carIdx: number) => PlaceChange | null;
  carImageOf: (car: StandingsCar) => string;
}

export function pylonRowProps(row: TowerRowFacts, slot: number, look: PylonRowLook): PylonRowProps {
  const { car } = row;
  const isTeamMode = look.mode === 'team';
  const name = isTeamMode
    ? towerSurname(car.driverName, look.hasNamesake)
    : shortTowerName(row, look.hasNameFormat, look.hasNamesake);
  const isOut = look.isRace && (row.opStatus !== null || car.carFlag === 'dsq' || row.notRunning);
  return {
    slot,
    pos: row.posPending ? '—' : positionText(row.classPosPrimary ? car.classPosition : car.position),
    num: car.carNumber,
    artUrls: look.artOf(car),
    name: name.toUpperCase(),
    value: rowValue(row, isOut, look),
    valMode: stateOf(row, isOut) ?? (isTeamMode ? 'team' : null),
    classStyle: row.classStyle,
    hasClassRail: look.hasClassRail,
    teamColor: row.teamColor ?? null,
    followStyle: row.isFollowed ? row.followStyle : null,
    positionChange: isOut ? null : row.change,
    badge: look.badgeIdx === car.carIdx ? 'fastest' : null,
    chev: look.chevronOf(car.carIdx),
  };
}

function stateOf({ car, pitSlot }: TowerRowFacts, isOut: boolean): 'out' | 'pit' | null {
  if (isOut) return 'out';
  return car.onPitRoad && pitSlot ? 'pit' : null;
}

function rowValue(row: TowerRowFacts, isOut: boolean, look: PylonRowLook): PylonValue {
  const { car, preGreen } = row;
  const { settings, mode, fuel, tankLaps, pitRoadActive, pitText } = look;
  const pct = fuelPercent(car.stintLap, tankLaps);
  const cell = towerCell(
    car,
    row,
    mode,
    { ...settings, pitText, outText: row.opStatus?.toUpperCase() ?? look.outTextOf(car) },
    {
      gapDecimals: look.gapDecimals,
      out: isOut,
      pitLive: row.pitSlot !== null,
      preGreen,
      pitRoadActive,
      inClass: row.classPosPrimary,
      gained: row.gained,
      fuel: { pct, band: pct === null ? 'ok' : fuelBand(pct, fuel), showPct: settings.fuelBar.showPct },
    },
  );
  switch (cell.kind) {
    case 'car':
      return { kind: 'car', url: look.carImageOf(car), scale: settings.carImageScalePct };
    case 'mfr':
      return cell;
    case 'fuel':
      return fuelValue(cell, fuelLapsLeft(car.stintLap, tankLaps) ?? 0, look);
    case 'text': {
      const isPitRoad = !isHome(car) && (mode === 'pitRoad' || (mode === 'auto' && pitRoadActive));
      const tone = mode === 'team' ? null : valueTone(cell.text, isPitRoad);
      return {
        kind: 'text',
        tone,
        isStruck: cell.isStruck ?? false,
        ...splitLapsDown(cell.text, settings.lappedFormat, look.lapsWord),
      };
    }
  }
}

function fuelValue(
  { pct }: Extract<TowerCell, { kind: 'fuel' }>,
  laps: number,
  { fuel, settings: { fuelBar } }: PylonRowLook,
): PylonValue {
  const band = fuelBand(pct, fuel);
  if (fuelBar.display === 'icon') return { kind: 'fuelCan', laps, band };
  return { kind: 'fuel', pct, band, showPct: fuelBar.showPct, widthPx: fuelBar.widthPx };
}

/** "+2L" as the operator wants it: "-2 L" or "2 LAPS". Any other text stays as it is. */
export function splitLapsDown(
  text: string,
  format: OvalPylon['lappedFormat'],
  lapsWord: PylonRowLook['lapsWord'],
): { text: string; unit: string; lapsDown: number | null } {
  const laps = /^\+(\d+)L$/.exec(text)?.[1];
  if (!laps) return { text, unit: '', lapsDown: null };
  return format === 'laps'
    ? { text: laps, unit: lapsWord(Number(laps)), lapsDown: Number(laps) }
    : { text: `-${laps}`, unit: 'L', lapsDown: Number(laps) };
}
