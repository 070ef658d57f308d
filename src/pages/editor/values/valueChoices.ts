import type { DataBinding } from '#common/domain/data/binding.ts';
import { enumLabels } from '#common/domain/data/enumLabels.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import type { Translate } from '#common/lib/translateType.ts';
import '../../core/texts/enums/enumTexts.ts';
import './valueTexts.ts';

/** All that the field can be; none for numbers and free texts. */
export function listedValues({
  scope,
  field,
}: Pick<DataBinding, 'scope' | 'field'>): readonly (string | number)[] {
  const values = findDataPoint(scope, field)?.values;
  return values ? enumLabels[values].map(({ value }) => value) : [];
}

/** The name of such a value. Some are never read on air, and have one in the editors only. */
export function listedValueName(
  { scope, field }: Pick<DataBinding, 'scope' | 'field'>,
  value: string | number,
  t: Translate,
): string {
  const values = findDataPoint(scope, field)?.values;
  const listed = values && enumLabels[values].find((one) => String(one.value) === String(value));
  if (!listed) return String(value);
  return t(listed.labelKey ?? `control.builder.silentValue.${value}`);
}
