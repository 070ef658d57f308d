import type { GraphicDoc } from '#common/document/format/document.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { DocLanguage } from '../../doc/languages.ts';
import type { Race } from '../../preview/race/field.ts';
import { drawUnseen } from '../stress/drawUnseen.tsx';
import { brokenIn } from '../stress/measure.ts';
import { noTerms, type TestLook, termsOf } from '../stress/runStressTest.ts';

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
  { look, texts }: TestLook,
): Promise<readonly LongText[]> {
  const terms = termsOf(graphic, texts);
  // In the language in which it was made everything was given its place.
  const termsFor = (id: string) => ({ ...(terms.get(id) ?? noTerms), staysInFrame: true });
  const found = new Map<string, LongText>();
  const cases = languages.map((language) => ({
    id: language,
    language,
    race: () => race,
    config: { ...config, language },
  }));
  await drawUnseen(graphic, look, cases, (drawn, { language }) => {
    for (const { kind, ids, text } of brokenIn(drawn, termsFor)) {
      const [elementId] = ids;
      if (kind === 'cut' && elementId !== undefined)
        found.set(`${language} ${elementId}`, { language, elementId, text });
    }
  });
  return [...found.values()];
}
