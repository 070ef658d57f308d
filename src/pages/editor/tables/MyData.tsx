/*
 * Joins the keys for live data, the warnings, the tabs and the work on one table into the whole
 * view of the operator's tables. The tables come from the custom data store, and adding or
 * removing one writes a new list back through editCustomData. This component holds what belongs to
 * the view: the chosen table, the cell to show and the table about to be removed. Until there are
 * tables it shows a fault or that they are loading, and with an empty list the cards for a first
 * one.
 */
import { type ReactNode, useId, useState } from 'react';
import type { CustomDataScope } from '#common/document/data/types.ts';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmDialog, Dialog } from '../../core/ui/Dialog.tsx';
import { Empty, Loading } from '../../core/ui/Empty.tsx';
import { editCustomData, loadCustomData, useCustomData } from '../data/customData.ts';
import { customData } from '../data/customDataStore.ts';
import { customDataFaultText } from '../data/live/customDataFaultText.ts';
import { RestoreLiveDataButton } from '../data/live/RestoreLiveDataButton.tsx';
import { UpdateLiveDataButton } from '../data/live/UpdateLiveDataButton.tsx';
import { fieldUsersText } from './columns/FieldUsers.tsx';
import { DataTableTabs, NewTableCards, tabId } from './DataTableTabs.tsx';
import { type CellPlace, FaultBanner } from './FaultBanner.tsx';
import { useTableFeeds } from './feeds/useTableFeeds.ts';
import { newTable } from './newTable.ts';
import { PackageImport } from './packages/PackageImport.tsx';
import { TableWork } from './TableWork.tsx';
import { UnsavedDataWarnings } from './UnsavedDataWarnings.tsx';
import { useLibraryKinds } from './useLibraryKinds.ts';
import './mydata.css';
import './tablesTexts.ts';

interface Props {
  /** What stands at the left of the keys above everything. */
  heading: ReactNode;
  /** Behind the keys. */
  end?: ReactNode;
  /** The table that is open at first. */
  tableId?: string | undefined;
  /** The league whose tables these are, when another one is on air. */
  offAir?: string | undefined;
  /** The tables of another league still stand in their place: what is typed would land there. */
  isComing?: boolean;
  readOnly: boolean;
  /** Above the tables. */
  children?: ReactNode;
}

