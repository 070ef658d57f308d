import './ui.css';
import { splitDriverName } from '#common/race/driverNames.ts';

/**
 * A driver's name on one line, in the direction of its script: without room for all of it the first name goes, and only
 * then is the surname cut.
 */
export function PersonName({ name }: { name: string }) {
  const { last } = splitDriverName(name);
  const first = name.trim().slice(0, name.trim().length - last.length);
  return (
    <span className="ui-person" dir="auto">
      {first && <span>{first}</span>}
      <span>{last}</span>
    </span>
  );
}
