import { studioApplyOn } from '#common/domain/scene/features.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Toggle } from '../../core/ui/Toggle.tsx';
import './kitTexts.ts';
import './form.css';

/** The families whose settings designs can keep to. */
export type StudioFamily =
  | 'car-render'
  | 'career-card'
  | 'championship'
  | 'class-labels'
  | 'driver-card'
  | 'grid'
  | 'horizontal-leaderboard'
  | 'league-schedule'
  | 'pit-popup'
  | 'podium'
  | 'position-chart'
  | 'race-info'
  | 'radio'
  | 'relative'
  | 'results'
  | 'sponsors'
  | 'stayed-out'
  | 'time-decimals';

interface Props {
  section: StudioFamily;
  /** Not among the rows of a form. */
  standalone?: boolean;
}

/** Whether a design that stands in the graphic's place keeps to the settings of this family. */
export function StudioApplyRow({ section, standalone = false }: Props) {
  const t = useTranslate();
  const isOn = useSceneValue((config) => studioApplyOn(config, section));
  const { setters } = useSceneControls();
  const label = t('control.studioApply.label');
  const rows = (
    <>
      <div className="ui-line">
        <span>{label}</span>
        <Toggle label={label} on={isOn} onChange={(on) => setters.setStudioApply(section, on)} />
      </div>
      <p className="form-note">{t(`control.studioApply.note.${section}`)}</p>
    </>
  );
  return standalone ? <div className="form-rows">{rows}</div> : rows;
}
