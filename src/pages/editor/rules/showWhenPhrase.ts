// Conditions in words: "Flag is yellow and Laps left is under 5".
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { VisibilityCondition } from '#common/document/visibility.ts';
import { enumLabelKey } from '#common/domain/data/enumLabels.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { addTexts } from '../../core/texts/translate.ts';
import '../../core/texts/enums/enumTexts.ts';
import { enumKindOf } from '../../overlays/custom/formats/enumKinds.ts';
import { triggerName } from '../doc/triggerProblems.ts';
import { fieldName } from '../values/valueNames.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

type Test = VisibilityCondition['all'][number];

/** Empty for what always shows. `tables`: the operator's own. */
export function showWhenPhrase(
  condition: VisibilityCondition | undefined,
  tables: readonly CustomDataCollection[],
  t: Translate,
): string {
  const word = t(condition?.match === 'any' ? 'control.studio.rules.or' : 'control.studio.rules.and');
  return (condition?.all ?? []).map((test) => predicatePhrase(test, tables, t)).join(` ${word} `);
}

export function predicatePhrase(
  { binding, op, value }: Test,
  tables: readonly CustomDataCollection[],
  t: Translate,
): string {
  if (binding.scope === 'trigger' && binding.field === 'active' && op === 'eq' && value === true)
    return t('control.studio.showWhen.popupShowing', { name: triggerName(binding.trigger ?? '') });
  const kind = enumKindOf(binding);
  const written = (one: string | number | boolean) => {
    if (typeof one === 'boolean') return t(`control.builder.bool.${one}`);
    const labelKey = kind && enumLabelKey(kind, String(one));
    return labelKey ? t(labelKey) : String(one);
  };
  const phrase = `${fieldName(binding, tables, t)} ${t(`control.builder.opPhrase.${op}`)}`;
  // What is only known or empty is compared with nothing, whatever an earlier test has left there.
  if (value === undefined || op === 'isSet' || op === 'isEmpty') return phrase;
  const values = [value].flat().map(written);
  if (op !== 'between') return `${phrase} ${values.join(', ')}`;
  const [min = '', max = ''] = values;
  return `${phrase} ${t('control.builder.inspector.condRange', { min, max })}`;
}
