/*
 * Edits one column of a table: its name, unit and default value, with the list of who shows it and
 * keys to place or remove it. Edits go through change to changeTable, which works on the stored
 * table, and the result comes back through the props. Who uses the column decides what is allowed:
 * a column in use keeps its unit and can't be removed.
 */
import { use, useState } from 'react';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import { calcUnits } from '#common/domain/calcLimits.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { typeLabel, unitLabel } from '../../data/dataWords.ts';
import { nameColumnField } from '../../data/driverNames.ts';
import type { UsersOf } from '../../data/live/brokenFieldBindings.ts';
import { BuilderContext } from '../../graphic/builder.ts';
import { CellEditor } from '../cells/CellEditor.tsx';
import { changeField, changeTable } from '../changeTable.ts';
import { FieldUsersList, fieldUsersText } from './FieldUsers.tsx';
import { PlaceKeys } from './PlaceKeys.tsx';
import { TableNameField } from './TableNameField.tsx';

interface Props {
  table: CustomDataCollection;
  /**
   * The note on the name column compares objects, so this has to be the very field that stands in
   * the table, not a copy of it.
   */
  field: CustomDataField;
  /** Its name is still the usual one. */
  isNew: boolean;
  /** Null until it is known. */
  usersOf: UsersOf | null;
  /**
   * Called from the key that stands only at a calculated column.
   */
  onCalculation: () => void;
  /**
   * Called only when the users are known and there are none. With two users, say, the press shows
   * who they are instead.
   */
  onRemove: () => void;
}

/** One column: what it is called, what stands in empty rows, and who shows it. */
export function ColumnPanel({ table, field, isNew, usersOf, onCalculation, onRemove }: Props) {
  const t = useTranslate();
  const builder = use(BuilderContext);
  // Set by a press on the remove key while the column is in use. The message also asks for users,
  // so it goes by itself once the last of them is gone.
  const [isBlocked, setBlocked] = useState(false);
  // An empty list may also mean that the users aren't known yet. That is why the unit and the
  // remove key ask for usersOf as well: both stay disabled until it is there.
  const users = usersOf?.({ collectionId: table.id, fieldId: field.id }) ?? [];
  // A calculated column gets neither a unit to choose nor a default value, but a key to its
  // calculation.
  const isCalculated = field.calculation !== undefined;
  // The function gets the field as it is stored now, not the one last drawn, so a quick second
  // edit keeps the first. An emptied default is taken out of the field altogether, not stored as
  // null.
  const change = (next: (now: CustomDataField) => CustomDataField) =>
    changeTable(table.id, changeField(field.id, next));
  return (
    <section className="mydata-panel" aria-label={field.name}>
      <Line label={t('control.myData.columnName')}>
        <TableNameField
          wide
          value={field.name}
          unit={typeLabel(field, t)}
          autoFocus={isNew ? 'all' : 'end'}
          onChange={(name) => change((now) => ({ ...now, name }))}
        />
      </Line>
      {!isCalculated && field.type === 'number' && (
        <Line label={t('control.myData.unit')}>
          <Select
            value={field.unit ?? 'scalar'}
            options={calcUnits.map((unit) => ({ value: unit, label: unitLabel(unit, t) }))}
            disabled={!usersOf || users.length > 0}
            title={users.length > 0 ? t('control.myData.unitLocked') : undefined}
            onChange={(unit) => change((now) => ({ ...now, unit }))}
          />
        </Line>
      )}
      {field === nameColumnField(table) && (
        <p className="mydata-hint">{t('control.myData.column.nameNote')}</p>
      )}
      {!isCalculated && (
        <>
          <Line label={t('control.myData.default')}>
            <span className="ui-well wide mydata-default">
              <CellEditor
                field={field}
                value={field.defaultValue}
                label={t('control.myData.defaultFor', { name: field.name })}
                onChange={(value) =>
                  change(({ defaultValue: _, ...now }) =>
                    value == null ? now : { ...now, defaultValue: value },
                  )
                }
              />
            </span>
          </Line>
          <p className="mydata-hint">{t('control.myData.defaultHelp')}</p>
        </>
      )}
      {usersOf && <FieldUsersList users={users} />}
      {builder && <PlaceKeys {...{ builder, table, field }} />}
      <div className="mydata-keys">
        {isCalculated && (
          <Button icon="math-function" onClick={onCalculation}>
            {t('control.myData.calc.editTitle')}
          </Button>
        )}
        <Button
          kind="warn"
          disabled={!usersOf}
          onClick={() => (users.length > 0 ? setBlocked(true) : onRemove())}
        >
          {t('control.myData.removeField')}
        </Button>
      </div>
      {isBlocked && users.length > 0 && (
        <Message>{t('control.myData.removeBlocked', { users: fieldUsersText(users, t) })}</Message>
      )}
    </section>
  );
}
