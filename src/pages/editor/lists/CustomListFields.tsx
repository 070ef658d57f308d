/*
 * Sets up a list of drivers that is ordered by a field of the operator's tables, and previews it.
 * The list itself belongs to the caller: each change goes out as a whole new list through onList
 * and comes back as a prop. The chosen field decides which filters are on offer and what type a
 * new filter value has, and that type decides which input appears. The preview reads the rows from
 * the preview race by the same list, so it follows each change.
 */
import { useState } from 'react';
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import { customListRows } from '#common/document/data/customLists.ts';
import { findCustomField, readCustomField } from '#common/document/data/readCustomField.ts';
import type { CustomCellValue } from '#common/document/data/types.ts';
import { parseCustomFieldKey } from '#common/domain/data/customFields.ts';
import type { CustomListFilter, CustomListSource, ListSource } from '#common/domain/data/listSource.ts';
import { patched } from '#common/lib/patched.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Disclosure } from '../../core/ui/Disclosure.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useTables } from '../data/customData.ts';
import { useSelectedElement } from '../graphic/useSelected.ts';
import { usePreviewRace } from '../preview/race/usePreviewRace.ts';
import { type CustomListField, customListFields } from './listEdits.ts';
import { tableNameField } from './rowMeanings.ts';
import './listTexts.ts';

interface Props {
  list: CustomListSource;
  onList: (list: ListSource) => void;
}

/**
 * These are offered for fields of every type. hasValue is the one that takes no value to compare
 * with.
 */
const filterOps = ['hasValue', 'eq', 'ne'] as const;
/**
 * Comparisons by size, added only when the chosen field holds numbers.
 */
const numberOps = ['gt', 'gte', 'lt', 'lte'] as const;

/** Drivers in the order of a field of the operator's own tables. */
export function CustomListFields({ list, onList }: Props) {
  const t = useTranslate();
  const tables = useTables();
  const fields = customListFields(tables);
  const { binding, direction = 'asc', includeAbsent, onlySavedRows, filter } = list;
  // Undefined when the binding names a field that the tables don't have. The select then gets an
  // extra first option for it, so that it doesn't seem as if another field were chosen.
  const field = fields.find(({ key }) => key === binding.field);
  // Keys left out of the change keep their value, while a key given as undefined clears that
  // setting.
  const set = (change: { readonly [K in keyof CustomListSource]?: CustomListSource[K] | undefined }) =>
    onList(patched(list, change));
  const options = fields.map(({ key, name }) => ({ value: key, label: name }));
  const gone = { value: binding.field, label: t('control.builder.customList.fieldUnavailable') };
  const ops = [...filterOps, ...(field?.type === 'number' ? numberOps : [])];
  const table = findCustomField(binding, tables)?.collection;
  // Drivers who aren't in the race have no car to take a name from. If the table has no name field
  // either, the hint asks about it; it needs a known table, as it mentions the table's name.
  const isNameless = includeAbsent === true && table && !tableNameField(binding.field, tables);
  // Choosing another field drops the filter, whose operator and value were made for the type of
  // the old one. Including absent drivers likewise clears onlySavedRows, whose check isn't shown
  // then.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as its content wants.
    <div role="group" aria-label={t('control.builder.customList.aria')} className="li-group">
      <p className="ui-section-hint">
        {t(includeAbsent ? 'control.builder.customList.helpAbsent' : 'control.builder.customList.help')}
      </p>
      <Line label={t('control.builder.customList.field')} size="s">
        <Select
          value={binding.field}
          options={field ? options : [gone, ...options]}
          onChange={(key) => set({ binding: { ...binding, field: key }, filter: undefined })}
        />
      </Line>
      <Line label={t('control.builder.customList.order')} size="s">
        <Select
          value={direction}
          options={(['asc', 'desc'] as const).map((value) => ({
            value,
            label: t(`control.builder.customList.${value}`),
          }))}
          onChange={(next) => set({ direction: next })}
        />
      </Line>
      <Check
        checked={includeAbsent === true}
        onChange={(isOn) =>
          set(isOn ? { includeAbsent: true, onlySavedRows: undefined } : { includeAbsent: undefined })
        }
      >
        {t('control.builder.customList.includeAbsent')}
      </Check>
      {isNameless && (
        <p className="ui-section-hint">{t('control.builder.customList.nameHint', { table: table.name })}</p>
      )}
      {!includeAbsent && (
        <Check checked={onlySavedRows === true} onChange={(isOn) => set({ onlySavedRows: isOn })}>
          {t('control.builder.customList.onlySaved')}
        </Check>
      )}
      <Line label={t('control.builder.customList.showRows')} size="s">
        <Select
          value={filter?.op ?? 'all'}
          options={(['all', ...ops] as const).map((op) => ({
            value: op,
            label: t(`control.builder.customList.filter.${op}`),
          }))}
          onChange={(op) => set({ filter: op === 'all' ? undefined : newFilter(op, field) })}
        />
      </Line>
      {filter && filter.op !== 'hasValue' && (
        <Line label={t('control.builder.customList.filterValue')} size="s">
          <FilterValue
            key={`${binding.field} ${filter.op}`}
            value={filter.value}
            onChange={(value) => set({ filter: { ...filter, value } })}
          />
        </Line>
      )}
      <Rows list={list} />
    </div>
  );
}

