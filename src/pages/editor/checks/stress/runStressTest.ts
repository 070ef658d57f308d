import type { GraphicDoc } from '#common/document/format/document.ts';
import { isText, textSizeOf } from '../../doc/place/textRoles.ts';
import { walkElements } from '../../doc/walk.ts';
import type { Race } from '../../preview/race/field.ts';
import { showsNumber } from '../fixes/showsNumber.ts';
import { SMALLEST_SHRUNK_PX } from '../limits.ts';
import { stressCases, stressRace } from './cases.ts';
import { drawUnseen } from './drawUnseen.tsx';
import { type Broken, brokenIn, type TextTerms } from './measure.ts';

export interface StressHit extends Broken {
  /** The situation in which it broke. */
  readonly scenario: string;
}

/** Draws the graphic unseen in one difficult race after another. What breaks is named once for each race. */
export async function runStressTest(graphic: GraphicDoc, race: Race): Promise<readonly StressHit[]> {
  const terms = termsOf(graphic);
  const hits: StressHit[] = [];
  const cases = stressCases.map((situation) => ({
    id: situation.id,
    race: () => stressRace(race, graphic, situation),
  }));
  await drawUnseen(graphic, cases, (drawn, { id }) => {
    const seen = new Set<string>();
    for (const broken of brokenIn(drawn, (element) => terms.get(element) ?? noTerms)) {
      const key = `${broken.kind} ${broken.ids.join()}`;
      if (seen.has(key)) continue;
      seen.add(key);
      hits.push({ ...broken, scenario: id });
    }
  });
  return hits;
}

/** Built-in overlays look after their texts themselves. */
export const noTerms: TextTerms = { mayShorten: true, leastPx: 0 };

/** Small letters that are meant to be small are told without a test. */
export function termsOf(graphic: GraphicDoc): ReadonlyMap<string, TextTerms> {
  return new Map(
    walkElements(graphic).flatMap(({ element }) => {
      if (!isText(element)) return [];
      const size = textSizeOf(element, element.style ?? {});
      const terms = { mayShorten: !showsNumber(element), leastPx: Math.min(size, SMALLEST_SHRUNK_PX) };
      return [[element.id, terms] as const];
    }),
  );
}
