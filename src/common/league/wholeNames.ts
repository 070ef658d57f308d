import { isHeadOf } from '../domain/columns/csv.ts';

const firstNames = ['vorname', 'firstname', 'givenname', 'forename'];
const surnames = [
  ...['nachname', 'familienname', 'surname', 'lastname', 'familyname'],
  ...['apellido', 'apellidos', 'sobrenome'],
];
/** Heads whichever of the two the other column isn't. */
const names = ['name', 'nombre', 'nome'];

/** Some files begin with the event. */
const LINES_BEFORE_HEADS = 20;

/** Many clubs keep first name and surname in columns of their own: as one, with the head "name". */
export function withWholeNames(table: string[][]): string[][] {
  for (const [at, heads] of table.slice(0, LINES_BEFORE_HEADS).entries()) {
    const columnOf = (known: readonly string[]) => heads.findIndex((head) => isHeadOf(head, known));
    const [first, last, other] = [firstNames, surnames, names].map(columnOf) as [number, number, number];
    const [from, into] = [first < 0 ? other : first, last < 0 ? other : last];
    if (from < 0 || into < 0 || from === into) continue;
    return table.map((cells, line) => {
      if (line < at) return cells;
      const whole = line === at ? 'name' : wholeName(cells[from], cells[into]);
      return Array.from({ length: Math.max(cells.length, from + 1, into + 1) }, (_, column) => {
        if (column === into) return whole;
        return column === from ? '' : (cells[column] ?? '');
      });
    });
  }
  return table;
}

/** One of the columns may hold the whole name all the same. */
function wholeName(first = '', last = ''): string {
  const words = first.split(/\s+/).filter(Boolean);
  const lastWords = last.split(/\s+/).filter(Boolean);
  if (lastWords.every((word) => words.includes(word))) return words.join(' ');
  return [...words.filter((word) => !lastWords.includes(word)), ...lastWords].join(' ');
}
