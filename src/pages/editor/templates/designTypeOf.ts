// Which kind of design a template makes.
import type { LibraryTemplate, TemplateCategory, TemplatePurpose } from '#common/templates/types.ts';
import type { DesignTypeId } from '../state/designTypes.ts';

/**
 * Just the three fields that decide, so a whole registry entry can be passed as well.
 */
type Template = Pick<LibraryTemplate, 'id' | 'category' | 'purpose'>;

/**
 * Partial on purpose of its type: a category that isn't listed yields undefined and leaves the
 * decision to the purpose.
 */
const typeOfCategory: { readonly [C in TemplateCategory]?: DesignTypeId } = {
  lowerThirds: 'lowerThird',
  popups: 'popup',
  towers: 'leaderboard',
  results: 'results',
  stream: 'stream',
  moments: 'fullScreen',
  championship: 'results',
  social: 'social',
};

/** Of strips and of the looks of leagues, which have a bit of everything. */
const typeOfPurpose: Readonly<Record<TemplatePurpose, DesignTypeId>> = {
  events: 'popup',
  timing: 'leaderboard',
  driver: 'lowerThird',
  session: 'popup',
  results: 'results',
  sponsors: 'sponsor',
  championship: 'results',
  social: 'social',
};

/**
 * By template id, for those whose category or purpose would give another kind or too broad a one.
 */
const exceptions: Readonly<Record<string, DesignTypeId | undefined>> = {
  stingBrandSweep: 'sting',
  stingSplitDoors: 'sting',
  stingRacingStripes: 'sting',
  champLowerThird: 'lowerThird',
  champPointsTicker: 'lowerThird',
  champPointsGap: 'lowerThird',
  pulseBattle: 'popup',
  midnightSponsor: 'sponsor',
  midnightPodium: 'results',
  podiumCeremony: 'results',
};

/**
 * The most specific answer wins: id, then category, then purpose. A template of category 'moments'
 * and purpose 'events' becomes 'fullScreen', not 'popup', unless its id is listed. The purpose
 * table is complete, so there is always an answer.
 */
export function designTypeOf({ id, category, purpose }: Template): DesignTypeId {
  return exceptions[id] ?? typeOfCategory[category] ?? typeOfPurpose[purpose];
}
