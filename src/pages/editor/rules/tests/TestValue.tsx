/*
 * Chooses the field in which the comparison value of a test is edited, from the operator first and
 * then from the kind of the live value. TestValue tries the cases in order: no field, a list, a
 * range, yes or no, known values, a car class, a number, and at last free text. Nothing edited
 * here is kept here: each field shows what the test holds and hands a new value to `onChange`.
 * Free text for a car also gets suggestions from the live standings.
 */
import { useId, useState } from 'react';
import { conditionLimits } from '#common/document/format/limits.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { Topic } from '#common/domain/live/payloads.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { readNumbers, writeNumber } from '../../../core/texts/numbers.ts';
import { useDecimalComma, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Check } from '../../../core/ui/Check.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { ClassPicker } from '../../values/ClassPicker.tsx';
import { useLiveSnapshot } from '../../values/liveSnapshot.ts';
import { listedValueName, listedValues } from '../../values/valueChoices.ts';
import { type ConditionTest, capped, kindOf, listedAs, takesValue } from './conditionTests.ts';

type Value = NonNullable<ConditionTest['value']>;

interface Props {
  test: ConditionTest;
  /**
   * What it returns is handed on to the field that was edited, so a refusal by the caller isn't
   * lost on the way.
   */
  onChange: (value: Value) => unknown;
}

/** What the live value is compared with. */
export function TestValue({ test, onChange }: Props) {
  const t = useTranslate();
  const { binding, op, value } = test;
  const kind = kindOf(binding);
  const label = t('control.builder.inspector.condValue');
  if (!takesValue(op)) return null;
  // Has to come before the checks of kind below, as this operator takes several values whatever
  // their kind.
  if (op === 'in') return <ListedValues test={test} onChange={onChange} />;
  if (op === 'between') {
    const [min, max] = [value].flat().map(Number);
    // A single value serves as both ends: 5 gives 5 and 5. An empty list gives 0 and 0.
    const ends = [min ?? 0, max ?? min ?? 0] as const;
    // Keeps the lower end first whichever field was edited: with 2 to 5, typing 8 as the minimum
    // stores [5, 8].
    const commit = (a: number, b: number) => onChange([Math.min(a, b), Math.max(a, b)]);
    return (
      <>
        <NumberValue
          label={t('control.builder.inspector.condMin')}
          binding={binding}
          value={ends[0]}
          onChange={(next) => commit(next, ends[1])}
        />
        <NumberValue
          label={t('control.builder.inspector.condMax')}
          binding={binding}
          value={ends[1]}
          onChange={(next) => commit(ends[0], next)}
        />
      </>
    );
  }
  // Anything but true is shown as false, also a value left by another kind of test.
  if (kind === 'boolean') {
    return (
      <Select
        size="s"
        label={label}
        value={String(value === true)}
        options={(['true', 'false'] as const).map((word) => ({
          value: word,
          label: t(`control.builder.bool.${word}`),
        }))}
        onChange={(word) => onChange(word === 'true')}
      />
    );
  }
  const listed = listedValues(binding);
  if (listed.length > 0 && (op === 'eq' || op === 'neq')) {
    // A stored value that isn't among the listed ones gets a disabled entry of its own, so the
    // select shows what is really stored and not some other choice.
    const chosen = listed.find((one) => one === value);
    const unknown = t('control.builder.inspector.condValueUnknown', { value: String(value) });
    return (
      <Select
        size="s"
        label={label}
        value={String(value)}
        options={[
          ...(chosen === undefined ? [{ value: String(value), label: unknown, disabled: true }] : []),
          ...listed.map((one) => ({ value: String(one), label: listedValueName(binding, one, t) })),
        ]}
        onChange={(word) => onChange(listed.find((one) => String(one) === word) ?? word)}
      />
    );
  }
  // Other operators on a class fall through to the fields below.
  const isClass = binding.scope === 'car' && binding.field === 'classId' && (op === 'eq' || op === 'neq');
  if (isClass) return <ClassPicker label={label} value={Number(value)} onChange={onChange} />;
  if (kind === 'number') {
    return <NumberValue label={label} binding={binding} value={Number(value)} onChange={onChange} />;
  }
  // What is left is compared as text, such as a name with 'eq' or 'contains'.
  return <TextValue test={test} onChange={onChange} />;
}

interface NumberProps {
  label: string;
  binding: DataBinding;
  value: number;
  onChange: (value: number) => unknown;
}

function NumberValue({ label, binding, value, onChange }: NumberProps) {
  // A binding that isn't found has no type here, and its number is then shown without a unit.
  const type = findDataPoint(binding.scope, binding.field)?.valueType;
  return (
    <NumberField
      plain
      size="s"
      label={label}
      value={value}
      decimals={3}
      leastDecimals={0}
      unit={type === 'timeSec' || type === 'gapSec' ? 's' : undefined}
      onCommit={onChange}
    />
  );
}

