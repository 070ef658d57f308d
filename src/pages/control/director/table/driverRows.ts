// What the live timing says of each car, as texts: rows are drawn again only when they say something else.

import { isPlaced, type SessionKind } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { drivenBestLap } from '#common/race/bestLapDriver.ts';
import { fastestCarsOfClasses } from '#common/race/carTables.ts';
import { isDeletedLap, lapOf, lapsSincePit } from '#common/race/laps.ts';
import { isClassified, isNonRace } from '#common/race/raceStates.ts';
import { intervalInList } from '#common/race/rowGaps.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { mfrFallbackText } from '../../../core/drivers/names.ts';
import { formatSpeed } from '../../../core/texts/units.ts';
import { placesGainedUngated } from '../../../logic/race/places.ts';
import { gainText, positionText } from '../../../logic/race/positionText.ts';
import { fastestWord, statusGapText } from '../../../logic/race/statusGapText.ts';
import type { DriverColumnKey } from './driverTableColumns.ts';

/**
 * Stands for a value that isn't known. The views compare cells with this very character to mark
 * them as pending, so it can't be changed here alone.
 */
const NONE = '—';

/**
 * What the cells need besides the cars: settings, session and texts. The rows are built anew when
 * this object changes.
 */
export interface TableFacts {
  readonly t: Translate;
  readonly sessionKind: SessionKind;
  readonly preGreen: boolean;
  readonly gapDecimals: number;
  readonly timeDecimals: number;
  readonly towToDnfSec: number;
  readonly isImperial: boolean;
  /** Cars that are closer fight. */
  readonly closenessSec: number;
  /** Of a race that has so many. */
  readonly lapsTotal: number | null;
  readonly driverBests: readonly DriverBest[];
}

/** "best" of the class, "own" best, a "deleted" lap, a "close" fight, places won and lost. */
export type CellTone = 'best' | 'own' | 'deleted' | 'close' | 'gain' | 'loss';
/**
 * A plain string is the normal case. The object form is for a text that needs a tone or the name
 * of another driver.
 */
export type DriverCell =
  | string
  | {
      readonly text: string;
      readonly tone?: CellTone;
      /** The team-mate who drove that lap, and has left the car since. */
      readonly by?: string;
    };

export interface DriverRow {
  readonly carIdx: number;
  readonly carNumber: string;
  readonly driverName: string;
  readonly place: string;
  readonly classColor: string;
  readonly inPit: boolean;
  readonly isLeader: boolean;
  readonly isClassLeader: boolean;
  /** The flag that the car must answer to, in a word. */
  readonly flag: string;
  /** A new one, for a moment. */
  readonly hasIncident?: boolean;
  /** Of the columns that are shown. */
  readonly cells: Readonly<Partial<Record<DriverColumnKey, DriverCell>>>;
}

/**
 * Computes only the columns asked for, in the order of `cars`. `isClassLeader` stays false in a
 * field of one class, where it would repeat `isLeader`.
 */
export function driverRows(
  cars: readonly StandingsCar[],
  columns: readonly DriverColumnKey[],
  facts: TableFacts,
): DriverRow[] {
  // Worked out once for the whole field, since each cell function may ask for it.
  const field = fieldFacts(cars);
  const isMultiClass = field.fastestOfClass.size > 1;
  return cars.map((car) => ({
    carIdx: car.carIdx,
    carNumber: car.carNumber,
    driverName: car.driverName,
    place: placeOf(car),
    classColor: car.classColor,
    inPit: car.onPitRoad,
    isLeader: car.position === 1,
    isClassLeader: isMultiClass && car.classPosition === 1 && isClassified(car),
    flag: car.carFlag === 'none' || car.carFlag === 'blue' ? '' : facts.t(`control.lt.flag.${car.carFlag}`),
    cells: Object.fromEntries(columns.map((key) => [key, cells[key](car, facts, field)])),
  }));
}

/**
 * Gives the bare text of a cell, whichever form it has. A column that wasn't computed reads as
 * empty.
 */
