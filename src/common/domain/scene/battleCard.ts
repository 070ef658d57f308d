import { battleHeadlineKeys, battleLapKeys } from '../columns/surfaces.ts';
import { decimal, oneOf, section, type ValueOf } from './section.ts';

export const battleCard = section({
  layout: oneOf(['two-up', 'sectors']),
  headlineStat: oneOf(battleHeadlineKeys, 'gap'),
  lapStat: oneOf(battleLapKeys, 'last'),
  /** The pair is shown once the gap is this small. */
  showGapSec: decimal(1, 0.3, 3),
});
export type BattleCard = ValueOf<typeof battleCard>;

/** A pair that has come up stays until the gap has clearly opened, so that the card doesn't flicker. */
const RELEASE_FACTOR = 1.5;

/** Gaps in seconds at which a pair's graphic comes up and goes. */
export function battleThresholds(config: { readonly battleCard: Pick<BattleCard, 'showGapSec'> }) {
  const engage = config.battleCard.showGapSec;
  return { engage, release: engage * RELEASE_FACTOR };
}
