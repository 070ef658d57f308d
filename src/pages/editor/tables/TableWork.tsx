/*
 * Shows the sheet of one table and, beside it, the panel for what is being done with it. Two
 * states decide the panel: the open column and the calculation that was begun. An open column
 * comes first, a calculation waits behind it, and with neither the feed and the package import
 * appear. Changes go through changeTable by the id of the table and come back as a new table prop.
 * Closing a column also returns the focus to the head of the sheet, so handlers that end something
 * go through close.
 */
import { useState } from 'react';
import type { CustomDataCollection, CustomDataField } from '#common/document/data/types.ts';
import type { CustomFieldType } from '#common/domain/data/customFields.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { driverNameLookup, nameColumnField } from '../data/driverNames.ts';
import type { UsersOf } from '../data/live/brokenFieldBindings.ts';
import { previewRows } from '../data/previewRows.ts';
import { newId } from '../doc/newId.ts';
import { CalcFieldEditor } from './calc/CalcFieldEditor.tsx';
import {
  bringFieldBack,
  changeField,
  changeTable,
  putField,
  type RemovedField,
  removeField,
  takeField,
} from './changeTable.ts';
import { AddColumnPanel } from './columns/AddColumnPanel.tsx';
import { ColumnPanel } from './columns/ColumnPanel.tsx';
import { DataFeedPanel } from './feeds/DataFeedPanel.tsx';
import type { Feeds } from './feeds/useTableFeeds.ts';
import { PackageImport } from './packages/PackageImport.tsx';
import { columnKeyId, type OpenColumn } from './sheet/GridHead.tsx';
import { TableSheet } from './sheet/TableSheet.tsx';
import { rowLabel, rowOf } from './sheet/tableRows.ts';
import { useDriverSources, useSessionCars } from './sheet/useSession.ts';
import { useBegun } from './useBegun.ts';

interface Props {
  table: CustomDataCollection;
  tables: readonly CustomDataCollection[];
  usersOf: UsersOf | null;
  feeds: Feeds;
  target: { readonly rowKey: string; readonly fieldId: string } | null;
  /** Absent while it isn't known who shows the table. */
  onRemoveTable: (() => void) | undefined;
  /** More designs read the tables than before. */
  onDesigns: () => void;
}