export function cellText({ cells }: DriverRow, key: DriverColumnKey): string {
  const cell = cells[key] ?? '';
  return typeof cell === 'string' ? cell : cell.text;
}

/** Whether any car has something to say in this column. */
export function hasColumnData(
  cars: readonly StandingsCar[],
  key: DriverColumnKey,
  facts: TableFacts,
): boolean {
  const field = fieldFacts(cars);
  return cars.some((car) => {
    const cell = cells[key](car, facts, field);
    // A cell in object form counts as data. So does the short dash that `gained` shows for zero,
    // because it is a different character from `NONE`.
    return typeof cell !== 'string' || (cell !== NONE && cell !== '');
  });
}

/**
 * Facts that take the whole field to find out. `gained` is keyed by `carIdx`, `fastestOfClass` by
 * `classId`.
 */
interface FieldFacts {
  readonly cars: readonly StandingsCar[];
  readonly gained: ReadonlyMap<number, number>;
  readonly fastestOfClass: ReadonlyMap<number, StandingsCar | null>;
}

function fieldFacts(cars: readonly StandingsCar[]): FieldFacts {
  return {
    cars,
    // As the places that lead each row.
    gained: placesGainedUngated(cars, false),
    fastestOfClass: fastestCarsOfClasses(cars),
  };
}

type CellOf = (car: StandingsCar, facts: TableFacts, field: FieldFacts) => DriverCell;

/**
 * One function per column key; the type makes a new key without its function a compile error. They
 * return finished texts, so that rows can be compared by what they say.
 */
const cells: Readonly<Record<DriverColumnKey, CellOf>> = {
  gained: ({ carIdx }, { sessionKind }, { gained }) => {
    const net = isNonRace(sessionKind) ? undefined : gained.get(carIdx);
    // Zero and undefined both land here: zero places gained shows a dash, while a car without a
    // figure, or a session that is no race, shows nothing. A net of 2 goes on to the tone "gain",
    // -2 to "loss".
    if (!net) return net === 0 ? '–' : '';
    return { text: gainText(net), tone: net > 0 ? 'gain' : 'loss' };
  },
  num: ({ carNumber }) => carNumber,
  driver: ({ driverName }) => driverName,
  team: ({ team }) => team ?? '',
  ir: ({ iRating }) => textOf(iRating),
  lic: ({ licString }) => licString || NONE,
  class: ({ className }) => className,
  mfr: ({ carPath }) => mfrFallbackText(carPath),
  clpos: ({ classPosition }) => positionText(classPosition),
  startPos: ({ startPosition }) => positionText(startPosition),
  // Behind the line the simulator counts on.
  laps: (car, { lapsTotal }) => String(Math.min(lapOf(car), lapsTotal ?? Infinity)),
  gap: (car, facts, { cars }) => gapOf('raceGap', car, cars, facts),
  int: (car, facts, { cars }) => {
    const text = gapOf('raceInterval', car, cars, facts);
    const sec = intervalInList(car, cars, 'classes');
    // Only in a race and off the pit road. With `closenessSec` at 1, a gap of 0.8 is a fight and
    // one of exactly 1 isn't.
    const isFight =
      !isNonRace(facts.sessionKind) && !car.onPitRoad && sec !== null && sec < facts.closenessSec;
    // The text may be a word instead of a gap, such as the one for the leader; only a gap with a
    // plus gets the tone.
    return isFight && text.startsWith('+') ? { text, tone: 'close' } : text;
  },
  best: (car, { timeDecimals, driverBests }, { fastestOfClass }) => {
    const text = formatLapTime(car.bestLapTimeSec, timeDecimals);
    const isFastest = fastestOfClass.get(car.classId) === car;
    // Without an answer from `drivenBestLap` the lap is put down to the driver now in the car, and
    // `by` stays out of the cell.
    const { driverName: by = car.driverName } = drivenBestLap(car, driverBests) ?? {};
    if (by === car.driverName) return isFastest ? { text, tone: 'best' } : text;
    return { text, by, ...(isFastest && { tone: 'best' }) };
  },
  last: (car, { timeDecimals }, { fastestOfClass }) => {
    const text = formatLapTime(car.lastLapTimeSec, timeDecimals);
    // Must come first: a deleted lap keeps its tone even if its time equals the best.
    if (isDeletedLap('last', car)) return { text, tone: 'deleted' };
    // Null or zero leaves here as well; otherwise two missing times would count as equal and be
    // marked as a best lap.
    if (!car.lastLapTimeSec || car.lastLapTimeSec !== car.bestLapTimeSec) return text;
    // Here the last lap is the car's best. It gets "best" if the car is also the fastest of its
    // class, else "own".
    return { text, tone: fastestOfClass.get(car.classId) === car ? 'best' : 'own' };
  },
  pit: (car, { sessionKind }) => textOf(stopCount(car, isNonRace(sessionKind))),
  // On the pit road this is the time of the current visit, afterwards that of the last one.
  pitTime: (car) => formatLapTime(car.onPitRoad ? car.pitTimeSec : car.lastPitLaneSec, 1),
  pitBox: (car) => formatLapTime(car.onPitRoad ? car.pitBoxTimeSec : car.lastPitBoxSec, 1),
  sincePit: (car) => textOf(lapsSincePit(car)),
  tyre: ({ tyreCompound }) => tyreCompound || NONE,
  inc: ({ incidentCount }) => textOf(incidentCount),
  // Unlike the `flag` of the row, this column names the blue flag too.
  flag: ({ carFlag }, { t }) => (carFlag === 'none' ? '' : t(`control.lt.flag.${carFlag}`)),
  // Gear 0 gives "N", -1 gives "R", 3 gives "3", and null the dash.
  gear: ({ gear }) => (gear === 0 ? 'N' : gear === -1 ? 'R' : textOf(gear)),
  rpm: ({ rpm }) => textOf(rpm),
  s1: sector(0),
  s2: sector(1),
  s3: sector(2),
  spd: ({ speedKph }, facts) => speedOf(speedKph, facts),
  top: ({ topSpeedKph }, facts) => speedOf(topSpeedKph, facts),
};

