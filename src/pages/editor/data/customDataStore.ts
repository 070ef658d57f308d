// The operator's own tables while they are edited: one copy for all views of the page.
import type { CustomDataState } from '#common/document/data/customDataState.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { createStore, type Store } from '../state/store.ts';

export type Tables = readonly CustomDataCollection[];

export interface CustomDataEditState {
  /** As the service had it last. */
  readonly stored: CustomDataState | null;
  /** What the operator sees; after a load the stored draft. */
  readonly working: Tables | null;
  readonly busy: boolean;
  /** `working` holds what the service doesn't have. */
  readonly dirty: boolean;
  /** The last failure. `path` leads to the cell or the field: "collections.0.rows.101.cd-points". */
  readonly fault: { readonly error: string; readonly path?: string } | null;
  /** The league whose tables are asked for; null: the live one. */
  readonly scope: string | null;
  /** The league whose tables these are; null until they are known. */
  readonly league: string | null;
  /** What could not be stored before the tables of another league took its place; the latest last. */
  readonly parked: readonly ParkedTables[];
}

export interface ParkedTables {
  readonly id: number;
  readonly league: string | null;
  readonly working: Tables;
  /** What the changes were made on. */
  readonly saved: Tables;
  /** Why they could not be stored. */
  readonly error: string;
}

export const customData: Store<CustomDataEditState> = createStore<CustomDataEditState>({
  stored: null,
  working: null,
  busy: false,
  dirty: false,
  fault: null,
  scope: null,
  league: null,
  parked: [],
});

export function updateCustomData(change: Partial<CustomDataEditState>): void {
  customData.set({ ...customData.get(), ...change });
}
