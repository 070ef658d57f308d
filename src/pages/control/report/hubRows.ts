// The finish of a race as the league's own tools read it.
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import { type FinishStatus, isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';
import { withoutExcludedCars } from '#common/domain/scene/excludedEntities.ts';
import type { ExcludedEntities } from '#common/domain/scene/switches.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { lapsBehind } from '#common/race/lapsDown.ts';
import { gapToLeader } from '#common/race/relativeGap.ts';

export interface HubRow {
  readonly custId: number;
  readonly name: string;
  readonly car: string;
  readonly team: string;
  readonly class: string;
  readonly finish: number;
  readonly classFinish: number;
  readonly start: number | null;
  readonly laps: number;
  readonly incidents: number | null;
  readonly status: FinishStatus | 'disqualified';
  readonly bestLapMs: number | null;
  readonly gap: HubGap;
}

/** Seconds, or laps. */
export type HubGap = number | { readonly lapsDown: number } | null;

/**
 * Limits for what goes into the rows: cars past the 200th are skipped, and longer texts are cut.
 */
const MAX_ROWS = 200;
const MAX_CUST_ID = 99_999_999;
const MAX_LETTERS = { name: 80, car: 8, team: 80, class: 40 } as const;

/**
 * Puts the cars in finishing order and makes one row of each, numbered without holes. `skipped`
 * tells how many cars got no row.
 */
export function hubResultRows(
  { cars, sessionKind }: Pick<FrozenReport, 'cars' | 'sessionKind'>,
  excluded: ExcludedEntities,
): { rows: HubRow[]; skipped: number } {
  const wanted = withoutExcludedCars(cars, excluded);
  const placeOf = ({ position }: SimCar) => (isPlaced(position) ? position : Infinity);
  // Placed cars come first, by place; the others follow by laps and then by car index, which makes
  // the order the same each time. Equal places are tested first because two unplaced cars would
  // give `Infinity - Infinity`, which is NaN. `filter` has made a new array, so sorting leaves the
  // report's own alone.
  const ordered = wanted
    .filter(({ custId }) => isWholeWithin(custId, 1, MAX_CUST_ID))
    .sort((a, b) =>
      placeOf(a) === placeOf(b)
        ? b.lapsCompleted - a.lapsCompleted || a.carIdx - b.carIdx
        : placeOf(a) - placeOf(b),
    );
  const known = new Set<number>();
  // A driver listed twice keeps the better entry, as the list is already sorted. `add` returns the
  // set, which counts as true, so the first one passes the filter.
  const kept = ordered.filter(({ custId }) => !known.has(custId) && known.add(custId)).slice(0, MAX_ROWS);
  const [leader] = kept;
  const counts = new Map<string, number>();
  const rows = kept.map((car, index): HubRow => {
    const { custId, className, classPosition, position, startPosition, lapsCompleted, incidentCount } = car;
    // Counts the cars of a class in finishing order, as a stand-by for `classFinish`. In the order
    // A, B, A, an unplaced third car gets `finish` 3 and `classFinish` 2.
    const count = (counts.get(className) ?? 0) + 1;
    counts.set(className, count);
    const time = car.bestLapTimeSec;
    return {
      custId,
      name: cut(car.driverName, MAX_LETTERS.name),
      car: cut(car.carNumber, MAX_LETTERS.car),
      team: cut(car.team ?? '', MAX_LETTERS.team),
      class: cut(className, MAX_LETTERS.class),
      finish: index + 1,
      classFinish: isPlaced(classPosition) && isPlaced(position) ? classPosition : count,
      start: isPlaced(startPosition) ? startPosition : null,
      laps: Math.max(0, lapsCompleted),
      incidents: incidentCount !== null && incidentCount >= 0 ? Math.round(incidentCount) : null,
      status: statusOf(car),
      bestLapMs: time && Number.isFinite(time) && time > 0 ? Math.round(time * 1000) : null,
      gap: gapOf(car, leader, sessionKind !== 'race'),
    };
  });
  // Covers excluded cars, those without a usable number, doubles and those above the limit: 30
  // cars with one excluded and two without a number give 27 rows and 3 skipped.
  return { rows, skipped: cars.length - rows.length };
}

function statusOf({ carFlag, finish }: SimCar): HubRow['status'] {
  if (carFlag === 'dsq') return 'disqualified';
  return finish?.status ?? 'running';
}

/**
 * The leader is the first row kept, not the first of the race, and has a gap of 0. Retired and
 * disqualified cars have none. For the others whole laps go before seconds, and a negative or
 * unknown time becomes null.
 */
function gapOf(car: SimCar, leader: SimCar | undefined, isNonRace: boolean): HubGap {
  if (!leader || car === leader) return 0;
  const status = statusOf(car);
  if (status === 'retired' || status === 'disqualified') return null;
  const seconds = (value: number | null) => (value !== null && value >= 0 ? value : null);
  const lapsDown = lapsBehind(leader, car, { isNonRace, isOver: true });
  return lapsDown ? { lapsDown } : seconds(gapToLeader(car));
}

export function hubCsv(rows: readonly HubRow[]): string {
  const lines = rows.map(({ gap, ...row }) => ({
    ...row,
    gapSec: typeof gap === 'number' ? gap : null,
    lapsDown: gap !== null && typeof gap === 'object' ? gap.lapsDown : null,
  }));
  // Heads and values rely on each row having the same keys in the same order, so the row literal
  // above also sets the order of the columns. No rows give an empty text, without heads.
  const heads = Object.keys(lines[0] ?? {});
  return [heads, ...lines.map(Object.values)].map((line) => line.map(csvCell).join(',')).join('\r\n');
}

/** A name that begins like a formula would be one in a spreadsheet. */
function csvCell(value: string | number | null): string {
  const text = typeof value === 'string' ? value.replace(/^(?=[=+\-@\t\r])/, "'") : String(value ?? '');
  // Quotes are doubled inside a quoted cell: `Ada "Ace", Jr` becomes `"Ada ""Ace"", Jr"`.
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

/** "League-Round-Race-2026-12-30.csv". */
export function hubFileName(parts: readonly (string | null | undefined)[], date: Date): string {
  // The day here: at Greenwich an evening race in America is one of tomorrow.
  const words = [...parts, date.toLocaleDateString('sv-SE')].map((part) =>
    (part ?? '').replace(/[^\p{L}\p{N}]+/gu, '-').replace(/^-|-$/g, ''),
  );
  // Empty parts are dropped, so `GT Cup`, null and `Race` give `GT-Cup-Race-2026-12-30.csv`
  // without a double dash.
  return `${words.filter(Boolean).join('-')}.csv`;
}

/**
 * Cuts by code points, not by UTF-16 units, so a character made of two units isn't split.
 */
function cut(text: string, letters: number): string {
  return [...text.trim()].slice(0, letters).join('');
}
