/*
 * Shows one row for each column of a spreadsheet that still needs a destination, and lets the user
 * skip it, take it as names, put it into a field or make a new field of it. The component keeps no
 * state: its selects show `plan`, and a choice goes out through `onChange` as a changed copy,
 * which the parent must pass back in. Entries of `plan.columns` belong to `headers` by index, so
 * both lists must keep the same order.
 */
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { CustomFieldType } from '#common/domain/data/customFields.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Select } from '../../../core/ui/Select.tsx';
import '../dataTexts.ts';
import { isNameHead } from '../driverNames.ts';
import { type CsvColumnPlan, type CsvMappingProposal, isNumberHead } from './mapColumns.ts';

interface Props {
  table: CustomDataCollection;
  headers: readonly string[];
  plan: CsvMappingProposal;
  onChange: (plan: CsvMappingProposal) => void;
}

/** Pictures don't stand in spreadsheets. */
const newTypes: readonly CustomFieldType[] = ['text', 'number', 'boolean', 'color'];

/** Where each column of the file goes. */
export function ColumnPlans({ table, headers, plan, onChange }: Props) {
  const t = useTranslate();
  // Calculated fields are no destination because their values are worked out, and pictures can't
  // come from a spreadsheet.
  const fields = table.fields.filter(
    ({ type, calculation }) => type !== 'image' && calculation === undefined,
  );
  // Columns planned as new fields use up room in the table before they exist there.
  const made = plan.columns.filter(({ kind }) => kind === 'new').length;
  // Counts the whole table, including the pictures and calculated fields that `fields` leaves out.
  // A column already set to "new" is part of the count, so its own option stays enabled when the
  // table is full.
  const isFull = table.fields.length + made >= customDataLimits.fields;
  // Replaces a single entry and hands on the others as they are, along with the rest of the plan.
  const set = (column: number, next: CsvColumnPlan) =>
    onChange({ ...plan, columns: plan.columns.map((old, index) => (index === column ? next : old)) });
  const read = (value: string, before: CsvColumnPlan | undefined): CsvColumnPlan => {
    // Choosing "new" again returns the earlier plan, so a type picked before isn't reset to text.
    if (value === 'new') return before?.kind === 'new' ? before : { kind: 'new', type: 'text' };
    // Values other than the three fixed words are taken as the id of a field.
    return value === 'skip' || value === 'names' ? { kind: value } : { kind: 'field', fieldId: value };
  };
  // Names and numbers are in the file for people: the rows know their drivers by the key.
  const keyHeader = headers[plan.keyColumn ?? -1];
  // Without a key column the lookup at -1 finds no header, and the ordinary label is used.
  const skipLabel = (header: string) =>
    table.scope === 'driver' && keyHeader && (isNameHead(header) || isNumberHead(header))
      ? t('control.myData.csv.skipFound', { column: keyHeader })
      : t('control.myData.csv.skip');
  return (
    <table className="csv-columns" aria-label={t('control.myData.csv.columns')}>
      <tbody>
        {headers.map((header, column) => {
          const now = plan.columns[column];
          // The key column identifies the rows and has no destination to choose. Skipping it here
          // rather than filtering `headers` beforehand keeps `column` valid as an index into the
          // plan.
          if (column === plan.keyColumn || !now) return null;
          return (
            <tr key={header}>
              <th scope="row">{header}</th>
              <td>
                <Select
                  size="s"
                  label={t('control.myData.csv.goesToNamed', { header })}
                  value={now.kind === 'field' ? now.fieldId : now.kind}
                  options={[
                    { value: 'skip', label: skipLabel(header) },
                    ...(table.scope === 'driver'
                      ? [{ value: 'names', label: t('control.myData.csv.names') }]
                      : []),
                    {
                      value: 'new',
                      label: t('control.myData.csv.newField', { header }),
                      disabled: isFull && now.kind !== 'new',
                    },
                    ...fields.map(({ id, name }) => ({
                      value: id,
                      label: t('control.myData.csv.intoField', { name }),
                    })),
                  ]}
                  onChange={(value) => set(column, read(value, now))}
                />
                {now.kind === 'new' && (
                  <Select
                    size="s"
                    label={t('control.myData.csv.newType', { header })}
                    value={now.type}
                    options={newTypes.map((type) => ({
                      value: type,
                      label: t(`control.myData.type.${type}`),
                    }))}
                    onChange={(type) => set(column, { kind: 'new', type })}
                  />
                )}
              </td>
            </tr>
          );
        })}
      </tbody>
    </table>
  );
}
