/*
 * Shows a labelled toggle with a note for one settings section. The state is read from the scene
 * config and written back through the scene's setters under the same section, so the row holds no
 * state of its own.
 */
import { studioApplyOn } from '#common/domain/scene/features.ts';
import { useSceneControls, useSceneValue } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Toggle } from '../../../core/ui/Toggle.tsx';
import './kitTexts.ts';
import './form.css';

/** Whether a design that stands in the graphic's place keeps to the settings of this family: "pit-popup". */
export function StudioApplyRow({ section }: { section: string }) {
  const t = useTranslate();
  const isOn = useSceneValue((config) => studioApplyOn(config, section));
  const { setters } = useSceneControls();
  // Used twice: the visible words are a plain span, so the toggle is given them as its label too.
  const label = t('control.studioApply.label');
  return (
    <>
      <div className="ui-line">
        <span>{label}</span>
        <Toggle label={label} on={isOn} onChange={(on) => setters.setStudioApply(section, on)} />
      </div>
      <p className="form-note">{t('control.studioApply.note')}</p>
    </>
  );
}
