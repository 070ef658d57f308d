/*
 * Edits a visibility condition as a list of tests, with the match mode and hold time around them.
 * Nothing is kept here but the marks for unfinished tests: every edit builds a new condition from
 * `value` and hands it to `onChange`, and the rows follow from the next `value`. Rows are keyed by
 * position, so after a removal the following test takes over the row of the one that went; the
 * unfinished marks go by test object and don't pass over to it.
 */
import { useState } from 'react';
import { motionLimits } from '#common/document/format/limits.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { triggerName } from '../../overlays/custom/triggers/triggerName.ts';
import { DurationField } from '../style/motion/DurationField.tsx';
import { useTriggers } from '../values/useTriggers.ts';
import { type ConditionTest, newTest } from './tests/conditionTests.ts';
import { TestRow } from './tests/TestRow.tsx';
import './ruleTexts.ts';
import './rules.css';

interface Props {
  /** What holds while the condition does. */
  label: string;
  /**
   * Undefined stands for no condition, which shows as an empty list.
   */
  value: VisibilityCondition | undefined;
  /** Undefined when the last test has gone. It answers false when it couldn't be stored. */
  onChange: (value: VisibilityCondition | undefined) => unknown;
  /** In whose row it stands. */
  list?: ListSource | undefined;
  /** Offers to wait for popups of the graphic, and to hold for a while afterwards. */
  ofElement?: boolean;
  /** The last test can't go: a fresh one takes its place. */
  required?: boolean;
}

/** A condition as single tests of live values. */
export function ConditionEditor({
  label,
  value,
  onChange,
  list,
  ofElement = false,
  required = false,
}: Props) {
  const t = useTranslate();
  const triggers = useTriggers();
  // Test objects must keep their identity between renders, as `unfinished` finds them by
  // reference. A test replaced by an edit loses its mark.
  const tests = value?.all ?? [];
  /** Nothing contains no word at all: such a test is stored with its first letters. */
  const [unfinished, setUnfinished] = useState<readonly ConditionTest[]>([]);
  // Whether there is a list decides which kind of test a new row begins with.
  const fresh = newTest(list !== undefined);
  // Spreading `value` keeps the match mode and hold time while the tests change. Removing the last
  // test drops both with the whole condition, unless `required` puts a fresh test in its place.
  // The answer of `onChange` is passed back, so that a row can learn that its edit was not stored.
  const store = (next: readonly ConditionTest[]) => {
    const all = next.length === 0 && required ? [fresh] : next;
    return onChange(all.length > 0 ? { ...value, all } : undefined);
  };
  // "All" is stored by leaving `match` out, so switching to "any" and back gives the same
  // condition as before, without a leftover key.
  const setMatch = (match: string) => {
    if (!value) return;
    const { match: _, ...others } = value;
    onChange(match === 'any' ? { ...others, match } : others);
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out in a grid.
    <div role="group" aria-label={label} className="rul-condition">
      {tests.length > 1 && (
        <Line label={t('control.builder.inspector.visMatchLabel')} size="s">
          <Select
            value={value?.match ?? 'all'}
            options={[
              { value: 'all', label: t('control.builder.inspector.visMatchAll') },
              { value: 'any', label: t('control.builder.inspector.visMatchAny') },
            ]}
            onChange={setMatch}
          />
        </Line>
      )}
      {tests.length > 0 && (
        <ul>
          {tests.map((test, index) => (
            <TestRow
              key={index}
              test={test}
              isUnfinished={unfinished.includes(test)}
              onUnfinished={(is) =>
                setUnfinished([...unfinished.filter((one) => one !== test), ...(is ? [test] : [])])
              }
              list={list}
              onChange={(next) => store(tests.with(index, next))}
              onRemove={() => store(tests.toSpliced(index, 1))}
            />
          ))}
        </ul>
      )}
      <div className="rul-keys">
        <Button size="s" icon="plus" onClick={() => store([...tests, fresh])}>
          {t('control.builder.inspector.visibilityAdd')}
        </Button>
        {ofElement && triggers.length > 0 && (
          <Select
            size="s"
            label={t('control.builder.inspector.triggerGate')}
            value=""
            options={[
              { value: '', label: t('control.builder.inspector.triggerGate'), disabled: true },
              ...triggers.map(({ id }) => ({ value: id, label: triggerName(id) })),
            ]}
            onChange={(trigger) => store([...tests, popupTest(trigger)])}
          />
        )}
      </div>
      {ofElement && value && tests.length > 0 && (
        <>
          <DurationField
            label={t('control.builder.inspector.visHoldSec')}
            value={value.holdMs ?? 0}
            max={motionLimits.visibleHoldMs[1]}
            onChange={(ms) => {
              // A hold of 0 is stored as no `holdMs` at all, the same form as a condition that
              // never had one.
              const { holdMs: _, ...others } = value;
              onChange(ms > 0 ? { ...others, holdMs: ms } : others);
            }}
          />
          <p className="ui-section-hint">{t('control.builder.inspector.visHoldNote')}</p>
        </>
      )}
    </div>
  );
}

/**
 * Holds while the given popup trigger is active. It is appended like any other test, so the match
 * mode applies to it too.
 */
const popupTest = (trigger: string): ConditionTest => ({
  binding: { scope: 'trigger', trigger, field: 'active' },
  op: 'eq',
  value: true,
});