/**
 * The type of the first value matters as much as the value, since FilterValue picks its input by
 * it.
 */
const firstValues = { number: 0, boolean: true, text: '' } as const;

/**
 * Choosing gt for a number field gives the value 0, and eq for a boolean field gives true. An
 * unknown field is treated as text. A change of operator starts again from here, so the value
 * typed before isn't kept.
 */
function newFilter(op: CustomListFilter['op'], field: CustomListField | undefined): CustomListFilter {
  return op === 'hasValue' ? { op } : { op, value: firstValues[field?.type ?? 'text'] };
}

interface FilterProps {
  value: CustomListFilter['value'];
  onChange: (value: string | number | boolean) => void;
}

/**
 * Goes by the type of the stored value, not of the field. A missing value becomes '' and gets the
 * text input.
 */
function FilterValue({ value = '', onChange }: FilterProps) {
  const t = useTranslate();
  // The select works with strings, so the boolean is written as a word and compared with 'true' on
  // the way back.
  if (typeof value === 'boolean') {
    return (
      <Select
        value={String(value)}
        options={(['true', 'false'] as const).map((word) => ({
          value: word,
          label: t(`control.builder.bool.${word}`),
        }))}
        onChange={(word) => onChange(word === 'true')}
      />
    );
  }
  return typeof value === 'number' ? (
    <NumberField value={value} decimals={3} leastDecimals={0} onCommit={onChange} />
  ) : (
    <TextField wide value={value} maxLength={customDataLimits.textLength} onCommit={onChange} />
  );
}

/** Who stands in the list at this moment, and with what. */
function Rows({ list }: Pick<Props, 'list'>) {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  // The preview is no longer than the selected repeater: with 12 matching drivers and a rowCount
  // of 10 it lists 10, and the title says 10 too. Without a repeater it is empty.
  const rowCount = useSelectedElement('repeater')?.rowCount ?? 0;
  const { race } = usePreviewRace(true, 1000);
  const { standings, customData, calculatedData } = race;
  const sources = { customData, calculatedData };
  const rows = customListRows(list, standings?.cars ?? [], sources).slice(0, rowCount);
  // The field that holds the names in the tables, if there is one. It is needed for rows without a
  // car.
  const names = tableNameField(list.binding.field, customData?.collections ?? []);
  const written = useWritten();
  const nameOf = (custId: number) => {
    // Looked up by the driver's id alone, as there is no car. An empty or missing name gives way
    // to a text with that id.
    const own = names && readCustomField({ scope: 'car', field: names }, sources, { car: null, custId });
    return own ? String(own) : t('control.myData.driverNumber', { id: custId });
  };
  // Tells apart why the list is empty. It is used only when table data has arrived; before that a
  // different hint is shown.
  const empty = list.includeAbsent ? 'noRowsAbsent' : 'noRows';
  return (
    <Disclosure
      title={t('control.builder.customList.preview', { n: rows.length })}
      hint={t('control.builder.customList.valueHelp')}
      open={isOpen}
      onToggle={setOpen}
    >
      {!customData && <p className="ui-section-hint">{t('control.builder.customList.noSample')}</p>}
      {customData && rows.length === 0 && (
        <p className="ui-section-hint">{t(`control.builder.customList.${empty}`)}</p>
      )}
      <ol className="li-preview">
        {rows.map(({ car, custId }) => (
          <li key={custId}>
            <span className="ui-cut">{car ? `#${car.carNumber} ${car.driverName}` : nameOf(custId)}</span>
            {!car && <small>{t('control.builder.customList.notRacing')}</small>}
            <b>{written(readCustomField(list.binding, sources, { car, custId }))}</b>
          </li>
        ))}
      </ol>
      {rows.length > 0 && parseCustomFieldKey(list.binding.field) && (
        <p className="ui-section-hint">{t('control.builder.customList.firstRow')}</p>
      )}
    </Disclosure>
  );
}

/**
 * Gives a function that writes a cell the way the preview shows it, in the user's language and
 * number format.
 */
function useWritten(): (value: CustomCellValue) => string {
  const t = useTranslate();
  const locale = useFormatLocale();
  return (value) => {
    // Strict comparisons, because 0 and false are real values: 0 is written as a number and false
    // as its word, and just null and empty text become a dash.
    if (value === null || value === '') return '—';
    if (typeof value === 'boolean') return t(`control.builder.bool.${value}`);
    return typeof value === 'number' ? value.toLocaleString(locale) : value;
  };
}
