import type { GraphicDoc } from '#common/document/format/document.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { DocLanguage } from '../../doc/languages.ts';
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
  const found = new Map<string, LongText>();
  const cases = languages.map((language) => ({
    ...{ id: language, language, race: () => race },
    config: { ...config, language },
  }));
  await drawUnseen(graphic, cases, (drawn, { language }) => {
    for (const { kind, ids, text } of brokenIn(drawn, (id) => terms.get(id) ?? noTerms)) {
      const [elementId] = ids;
      if (kind === 'cut' && elementId !== undefined)
        found.set(`${language} ${elementId}`, { language, elementId, text });
    }
  });
  return [...found.values()];
}
