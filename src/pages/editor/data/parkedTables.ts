// What could not be stored before the tables of another league took its place.
import equal from 'fast-deep-equal';
import { editCustomData } from './customData.ts';
import {
  type CustomDataEditState,
  customData,
  type ParkedTables,
  type Tables,
  updateCustomData,
} from './customDataStore.ts';
import { mergeTables } from './mergeTables.ts';

export function canPutBack({ league }: ParkedTables, state: CustomDataEditState): boolean {
  return state.stored !== null && league !== null && league === state.league;
}

/** Only what was changed comes back: what others have done since stays. */
export function putBackParked(id: number): void {
  const state = customData.get();
  const entry = state.parked.find((parked) => parked.id === id);
  if (!entry || !state.working || !canPutBack(entry, state)) return;
  discardParked(id);
  editCustomData(mergeTables(entry.saved, entry.working, state.working));
}

export function discardParked(id: number): void {
  updateCustomData({ parked: customData.get().parked.filter((entry) => entry.id !== id) });
}

/** The tables that somebody would lose. */
export function changedTables({ working, saved }: ParkedTables): Tables {
  return working.filter(
    (table) =>
      !equal(
        table,
        saved.find(({ id }) => id === table.id),
      ),
  );
}