/**
 * The order matters: a disqualified car says so whatever its position. A position of 0 or less is
 * empty, and a positive one that `isPlaced` refuses gives the dash.
 */
function placeOf({ position, carFlag }: StandingsCar): string {
  if (carFlag === 'dsq') return 'DSQ';
  if (position <= 0) return '';
  return isPlaced(position) ? String(position) : NONE;
}

function gapOf(
  field: 'raceGap' | 'raceInterval',
  car: StandingsCar,
  cars: readonly StandingsCar[],
  { t, sessionKind, preGreen, gapDecimals, timeDecimals, towToDnfSec }: TableFacts,
): string {
  // Outside a race the finer of the two settings wins: `gapDecimals` 1 and `timeDecimals` 3 give 3
  // decimals in qualifying, but 1 in a race.
  const isOfLaps = isNonRace(sessionKind);
  return statusGapText(field, car, cars, {
    t,
    isNonRace: isOfLaps,
    preGreen,
    // Between two laps thousandths decide.
    decimals: isOfLaps ? Math.max(gapDecimals, timeDecimals) : gapDecimals,
    towToDnfSec,
    words: {
      leader: fastestWord(t, sessionKind === 'qualifying', t('control.lt.interval.leader')),
      winner: t('control.lt.interval.winner'),
    },
  });
}

/**
 * Makes the cell function for one sector, counted from 0, so `s1` reads `sectorTimes[0]`.
 */
function sector(index: number): CellOf {
  return ({ sectorTimes }, { timeDecimals }) => formatLapTime(sectorTimes[index], timeDecimals);
}

function speedOf(kph: number | null, { isImperial }: TableFacts): string {
  // Only the number is kept, without its unit. A speed of 0 is a value and not a dash.
  return kph === null ? NONE : formatSpeed(kph, isImperial, '').value;
}

function textOf(value: number | null): string {
  // Zero shows as "0"; only null gives the dash. Fractions are rounded, so 7250.6 reads "7251".
  return value === null ? NONE : String(Math.round(value));
}
