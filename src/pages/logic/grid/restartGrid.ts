// The two lines behind the pace car, as a grid with numbered slots.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';

export interface RestartEntry {
  car: StandingsCar;
  /** 0 inside, 1 outside. */
  line: number;
  /** Counted from the first row of the line. */
  row: number;
  /** As the simulator counts. */
  rawRow: number;
  /** Place on the grid, from 1. */
  slot: number;
}

export interface RestartGrid {
  inside: RestartEntry[];
  outside: RestartEntry[];
  count: number;
}

export function restartGrid(cars: readonly StandingsCar[]): RestartGrid {
  const lined = cars
    .flatMap((car) => {
      const { paceLine: line, paceRow: rawRow } = car;
      return isOnRoad(car) && line !== null && rawRow !== null ? { car, line, rawRow } : [];
    })
    .sort((a, b) => a.rawRow - b.rawRow || a.car.position - b.car.position);
  const inside = lined.filter(({ line }) => line <= 0);
  const outside = lined.filter(({ line }) => line > 0);
  return {
    inside: numbered(inside, outside.length, 1),
    outside: numbered(outside, inside.length, 2),
    count: lined.length,
  };
}

/** Slots alternate between the lines; the rest of the longer one follows in single file. */
function numbered(
  line: readonly Omit<RestartEntry, 'row' | 'slot'>[],
  besideCount: number,
  firstSlot: 1 | 2,
): RestartEntry[] {
  const firstRow = line[0]?.rawRow ?? 0;
  return line.map((entry, index) => ({
    ...entry,
    row: entry.rawRow - firstRow,
    slot: index < besideCount ? 2 * index + firstSlot : besideCount + index + 1,
  }));
}

/** On the road with the field, not in or near the pits. */
export function isOnRoad({ trackLoc, onPitRoad }: StandingsCar): boolean {
  return !onPitRoad && (trackLoc === 'on-track' || trackLoc === 'off-track');
}

export function hasPaceSlot({ paceLine, paceRow }: StandingsCar): boolean {
  return paceLine !== null && paceRow !== null;
}

/**
 * Whether the lines are as they will be at the start: without gaps, and in double file without a car that still has to
 * take its place. `pitCycle`: cars that have been in the pits; nobody waits for them.
 */
export function isLineupComplete(
  { inside, outside, count }: RestartGrid,
  doubleFile: boolean,
  cars: readonly StandingsCar[],
  pitCycle: ReadonlySet<number>,
): boolean {
  if (inside.length === 0 || !isWholeLine(inside, 0) || !isWholeLine(outside, 1)) return false;
  if (!doubleFile) return outside.length === 0;
  if (outside.length > inside.length + 1 || (outside.length === 0 && count > 1)) return false;
  const tail = inside.slice(outside.length + 1).map(({ car }) => car.position);
  const last = Math.max(0, ...tail);
  return !cars.some(
    (car) =>
      isOnRoad(car) &&
      !hasPaceSlot(car) &&
      !pitCycle.has(car.carIdx) &&
      isPlaced(car.position) &&
      car.position < last,
  );
}

function isWholeLine(entries: readonly RestartEntry[], line: number): boolean {
  return (
    (entries[0]?.rawRow ?? 0) <= 1 &&
    entries.every((entry, index) => entry.row === index && entry.line === line)
  );
}

/** The share of the cars to be expected that stand in the line. */
export function lineupCoverage(
  { count }: RestartGrid,
  cars: readonly StandingsCar[],
  pitCycle?: ReadonlySet<number>,
): number {
  const expected = cars.filter((car) => isOnRoad(car) && (hasPaceSlot(car) || !pitCycle?.has(car.carIdx)));
  return expected.length > 0 ? count / expected.length : 0;
}
