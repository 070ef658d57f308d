/*
 * Splits a name, sets a first part, if there is one, in a span of its own and the surname in the
 * chosen tag.
 */
import { inOwnDirection } from '../inOwnDirection.tsx';
import { splitNvName } from './nvText.ts';

/** A name with its surname standing out. */
export function NvName({ name, last: Last = 'b' }: { name: string; last?: 'b' | 'strong' | 'span' }) {
  const { first, last } = splitNvName(name);
  return inOwnDirection(
    name,
    <>
      {first && <span className="nv-lt">{first} </span>}
      <Last>{last}</Last>
    </>,
  );
}
