// The lists of cars in a design.
import { listLimits } from '#common/document/format/limits.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';

/** How many cars the longest list of the standings shows, of a field of so many. */
export function standingsRows(design: object, cars: number): number {
  const counts = parts(design).flatMap(({ type, list, rowCount }) => {
    const isOfCars =
      type === 'repeater' && isRecord(list) && (isStandings(list) || list.type === 'standingsByClass');
    if (!isOfCars || typeof rowCount !== 'number') return [];
    return Math.min(rowCount, listLimits.rows, longest(list), cars);
  });
  return Math.max(0, ...counts);
}

/** The design with the cars of one class in place of the whole field. */
export function ofClass<T>(part: T, classId: number): T {
  if (Array.isArray(part)) return part.map((entry) => ofClass(entry, classId)) as T;
  if (!isRecord(part)) return part;
  const copy = Object.fromEntries(
    Object.entries(part).map(([name, value]) => [name, ofClass(value, classId)]),
  );
  return { ...copy, ...classSelector(part, classId), ...classList(part, classId) } as T;
}

function classSelector({ type }: Fields, classId: number): Fields {
  return type === 'byPosition' ? { type: 'byClassPosition', classId } : {};
}

function classList({ type, list, rowCount, maxItems }: Fields, classId: number): Fields {
  if ((type !== 'repeater' && type !== 'ticker') || !isRecord(list) || !isStandings(list)) return {};
  const cap = (count: unknown) => (typeof count === 'number' ? Math.min(count, longest(list)) : count);
  return {
    list: { type: 'standingsByClass', classId },
    ...(type === 'repeater' ? { rowCount: cap(rowCount) } : { maxItems: cap(maxItems) }),
  };
}

/** Of the whole field. */
function isStandings({ type }: Fields): boolean {
  return type === 'standingsAll' || type === 'topN';
}

function longest({ type, n }: Fields): number {
  return type === 'topN' && typeof n === 'number' ? n : Number.POSITIVE_INFINITY;
}

/** All records in it, at any depth. */
function parts(part: unknown): Fields[] {
  if (Array.isArray(part)) return part.flatMap(parts);
  return isRecord(part) ? [part, ...Object.values(part).flatMap(parts)] : [];
}
