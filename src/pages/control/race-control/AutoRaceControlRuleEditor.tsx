/*
 * Edits one rule in a row that folds open, without keeping a copy of it: each field calls onChange
 * with just the properties it changes, and the parent lays them over the rule. The fields of the
 * trigger and the action are not written out but made from the properties that the value has, by
 * their runtime type. A property that is absent therefore gets no field, which is why optional
 * ones are filled in before. Choosing another type replaces the whole trigger or action with that
 * type's defaults.
 */
import { useState } from 'react';
import {
  type AutoRaceControlRule,
  type RaceControlAction,
  type RaceControlTrigger,
  ruleAction,
  ruleTrigger,
} from '#common/domain/scene/autoRaceControl.ts';
import { read } from '#common/domain/scene/section.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { RuleField, RuleRow } from '../../core/ui/RuleRow.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { ruleActionText, triggerText } from './ruleSummary.ts';

interface Props {
  rule: AutoRaceControlRule;
  /** Of all rules that don't have their own, seconds. */
  usualDelaySec: number;
  /** It has just been made. */
  isNew: boolean;
  /**
   * A property that is present but undefined counts as a change too: that is how a rule gives up
   * its own delay.
   */
  onChange: (changes: Partial<AutoRaceControlRule>) => void;
  onRemove: () => void;
}

/**
 * Both lists come from the schemas, so a kind added there is offered here without further code,
 * but needs its label under trig or act.
 */
const triggerTypes = Object.keys(ruleTrigger.kinds) as RaceControlTrigger['type'][];
const actionTypes = Object.keys(ruleAction.kinds) as RaceControlAction['type'][];

/** What a new trigger of the type begins with. */
export const ruleTriggerDefaults = (type: RaceControlTrigger['type']) => read(ruleTrigger, { type });

/** One rule of the operator: what it waits for, what it does then, for whom and when. */
export function AutoRaceControlRuleEditor({ rule, usualDelaySec, isNew, onChange, onRemove }: Props) {
  const t = useTranslate();
  // isNew counts only when the editor mounts; afterwards the row opens and closes by itself. To
  // start over, the parent has to change the key.
  const [isOpen, setOpen] = useState(isNew);
  // A missing actionDelaySec means the usual delay. The delay field shows that as -1, and a
  // negative entry turns into undefined again.
  const { name, enabled, trigger, action, scope, guardFinalLaps, actionDelaySec, oncePerCar } = rule;
  // A delay of 0 is a choice of its own and must not fall back: with 0 here and 10 as the usual
  // one, the row says that the rule acts at once.
  const delaySec = actionDelaySec ?? usualDelaySec;
  const label = (key: string) => t(`control.arc.rules.${key}`);
  return (
    <RuleRow
      when={name || triggerText(trigger, t)}
      then={ruleActionText(action, t)}
      end={delaySec > 0 ? t('control.arc.rules.after', { sec: delaySec }) : label('atOnce')}
      on={enabled}
      onToggle={(next) => onChange({ enabled: next })}
      onRemove={onRemove}
      open={isOpen}
      onOpen={setOpen}
      nameField={
        <TextField
          wide
          size="s"
          label={label('name')}
          placeholder={triggerText(trigger, t)}
          maxLength={80}
          value={name}
          onCommit={(next) => onChange({ name: next.trim() })}
        />
      }
    >
      <RuleField label={label('trigger')}>
        <Select
          size="s"
          label={label('trigger')}
          value={trigger.type}
          options={triggerTypes.map((value) => ({ value, label: t(`control.arc.rules.trig.${value}`) }))}
          onChange={(type) => onChange({ trigger: ruleTriggerDefaults(type) })}
        />
        <Parameters values={trigger} onChange={(next) => onChange({ trigger: next })} />
      </RuleField>
      <RuleField label={label('action')}>
        <Select
          size="s"
          label={label('action')}
          value={action.type}
          options={actionTypes.map((value) => ({ value, label: t(`control.arc.rules.act.${value}`) }))}
          onChange={(type) => onChange({ action: read(ruleAction, { type }) })}
        />
        <Parameters values={withOptional(action)} onChange={(next) => onChange({ action: next })} />
      </RuleField>
      <RuleField label={label('classes')}>
        <TextField
          wide
          size="s"
          label={label('classes')}
          placeholder="GT3, LMP2"
          value={scope.classes?.join(', ') ?? ''}
          onCommit={(text) => {
            // An empty part becomes an empty array, which flatMap drops: "GT3, , LMP2" gives GT3
            // and LMP2.
            const classes = text.split(',').flatMap((part) => part.trim() || []);
            // With no class left the scope has no classes at all, rather than an empty list.
            onChange({ scope: classes.length > 0 ? { classes } : {} });
          }}
        />
      </RuleField>
      <RuleField label={label('guard')}>
        <RuleNumberField
          label={label('guard')}
          value={guardFinalLaps}
          suffix={label('laps')}
          onChange={(next) => onChange({ guardFinalLaps: next })}
        />
        <Check checked={oncePerCar} onChange={(next) => onChange({ oncePerCar: next })}>
          {label('oncePerCar')}
        </Check>
      </RuleField>
      <RuleField label={label('delay')}>
        <RuleNumberField
          label={label('delay')}
          min={-1}
          value={actionDelaySec ?? -1}
          suffix="s"
          onChange={(next) => onChange({ actionDelaySec: next < 0 ? undefined : next })}
        />
        <span className="ui-faint">{label('delayHint')}</span>
      </RuleField>
    </RuleRow>
  );
}

