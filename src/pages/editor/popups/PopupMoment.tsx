/*
 * Edits what makes a popup appear: a watched value with the changes that count, or an interval of
 * the clock. A popup with an interval gets the fields of Every alone; others choose a scope, a
 * source and, where the source has listed values, which of them matter. PopupValues is exported
 * with hasListedValues so that the card can place the typed variant among its details. Each edit
 * becomes a patch that changePopup applies by popup id.
 */
import type { GraphicTrigger } from '#common/document/format/document.ts';
import { triggerLimits } from '#common/document/format/limits.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { type Patch, patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useBuilder } from '../graphic/builder.ts';
import { DurationField } from '../style/motion/DurationField.tsx';
import { listedValueName, listedValues } from '../values/valueChoices.ts';
import { PopupValue } from './PopupValue.tsx';
import { changePopup, scopePatch } from './popupEdits.ts';
import './popupTexts.ts';

type Values = GraphicTrigger['fireOn'];

/** What it waits for: a value that changes, or the clock. */
export function PopupMoment({ popup }: { popup: GraphicTrigger }) {
  const t = useTranslate();
  const builder = useBuilder();
  // A popup without a stored scope is one of the session, and scopePatch likewise stores undefined
  // for it.
  const { id, scope = 'session', source, every } = popup;
  const set = (patch: Patch<GraphicTrigger>, mark?: string) => builder.change(changePopup(id, patch), mark);
  if (every) return <Every every={every} onChange={(next) => set({ every: next }, 'every')} />;
  // Values belong to their source, so picking another source clears fireOn and ignore in the same
  // change. Choosing the present scope again is skipped, because scopePatch would set the source
  // back to a flag and drop the chosen values.
  return (
    <>
      <Line label={t('control.builder.trigger.scope')} size="s">
        <Select
          value={scope}
          options={(['session', 'car'] as const).map((value) => ({
            value,
            label: t(`control.builder.trigger.scope.${value}`),
          }))}
          onChange={(next) => next !== scope && set(scopePatch(next, popup))}
        />
      </Line>
      <Line label={t('control.builder.trigger.source')} size="s">
        <PopupValue
          label={t('control.builder.trigger.source')}
          popup={popup}
          binding={source}
          onPick={(binding) => set({ source: binding, fireOn: undefined, ignore: undefined })}
        />
      </Line>
      {scope === 'car' && <p className="rul-note">{t('control.builder.trigger.anyCarNote')}</p>}
      {hasListedValues(source) && <PopupValues popup={popup} />}
    </>
  );
}

/** Values that can be listed are chosen more often than others are typed. */
export const hasListedValues = (source: DataBinding): boolean => knownValues(source).length > 0;

function knownValues(source: DataBinding): readonly (string | number | boolean)[] {
  // Yes-or-no data points get their two values here; anything else, also a field that is not
  // found, is left to listedValues. An empty result means that values have to be typed.
  const isYesOrNo = findDataPoint(source.scope, source.field)?.valueType === 'boolean';
  return isYesOrNo ? [true, false] : listedValues(source);
}

/** Which changes bring it. */
export function PopupValues({ popup: { id, source, ...values } }: { popup: GraphicTrigger }) {
  const t = useTranslate();
  const builder = useBuilder();
  // The source field is part of the key, so another source mounts new inputs and no half-typed
  // text is carried over from the old one.
  return (
    <>
      {(['fireOn', 'ignore'] as const).map((field) => (
        <ValueChoices
          key={`${field} ${source.field}`}
          label={t(`control.builder.trigger.${field}`)}
          source={source}
          values={values[field]}
          onChange={(next) => builder.change(changePopup(id, { [field]: next }))}
        />
      ))}
      <p className="rul-note">{t('control.builder.trigger.valuesNote')}</p>
    </>
  );
}

/**
 * One list of values, either fireOn or ignore. Undefined stands for an empty list in both
 * directions.
 */
interface ValuesProps {
  label: string;
  source: DataBinding;
  values: Values;
  onChange: (values: Values) => void;
}

/** Those that the value can have, to be ticked; numbers and free texts are typed. */
function ValueChoices({ label, source, values = [], onChange }: ValuesProps) {
  const t = useTranslate();
  const known = knownValues(source);
  const nameOf = (value: string | number | boolean) =>
    typeof value === 'boolean' ? t(`control.builder.bool.${value}`) : listedValueName(source, value, t);
  // Typed text can name more values than allowed; those past the limit are cut from the end. An
  // empty list is stored as undefined.
  const store = (next: NonNullable<Values>) =>
    onChange(next.length > 0 ? next.slice(0, triggerLimits.values) : undefined);
  if (known.length === 0)
    return (
      <Line label={label} size="s">
        <TextField
          wide
          placeholder={t('control.builder.trigger.valuesPh')}
          value={values.join(', ')}
          onCommit={(text) => store(readValues(text))}
        />
      </Line>
    );
  // Compared as text, so that a stored 3 and a listed "3" count as the same value. Unticking
  // filters in the same way.
  const isOn = (value: string | number | boolean) => values.some((one) => String(one) === String(value));
  // At the limit the unticked boxes are disabled, since a new value goes to the end, where store
  // would cut it off. Ticked ones stay usable to make room.
  const isFull = values.length >= triggerLimits.values;
  return (
    <fieldset className="rul-values pop-values" aria-label={label}>
      <legend>{label}</legend>
      {known.map((value) => (
        <Check
          key={String(value)}
          checked={isOn(value)}
          disabled={isFull && !isOn(value)}
          onChange={(isChecked) =>
            store(isChecked ? [...values, value] : values.filter((one) => String(one) !== String(value)))
          }
        >
          {nameOf(value)}
        </Check>
      ))}
    </fieldset>
  );
}

/** "3, 12, true" */
function readValues(text: string): (string | number | boolean)[] {
  // Empty words are dropped below, so "3, , 12" and a comma at the end do no harm.
  const words = text.split(',').map((word) => word.trim());
  return words.filter(Boolean).map((word) => {
    if (word === 'true' || word === 'false') return word === 'true';
    // A word becomes a number if that number is written the same way: "12" gives 12, but "007"
    // would come back as "7" and so stays text.
    return String(Number(word)) === word ? Number(word) : word;
  });
}

/**
 * Shares its name with the component below, which works because TypeScript keeps types and values
 * apart.
 */
type Every = NonNullable<GraphicTrigger['every']>;

function Every({ every, onChange }: { every: Every; onChange: (every: Every) => void }) {
  const t = useTranslate();
  // The limits and the stored interval are in seconds while DurationField works in milliseconds,
  // hence the factors of 1000. On the way back 90400 is rounded to 90.
  const [least, most] = triggerLimits.everySec;
  // The note shows minutes with one decimal: 100 / 6 rounds to 17, and 17 / 10 gives 1.7. An
  // unticked whileRunning is stored as undefined, not as false.
  return (
    <>
      <DurationField
        label={t('control.builder.trigger.everySec')}
        value={every.sec * 1000}
        min={least * 1000}
        max={most * 1000}
        onChange={(ms) => onChange({ ...every, sec: Math.round(ms / 1000) })}
      />
      <p className="rul-note">
        {t('control.builder.trigger.everyNote', { minutes: Math.round(every.sec / 6) / 10 })}
      </p>
      <Check
        checked={every.whileRunning === true}
        onChange={(isOn) => onChange(patched(every, { whileRunning: isOn || undefined }))}
      >
        {t('control.builder.trigger.everyRunning')}
      </Check>
    </>
  );
}
