import './ui.css';
import { initialOf, splitDriverName } from '#common/race/driverNames.ts';
import { useNamesakes } from '../drivers/useNamesakes.ts';

/**
 * A driver's name on one line, in the direction of its script: without room for all of it an initial stands for the first
 * name; then that goes, too, and only then is the surname cut. Beside a namesake the initial stays: it tells them apart.
 */
export function PersonName({ name }: { name: string }) {
  const parts = splitDriverName(name);
  const initial = initialOf(parts.first);
  const hasNamesake = useNamesakes()(name) && initial !== '';
  const whole = name.trim();
  const surnameAt = Math.max(0, whole.lastIndexOf(parts.last));
  const [first, last] = [whole.slice(0, surnameAt), whole.slice(surnameAt)];
  return (
    <span className="ui-person" dir="auto">
      <span>
        {first && <span>{first}</span>}
        <span>{last}</span>
      </span>
      <span
        aria-hidden
        className="ui-person-short"
        data-initial={hasNamesake ? '' : initial && `${initial}. `}
        data-last={hasNamesake ? `${initial}. ${parts.last}` : parts.last}
      />
    </span>
  );
}
