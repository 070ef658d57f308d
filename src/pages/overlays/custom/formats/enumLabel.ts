import '../../../core/texts/enums/enumTexts.ts';
import type { BoundValue, DataBinding } from '#common/domain/data/binding.ts';
import { enumLabelKey } from '#common/domain/data/enumLabels.ts';
import { formatLocale } from '../../../core/texts/locale.ts';
import { type Language, translateIn } from '../../../core/texts/translate.ts';
import { enumKindOf } from './enumKinds.ts';

type Value = BoundValue | undefined;
type Binding = Pick<DataBinding, 'scope' | 'field'>;

/** Null: the value shows no label. Undefined: no list of labels knows it. */
export function labelOfEnumValue(
  format: string | undefined,
  value: Value,
  lang: Language,
  binding?: Binding,
): string | null | undefined {
  if (format !== 'flagLabel' && format !== 'enumLabel') return undefined;
  const kind = (binding && enumKindOf(binding)) ?? (format === 'flagLabel' ? 'flag' : undefined);
  if (!kind) return undefined;
  if (value === null || value === undefined) return null;
  let key = enumLabelKey(kind, String(value));
  // Without a binding it may be the flag of a car.
  if (key === undefined && !binding && format === 'flagLabel') key = enumLabelKey('carFlag', String(value));
  return key && translateIn(lang, key).toLocaleUpperCase(formatLocale(lang));
}
