import { isReplaced } from './isReplaced.ts';
import type { FormRow } from './rows.ts';

/** Settings that only the built-in drawing has: a design in its place leaves them aside. */
export function ofBuiltIn(rows: readonly FormRow[]): readonly FormRow[] {
  const isWords = ({ kind }: FormRow) => kind === 'head' || kind === 'note' || kind === 'warning';
  return rows.map((row) => (isWords(row) ? row : { ...row, unused: isReplaced }));
}
