import './ui.css';
import { initialOf, splitDriverName } from '#common/race/driverNames.ts';

/**
 * A driver's name on one line, in the direction of its script: without room for all of it an initial stands for the first
 * name, which tells namesakes apart; then that goes, too, and only then is the surname cut.
 */
export function PersonName({ name }: { name: string }) {
  const { last } = splitDriverName(name);
  const first = name.trim().slice(0, name.trim().length - last.length);
  const initial = initialOf(first);
  return (
    <span className="ui-person" dir="auto">
      <span>
        {first && <span>{first}</span>}
        <span>{last}</span>
      </span>
      <span
        aria-hidden
        className="ui-person-short"
        data-initial={initial && `${initial}. `}
        data-last={last}
      />
    </span>
  );
}
