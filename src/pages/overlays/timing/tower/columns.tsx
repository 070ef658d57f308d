// What the cells of a tower row show, column by column.
import type { CSSProperties, ReactNode } from 'react';
import { findColumn } from '#common/domain/columns/registry.ts';
import {
  type TowerColumnKey,
  towerCoreKeys,
  towerDefaultColumns,
  towerKeys,
} from '#common/domain/columns/surfaces.ts';
import { type CarFlag, isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { clockText, formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { carMakeFromPath } from '../../../core/drivers/names.ts';
import { classPositionText, gainText } from '../../../logic/race/positionText.ts';
import { gapText, intervalText, poleGapText } from '../../../logic/race/statusGapText.ts';
import { towerSectorState } from '../../../logic/tower/towerSectors.ts';
import { valueTone } from '../../../logic/tower/valueTone.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { LastLap } from '../../kit/LastLap.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { PositionText } from '../../kit/PositionText.tsx';
import { TyreChip } from '../../kit/TyreChip.tsx';
import { LETTERS_BY_NAME } from '../../kit/useClassWord.ts';
import type { PitSlot, TowerRowContext } from './contracts.ts';
import './towerTexts.ts';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';

/**
 * The registry gives the labels, the table of cells below gives the looks and the drawing; both
 * meet under one key in `leaderboardColumns`.
 */
export interface LeaderboardColumn {
  key: TowerColumnKey;
  label: string;
  labelKey: string;
  /** Rows always keep it. */
  core: boolean;
  /** Of the cell; how it is set. */
  className: string;
  /** The part of the tower that it is for those who restyle it; absent where the sign in the cell is one itself. */
  slot?: string;
  /**
   * Gets the car as it came and the row's context, which holds what was worked out for the row,
   * such as decimals, pit slot and flags.
   */
  render: (car: StandingsCar, row: TowerRowContext) => ReactNode;
}

/**
 * The part of a column that is written by hand for each key. The table is a full record of the
 * keys, so a new key without a cell doesn't compile.
 */
type Cell = Pick<LeaderboardColumn, 'className' | 'slot' | 'render'>;

/** For the word in the class's column. */
const CLASS_PX = 62;

/**
 * Shared settings that cells spread in; a cell may add a slot of its own after them, as the
 * sectors do.
 */
const figures = { className: 'air-num', slot: 'statCell' };
const times = { className: 'air-num is-soft', slot: 'statCell' };
const sign = { className: 'lb-centre' };
const count = { className: 'air-num lb-centre', slot: 'statCell' };

// biome-ignore format: one column a line
const cells: Readonly<Record<TowerColumnKey, Cell>> = {
  pos: { className: 'air-pos', slot: 'position', render: (car, row) => <PositionText text={shownPosition(car, row)} /> },
  num: { ...sign, render: (car) => car.carNumber && <NumberPlate carNumber={car.carNumber} /> },
  name: { className: 'air-name', slot: 'driverName', render: nameCell },
  class: { className: 'lb-class', render: classCell },
  classpos: { ...count, render: (car) => classPositionText(car.classPosition) },
  division: { className: 'lb-text', slot: 'statCell', render: (car) => car.division ?? '' },
  divpos: { ...count, render: (car) => (isPlaced(car.divisionPosition) ? `P${car.divisionPosition}` : '') },
  gap: { className: 'air-num', slot: 'gap', render: gapCell },
  best: { ...times, render: bestCell },
  avg: { ...times, render: (car, row) => formatLapTime(car.avgLapTimeSec, row.timeDecimals) },
  compound: { ...sign, render: (car) => <TyreChip code={car.tyreCompound} slot="tyre" /> },
  mfr: { ...sign, render: (car) => <CarMfrLogo carId={car.carId} fallback={carMakeFromPath(car.carPath)} slot="manufacturerLogo" /> },
  flag: { ...sign, render: (car) => <Flag country={car.country} fallback /> },
  last: { ...times, render: lastLapCell },
  sectors: { ...sign, slot: 'statCell', render: sectorsCell },
  int: { className: 'air-num', slot: 'interval', render: intervalCell },
  stops: { ...count, render: stopsCell },
  gained: { ...count, render: (_, row) => placesCell(row.gained) },
  pitcycle: { ...count, render: (_, row) => placesCell(row.pitCycle) },
  falloff: { ...figures, render: falloffCell },
  stintLaps: { ...figures, render: (_, row) => (row.stintLaps === null ? '' : `L${row.stintLaps}`) },
  freepass: { ...count, render: freePassCell },
};

/**
 * `towerKeys` sets the order. A key that the registry doesn't know keeps its own name as the
 * label.
 */
export const leaderboardColumns: readonly LeaderboardColumn[] = towerKeys.map((key) => {
  const column = findColumn(key);
  return {
    key,
    label: column?.label ?? key,
    labelKey: column?.labelKey ?? key,
    core: towerCoreKeys.includes(key),
    ...cells[key],
  };
});

/**
 * Keyed by plain string, so that keys from settings can be looked up without being checked first.
 */
const byKey = new Map<string, LeaderboardColumn>(leaderboardColumns.map((column) => [column.key, column]));

/** In the order of the keys, without those that are no column of the tower. */
export function columnsByKey(keys: readonly string[]): LeaderboardColumn[] {
  // An unknown key gives an empty list, which `flatMap` drops. A key that is given twice comes out
  // twice.
  return keys.flatMap((key) => byKey.get(key) ?? []);
}

/** Whether the operator has chosen columns; until then each look shows its own. */
export function towerColumnsCustomised(columns: readonly string[] | null | undefined): boolean {
  // Null, undefined and an empty list all count as not chosen. The joined keys are compared, so
  // the default columns in another order are a choice.
  return Boolean(columns?.length) && columns?.join() !== towerDefaultColumns.join();
}

/** What stands for the position of a car. */
export function shownPosition(
  car: StandingsCar,
  { opStatus, shownPos }: Pick<TowerRowContext, 'opStatus' | 'shownPos'>,
): string {
  // The status goes before the number, so a disqualified car shows no place even if it still has
  // one. Either source is enough, and DSQ wins over DNF.
  if (opStatus === 'dsq' || car.carFlag === 'dsq') return 'DSQ';
  if (opStatus === 'dnf') return 'DNF';
  if (shownPos >= UNCLASSIFIED) return '—';
  // Zero or less means no place yet and leaves the cell empty, unlike the dash for unclassified
  // cars.
  return shownPos > 0 ? String(shownPos) : '';
}

function nameCell(_: StandingsCar, row: TowerRowContext): ReactNode {
  // The name is wrapped before anything is put beside it, so its writing direction is settled for
  // the name alone.
  const name = inOwnDirection(row.shownName);
  if (!row.nameAside) return name;
  return (
    <span className="lb-name">
      {name}
      {row.nameAside}
    </span>
  );
}

function classCell(car: StandingsCar): ReactNode {
  return <ClassChip name={car.className} letters={LETTERS_BY_NAME} room={CLASS_PX} size={17} />;
}

function lastLapCell(car: StandingsCar, row: TowerRowContext): ReactNode {
  return <LastLap car={car}>{formatLapTime(car.lastLapTimeSec, row.timeDecimals)}</LastLap>;
}

/**
 * The pit sign comes first, then the gap to pole outside races, then the gap of the race. What
 * stands beside the name keeps the pit sign out of this cell.
 */
function gapCell(car: StandingsCar, row: TowerRowContext): ReactNode {
  const { pitSlot } = row;
  if (pitSlot && !row.nameAside) return pitCell(car, pitSlot, row);
  if (row.isNonRace) return poleGapText(car, row.pole, row) || '—';
  // The same switch is read the other way round in `intervalCell`, so the two columns trade
  // contents. Change both together, or one value shows twice.
  return row.swapGapInt ? intervalText(car, row) : gapText(car, row);
}

/** The word and the running time take turns; once the car has left, the time stands, unless only words are wanted. */
export function pitCell(
  car: StandingsCar,
  slot: PitSlot,
  { t }: Pick<TowerRowContext, 't'>,
  hasTimes = true,
): ReactNode {
  // A car that has left shows the time kept in its slot; one still in the pits shows its running
  // time, but only in the turns when `showTime` is set.
  const isOut = slot.kind === 'out';
  const timeSec = isOut ? slot.timeSec : slot.showTime ? car.pitTimeSec : null;
  // False or an empty text both fall through to the word below, so the tag is never blank for want
  // of a time.
  const time = hasTimes && visitText(timeSec);
  return (
    <span className={isOut ? 'air-tag is-filled' : 'air-tag'} data-slot="pitCell">
      {time || <span data-slot="pitTag">{t('overlay.leaderboard.pit')}</span>}
    </span>
  );
}

/** "1:07" would look like the gap that stands there else: with their unit seconds don't. */
function visitText(sec: number | null): string {
  // 67.9 s becomes "67 s", rounded down; from 100 s on the clock text stays as it is.
  const clock = clockText(sec);
  return clock && sec !== null && sec < 100 ? `${Math.floor(sec)} s` : clock;
}

/**
 * The order of the checks is the order of rank: flag, pit sign, gap to pole, the winner's text,
 * then the interval or gap.
 */
function intervalCell(car: StandingsCar, row: TowerRowContext): ReactNode {
  // Only undefined means that the row has no place beside the name; null still counts as one here,
  // while the pit checks take it as empty.
  const isToldAside = row.nameAside !== undefined && car.carFlag === 'black';
  // A flag without a word gives an empty cell, not the interval, because this returns before the
  // other cases.
  if (row.flagged && !isToldAside) return carFlagCell(car.carFlag, row);
  // Unlike in the gap's cell, the pit sign also needs `pitAtInterval` here.
  if (row.pitSlot && !row.nameAside && row.pitAtInterval) return pitCell(car, row.pitSlot, row);
  if (row.isNonRace) return poleGapText(car, row.pole, row) || '—';
  // Only null or undefined lets the interval through; an empty winner's text would leave the cell
  // empty.
  return row.winnerText ?? (row.swapGapInt ? gapText(car, row) : intervalText(car, row));
}

/**
 * A flag that is missing here draws nothing in the cell and has no overhang either.
 */
const flagWords: Readonly<Partial<Record<CarFlag, string>>> = {
  black: 'overlay.leaderboard.carFlag.black',
  meatball: 'overlay.leaderboard.carFlag.meatball',
  warning: 'overlay.leaderboard.carFlag.warning',
  blue: 'overlay.leaderboard.carFlag.blue',
};

function carFlagCell(flag: CarFlag, { t }: TowerRowContext): ReactNode {
  const key = flagWords[flag];
  if (!key) return '';
  // The length of the translated word goes to the styles as `--len`. `carFlagOverhang` counts the
  // letters of the same word, so both have to use the same key.
  const word = t(key);
  return (
    <span className="lb-car-flag" style={{ '--len': word.length } as CSSProperties}>
      <i className="air-flag" data-flag={flag} />
      {word}
    </span>
  );
}

/** The flag itself, less its column. */
const FLAG_OVERHANG_PX = -14;
/** Of the flag's word, in any font: wide ones are set smaller. */
const FLAG_LETTER_PX = 10;

/** How far the sign of a flag reaches out of its column, px. */
export function carFlagOverhang(flag: CarFlag, t: Translate): number {
  // A word of 6 letters reaches out by -14 + 6 × 10 = 46 px. One letter would give -4, which
  // becomes 0, as the column is then wide enough.
  const key = flagWords[flag];
  return key ? Math.max(0, FLAG_OVERHANG_PX + t(key).length * FLAG_LETTER_PX) : 0;
}

function bestCell(car: StandingsCar, row: TowerRowContext): ReactNode {
  const time = formatLapTime(car.bestLapTimeSec, row.timeDecimals);
  // Only the fastest car's time gets the extra element; the text is the same in both cases.
  return row.isFastest ? <b className="lb-fastest">{time}</b> : time;
}

function sectorsCell(car: StandingsCar, row: TowerRowContext): ReactNode {
  // Sectors that the row brings ready-made replace the cells below as a whole.
  if (row.engineSectors) return row.engineSectors;
  return (
    <span className="lb-sectors">
      {Array.from({ length: row.sectorCount }, (_, sector) => {
        // Bests are kept by class, then by sector. A class without any yet gives undefined instead
        // of throwing.
        const best = row.sectorBests[car.classId]?.[sector];
        const state = towerSectorState(car.sectorTimes[sector], best);
        return <i key={sector} data-state={state} data-slot="sectorCell" />;
      })}
    </span>
  );
}

function stopsCell(car: StandingsCar, row: TowerRowContext): ReactNode {
  if (row.isNonRace) return '';
  // The count may be missing: `??` below then shows a dash, while a true 0 stays "0".
  const stops = stopCount(car, false);
  // A missing count is marked like a zero, and only in rows with a place beside the name.
  // Undefined leaves the attribute out, an empty string sets it.
  const isZero = row.nameAside !== undefined && !stops;
  return <span data-zero={isZero ? '' : undefined}>{stops ?? '—'}</span>;
}

function placesCell(places: number | null): ReactNode {
  // The tone is taken from the finished text, so colour and sign can't disagree. An empty text
  // draws no element.
  const text = gainText(places);
  return text && <span data-tone={valueTone(text)}>{text}</span>;
}

function falloffCell({ stintFalloffSec }: StandingsCar, { t }: TowerRowContext): ReactNode {
  if (stintFalloffSec === null) return '';
  // As it is read: "-0.00s" is neither faster nor slower.
  const sec = Number(stintFalloffSec.toFixed(2));
  // -0.004 is rounded to -0, which is neither above nor below 0: the trend is flat and the text
  // "0.00s". 0.126 gives "+0.13s" and slower.
  const trend = sec > 0 ? 'slower' : sec < 0 ? 'faster' : 'flat';
  return (
    <span data-trend={trend} title={t('overlay.leaderboard.falloffHint')}>
      {`${sec > 0 ? '+' : ''}${sec.toFixed(2)}s`}
    </span>
  );
}

function freePassCell(_: StandingsCar, { freePass, t }: TowerRowContext): ReactNode {
  if (!freePass) return '';
  // A projected free pass is only outlined; the other kinds are filled.
  const isFilled = freePass !== 'projected';
  return (
    <span
      className={isFilled ? 'air-tag is-filled' : 'air-tag'}
      data-tag={freePass === 'official' ? 'freepass' : freePass}
    >
      {t(freePass === 'wave' ? 'overlay.leaderboard.wa' : 'overlay.leaderboard.fp')}
    </span>
  );
}
