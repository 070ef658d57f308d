import type { DocLanguage, GraphicDoc } from '#common/document/format/document.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { walkElements } from '../../doc/walk.ts';
import type { Race } from '../../preview/race/field.ts';
import { findSituation } from '../../preview/race/situations.ts';
import { drawUnseen } from '../stress/drawUnseen.tsx';
import { type Broken, brokenIn, groundedShares } from '../stress/measure.ts';
import { noTerms, type TestLook, termsOf } from '../stress/runStressTest.ts';

export interface LongText {
  readonly language: DocLanguage;
  readonly elementId: string;
  /** As it is drawn. */
  readonly text: string;
}

/** So much of a text may come to stand beside its panel, or above a rounded corner. */
const BESIDE = 0.04;

/**
 * The texts that don't fit in one of the languages: cut off, or longer than their panel or the way to the next text.
 * `languages`: first that in which it is written. `config`: of the broadcast.
 */
export async function measureLanguages(
  graphic: GraphicDoc,
  race: Race,
  config: SceneConfig,
  languages: readonly DocLanguage[],
  { look, texts }: TestLook,
): Promise<readonly LongText[]> {
  const terms = termsOf(graphic, texts);
  // In the language in which it was made everything was given its place.
  const termsFor = (id: string) => ({ ...(terms.get(id) ?? noTerms), staysInFrame: true });
  const found = new Map<string, LongText>();
  // At the finish the flag has its longest name.
  for (const shown of [race, findSituation('results').apply(race, 0)]) {
    const cases = languages.map((language) => ({
      id: language,
      language,
      race: () => shown,
      config: { ...config, language },
    }));
    const written = { overlaps: new Set<string>(), grounded: new Map() as ReadonlyMap<string, number> };
    await drawUnseen(graphic, look, cases, (drawn, { language }) => {
      const add = (elementId: string, text: string) =>
        found.set(`${language} ${elementId}`, { language, elementId, text });
      const broken = brokenIn(drawn, termsFor);
      for (const { kind, ids, text } of broken) if (kind === 'cut' && ids[0] !== undefined) add(ids[0], text);
      const overlaps = broken.filter(({ kind }) => kind === 'overlap');
      const grounded = groundedShares(drawn);
      if (language === languages[0]) {
        written.overlaps = new Set(overlaps.map(pairOf));
        written.grounded = grounded;
        return;
      }
      for (const { element } of walkElements(graphic)) {
        const version = element.type === 'text' ? element.versions?.[language] : undefined;
        if (version === undefined) continue;
        const lost = (written.grounded.get(element.id) ?? 0) - (grounded.get(element.id) ?? 1);
        const isOver = overlaps.some(
          (one) => one.ids.includes(element.id) && !written.overlaps.has(pairOf(one)),
        );
        if (lost > BESIDE || isOver) add(element.id, version);
      }
    });
  }
  return [...found.values()];
}

const pairOf = ({ ids }: Broken) => ids.join('|');