/** A table, and beside it one thing at a time: the column that is open, a calculation, or what fills the whole table. */
export function TableWork({ table, tables, usersOf, feeds, target, onRemoveTable, onDesigns }: Props) {
  const t = useTranslate();
  // Holds the id of a column, "new" for the panel that adds one, or null for nothing.
  const [open, setOpen] = useState<OpenColumn>(null);
  /** Its name is still the usual one. */
  const [added, setAdded] = useState<string | null>(null);
  /** The calculated column that is edited; "new" for one that isn't there yet. It waits while another column is open. */
  const [begun, setCalculated] = useBegun<string>(table.id, 'calculation');
  // Just the column removed last can come back; removing another one takes its place.
  const [removed, setRemoved] = useState<RemovedField | null>(null);
  const cars = useSessionCars();
  const drivers = useDriverSources(cars);
  // Undefined for "new" and for a column that has gone, in which case the side falls back to what
  // fills the whole table.
  const field = table.fields.find(({ id }) => id === open);
  // What was begun may point to a column that has been removed since. It then counts as not there,
  // and no editor opens for it.
  const isThere = begun === 'new' || table.fields.some(({ id }) => id === begun);
  // Null while a column is open, though begun keeps its value. Closing that column brings the
  // calculation back.
  const calculated = isThere && open === null ? begun : null;
  // If the column is in the table again by some other way, the offer disappears and can't put it
  // in twice.
  const canComeBack = removed !== null && !table.fields.some(({ id }) => id === removed.field.id);

  // The focus waits for the next frame, when the sheet has been rendered without the open column.
  // If the key of the column isn't found, or column is null as after a removal, the key for a new
  // column gets it.
  const close = (column: string | null) => {
    setOpen(null);
    // Its key in the head of the sheet, or that of a new column where it has gone.
    requestAnimationFrame(() => {
      const key = column && document.getElementById(columnKeyId(table.id, column));
      (key || document.getElementById(columnKeyId(table.id, 'new')))?.focus();
    });
  };
  const add = (type: CustomFieldType | 'calculated') => {
    // No column is made yet: the table gets one when the calculation is applied, so cancelling
    // leaves nothing behind. The open panel has to be closed first, or the calculation would stay
    // waiting behind it.
    if (type === 'calculated') {
      setOpen(null);
      return setCalculated('new');
    }
    const made: CustomDataField = {
      id: newId('cd'),
      name: t('control.myData.newField'),
      type,
      // Points, wins and places: what most columns hold.
      ...(type === 'number' && { unit: 'count' as const }),
    };
    // The column goes into the table before it is opened, so that field finds it. The mark in
    // added tells ColumnPanel that this one is new.
    changeTable(table.id, putField(made));
    setAdded(made.id);
    setOpen(made.id);
  };
  const remove = (id: string) => {
    // Taken out of the table as it is before the removal, since this is what the undo puts back.
    setRemoved(takeField(table, id));
    changeTable(table.id, removeField(id));
    close(null);
  };
  const labelOf = (key: string) => {
    // The name typed into the row itself comes first. With no name column, or with one that is
    // blank or holds just spaces, the label is made by rowLabel from the session and the known
    // drivers.
    const names = nameColumnField(table);
    const labels = new Map(previewRows(table.scope, cars).map((row) => [row.key, row.label]));
    const own = names && String(rowOf(table, key)[names.id] ?? '').trim();
    return own || rowLabel(table, key, { labels, nameOf: driverNameLookup(drivers, tables) }, t);
  };
  // Just a key of the object itself counts, so an id that matches an inherited name doesn't pass
  // for a feed.
  const feed = feeds.feeds && Object.hasOwn(feeds.feeds, table.id) ? feeds.feeds[table.id] : undefined;
  return (
    <>
      <TableSheet
        {...{ table, tables, cars, drivers, target, onRemoveTable }}
        open={calculated ?? open}
        onOpen={(column) => {
          // Null from the sheet means that the pressed head was already open. With a calculation
          // for "cd-a" on show and no open column, it sets open to "cd-a": the settings of that
          // column appear, and the calculation returns when they are closed.
          if (column) setOpen(column);
          else if (open) close(open);
          // The head of the column whose calculation is edited: what else is to be set of it.
          else setOpen(calculated);
        }}
      >
        {feed && (
          <p className="mydata-fed">
            <Icon name="refresh" size={14} />
            {t('control.myData.feed.fills')}
            <button
              type="button"
              onClick={() => {
                // Both have to go, as either one would keep the feed panel from showing. A
                // calculation that was begun is given up by this.
                setOpen(null);
                setCalculated(null);
              }}
            >
              {t('control.myData.feed.show')}
            </button>
          </p>
        )}
        {canComeBack && (
          <p className="mydata-removed" role="status">
            {t('control.myData.fieldRemoved', { name: removed.field.name })}
            <Button
              size="s"
              onClick={() => {
                // The removed column is cleared right after, so the line with the undo disappears.
                changeTable(table.id, bringFieldBack(removed));
                setRemoved(null);
              }}
            >
              {t('control.myData.undo')}
            </Button>
          </p>
        )}
      </TableSheet>
      <aside
        className="mydata-side"
        onKeyDown={(event) => {
          // With nothing open the key is left to what stands around, such as a dialog. Otherwise
          // it stops here, even while a calculation is edited and the key does nothing, so that
          // Escape doesn't close more than the panel.
          if (event.key !== 'Escape' || (open === null && calculated === null)) return;
          event.stopPropagation();
          // A calculation ends by its own keys alone.
          if (open !== null) close(open);
        }}
      >
        {calculated !== null ? (
          <CalcFieldEditor
            key={calculated}
            {...{ table, tables, usersOf, labelOf }}
            field={table.fields.find(({ id }) => id === calculated)}
            onApply={(made) => {
              // Serves a new column and a changed one alike. The calculation ends before close,
              // and the focus goes to the head of the column that was made.
              changeTable(table.id, putField(made));
              setCalculated(null);
              close(made.id);
            }}
            onCancel={() => {
              // For a calculation not yet applied this is "new", so the focus returns to the key
              // for a new column.
              setCalculated(null);
              close(calculated);
            }}
            onFieldUnit={(id, unit) =>
              changeTable(
                table.id,
                changeField(id, (now) => ({ ...now, unit })),
              )
            }
          />
        ) : open === 'new' ? (
          <AddColumnPanel table={table} onAdd={add} />
        ) : field ? (
          <ColumnPanel
            key={field.id}
            {...{ table, field, usersOf }}
            isNew={added === field.id}
            onCalculation={() => {
              // The open column is closed as well, because calculated stays null as long as one is
              // open.
              setOpen(null);
              setCalculated(field.id);
            }}
            onRemove={() => remove(field.id)}
          />
        ) : (
          <>
            <DataFeedPanel {...{ table, feeds }} />
            <PackageImport onTaken={onDesigns} />
          </>
        )}
      </aside>
    </>
  );
}
