/*
 * Shows the automatic picture flags of the scene config and writes each change straight back
 * through setAutoShot. It keeps no state of its own: the boxes and the toggle follow the config's
 * value.
 */
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import './outputTexts.ts';

/**
 * The order here is the order of the check boxes. Each word is both a key of autoShots, which the
 * compiler checks, and the end of a text key, so a new moment needs its label text as well.
 */
const moments = [
  'grid',
  'chequered',
  'winner',
] as const satisfies readonly (keyof SceneConfig['autoShots'])[];

/** When a picture is taken in the simulator without a press. */
export function AutoShotSettings() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const shots = useSceneValue((config) => config.autoShots);
  return (
    <>
      <Line size="l" label={t('control.settings.autoShots.when')} hint={t('control.settings.autoShots.hint')}>
        <div className="ui-checks">
          {moments.map((moment) => (
            <Check key={moment} checked={shots[moment]} onChange={(on) => setters.setAutoShot(moment, on)}>
              {t(`control.settings.autoShots.moment.${moment}`)}
            </Check>
          ))}
        </div>
      </Line>
      <Line
        size="l"
        label={t('control.settings.autoShots.cleanLabel')}
        hint={t('control.settings.autoShots.hideUiHint')}
      >
        <Toggle
          label={t('control.settings.autoShots.hideUi')}
          on={shots.hideUi}
          onChange={(on) => setters.setAutoShot('hideUi', on)}
        />
      </Line>
    </>
  );
}
