/*
 * Draws the number field for a moment that takes seconds, such as `closeAhead`, and nothing for
 * the others. The number is read out of the condition by `choiceParamValue` and written back into
 * it by `setChoiceParam`, so no copy is kept here.
 */
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { NumberField } from '../../../core/ui/NumberField.tsx';
import type { CarMode, ShowWhenChoice } from './choices.ts';
import { choiceParamValue, setChoiceParam } from './recognise.ts';

interface Props {
  choice: ShowWhenChoice;
  condition: VisibilityCondition;
  car: CarMode;
  onChange: (condition: VisibilityCondition) => unknown;
}

/** The seconds of a moment that has some. */
export function ChoiceParamField({ choice, condition, car, onChange }: Props) {
  const t = useTranslate();
  const { param } = choice;
  // Comes after `useTranslate`, since hooks have to run on every render.
  if (!param) return null;
  return (
    <Line label={t(param.labelKey)} size="s">
      <NumberField
        value={choiceParamValue(condition, choice, car) ?? param.default}
        min={param.min}
        max={param.max}
        step={0.1}
        decimals={1}
        unit="s"
        onCommit={(seconds) => onChange(setChoiceParam(condition, choice, car, seconds))}
      />
    </Line>
  );
}
