/*
 * Edits which type of camera is used for each situation and how long a shot lasts. Two checks
 * switch the automatic angle and the operator's own preferences, and the rows per situation appear
 * only while the latter are on. Values come from the scene config, and each change is sent back as
 * a nested patch.
 */
import { CAMERA_TYPES, cameraSituations } from '#common/domain/scene/autoDirector.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';

/**
 * Upper end of the field in seconds; the lower end is 0.
 */
const MAX_DWELL_SEC = 120;

/** The camera for each reason to cut, and for how long. */
export function ShotRows() {
  const t = useTranslate();
  const { setAutoDirector } = useSceneControls().setters;
  const { cameraPrefs, autoCameraAngle, config } = useSceneValue(({ autoDirector }) => autoDirector);
  // Built once per render and shared by the selects of all rows.
  const types = CAMERA_TYPES.map((type) => ({ value: type, label: t(`control.ad.camera.${type}`) }));
  return (
    <>
      <Check checked={autoCameraAngle} onChange={(on) => setAutoDirector({ autoCameraAngle: on })}>
        {t('control.ad.cameras.auto')}
      </Check>
      <Check
        checked={cameraPrefs.enabled}
        onChange={(enabled) => setAutoDirector({ cameraPrefs: { enabled } })}
      >
        {t('control.ad.cameras.own')}
      </Check>
      {cameraPrefs.enabled &&
        cameraSituations.map((situation) => {
          // A dwell time that is not set shows the general one from the config. Only null or
          // undefined fall back, so a 0 chosen for this situation stays 0.
          const shot = cameraPrefs.situations[situation];
          const name = t(`control.ad.situation.${situation}`);
          // The patch names just this situation but holds its shot in full, with the change laid
          // over the present values. Changing the type therefore carries the dwell time and the
          // enabled flag along.
          const set = (change: Partial<typeof shot>) =>
            setAutoDirector({ cameraPrefs: { situations: { [situation]: { ...shot, ...change } } } });
          return (
            <div key={situation} className="ui-line ad-shot">
              <Check checked={shot.enabled} onChange={(enabled) => set({ enabled })}>
                {name}
              </Check>
              <Select
                size="s"
                label={`${name}: ${t('control.ad.cameras.type')}`}
                value={shot.type}
                options={types}
                disabled={!shot.enabled}
                onChange={(type) => set({ type })}
              />
              <NumberField
                plain
                size="s"
                label={`${name}: ${t('control.ad.set.dwellSec')}`}
                value={shot.dwellSec ?? config.dwellSec}
                min={0}
                max={MAX_DWELL_SEC}
                unit="s"
                onCommit={(dwellSec) => set({ dwellSec })}
              />
            </div>
          );
        })}
    </>
  );
}
