import { onlyIf } from './onlyIf.ts';
import { colour, optional } from './section.ts';

/** A colour that is absent while the look's own applies. */
export function chosenColour() {
  return optional(onlyIf(colour(), (value) => value !== ''));
}
