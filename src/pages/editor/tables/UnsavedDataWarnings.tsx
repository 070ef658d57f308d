/*
 * Shows one warning banner for each parked entry of unsaved table data, with the reason it could
 * not be stored. The custom data state supplies the entries, and the league list is only used to
 * put a name to the league an entry belongs to. From a banner the user can put the data back, save
 * the changed tables or discard the entry. Each action works by the entry's id or its changed
 * tables, so entries are handled independently.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Banner } from '../../core/ui/Banner.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { useLeagues } from '../../settings/setups/useLeagues.ts';
import { useCustomData } from '../data/customData.ts';
import { canPutBack, changedTables, discardParked, putBackParked } from '../data/parkedTables.ts';
import { useSaveTable } from './useSaveTable.ts';
import './tablesTexts.ts';

/**
 * Error codes map to the last part of a text key, so several codes can share one explanation:
 * "network" and "busy" both read as "offline". A code that is not listed falls back to "other"
 * below.
 */
const reasons: Readonly<Record<string, string>> = {
  revision_conflict: 'others',
  network: 'offline',
  busy: 'offline',
  studio_read_only: 'readOnly',
  field_in_use: 'inUse',
  cell_type_invalid: 'cell',
};

/** Work that could not be stored before the tables of another league came up: it is never dropped without a word. */
export function UnsavedDataWarnings({ readOnly }: { readOnly: boolean }) {
  const t = useTranslate();
  const state = useCustomData((all) => all);
  const { entries, liveId } = useLeagues(state.parked.length > 0);
  const save = useSaveTable();
  return state.parked.map((entry) => {
    // Several leagues can share one data scope. The live one gives the name if it is among them,
    // otherwise the first; with no match the name stays undefined and the "Unnamed" texts are
    // used.
    const owners = entries.filter(({ league }) => league.dataScope === entry.league);
    const name = (owners.find(({ league }) => league.id === liveId) ?? owners[0])?.league.name;
    const isHere = !readOnly && canPutBack(entry, state);
    const changed = changedTables(entry);
    const named = (key: string) =>
      name === undefined
        ? t(`control.myData.unsaved.${key}Unnamed`)
        : t(`control.myData.unsaved.${key}`, { name });
    return (
      <Banner
        key={entry.id}
        level="warn"
        alert
        className="mydata-banner"
        fact={named('lost')}
        actions={
          <>
            {isHere && (
              <Button size="s" disabled={state.busy} onClick={() => putBackParked(entry.id)}>
                {t('control.myData.unsaved.putBack')}
              </Button>
            )}
            {changed.length > 0 && (
              <Button
                size="s"
                onClick={() => {
                  // Saving runs once per changed table, and the entry stays parked until it is put
                  // back or discarded.
                  for (const table of changed) save(table);
                }}
              >
                {t('control.myData.unsaved.download')}
              </Button>
            )}
            <Button size="s" kind="quiet" onClick={() => discardParked(entry.id)}>
              {t('control.myData.unsaved.discard')}
            </Button>
          </>
        }
      >
        {t(`control.myData.unsaved.why.${reasons[entry.error] ?? 'other'}`)}{' '}
        {isHere ? t('control.myData.unsaved.here') : named('elsewhere')}
      </Banner>
    );
  });
}
