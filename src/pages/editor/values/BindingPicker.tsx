import type { ProgressRange, TextFallback } from '#common/document/format/elements.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { dataPointCatalogue } from '#common/domain/data/find.ts';
import type { ValueFormat } from '#common/domain/data/formats.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { type DataPoint, isNumericValueType } from '#common/domain/data/types.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Combobox } from '../../core/ui/Combobox.tsx';
import { bindingForSubject, type SubjectId, subjectOfBinding } from './subjects.ts';

export interface PickedValue {
  readonly binding: DataBinding;
  readonly format: ValueFormat;
  /** Where there may be no value. */
  readonly fallback?: TextFallback;
  /** What a progress bar spans. */
  readonly range?: ProgressRange;
}

export type BindingKind = 'text' | 'number' | 'image' | 'color' | 'flag';

interface Props {
  label: string;
  binding: DataBinding | undefined;
  onPick: (picked: PickedValue) => void;
  kind?: BindingKind;
  /** In whose row the value is shown. */
  list?: ListSource;
}

/** Chooses a live value by its name. The answer is always complete. */
export function BindingPicker({ label, binding, onPick, kind = 'text', list }: Props) {
  const t = useTranslate();
  const points = dataPointCatalogue.filter((point) => !point.retired && !point.hidden && suits(point, kind));
  const nameOf = ({ scope, key }: Pick<DataPoint, 'scope' | 'key'>) => `${scope}.${key}`;
  return (
    <Combobox
      label={label}
      value={binding ? nameOf({ scope: binding.scope, key: binding.field }) : null}
      options={points.map((point) => ({ value: nameOf(point), label: t(point.labelKey) }))}
      onPick={(name) => {
        const point = points.find((other) => nameOf(other) === name);
        if (!point) return;
        const before = binding?.scope === point.scope ? subjectOfBinding(binding) : undefined;
        const first: SubjectId = point.scope === 'car' ? (list ? 'row' : 'focused') : point.scope;
        onPick({
          binding: bindingForSubject(before ?? first, point.key, binding),
          format: point.defaultFormatter,
          ...(point.nullable && { fallback: '—' }),
        });
      }}
    />
  );
}

const tests: Record<BindingKind, (point: DataPoint) => boolean> = {
  text: (point) => !point.imageValued && !point.colorValued,
  number: (point) => isNumericValueType(point.valueType),
  image: (point) => point.imageValued === true,
  color: (point) => point.colorValued === true,
  flag: (point) => point.valueType === 'flag',
};

function suits(point: DataPoint, kind: BindingKind): boolean {
  return tests[kind](point);
}
