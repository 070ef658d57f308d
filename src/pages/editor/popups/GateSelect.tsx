/*
 * Lets the condition of a popup's gate be picked from ready-made choices about other popups and
 * the race. Only the condition is kept, not the id of a choice: the select looks for the choice
 * that makes the same one. A condition that none of them makes is shown as custom, with an editor
 * below.
 */
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { ConditionEditor } from '../rules/ConditionEditor.tsx';
import { choiceOptions } from '../rules/showWhen/choiceOptions.ts';
import { showWhenChoices } from '../rules/showWhen/choices.ts';
import { sameCondition } from '../rules/showWhen/recognise.ts';
import { useTriggers } from '../values/useTriggers.ts';
import './popupTexts.ts';

interface Props {
  label: string;
  hint: string;
  /** What holds without a condition. */
  usual: string;
  /** Whose gate it is: it can't wait for itself. */
  popup: string;
  /**
   * Undefined means no condition. Picking 'none' finds no choice and so hands undefined back,
   * which is why no choice may use that id.
   */
  value: VisibilityCondition | undefined;
  onChange: (value: VisibilityCondition | undefined) => unknown;
}

/** While what a popup may come or stay: another popup, or something about the race. */
export function GateSelect({ label, hint, usual, popup, value, onChange }: Props) {
  const t = useTranslate();
  const others = useTriggers().filter(({ id }) => id !== popup);
  const choices = showWhenChoices('focused', [], others).filter(
    ({ group }) => group === 'popup' || group === 'race',
  );
  // Undefined in two cases that the value tells apart below: without a value the select shows
  // 'none', with one it shows 'custom'.
  const chosen = value && choices.find((choice) => sameCondition(choice.make('focused'), value));
  return (
    <>
      <Line label={label} tip={hint} size="s">
        <Select
          value={chosen?.id ?? (value ? 'custom' : 'none')}
          options={[
            { value: 'none', label: usual },
            ...(value && !chosen
              ? [{ value: 'custom', label: t('control.builder.trigger.gateCustom'), disabled: true }]
              : []),
            ...choiceOptions(choices, value, 'focused', t),
          ]}
          onChange={(id) => onChange(choices.find((choice) => choice.id === id)?.make('focused'))}
        />
      </Line>
      <p className="rul-note">{hint}</p>
      {value && !chosen && <ConditionEditor label={label} value={value} onChange={onChange} />}
    </>
  );
}
