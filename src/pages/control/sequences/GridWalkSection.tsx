/*
 * Starts, steps and stops the walk of the camera along the grid, and edits its settings. The state
 * of the walk comes from the automation module and the settings from the scene config, so this
 * section keeps no state of its own. While a walk is active the key stops it and offers the next
 * car; otherwise it starts one, or tells why that is refused. The settings stay editable in both
 * cases.
 */
import { useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { EffectKey } from '../../core/ui/EffectKey.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { GRID_WALK_ID, nextOnGridWalk, stopGridWalk, useGridWalk } from '../automation/gridWalk.ts';
import { cameraOptions } from './cameraOptions.ts';
import { PinStar } from './PinStar.tsx';
import { optionsOf } from './sequenceOptions.ts';
import { useGridWalkStart } from './useGridWalkStart.ts';

/** The camera goes along the grid, car by car. */
export function GridWalkSection() {
  const t = useTranslate();
  const { setGridWalk } = useSceneControls().setters;
  // setGridWalk gets the whole object, so each field below spreads these settings before its own
  // change. Passing the changed field alone would leave out the others.
  const settings = useSceneValue((config) => config.gridWalk);
  // The camera select puts its own "none" entry first and filters the empty value out of
  // cameraOptions, so that '' occurs once. For the start sequence '' also means none, but is
  // stored as undefined.
  const { camera, dwellSec, startSequenceId } = settings;
  const sequences = useSceneValue((config) => config.sequences);
  const groups = useCameraGroups();
  const walk = useGridWalk();
  // A refusal of null means that the walk may start. Any other value disables the start key and is
  // the last part of the key of the text that explains it.
  const { refusal, start } = useGridWalkStart();
  // The index counts from 0 and the operator from 1: index 0 of 20 cars reads as position 1 of 20.
  // The car number may be missing and is then left blank.
  const status = t('control.seq.gridWalkStatus', {
    pos: walk.index + 1,
    total: walk.total,
    car: walk.carNumber ?? '',
  });
  // Stays null without a refusal, so that ?? below falls through to the general hint.
  const why = refusal && t(`control.seq.gridWalkNo.${refusal}`);
  return (
    <section className="seq-rules" aria-label={t('control.seq.gridWalk')}>
      <div className="seq-head">
        <h3 className="ui-caption" title={t('control.seq.gridWalkHint')}>
          {t('control.seq.gridWalk')}
        </h3>
      </div>
      {walk.active ? (
        <EffectKey
          icon="player-stop"
          words={t('control.seq.gridWalkStop')}
          effect={status}
          on
          onPress={stopGridWalk}
        >
          <Button size="s" icon="player-skip-forward" onClick={nextOnGridWalk}>
            {t('control.seq.gridWalkNext')}
          </Button>
        </EffectKey>
      ) : (
        <EffectKey
          icon="player-play"
          words={t('control.seq.gridWalkStart')}
          effect={why ?? t('control.seq.gridWalkHint')}
          disabled={refusal !== null}
          onPress={start}
        >
          <PinStar id={GRID_WALK_ID} name={t('control.seq.gridWalkStart')} />
        </EffectKey>
      )}
      <div className="seq-move seq-walk">
        <Select
          size="s"
          label={t('control.seq.gridWalkCamera')}
          value={camera}
          options={[
            { value: '', label: t('control.seq.camNone') },
            ...cameraOptions(groups, camera, '').filter(({ value }) => value !== ''),
          ]}
          onChange={(next) => setGridWalk({ ...settings, camera: next })}
        />
        <NumberField
          size="s"
          label={t('control.seq.gridWalkDwell')}
          value={dwellSec}
          min={1}
          max={120}
          unit="s"
          onCommit={(next) => setGridWalk({ ...settings, dwellSec: next })}
        />
        <Select
          size="s"
          label={t('control.seq.gridWalkStartSeq')}
          value={startSequenceId ?? ''}
          options={[{ value: '', label: t('control.seq.gridWalkStartSeqNone') }, ...optionsOf(sequences)]}
          onChange={(id) => setGridWalk({ ...settings, startSequenceId: id || undefined })}
        />
      </div>
    </section>
  );
}