/** Offers what the cars of this race have there, and takes it as they write it. */
function TextValue({ test: { binding, value }, onChange }: Props) {
  const t = useTranslate();
  // Ties the input to its datalist; several rows can be on the page at once, so a fixed id would
  // clash.
  const id = useId();
  const suggestions = useValueSuggestions(binding);
  return (
    <>
      <TextField
        size="s"
        label={t('control.builder.inspector.condValue')}
        placeholder={t('control.builder.inspector.condValue')}
        list={id}
        maxLength={conditionLimits.text}
        value={String(value ?? '')}
        onCommit={(typed) => onChange(listedAs(suggestions, typed) ?? typed.trim())}
      />
      <datalist id={id}>
        {suggestions.map((word) => (
          <option key={word} value={word} />
        ))}
      </datalist>
    </>
  );
}

/**
 * Both lists stand outside the hook so that each render passes the same array.
 */
const standings: readonly Topic[] = ['standings'];
const none: readonly Topic[] = [];
/**
 * Counts different texts, as duplicates are dropped before the cut.
 */
const MOST_SUGGESTIONS = 40;

/** The different texts that the cars have in that field, in their order. */
function useValueSuggestions(binding: DataBinding): readonly string[] {
  // A hook must run on every render, so for other scopes it is called with no topics and the
  // return comes only after it.
  const race = useLiveSnapshot(binding.scope === 'car' ? standings : none);
  if (binding.scope !== 'car') return [];
  const context: BindingContext = race;
  // The binding's own choice of car is replaced: a test on the focused car still gets suggestions
  // from all cars in the standings.
  const words = (race.standings?.cars ?? []).map(({ carIdx }) =>
    resolveDataPoint({ ...binding, selector: { type: 'byCarIdx', carIdx } }, context),
  );
  // Drops numbers, missing values and blank texts; the rest stay as they are, spaces included.
  const texts = words.filter((word) => typeof word === 'string' && word.trim() !== '') as string[];
  return [...new Set(texts)].slice(0, MOST_SUGGESTIONS);
}

/** One of several values. */
function ListedValues({ test: { binding, value }, onChange }: Props) {
  const t = useTranslate();
  const decimalComma = useDecimalComma();
  const [isRefused, setRefused] = useState(false);
  const label = t('control.builder.inspector.condValues');
  // A lone value left by another operator counts as a list of one.
  const chosen = value === undefined ? [] : ([value].flat() as readonly (string | number)[]);
  const listed = listedValues(binding);
  const store = (next: readonly (string | number)[]) => {
    // An empty choice is never stored. Unticking 'yellow' when it is the only one leaves the test
    // as it was and shows the notice, until a choice with at least one value is made.
    setRefused(next.length === 0);
    if (next.length > 0) onChange(capped(next) as Value);
  };
  if (listed.length === 0) {
    const isNumeric = kindOf(binding) === 'number';
    const read = (typed: string) => {
      const words = typed
        .split(',')
        .map((word) => word.trim())
        .filter((word) => word !== '');
      // Numbers are read from the whole text and not from `words`: where the comma is the decimal
      // sign, splitting would cut 1,5 into 1 and 5.
      const values: readonly (string | number)[] = isNumeric
        ? readNumbers(typed, decimalComma).numbers
        : words;
      // Text without a value, such as ", ,", changes nothing.
      return values.length > 0 ? onChange(capped(values) as Value) : undefined;
    };
    return (
      <TextField
        size="s"
        label={label}
        title={t('control.builder.inspector.condValuesHint')}
        placeholder={t('control.builder.inspector.condValuesHint')}
        value={chosen
          .map((one) => (typeof one === 'number' ? writeNumber(one, decimalComma) : one))
          .join(', ')}
        check={(typed) => {
          // Names the part that couldn't be read as a number; words need no such check.
          const unread = isNumeric && readNumbers(typed, decimalComma).unread;
          return unread ? t('ui.number.unread', { text: unread }) : null;
        }}
        onCommit={read}
      />
    );
  }
  return (
    <fieldset className="rul-values" aria-label={label}>
      {listed.map((one) => (
        <Check
          key={one}
          checked={chosen.includes(one)}
          onChange={(isOn) => {
            // Taking the value out first means it can't be in the list twice. A newly ticked one
            // goes to the end, so the order is that of ticking.
            const others = chosen.filter((other) => other !== one);
            store(isOn ? [...others, one] : others);
          }}
        >
          {listedValueName(binding, one, t)}
        </Check>
      ))}
      {isRefused && <p role="status">{t('control.builder.inspector.condValuesNeedOne')}</p>}
    </fieldset>
  );
}
