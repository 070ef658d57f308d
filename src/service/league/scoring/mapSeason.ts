/*
 * Reads two things from a season's reply: the table of its classes, and the points rules for a
 * championship. Both take loosely shaped fields through the same readers, so missing or odd values
 * drop out instead of throwing. The two functions don't depend on each other and change nothing in
 * the reply.
 */
import { defaultPointsRules } from '#common/domain/league/points.ts';
import type { PointsRules } from '#common/league/points/types.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { recordOf, recordsOf } from '../hosted/fields.ts';
import { filled, finite, present } from './replyFields.ts';

export interface YazrekClassEntry {
  className: string;
  divisions: string[];
  carIds: number[];
  iRacingClassName?: string;
  classOrder?: number;
}

export interface YazrekClassTable {
  classes: YazrekClassEntry[];
  hasDivisions: boolean;
  isMultiClass: boolean;
  isTeam: boolean;
  seasonName?: string;
}

/** Classes without an order of their own come last. */
const LAST = Number.MAX_SAFE_INTEGER;

export function mapYazrekClassTable(reply: Fields): YazrekClassTable {
  const season = recordOf(reply.season);
  const classes = recordsOf(recordOf(season.classes).classEntries).flatMap(
    (entry) => mapYazrekClass(entry) ?? [],
  );
  // Sorts by the given order, then by name. Orders 1, none and 0 come out as 0, 1, none.
  classes.sort(
    (a, b) => (a.classOrder ?? LAST) - (b.classOrder ?? LAST) || (a.className < b.className ? -1 : 1),
  );
  return {
    classes,
    hasDivisions: season.hasDivisions === true,
    isMultiClass: season.isMultiClass === true,
    isTeam: season.isTeam === true,
    ...present({ seasonName: filled(season.seasonName) ?? filled(season.name) }),
  };
}

function mapYazrekClass(entry: Fields): YazrekClassEntry | undefined {
  const className = filled(entry.className);
  if (!className) return undefined;
  // A division may be plain text or a record with a name; both forms are read below.
  const divisions = Array.isArray(entry.divisionsInClass) ? entry.divisionsInClass : [];
  return {
    className,
    divisions: distinct(divisions.map((division) => filled(division) ?? filled(recordOf(division).name))),
    carIds: distinct(recordsOf(entry.carsInClass).map(({ carId }) => finite(carId))),
    ...present({ iRacingClassName: filled(entry.iRacingClassName), classOrder: finite(entry.classOrder) }),
  };
}

/**
 * A Set keeps the order of first appearance, so the service's order survives.
 */
function distinct<T>(values: readonly (T | undefined)[]): T[] {
  return [...new Set(values.filter((value) => value !== undefined))];
}

/** The season's points for a place. Bonuses are in the totals already. */
export function pointsFromYazrekSeason(reply: Fields, base: PointsRules = defaultPointsRules()): PointsRules {
  const { eventPoints } = recordOf(recordOf(reply.season).points);
  const tables = recordsOf(recordOf(eventPoints).eventPointsDriver);
  // A table counts for everybody when none of its three limits is set; null and absent are the
  // same here.
  const forAll = tables.find(
    ({ appliesToClass, appliesToDivision, appliesToEntryType }) =>
      (appliesToClass ?? appliesToDivision ?? appliesToEntryType ?? null) === null,
  );
  // With limited tables only, the first one has to do.
  const { points } = forAll ?? tables[0] ?? {};
  // Entries that aren't numbers are dropped and the rest move up: 50, 'x', 40 gives second place
  // 40.
  const positionPoints = (Array.isArray(points) ? points : []).flatMap((value) => finite(value) ?? []);
  // Spread order matters: the base gives way to the season's places if there are any, and the
  // zeros overrule its bonuses and dropped results in any case.
  return {
    ...base,
    ...(positionPoints.length > 0 && { positionPoints }),
    polePoints: 0,
    fastestLapPoints: 0,
    mostLapsLedPoints: 0,
    leadALapPoints: 0,
    dropWorst: 0,
  };
}
