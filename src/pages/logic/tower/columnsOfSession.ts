import { oncePer } from '#common/lib/oncePer.ts';

/**
 * Outside races the best lap is what counts, and the gaps beside it are to that one: it stands in the place of the last.
 * The same list for the same columns.
 */
export function columnsOfSession<Column extends string>(
  columns: readonly Column[],
  isNonRace: boolean,
): readonly (Column | 'best')[] {
  return isNonRace ? (withBestLap(columns) as readonly (Column | 'best')[]) : columns;
}

const withBestLap = oncePer((columns: readonly string[]) =>
  columns.includes('best') ? columns : columns.map((key) => (key === 'last' ? 'best' : key)),
);
