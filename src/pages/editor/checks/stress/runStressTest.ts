import type { GraphicDoc } from '#common/document/format/document.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { showsNumber, showsState } from '../../doc/place/showsNumber.ts';
import { isText } from '../../doc/place/textRoles.ts';
import type { TextRuler } from '../../doc/place/textRuler.ts';
import { walkElements } from '../../doc/walk.ts';
import type { Race } from '../../preview/race/field.ts';
import type { RaceSituation } from '../../preview/race/situations.ts';
import type { Mend } from '../findings.ts';
import { mendCut } from '../fixes/fitTexts.ts';
import { SMALLEST_SHRUNK_PX } from '../limits.ts';
import { stressRace } from './cases.ts';
import { drawUnseen } from './drawUnseen.tsx';
import { type Broken, brokenIn, type TextTerms } from './measure.ts';

interface Hit extends Broken {
  /** The situation in which it broke. */
  readonly scenario: string;
}

/** What breaks, with all situations in which it does. */
export interface StressHit extends Broken {
  readonly scenarios: readonly string[];
  /** One that was drawn, and helps. */
  readonly mend?: Mend;
}

/** In which look a graphic is tested. */
export interface TestLook {
  /** Null: in the one on air. */
  readonly look: ThemeState | null;
  /** How texts are set in it. */
  readonly texts: TextRuler;
}

/** Draws the graphic unseen in one difficult race after another. */
export async function runStressTest(
  graphic: GraphicDoc,
  race: Race,
  situations: readonly RaceSituation[],
  inLook: TestLook,
): Promise<readonly StressHit[]> {
  const { texts } = inLook;
  const hits = Map.groupBy(await drawAll(graphic, race, situations, inLook), nameOf);
  const mends = new Map(
    [...hits].flatMap(([name, [first]]) => {
      const mend = first && mendOf(first, graphic, texts);
      return mend ? [[name, mend] as const] : [];
    }),
  );
  const mended = [...mends.values()].reduce((doc, { apply }) => apply(doc), graphic);
  const isHard = ({ id }: RaceSituation) =>
    [...mends.keys()].some((name) => hits.get(name)?.some(({ scenario }) => scenario === id));
  const left = mended === graphic ? [] : await drawAll(mended, race, situations.filter(isHard), inLook);
  const stays = new Set(left.map(nameOf));
  return [...hits].flatMap(([name, group]) => {
    const [first] = group;
    const mend = mended === graphic || stays.has(name) ? undefined : mends.get(name);
    const scenarios = group.map(({ scenario }) => scenario);
    return first ? [{ ...first, scenarios, ...(mend && { mend }) }] : [];
  });
}

const nameOf = ({ kind, ids }: Broken) => `${kind} ${ids.join()}`;

function mendOf({ kind, ids }: Broken, graphic: GraphicDoc, texts: TextRuler): Mend | null {
  if (kind !== 'cut') return null;
  const elements = walkElements(graphic).map(({ element }) => element);
  return mendCut(
    ids.map((id) => elements.filter(isText).find((element) => element.id === id) ?? null),
    texts,
  );
}

/** Each once for each situation. */
async function drawAll(
  graphic: GraphicDoc,
  race: Race,
  situations: readonly RaceSituation[],
  { look, texts }: TestLook,
): Promise<readonly Hit[]> {
  const terms = termsOf(graphic, texts);
  const hits = new Map<string, Hit>();
  const cases = situations.map((situation) => ({
    id: situation.id,
    race: () => stressRace(race, graphic, situation),
  }));
  await drawUnseen(graphic, look, cases, (drawn, { id }) => {
    for (const broken of brokenIn(drawn, (element) => terms.get(element) ?? noTerms))
      hits.set(`${id} ${nameOf(broken)}`, { ...broken, scenario: id });
  });
  return [...hits.values()];
}

/** Built-in overlays look after their texts themselves. */
export const noTerms: TextTerms = { mayShorten: true, leastPx: 0 };

/** Small letters that are meant to be small are told without a test. Words of the design were written to be read to their end. */
export function termsOf(graphic: GraphicDoc, texts: TextRuler): ReadonlyMap<string, TextTerms> {
  return new Map(
    walkElements(graphic).flatMap(({ element }) => {
      if (!isText(element)) return [];
      const { fontSize } = texts.styleOf(element);
      const mayShorten = element.type === 'dataText' && !showsNumber(element) && !showsState(element);
      return [[element.id, { mayShorten, leastPx: Math.min(fontSize, SMALLEST_SHRUNK_PX) }] as const];
    }),
  );
}
