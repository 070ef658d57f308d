/*
 * Draws the head of a table sheet: the names column first, then one key per field, then the key
 * that adds a column. It keeps no state of its own. Each key reports through `onOpen` what should
 * be open next, and the new value comes back as `open`, so one column panel at most is open at a
 * time.
 */
import { customDataLimits } from '#common/document/data/customDataLimits.ts';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { scopeText, typeLabel } from '../../data/dataWords.ts';
import '../tablesTexts.ts';

/** "new": the panel that adds a column. */
export type OpenColumn = string | null;

export interface GridHeadProps {
  table: CustomDataCollection;
  /**
   * Shown in the first column. TableSheet takes it out of `fields`, else it would be drawn twice.
   */
  names: CustomDataField | undefined;
  fields: readonly CustomDataField[];
  open: OpenColumn;
  onOpen: (column: OpenColumn) => void;
}

/**
 * The table's id is part of it, so equal column ids in two tables give different elements: table
 * "cd-d" and column "cd-p" give "mydata-column-cd-d-cd-p". The key that adds a column passes "new"
 * as its column.
 */
export function columnKeyId(tableId: string, column: string): string {
  return `mydata-column-${tableId}-${column}`;
}

export function GridHead({ table, names, fields, open, onOpen }: GridHeadProps) {
  const t = useTranslate();
  const noun = scopeText(table.scope, 'row', t);
  // A names column called like the row's noun, but for capitals, is shown with the noun's own
  // spelling. Without a names column this is false, as undefined equals no text.
  const isNoun = names?.name.toLocaleLowerCase() === noun.toLocaleLowerCase();
  const key = (field: CustomDataField, name: string) => (
    <ColumnKey
      {...{ field, name, tableId: table.id }}
      isOpen={open === field.id}
      onToggle={() => onOpen(open === field.id ? null : field.id)}
    />
  );
  // The limit counts the names column and calculated columns too. While the "new" panel is open
  // its key stays even at the limit, as pressing it again is what closes the panel here.
  const canGrow = table.fields.length < customDataLimits.fields || open === 'new';
  return (
    <thead>
      <tr>
        <th scope="col" className="names">
          {names ? key(names, isNoun ? noun : names.name) : <span>{noun}</span>}
        </th>
        {fields.map((field) => (
          <th key={field.id} scope="col" className={field.type === 'number' ? 'r' : ''}>
            {key(field, field.name)}
          </th>
        ))}
        <th scope="col" className="add">
          {canGrow && (
            <button
              type="button"
              id={columnKeyId(table.id, 'new')}
              className={open === 'new' ? 'open' : ''}
              aria-expanded={open === 'new'}
              onClick={() => onOpen(open === 'new' ? null : 'new')}
            >
              <Icon name="plus" size={14} />
              {t('control.myData.addColumn')}
            </button>
          )}
        </th>
      </tr>
    </thead>
  );
}

interface KeyProps {
  tableId: string;
  field: CustomDataField;
  /**
   * The text on the key. It can differ from `field.name` in capitals, and the tooltip keeps the
   * stored name.
   */
  name: string;
  isOpen: boolean;
  onToggle: () => void;
}

function ColumnKey({ tableId, field, name, isOpen, onToggle }: KeyProps) {
  const t = useTranslate();
  const isCalculated = field.calculation !== undefined;
  return (
    <button
      type="button"
      id={columnKeyId(tableId, field.id)}
      className={isOpen ? 'open' : ''}
      title={t('control.myData.column.open', { name: field.name })}
      aria-expanded={isOpen}
      onClick={onToggle}
    >
      <span className="ui-cut">{name}</span>
      <small>
        {isCalculated && <Icon name="math-function" size={11} />}
        {typeLabel(field, t)}
      </small>
    </button>
  );
}
