/*
 * Shows one select for the language of the scene config, with a note below it. The value is read
 * from the config and a choice goes straight to its setter, so the component holds no state of its
 * own.
 */
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { languageOptions } from '../../core/texts/translate.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Select } from '../../core/ui/Select.tsx';
import '../settingsTexts.ts';

export function LanguageGroup() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const language = useSceneValue((config) => config.language);
  // Used twice: as the visible words and as the select's own label.
  const label = t('control.scfg.lang.label');
  return (
    <div className="form-rows" data-settings-group="language">
      <div className="ui-line">
        <span>{label}</span>
        <Select label={label} value={language} options={languageOptions} onChange={setters.setLanguage} />
      </div>
      <p className="form-note">{t('control.scfg.lang.note')}</p>
    </div>
  );
}
