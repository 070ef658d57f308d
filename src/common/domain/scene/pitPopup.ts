import { bool, decimal, int, oneOf, section, type ValueOf } from './section.ts';

/** The cards of cars in the pit lane. */
export const pitPopup = section({
  /** "race" = from the start on, "racing" = not under caution or after the flag. */
  showDuring: oneOf(['race', 'racing']),
  order: oneOf(['arrival', 'position']),
  /** From the lane's entry, or only once the car stands in its box. */
  showOn: oneOf(['lane', 'box']),
  positionMode: oneOf(['overall', 'class']),
  /** Only cars at or above this place; 0 = all. */
  topOnly: int(0, 0, 63),
  /** How long a finished card stays. */
  holdSec: decimal(8, 0, 120),
  maxCards: int(4, 1, 12),
  /** A car that stands longer loses its card; 0 = never. */
  maxStopSec: decimal(300, 0, 86_400),
  showCycleDelta: bool(true),
});
export type PitPopup = ValueOf<typeof pitPopup>;

export function pitPopupConfig(config: { readonly pitPopup: PitPopup }): PitPopup {
  return config.pitPopup;
}
