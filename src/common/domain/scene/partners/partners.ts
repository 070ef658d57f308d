import { address } from '../address.ts';
import { chosenColour } from '../chosenColour.ts';
import { hasKeys, onlyIf } from '../onlyIf.ts';
import {
  bool,
  decimal,
  filledText,
  list,
  oneOf,
  optional,
  record,
  required,
  text,
  type ValueOf,
} from '../section.ts';

const partner = record({
  id: required(filledText(64)),
  name: text(60),
  logo: address(),
  /** For light backgrounds. */
  logoLight: optional(address()),
  /** Draws the logo in one colour, so that it fits every look. */
  knockout: bool(true),
  scale: optional(onlyIf(decimal(1, 0.4, 2), (scale) => scale !== 1)),
  /** The plate behind the logo; absent = chosen from the logo. */
  bay: optional(oneOf(['dark', 'light'])),
  colors: optional(
    onlyIf(record({ background: chosenColour(), text: chosenColour(), accent: chosenColour() }), hasKeys),
  ),
  /** Stands beside the logo. */
  caption: optional(filledText(60)),
});
export type Partner = ValueOf<typeof partner>;

/** The broadcast's partners; all other settings name them by id. */
export const partners = list(partner, { max: 60, by: (one) => one.id });
