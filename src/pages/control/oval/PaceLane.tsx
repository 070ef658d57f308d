/*
 * Draws one lane as an ordered list with position, car number, driver and class colour for each
 * car. The pace car is marked by its index with a class and a badge. Order and texts come from the
 * caller, and nothing is sorted or translated here.
 */
import type { CSSProperties } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { PersonName } from '../../core/ui/PersonName.tsx';
import { classPositionText } from '../../logic/race/positionText.ts';

interface Props {
  title: string;
  /**
   * Already in running order; a car may appear only once, as its index is the key of the list
   * entry.
   */
  slots: readonly { readonly car: StandingsCar }[];
  /**
   * Null matches no car, so no entry is marked.
   */
  paceCarIdx: number | null;
  paceTag: string;
}

/** One line of cars behind the pace car, the first one on top. */
export function PaceLane({ title, slots, paceCarIdx, paceTag }: Props) {
  return (
    <section className="ovl-lane" aria-label={title}>
      <h3>{title}</h3>
      <ol>
        {slots.map(({ car: { carIdx, position, carNumber, driverName, classColor } }) => (
          <li
            key={carIdx}
            className={carIdx === paceCarIdx ? 'pace' : ''}
            style={{ '--cls': classColor } as CSSProperties}
          >
            <span>{classPositionText(position)}</span>
            <b>
              <i className="ui-hash">#</i>
              {carNumber}
            </b>
            <PersonName name={driverName} />
            {carIdx === paceCarIdx && <Badge>{paceTag}</Badge>}
          </li>
        ))}
      </ol>
    </section>
  );
}
