/*
 * Edits the triggers that start or undo a sequence when a camera is entered or left. Triggers and
 * sequences come from the scene config and the cameras from their groups; changes go back through
 * the list that useRules builds on the setter. The choice of turn governs the rest of a row,
 * because undoing is offered for leaving alone.
 */
import { useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { RuleField, RuleRow } from '../../core/ui/RuleRow.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { cameraOptions } from './cameraOptions.ts';
import { RuleSection } from './RuleSection.tsx';
import { optionsOf } from './sequenceOptions.ts';
import { useRules } from './useRules.ts';

/**
 * Stands for "undo" in the select, where the other values are ids of sequences. It is not stored:
 * picking it sets the undo flag and empties sequenceId.
 */
const UNDO = ':undo';

/** Changes of camera that fire sequences. */
export function CameraTriggers() {
  const t = useTranslate();
  const { setCameraTriggers } = useSceneControls().setters;
  const triggers = useSceneValue((config) => config.cameraTriggers);
  const sequences = useSceneValue((config) => config.sequences);
  const groups = useCameraGroups();
  const list = useRules(triggers, setCameraTriggers);
  // Undefined when there are no sequences. Then onAdd is undefined too, which disables the add
  // key, as a new trigger would have nothing to fire.
  const [first] = sequences;
  const firstId = first?.id ?? '';
  // A new trigger carries no turn, which counts as entering. Without camera groups its camera is
  // '' and the row says that none is chosen.
  const add = () => list.add({ camera: groups[0]?.name ?? '', sequenceId: firstId, enabled: true });
  return (
    <RuleSection
      title={t('control.seq.camTriggers')}
      hint={`${t('control.seq.camTriggersHint')} ${t('control.seq.camLeaveHint')}`}
      addLabel={t('control.seq.camTriggerAdd')}
      onAdd={first && add}
    >
      {triggers.map((trigger, index) => {
        const { camera, on, undo, sequenceId, overridesRace } = trigger;
        const { set, row } = list.rowOf(trigger, index);
        // Entering is the default and is stored as undefined; "leave" is written out. Going back
        // to entering must also clear undo, which that turn doesn't offer. Undo had left
        // sequenceId as '', so the first sequence steps in: leave with undo becomes enter with
        // firstId, while leave with sequence "a" keeps "a".
        const turn = on ?? 'enter';
        const turns = { enter: t('control.seq.camOnEnter'), leave: t('control.seq.camOnLeave') };
        // A trigger may outlive its sequence; the row then says that it is gone. With undo set
        // this name isn't shown.
        const name = sequences.find(({ id }) => id === sequenceId)?.name ?? t('control.seq.gone');
        return (
          <RuleRow
            key={index}
            when={`${turns[turn]}: ${camera || t('control.seq.camNone')}`}
            then={undo ? t('control.seq.endUndo') : name}
            {...row}
          >
            <RuleField label={t('control.seq.when')}>
              <Segments
                size="s"
                label={t('control.seq.when')}
                value={turn}
                choices={[
                  { value: 'enter', label: turns.enter },
                  { value: 'leave', label: turns.leave },
                ]}
                onChange={(next) =>
                  set(
                    next === 'leave'
                      ? { on: 'leave' }
                      : { on: undefined, undo: undefined, sequenceId: sequenceId || firstId },
                  )
                }
              />
              <Select
                size="s"
                label={t('control.seq.gridWalkCamera')}
                value={camera}
                options={cameraOptions(groups, camera, t('control.seq.camNone'))}
                onChange={(next) => set({ camera: next })}
              />
            </RuleField>
            <RuleField label={t('control.seq.then')}>
              <Select
                size="s"
                label={t('control.seq.then')}
                value={undo ? UNDO : sequenceId}
                options={[
                  ...(turn === 'leave' ? [{ value: UNDO, label: t('control.seq.endUndo') }] : []),
                  ...optionsOf(sequences),
                ]}
                onChange={(next) =>
                  set(next === UNDO ? { undo: true, sequenceId: '' } : { undo: undefined, sequenceId: next })
                }
              />
              <Check
                checked={overridesRace === true}
                onChange={(next) => set({ overridesRace: next || undefined })}
              >
                <span title={t('control.seq.camOverrideTitle')}>{t('control.seq.camOverride')}</span>
              </Check>
            </RuleField>
          </RuleRow>
        );
      })}
    </RuleSection>
  );
}
