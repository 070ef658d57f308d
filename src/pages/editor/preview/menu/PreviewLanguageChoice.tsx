/*
 * Lets the user pick the language of the previews, and keeps the choice as `language` in the
 * shared preview settings. The first option names the language the scene is on air in, or English
 * when the scene gives none.
 */
import { docLanguages } from '#common/document/format/document.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { languageName } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { changePreview, usePreviewSettings } from '../settings.ts';
import '../previewTexts.ts';

/** In which language all previews of the page speak. */
export function PreviewLanguageChoice() {
  const t = useTranslate();
  const onAir = useSceneValue((scene) => scene.language) ?? 'en';
  // Null means no language of its own is chosen. The select works with strings, so null goes in as
  // '' and any value not among `docLanguages` comes back as null.
  const language = usePreviewSettings((settings) => settings.language);
  return (
    <Line size="s" label={t('control.studio.lang.seeIn')}>
      <Select
        value={language ?? ''}
        options={[
          { value: '', label: t('control.studio.lang.broadcastLang', { lang: languageName(onAir) }) },
          ...docLanguages.map((value) => ({ value, label: languageName(value) })),
        ]}
        onChange={(value) => changePreview({ language: docLanguages.find((one) => one === value) ?? null })}
      />
    </Line>
  );
}