/** Fields that an action may have are shown though they are empty. */
function withOptional(action: RaceControlAction): RaceControlAction {
  // Parameters makes fields only for properties that exist, so the missing ones get 0 or an empty
  // text. These fillers are for display at first, but go into the rule as soon as any field of the
  // action is changed, because the whole value is passed on.
  if (action.type === 'fcy')
    return { ...action, message: action.message ?? '', pacelaps: action.pacelaps ?? 0 };
  if (action.type === 'stopGo') return { ...action, holdSec: action.holdSec ?? 0 };
  return action.type === 'warning' ? { ...action, text: action.text ?? '' } : action;
}

/**
 * Units by property name; a number that is not listed here is shown without one.
 */
const suffixes: Readonly<Record<string, string>> = {
  clusterWindowSec: 's',
  secondsBehind: 's',
  minTimeSec: 's',
  holdSec: 's',
  sec: 's',
};
/**
 * Numbers that may be 0. All others made by Parameters start at 1.
 */
const mayBeNone: ReadonlySet<string> = new Set([
  'severityPoints',
  'secondsBehind',
  'minTimeSec',
  'holdSec',
  'pacelaps',
]);

interface ParametersProps<T> {
  values: T;
  onChange: (values: T) => void;
}

/** A field for each number, text and switch of a trigger or an action. */
function Parameters<T extends RaceControlTrigger | RaceControlAction>({
  values,
  onChange,
}: ParametersProps<T>) {
  const t = useTranslate();
  return Object.entries(values).map(([key, value]) => {
    if (key === 'type') return null;
    const label = t(`control.arc.rules.f.${key}`);
    // Passes on the whole value with one property replaced, so the type and the other parameters
    // survive.
    const set = (next: unknown) => onChange({ ...values, [key]: next });
    // The value's runtime type chooses the field. What is neither switch nor number ends up as
    // text, with undefined shown as empty.
    if (typeof value === 'boolean') {
      return (
        <Check key={key} checked={value} onChange={set}>
          {label}
        </Check>
      );
    }
    if (typeof value === 'number') {
      const min = mayBeNone.has(key) ? 0 : 1;
      // Only this one goes in half steps; a step below 1 also gives the field its decimal place.
      const step = key === 'secondsBehind' ? 0.5 : 1;
      return (
        <RuleNumberField
          key={key}
          label={label}
          caption={label}
          value={value}
          min={min}
          step={step}
          suffix={suffixes[key]}
          onChange={set}
        />
      );
    }
    // A text left blank is passed on as undefined, not as an empty string.
    return (
      <TextField
        key={key}
        wide
        size="s"
        label={label}
        placeholder={label}
        maxLength={100}
        value={String(value ?? '')}
        onCommit={(text) => set(text.trim() || undefined)}
      />
    );
  });
}

interface RuleNumberFieldProps {
  label: string;
  /** Stands before it, where the row doesn't say it. */
  caption?: string;
  value: number;
  min?: number;
  step?: number;
  suffix?: string;
  onChange: (value: number) => void;
}

/**
 * The number of decimals follows from the step: 0.5 shows one place, 1 shows none. Without a
 * caption, nothing stands before the field, as where the row around it already has the label.
 */
function RuleNumberField({
  label,
  caption,
  value,
  min = 0,
  step = 1,
  suffix,
  onChange,
}: RuleNumberFieldProps) {
  return (
    <span className="arc-number">
      {caption && <span className="ui-soft">{caption}</span>}
      <NumberField
        plain
        size="s"
        label={label}
        value={value}
        min={min}
        step={step}
        decimals={step < 1 ? 1 : 0}
        unit={suffix}
        onCommit={onChange}
      />
    </span>
  );
}
