import { address } from './address.ts';
import { oneOf, orNull, record, text, type ValueOf } from './section.ts';

/** A mark beside the driver's name for the place in the championship. An image wins over the text. */
export function championshipBadge() {
  return record({
    /** "inField": not eliminated; "aboveCut": advancing or above the cut line. */
    show: oneOf(['off', 'always', 'inField', 'aboveCut']),
    text: text(12),
    imageUrl: orNull(address()),
  });
}
export type ChampionshipBadge = ValueOf<ReturnType<typeof championshipBadge>>;
