/*
 * Turns choices into options for a select, ordered by `choiceGroups` and, within a group, as they
 * came in.
 */
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { SelectOption } from '../../../core/ui/Select.tsx';
import { choicePhrase } from '../showWhenPhrase.ts';
import { type CarMode, choiceGroups, type ShowWhenChoice } from './choices.ts';
import { choiceParamValue } from './recognise.ts';

/** In their groups. Those that the condition holds are written with its seconds. */
export function choiceOptions(
  choices: readonly ShowWhenChoice[],
  condition: VisibilityCondition | undefined,
  car: CarMode,
  t: Translate,
): SelectOption[] {
  // Going over the groups and not the choices keeps each group together, wherever its members
  // stand in `choices`. Only the `car` heading depends on the mode, as it tells whose car is
  // meant.
  return choiceGroups.flatMap((group) =>
    choices
      .filter((choice) => choice.group === group)
      .map((choice) => ({
        value: choice.id,
        label: choicePhrase(choice, t, choiceParamValue(condition, choice, car)),
        group: t(
          group === 'car' ? `control.studio.rules.group.car.${car}` : `control.studio.rules.group.${group}`,
        ),
      })),
  );
}
