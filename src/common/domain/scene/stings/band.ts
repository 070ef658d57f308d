/*
 * Reduces the band's settings from the inside out: moments without a change go first, then the
 * whole band if neither logo nor moment is left.
 */
import { STING_KINDS } from '../../stings.ts';
import { chosenColour } from '../chosenColour.ts';
import { hasKeys, onlyIf } from '../onlyIf.ts';
import { bool, filledText, int, map, oneOf, optional, section, type ValueOf } from '../section.ts';
import { STING_LOGOS } from './presets.ts';

/**
 * Unset fields must stay absent, because a filled-in default would count as a change.
 */
const moment = section({
  color: chosenColour(),
  label: optional(filledText(24)),
  hideLabel: optional(bool(false)),
  holdMs: optional(int(2100, 800, 5000)),
});
export type BandMomentLook = ValueOf<typeof moment>;

/** The operator's changes to the standard band, for each moment. Absent while nothing is changed. */
export const band = optional(
  onlyIf(
    section({
      logo: optional(oneOf(STING_LOGOS)),
      moments: map(onlyIf(moment, hasKeys), { keys: STING_KINDS }),
    }),
    (value) => value.logo !== undefined || hasKeys(value.moments),
  ),
);
