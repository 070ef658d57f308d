// Conditions in words: "In the pits or Flag is yellow".
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { triggerName } from '../../overlays/custom/triggers/triggerName.ts';
import { listedValueName } from '../values/valueChoices.ts';
import { fieldName } from '../values/valueNames.ts';
import { type CarMode, type ShowWhenChoice, showWhenChoices } from './showWhen/choices.ts';
import { choiceParamValue, classifyShowWhen } from './showWhen/recognise.ts';
import { leagueChoices, popupMoments } from './showWhen/useShowWhenChoices.ts';
import type { ConditionTest } from './tests/conditionTests.ts';
import './ruleTexts.ts';

/** Empty for what always shows. `tables`: the operator's own. `triggers`: they name the values of popups. */
export function showWhenPhrase(
  condition: VisibilityCondition | undefined,
  tables: readonly CustomDataCollection[],
  t: Translate,
  car: CarMode = 'focused',
  triggers: readonly GraphicTrigger[] = [],
): string {
  const popups = (condition?.all ?? []).flatMap(({ binding: { trigger: id } }) => {
    const trigger = triggers.find((one) => one.id === id);
    return trigger ? popupMoments(trigger, t) : id ? [{ id }] : [];
  });
  const choices = showWhenChoices(car, leagueChoices(tables, t), popups);
  const known = classifyShowWhen(condition, choices, car);
  if (!condition || known.kind === 'always') return '';
  const phrases =
    known.kind === 'known'
      ? known.ids.flatMap((id, index) => {
          const choice = choices.find((one) => one.id === id);
          // Of two that are alike each has its own seconds.
          const own = known.ids.length > 1 ? { all: condition.all.slice(index, index + 1) } : condition;
          return choice ? choicePhrase(choice, t, choiceParamValue(own, choice, car)) : [];
        })
      : condition.all.map((test) => predicatePhrase(test, tables, t));
  const match = known.kind === 'known' ? known.match : condition.match;
  return phrases.join(` ${t(match === 'any' ? 'control.studio.rules.or' : 'control.studio.rules.and')} `);
}

/** `seconds`: those that the condition holds; none for the usual ones. */
export function choicePhrase(
  { labelKey, name = '', param }: ShowWhenChoice,
  t: Translate,
  seconds = param?.default ?? 0,
): string {
  return t(labelKey, { name, n: seconds });
}

/** Numbers of cars count from 0: at least that says that there is one. */
const slotPhrases: Readonly<Record<string, string | undefined>> = {
  focusedCarIdx: 'control.studio.showWhen.carInPicture',
  radioTransmitCarIdx: 'control.studio.showWhen.onRadio',
};

function predicatePhrase(
  { binding, op, value }: ConditionTest,
  tables: readonly CustomDataCollection[],
  t: Translate,
): string {
  if (binding.scope === 'trigger' && binding.field === 'active' && op === 'eq' && value === true)
    return t('control.studio.showWhen.popupShowing', { name: triggerName(binding.trigger ?? '') });
  const ofCar = op === 'gte' && value === 0 && slotPhrases[binding.field];
  if (ofCar) return t(ofCar);
  const written = (one: string | number | boolean) =>
    typeof one === 'boolean' ? t(`control.builder.bool.${one}`) : listedValueName(binding, one, t);
  const phrase = `${fieldName(binding, tables, t)} ${t(`control.builder.opPhrase.${op}`)}`;
  // What is only known or empty is compared with nothing, whatever an earlier test has left there.
  if (value === undefined || op === 'isSet' || op === 'isEmpty') return phrase;
  const values = [value].flat().map(written);
  if (op !== 'between') return `${phrase} ${values.join(', ')}`;
  const [min = '', max = ''] = values;
  return `${phrase} ${t('control.builder.inspector.condRange', { min, max })}`;
}
