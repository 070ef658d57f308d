// The races in which graphics break.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Race } from '../../preview/race/field.ts';
import { graphicPurpose } from '../../preview/race/graphicPurpose.ts';
import { raceForPurpose } from '../../preview/race/purposeRace.ts';
import { findSituation, type RaceSituation } from '../../preview/race/situations.ts';

/** What every check draws: the race as it is, and at its fullest. */
export const usualCases: readonly RaceSituation[] = ['normal', 'fullest'].map(findSituation);

/** What the stress test draws on top of that. */
export const stressCases: readonly RaceSituation[] = [
  'long-names',
  'large-field',
  'multiclass',
  'missing-data',
  'caution',
  'results',
].map(findSituation);

/** In the moment for which the graphic is made. */
export function stressRace(race: Race, graphic: GraphicDoc, situation: RaceSituation): Race {
  return raceForPurpose(situation.apply(race, 0), graphicPurpose(graphic.id, graphic));
}
