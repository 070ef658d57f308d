// The classes and divisions that a league gives its drivers, as classes of the race.
import type { KnownClass } from '#common/domain/bridge/roster.ts';
import type { Settings } from '#common/domain/settings.ts';
import { nameKey } from '#common/league/points/findEntries.ts';
import type { RosterRow } from '#common/league/roster/parseRosterCsv.ts';
import { FIRST_ROSTER_CLASS, ROSTER_CLASS_COLOURS, ROSTER_CLASS_IDS } from './constants.ts';

/**
 * Name, id and colour come together or not at all. A driver with a division alone has only
 * `division`.
 */
export interface DriverClass {
  className?: string;
  classId?: number;
  classColor?: string;
  division?: string;
}

export interface RosterClassCatalogue {
  byCustId: ReadonlyMap<number, DriverClass>;
  /** Under their `nameKey`. */
  byClassName: ReadonlyMap<string, DriverClass>;
  /**
   * By the trimmed name as the league writes it, so 'GT3' and 'gt3' are two classes here.
   */
  classIdByName: ReadonlyMap<string, number>;
  /** Drivers with a class. */
  assignedCount: number;
  divisionNames: readonly string[];
  /** Teams whose drivers are in several classes or divisions. */
  conflictTeams: readonly string[];
}

type ClassRow = Pick<RosterRow, 'custId' | 'carClass' | 'division' | 'team'>;

export function classColours(rows: Iterable<ClassRow>): RosterClassCatalogue {
  const drivers = [...rows].map(({ custId, carClass, division, team }) => ({
    ...{ custId, carClass: carClass?.trim(), division: division?.trim(), team: team?.trim() },
  }));
  // Without a locale: the colours must be the same on every machine.
  const names = [...new Set(drivers.flatMap(({ carClass }) => carClass || []))].sort();
  // The sorted order matters twice: it settles which name gets a contested id and which colour
  // each class takes.
  const classIdByName = assignIds(names);
  const classes = new Map<string, DriverClass>();
  for (const [index, className] of names.entries()) {
    const classId = classIdByName.get(className);
    // Colours go by place in the sorted list and start over when they run out. Unlike an id, a
    // colour can therefore move on when a class that sorts earlier is added.
    const classColor = ROSTER_CLASS_COLOURS[index % ROSTER_CLASS_COLOURS.length];
    // Names beyond the number of ids have none and are left out. Their drivers stay in `byCustId`,
    // but without a class, and are not counted as assigned.
    if (classId) classes.set(className, { className, classId, classColor });
  }

  const byCustId = new Map<number, DriverClass>();
  const groupsOfTeam = new Map<string, Set<string>>();
  for (const { custId, carClass, division, team } of drivers) {
    if (!carClass && !division) continue;
    byCustId.set(custId, { ...classes.get(carClass ?? ''), ...(division && { division }) });
    if (!team) continue;
    const groups = groupsOfTeam.get(team) ?? new Set();
    // A team whose rows give 'GT3|Pro' and 'GT3|Am' has two groups and is reported as mixed.
    // Drivers with neither class nor division were skipped above and cause no conflict.
    groupsOfTeam.set(team, groups.add(`${carClass ?? ''}|${division ?? ''}`));
  }
  return {
    byCustId,
    byClassName: new Map([...classes].map(([name, entry]) => [nameKey(name), entry])),
    classIdByName,
    assignedCount: [...byCustId.values()].filter(({ classId }) => classId).length,
    divisionNames: [...new Set(drivers.flatMap(({ division }) => division || []))].sort(),
    conflictTeams: [...groupsOfTeam].filter(([, groups]) => groups.size > 1).map(([team]) => team),
  };
}

/** From the name itself, so a class keeps its id, and the settings made for it, when others come and go. */
function assignIds(names: readonly string[]): Map<string, number> {
  const ids = new Map<string, number>();
  const taken = new Set<number>();
  // The cut also makes the search below end: with no more names than places, there is a free one
  // for each name.
  for (const name of names.slice(0, ROSTER_CLASS_IDS)) {
    let place = hash(name) % ROSTER_CLASS_IDS;
    // A taken place sends the name to the next one, and from the last place round to 0.
    while (taken.has(place)) place = (place + 1) % ROSTER_CLASS_IDS;
    taken.add(place);
    ids.set(name, FIRST_ROSTER_CLASS + place);
  }
  return ids;
}

function hash(text: string): number {
  let value = 0;
  // `Math.imul` and `>>> 0` keep the value a whole number from 0 to 2^32 - 1, so the remainder
  // taken from it can't be negative. 'AB' gives 65, then 65 * 31 + 66 = 2081.
  for (const char of text) value = (Math.imul(value, 31) + (char.codePointAt(0) ?? 0)) >>> 0;
  return value;
}

/** The league's classes and those that the operator has named, for lists to choose from. */
export function classCatalogue(
  { byCustId }: Pick<RosterClassCatalogue, 'byCustId'>,
  { classNames, classColors }: Pick<Settings, 'classNames' | 'classColors'>,
): KnownClass[] {
  const known = new Map<number, KnownClass>();
  for (const { classId, className, classColor } of byCustId.values()) {
    if (classId && className && !known.has(classId))
      known.set(classId, { classId, className, ...(classColor && { classColor }) });
  }
  // The operator's name replaces the league's but keeps its colour. An id that no roster driver
  // has is added too, without a colour for now.
  for (const [id, name] of Object.entries(classNames)) {
    const classId = Number(id);
    known.set(classId, { ...known.get(classId), classId, className: name });
  }
  for (const [classId, entry] of known) {
    const classColor = classColors[classId] ?? '';
    // Only a full six-digit hex colour replaces the league's; with anything else the entry stays
    // as it is. Setting a key that is already in the map is fine during the loop, as it isn't
    // visited again.
    if (/^#[\da-f]{6}$/i.test(classColor)) known.set(classId, { ...entry, classColor });
  }
  return [...known.values()].sort((a, b) => a.className.localeCompare(b.className) || a.classId - b.classId);
}
