// The five rows of the wall of words; the third stays empty, for the label.
import { isPlaced } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { TakeoverPreset } from '#common/domain/scene/stings/presets.ts';
import { formatDelta, formatLapTime } from '#common/lib/timeText.ts';
import { carByNumber, fieldByPlace } from '#common/race/carTables.ts';
import { gapToLeader } from '#common/race/relativeGap.ts';
import { nameIn } from '../../../../core/drivers/useDriverCode.ts';
import type { TakeoverStingProps } from '../contracts.ts';

/**
 * A null session leaves the last row without words, and the generic one takes its place.
 */
export interface RaceWords {
  readonly cars: readonly StandingsCar[];
  readonly session: Pick<SessionPayload, 'seriesName' | 'roundLabel' | 'trackName'> | null;
}

/**
 * Counted in characters, the separators included.
 */
const SHORTEST_ROW = 90;
const dot = ' • ';

/**
 * Each row but the third ends with the separator, so repeated copies join without a seam. The
 * position in the list is the position on the wall.
 */
const genericRows = [
  'SECTOR • APEX • TRAP • BRAKE • ',
  'PUSH • GAP • DELTA • SPLIT • ',
  '',
  'LAP • STINT • PACE • TRACTION • ',
  'ENTRY • EXIT • KERB • SLIPSTREAM • ',
];

export function takeoverWordRows(
  mode: TakeoverPreset['wallSource'],
  customText: string,
  race: RaceWords,
  focus: StandingsCar | null,
  lapWord: (lap: number) => string,
): readonly string[] {
  return rowsOf(mode, customText, race, focus, lapWord).map((row, index) => {
    const text = index === 2 ? '' : row || (genericRows[index] ?? '');
    // "PUSH • GAP • DELTA • SPLIT • " has 29 characters, so it is repeated 4 times to get past 90;
    // a long text still appears twice. The empty row must be sorted out first, as dividing by its
    // length gives Infinity and `repeat` throws on that.
    return text === '' ? '' : text.repeat(Math.max(2, Math.ceil(SHORTEST_ROW / text.length)));
  });
}

function rowsOf(
  mode: TakeoverPreset['wallSource'],
  customText: string,
  { cars, session }: RaceWords,
  focus: StandingsCar | null,
  lapWord: (lap: number) => string,
): readonly string[] {
  if (mode === 'generic') return genericRows;
  if (mode === 'custom') {
    const lines = customText.split('\n').filter((line) => line.trim());
    // Goes round when there are too few lines: A and B give A, B, A, B, while three lines give A,
    // B, C, A. With no lines it is not called.
    const line = (index: number) => row([lines[index % lines.length]?.trim()]);
    return lines.length === 0 ? genericRows : [line(0), line(1), '', line(2), line(3)];
  }
  if (cars.length === 0) return genericRows;
  const order = fieldByPlace(cars);
  const [leader] = order;
  // The Set keeps the first of two equal entries, so the focused car moves to the front and is not
  // named again in its place. That works by identity: `focus` must be the very object from `cars`,
  // not a copy.
  const names = [...new Set([...(focus ? [focus] : []), ...order])].slice(0, 8).map((car) => {
    const name = `${surnameOf(car.driverName, cars)} ${car.carNumber}`.trim();
    return car === focus ? `[ ${name} ]` : name;
  });
  // The focused car first, then the second to the sixth. A missing or zero gap becomes an empty
  // text, which `row` leaves out.
  const gaps = [...new Set([...(focus ? [focus] : []), ...order.slice(1, 6)])].map((car) => {
    const gap = gapToLeader(car);
    return gap ? formatDelta(gap, 3) : '';
  });
  // The defaults cover an order without a leader; they apply to `undefined` only, so a null lap
  // time is tested again below.
  const { lapsCompleted = 0, lastLapTimeSec = null, driverName = '', position } = leader ?? {};
  return [
    row(names.filter((name) => name.length > 1)),
    row(gaps),
    '',
    row([
      lapsCompleted > 0 && lapWord(lapsCompleted),
      lastLapTimeSec !== null && lastLapTimeSec > 0 && formatLapTime(lastLapTimeSec),
      driverName && isPlaced(position) && `P${position} ${surnameOf(driverName, cars)}`,
    ]),
    row([session?.seriesName, session?.roundLabel, session?.trackName]),
  ];
}

type Subject = Pick<TakeoverStingProps, 'subjectCarNumber' | 'subjectCarIdx'>;

/** The car that a replay is about. Cars of two classes may have the same number. */
export function subjectOf(
  cars: readonly StandingsCar[],
  { subjectCarNumber = '', subjectCarIdx }: Subject,
): StandingsCar | null {
  return carByNumber(cars, subjectCarNumber, subjectCarIdx);
}

/** The cars, that of a replayed incident with who drove it then. */
export function carsOfThen(
  cars: readonly StandingsCar[],
  driverChanges: SessionPayload['driverChanges'],
  about: Subject & Pick<TakeoverStingProps, 'incident'>,
): readonly StandingsCar[] {
  const { incident } = about;
  const subject = subjectOf(cars, about);
  // The newest change comes first.
  const change =
    incident &&
    driverChanges.findLast(({ carIdx, atLap }) => carIdx === subject?.carIdx && atLap >= incident.lap);
  if (!change?.fromDriver) return cars;
  // The subject becomes a new object, so a focus for the rows has to be picked from the returned
  // list: the old object would no longer match.
  return cars.map((car) => (car === subject ? { ...car, driverName: change.fromDriver } : car));
}

/**
 * Leaves out what is empty and closes with a separator: Cup, null and Hill become "CUP • HILL • ".
 * With nothing to say it returns an empty string, which makes the caller fall back.
 */
function row(parts: readonly (string | false | null | undefined)[]): string {
  const said = parts.filter(Boolean);
  return said.length === 0 ? '' : said.join(dot).toUpperCase() + dot;
}

export function surnameOf(name: string, cars: readonly StandingsCar[]): string {
  return nameIn('surname', name, cars).toUpperCase();
}
