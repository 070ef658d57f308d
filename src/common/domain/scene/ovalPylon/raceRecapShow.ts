/*
 * Holds the race recap's show mode, hold and last fire beside the shared card-moment fields; as a
 * cycle card, the recap may also take a pit-cycle moment.
 */
import { counter, int, oneOf, orNull, section, type ValueOf } from '../section.ts';
import { cardAutoFields } from './cardAuto.ts';

export const raceRecapShow = section({
  show: oneOf(['always', 'fired']),
  holdSec: int(20, 0, 120),
  /** Wall clock of the last fire, in milliseconds. */
  fire: orNull(counter()),
  ...cardAutoFields('raceRecap'),
});
export type RaceRecapShow = ValueOf<typeof raceRecapShow>;

export function raceRecapSettings(ovalPylon: { readonly raceRecapShow: RaceRecapShow }): RaceRecapShow {
  return ovalPylon.raceRecapShow;
}
