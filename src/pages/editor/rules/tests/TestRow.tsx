/*
 * Draws one test of a condition as a row: a picker for the live value, a choice of operator and a
 * field for what it is compared with. Edits of all three go through `change`, which either hands
 * the new test to the parent or, while a 'contains' has no text, only reports the row as
 * unfinished. The parent holds both the stored test and that unfinished state, so the row keeps no
 * state of its own.
 */
import type { DataBinding } from '#common/domain/data/binding.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { BindingPicker } from '../../values/BindingPicker.tsx';
import { useTriggers, watchedBy } from '../../values/useTriggers.ts';
import '../ruleTexts.ts';
import '../rules.css';
import { type ConditionTest, operatorsFor, withBinding, withOperator } from './conditionTests.ts';
import { TestValue } from './TestValue.tsx';

interface Props {
  test: ConditionTest;
  /** It asks for a word that nobody has typed yet. */
  isUnfinished: boolean;
  onUnfinished: (isUnfinished: boolean) => void;
  /** In whose row it is asked. */
  list: ListSource | undefined;
  /** False: it couldn't be stored, and what was typed stays. */
  onChange: (test: ConditionTest) => unknown;
  onRemove: () => void;
}

/** Asks one thing of one live value. */
export function TestRow(props: Props) {
  const { test: stored, isUnfinished, onUnfinished, list, onChange: store, onRemove } = props;
  const t = useTranslate();
  const triggers = useTriggers();
  // This binding serves to choose operators and value fields; the picker and the store get the
  // stored one.
  const test = { ...stored, binding: watchedBy(stored.binding, triggers) };
  // Puts the plain binding back before storing, as `next` is built from the one that went through
  // watchedBy. Only a new pick brings another binding.
  const onChange = (next: ConditionTest, binding = stored.binding) => store({ ...next, binding });
  // While the row is unfinished the stored test still has its former operator and value, so the
  // empty 'contains' is laid over it for display.
  const shown = isUnfinished ? { ...test, op: 'contains', value: '' } : test;
  const change = (next: ConditionTest, binding?: DataBinding) => {
    const isWaiting = next.op === 'contains' && next.value === '';
    if (isWaiting !== isUnfinished) onUnfinished(isWaiting);
    // The result of the store is passed back, so that a false reaches the field. Waiting gives
    // undefined, which is no refusal.
    return isWaiting ? undefined : onChange(next, binding);
  };
  // Widened to strings so that the operator in use can be added below: it stays selectable even
  // where this value doesn't offer it.
  const operators: readonly string[] = operatorsFor(test.binding);
  return (
    <li className="rul-test">
      <BindingPicker
        label={t('control.builder.inspector.condField')}
        kind="test"
        binding={stored.binding}
        list={list}
        onPick={({ binding }) => void change(withBinding(shown, watchedBy(binding, triggers)), binding)}
      />
      <Button
        kind="quiet"
        size="s"
        icon="x"
        label={t('control.builder.inspector.condRemove')}
        onClick={onRemove}
      />
      <div className="rul-question">
        <Select
          size="s"
          label={t('control.builder.inspector.condOp')}
          value={shown.op}
          options={[...new Set([...operators, shown.op])].map((op) => ({
            value: op,
            label: t(`control.builder.op.${op}`),
          }))}
          onChange={(op) => change(withOperator(shown, op))}
        />
        <TestValue test={shown} onChange={(value) => change({ ...shown, value })} />
      </div>
    </li>
  );
}