/** The operator's own tables, and the way to put them on air. */
export function MyData({ heading, end, tableId, offAir, isComing = false, readOnly, children }: Props) {
  const t = useTranslate();
  const panelId = useId();
  // While the tables of another league are still in the store they are treated as not there. That
  // gives the loading view, turns the live keys off and leaves no table to type into.
  const tables = useCustomData(({ working }) => (isComing ? null : working));
  const fault = useCustomData((state) => (isComing ? null : state.fault));
  // The prop counts just for the first render. A later change of it doesn't move the operator to
  // another table.
  const [chosen, choose] = useState(tableId);
  const [target, setTarget] = useState<CellPlace | null>(null);
  const [removing, setRemoving] = useState<string | null>(null);
  // Goes up after live data was updated or restored and after designs were taken in. It is passed
  // to useLibraryKinds beside the tables, as such a change need not show in the tables themselves.
  const [changes, setChanges] = useState(0);
  const usersOf = useLibraryKinds(tables ?? [], changes);
  const feeds = useTableFeeds();
  const link = useDataLink();
  // Falls back to the first table when none was chosen or the chosen one has been removed. It
  // stays undefined for an empty list, which leads to the start cards.
  const table = tables?.find(({ id }) => id === chosen) ?? tables?.[0];
  const isOff = readOnly || !tables;

  // The list is read from the store at the moment of the press, not from the last render, so an
  // edit in between isn't lost. The new table goes to the end and is opened. Its tab isn't on the
  // page before React has rendered, hence the focus in the next frame.
  const add = (scope: CustomDataScope) => {
    const made = newTable(scope, t);
    editCustomData([...(customData.get().working ?? []), made]);
    choose(made.id);
    // The card that was pressed is gone.
    requestAnimationFrame(() => document.getElementById(tabId(made.id))?.focus());
  };
  // Looked up anew in each render, so the question disappears if the table goes in some other way.
  const tableToGo = tables?.find(({ id }) => id === removing);
  const live = {
    disabled: isOff,
    offAir,
    usersOf: usersOf ?? undefined,
    // Both live keys share this, so either of them makes the users of the columns be looked at
    // again.
    onDone: () => setChanges(changes + 1),
  };
  return (
    <div className="mydata">
      <header className="mydata-head">
        {heading}
        <RestoreLiveDataButton {...live} />
        <UpdateLiveDataButton {...live} />
        {end}
      </header>
      {link && <Banner level="warn" fact={t('control.myData.linked', { name: link.senderName })} />}
      {children}
      <UnsavedDataWarnings readOnly={readOnly} />
      {tables && (
        <FaultBanner
          tables={tables}
          onShow={(place) => {
            // Both are needed: the table has to be open for the cell to be seen, and the target is
            // handed on just to the table whose id it carries. A new object is set for a repeated
            // press on a newly rendered banner.
            choose(place.tableId);
            setTarget(place);
          }}
        />
      )}
      <div className="mydata-frame" inert={readOnly}>
        {!tables &&
          (fault ? (
            <Empty
              isError
              fact={customDataFaultText(fault.error, t)}
              action={<Button onClick={() => void loadCustomData()}>{t('control.myData.mend.again')}</Button>}
            >
              {t('control.panelState.onAirUnchanged')}
            </Empty>
          ) : (
            <Loading />
          ))}
        {tables && !table && (
          <div className="mydata-start">
            <NewTableCards isStart onAdd={add} />
            <PackageImport onTaken={() => setChanges(changes + 1)} />
          </div>
        )}
        {tables && table && (
          <>
            <DataTableTabs
              tables={tables}
              selected={table.id}
              panelId={panelId}
              onSelect={choose}
              onAdd={add}
            />
            <div id={panelId} className="mydata-work" role="tabpanel" aria-labelledby={tabId(table.id)}>
              <TableWork
                key={table.id}
                {...{ table, tables, usersOf, feeds }}
                target={target?.tableId === table.id ? target : null}
                // Who shows it is told before.
                onRemoveTable={usersOf ? () => setRemoving(table.id) : undefined}
                onDesigns={() => setChanges(changes + 1)}
              />
            </div>
          </>
        )}
      </div>
      {tableToGo && usersOf && (
        <RemoveTable
          name={tableToGo.name}
          users={tableToGo.fields.flatMap(({ id: fieldId }) =>
            // Its own columns go with it.
            usersOf({ collectionId: tableToGo.id, fieldId }).filter(
              ({ id }) => !id.startsWith(`${tableToGo.id}/`),
            ),
          )}
          onClose={() => setRemoving(null)}
          onRemove={() => {
            // Filters the list that is in the store now, so changes made while the question stood
            // open are kept. The chosen id may still be that of the removed table; the first one
            // is then shown.
            editCustomData((customData.get().working ?? []).filter(({ id }) => id !== tableToGo.id));
            // Else it would ask for rows that have no place any more, and nobody could end it.
            if (feeds.feeds && Object.hasOwn(feeds.feeds, tableToGo.id))
              void feeds.send({ type: 'set', collectionId: tableToGo.id, feed: null });
            // Ends the question, whether or not a feed had to be taken away.
            setRemoving(null);
          }}
        />
      )}
    </div>
  );
}

interface RemoveProps {
  name: string;
  /**
   * Taken from fieldUsersText, so the list fits that function without a type of its own.
   */
  users: Parameters<typeof fieldUsersText>[0];
  onRemove: () => void;
  onClose: () => void;
}

/** A table that something shows stays: the service wouldn't take the others without it. */
function RemoveTable({ name, users, onRemove, onClose }: RemoveProps) {
  const t = useTranslate();
  // One user may read several columns and is then in the list several times. Kind and id together
  // make the key, so two users of different kinds with the same id both stay, while a graphic that
  // reads three columns is named once.
  const unique = [...new Map(users.map((user) => [`${user.kind} ${user.id}`, user])).values()];
  // With a user left there is no way to confirm: the dialog names the users and can just be
  // closed. The question with onRemove comes only for a table without users.
  if (unique.length > 0)
    return (
      <Dialog
        title={t('control.myData.removeTable.blocked', { name })}
        onClose={onClose}
        actions={<Button onClick={onClose}>{t('control.myData.removeTable.understood')}</Button>}
      >
        {t('control.myData.removeBlocked', { users: fieldUsersText(unique, t) })}
      </Dialog>
    );
  return (
    <ConfirmDialog
      title={t('control.myData.removeTable.title', { name })}
      text={t('control.myData.removeTable.text')}
      confirmWords={t('control.myData.removeTable.go')}
      onConfirm={onRemove}
      onCancel={onClose}
    />
  );
}
