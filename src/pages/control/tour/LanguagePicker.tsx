import { isAnyOverlayOn } from '#common/domain/scene/features.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { languageOptions } from '../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { Segments } from '../../core/ui/Segments.tsx';
import { hasOutput } from '../monitor/obsSources.ts';

/** For the first steps: whoever joins a running show must not change by the way what its viewers read. */
export function LanguagePicker() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const language = useLanguage();
  const hasOutputs = useTopic('session', hasOutput);
  // OBS may be open long before anybody has switched a graphic on.
  const hasGraphics = useSceneValue(isAnyOverlayOn);
  if (hasOutputs && hasGraphics) return null;
  return (
    <div className="tour-language">
      <Segments
        className="tour-languages"
        label={t('control.tour.hub.language')}
        value={language}
        choices={languageOptions}
        onChange={setters.setLanguage}
      />
      <p className="ui-soft">{t('control.tour.hub.languageNote')}</p>
    </div>
  );
}
