/*
 * Draws one select for each incoming column, offering those own columns that canConnect allows.
 * The component keeps no state: the parent holds the choices, and a pick goes up through onChoose
 * as the column's key with the chosen reference, or null for a new column.
 */
import { fieldRefKey } from '#common/document/calc/fieldRefKey.ts';
import type { CustomDataCollection, FieldRef } from '#common/document/data/types.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Line } from '../../../core/ui/Line.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import type { Tables } from '../../data/customDataStore.ts';
import { typeLabel } from '../../data/dataWords.ts';
import { canConnect, type ImportChoices } from '../../data/foreignTables.ts';

interface Props {
  table: CustomDataCollection;
  own: Tables;
  choices: ImportChoices;
  onChoose: (key: string, ref: FieldRef | null) => void;
}

/** For each column of a table that comes in: the own column that takes its place, or none. */
export function FieldChoices({ table, own, choices, onChoose }: Props) {
  const t = useTranslate();
  return table.fields.map((field) => {
    const key = fieldRefKey({ collectionId: table.id, fieldId: field.id });
    // A select deals in strings only, so each reference is kept beside its label, and a picked
    // value is matched by its key to find the reference again.
    const refs = own.flatMap((other) =>
      other.fields
        .filter((one) => canConnect({ table, field }, { table: other, field: one }))
        .map((one) => ({
          ref: { collectionId: other.id, fieldId: one.id },
          label: t('control.myData.bundle.useField', { collection: other.name, field: one.name }),
        })),
    );
    // Null and a missing entry look the same here: both select the empty value, which stands for a
    // new column.
    const now = choices[key];
    return (
      <Line key={key} label={`${field.name} (${typeLabel(field, t)})`}>
        <Select
          fillsLate
          value={now ? fieldRefKey(now) : ''}
          options={[
            { value: '', label: t('control.myData.bundle.newField') },
            ...refs.map(({ ref, label }) => ({ value: fieldRefKey(ref), label })),
          ]}
          onChange={(value) => onChoose(key, refs.find(({ ref }) => fieldRefKey(ref) === value)?.ref ?? null)}
        />
      </Line>
    );
  });
}
