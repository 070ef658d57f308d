import type { Edit } from '../../doc/edit.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { ChoiceChips } from '../panels/ChoiceChips.tsx';

interface Props<V extends string> {
  label: string;
  values: readonly V[];
  value: V;
  nameOf: (value: V) => string;
  edit: (value: V) => Edit;
}

/** A few words for one setting of the selected element. The one under the pointer shows on the canvas. */
export function EditChips<V extends string>({ label, values, value, nameOf, edit }: Props<V>) {
  const builder = useBuilder();
  return (
    <ChoiceChips
      label={label}
      choices={values.map((one) => ({ id: one, value: one, label: nameOf(one) }))}
      isCurrent={(one) => one === value}
      onApply={(one) => void builder.change(edit(one))}
      onTry={(one) => builder.tryOut(one === null ? null : edit(one))}
    />
  );
}
