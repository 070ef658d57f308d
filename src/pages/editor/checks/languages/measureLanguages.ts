import type { GraphicDoc } from '#common/document/format/document.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { DocLanguage } from '../../doc/languages.ts';
import { walkElements } from '../../doc/walk.ts';
import type { Race } from '../../preview/race/field.ts';
import { drawUnseen } from '../stress/drawUnseen.tsx';
import { brokenIn } from '../stress/measure.ts';
import { noTerms, termsOf } from '../stress/runStressTest.ts';

export interface LongText {
  readonly language: DocLanguage;
  readonly elementId: string;
  /** As it is drawn. */
  readonly text: string;
}

/** The texts that don't fit in one of the languages. `config`: of the broadcast. */
export async function measureLanguages(
  graphic: GraphicDoc,
  race: Race,
  config: SceneConfig,
  languages: readonly DocLanguage[],
): Promise<readonly LongText[]> {
  const terms = termsOf(graphic);
  // A name may end in dots; words of the design were written to be read to their end.
  const written = new Set(
    walkElements(graphic).flatMap(({ element }) => (element.type === 'text' ? [element.id] : [])),
  );
  const termsFor = (id: string) => {
    const own = terms.get(id) ?? noTerms;
    return written.has(id) ? { ...own, mayShorten: false } : own;
  };
  const found = new Map<string, LongText>();
  const cases = languages.map((language) => ({
    id: language,
    language,
    race: () => race,
    config: { ...config, language },
  }));
  await drawUnseen(graphic, cases, (drawn, { language }) => {
    for (const { kind, ids, text } of brokenIn(drawn, termsFor)) {
      const [elementId] = ids;
      if (kind === 'cut' && elementId !== undefined)
        found.set(`${language} ${elementId}`, { language, elementId, text });
    }
  });
  return [...found.values()];
}
