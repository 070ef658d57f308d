import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { languageOptions } from '../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { Segments } from '../../core/ui/Segments.tsx';

export function LanguagePicker() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  return (
    <Segments
      className="tour-languages"
      label={t('control.tour.hub.language')}
      value={useLanguage()}
      choices={languageOptions}
      onChange={setters.setLanguage}
    />
  );
}
