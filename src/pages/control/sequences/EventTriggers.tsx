/*
 * Edits the triggers that fire a sequence at a moment of the race, with an optional value and a
 * hold time. Triggers and sequences are read from the scene config, and rows write partial changes
 * back through the list of useRules. The chosen event decides whether a value is asked for and
 * within which limits. A warning heads the list when an enabled trigger lacks the desk it depends
 * on.
 */
import { TRIGGER_EVENTS, triggerValueRange } from '#common/domain/control/triggerEvents.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { RuleField, RuleRow } from '../../core/ui/RuleRow.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { triggerHold } from '../automation/triggers/fireTriggeredSequences.ts';
import { useMissingDesk } from '../director/useMissingDesk.ts';
import { RuleSection } from './RuleSection.tsx';
import { optionsOf } from './sequenceOptions.ts';
import { useRules } from './useRules.ts';

/** Moments of the race that fire sequences. */
export function EventTriggers() {
  const t = useTranslate();
  const { setTriggers } = useSceneControls().setters;
  const triggers = useSceneValue((config) => config.triggers);
  const sequences = useSceneValue((config) => config.sequences);
  const list = useRules(triggers, setTriggers);
  // Without any sequence this is undefined, and so is onAdd, which disables the add key. Otherwise
  // a new trigger starts with the "green" event and this sequence.
  const [first] = sequences;
  // Asks for the desk only if at least one trigger is enabled. The result is a pair when there is
  // something to warn of: the first part picks the text, the second fills it in. The banner sits
  // in a list item because RuleSection puts its children into a ul.
  const noDesk = useMissingDesk(triggers.some(({ enabled }) => enabled));
  return (
    <RuleSection
      title={t('control.seq.triggers')}
      hint={`${t('control.seq.triggersHint')} ${t('control.seq.priorityHint')}`}
      addLabel={t('control.seq.triggerAdd')}
      onAdd={first && (() => list.add({ event: 'green', sequenceId: first.id, enabled: true }))}
    >
      {noDesk && (
        <li>
          <Banner level="warn" fact={t(`control.seq.noDesk.${noDesk[0]}`, noDesk[1])} />
        </li>
      )}
      {triggers.map((trigger, index) => {
        const { set, row } = list.rowOf(trigger, index);
        // Missing for events that take no value; the number field and the unit then drop out of
        // the row. Changing the event clears the stored value, since a number chosen for one event
        // has no meaning in the range of another.
        const range = triggerValueRange(trigger.event);
        // A stored 0 is kept, as ?? replaces only null and undefined. With nothing stored and a
        // range whose default is 5, the row shows 5.
        const value = trigger.value ?? range?.default ?? 0;
        // The default is not stored: committing it sets holdSec to undefined. Such triggers follow
        // triggerHold.default if that is ever changed, while those with a hold of their own keep
        // it.
        const hold = trigger.holdSec ?? triggerHold.default;
        // Text keys are built from the event id, so an event added to TRIGGER_EVENTS needs a text
        // under this prefix, and one with a range also needs a unit under triggerValue.
        const when = t(`control.seq.trigger.${trigger.event}`);
        const unit = range && t(`control.seq.triggerValue.${trigger.event}`);
        return (
          <RuleRow
            key={index}
            when={range ? `${when}: ${value} ${unit}` : when}
            then={sequences.find(({ id }) => id === trigger.sequenceId)?.name ?? t('control.seq.gone')}
            end={<span title={t('control.seq.triggerHoldTitle')}>{hold} s</span>}
            {...row}
          >
            <RuleField label={t('control.seq.when')}>
              <Select
                size="s"
                label={t('control.seq.when')}
                value={trigger.event}
                options={TRIGGER_EVENTS.map(({ id }) => ({
                  value: id,
                  label: t(`control.seq.trigger.${id}`),
                }))}
                onChange={(event) => set({ event, value: undefined })}
              />
              {range && (
                <NumberField
                  size="s"
                  label={unit ?? ''}
                  value={value}
                  min={range.min}
                  max={range.max}
                  unit={unit}
                  onCommit={(next) => set({ value: next })}
                />
              )}
            </RuleField>
            <RuleField label={t('control.seq.then')}>
              <Select
                fillsLate
                size="s"
                label={t('control.seq.then')}
                value={trigger.sequenceId}
                options={optionsOf(sequences)}
                onChange={(sequenceId) => set({ sequenceId })}
              />
            </RuleField>
            <RuleField label={t('control.seq.triggerHold')}>
              <NumberField
                size="s"
                label={t('control.seq.triggerHold')}
                value={hold}
                min={triggerHold.min}
                max={triggerHold.max}
                unit="s"
                onCommit={(sec) => set({ holdSec: sec === triggerHold.default ? undefined : sec })}
              />
            </RuleField>
          </RuleRow>
        );
      })}
    </RuleSection>
  );
}
