// The operator's own tables while they are edited: one copy for all views of the page.
import { useEffect } from 'react';
import type { CustomDataState } from '#common/document/data/customDataState.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { validateCollections } from '#common/document/data/validateCollections.ts';
import { editorApi } from '../api/editorApi.ts';
import { createStore, type Store, useStore } from '../state/store.ts';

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
}

export const customData: Store<CustomDataEditState> = createStore<CustomDataEditState>({
  stored: null,
  working: null,
  busy: false,
  dirty: false,
  fault: null,
  scope: null,
});

function update(change: Partial<CustomDataEditState>): void {
  customData.set({ ...customData.get(), ...change });
}

/** Read from the service when nobody has yet. */
export function useCustomData<V>(select: (state: CustomDataEditState) => V): V {
  useEffect(() => {
    const { stored, fault } = customData.get();
    if (!stored && !fault) void loadCustomData();
  }, []);
  return useStore(customData, select);
}

const noTables: Tables = [];

/** For pickers of fields, lists and previews: the tables as they are edited. */
export function useTables(): Tables {
  return useCustomData(({ working }) => working ?? noTables);
}

/** What is edited stays. */
export async function loadCustomData(): Promise<void> {
  const { busy, scope } = customData.get();
  if (busy) return;
  update({ busy: true, fault: null });
  const answer = await editorApi.getCustomData(scope ?? undefined);
  if (!answer.ok) {
    update({ busy: false, fault: faultOf(answer) });
    return;
  }
  const { dirty, working } = customData.get();
  update({ busy: false, stored: answer.state, working: dirty ? working : answer.state.draft });
}

export function editCustomData(working: Tables): void {
  update({ working, dirty: true, fault: null });
}

/** "commit" stages what was edited, then puts it on air. False: `fault` says why. */
export async function runCustomDataAction(type: 'stage' | 'commit' | 'restore'): Promise<boolean> {
  const { busy, stored, working, dirty } = customData.get();
  if (busy || !stored || !working) return false;
  const fault = type === 'restore' ? null : validateCollections(working);
  if (fault) {
    update({ fault });
    return false;
  }
  update({ busy: true, fault: null });
  const isStaged = type === 'restore' || (!dirty && type === 'commit') || (await send('stage', working));
  const isDone = isStaged && (type === 'stage' || (await send(type)));
  update({ busy: false });
  return isDone;
}

async function send(type: 'stage' | 'commit' | 'restore', collections: Tables = []): Promise<boolean> {
  const { stored, scope } = customData.get();
  const expectedRevision = stored?.revision ?? 0;
  const answer = await editorApi.updateCustomData(
    type === 'stage' ? { type, expectedRevision, collections } : { type, expectedRevision },
    scope ?? undefined,
  );
  if (!answer.ok) {
    update({ fault: faultOf(answer) });
    return false;
  }
  // Whoever has typed on meanwhile keeps his own.
  const isSame = type === 'stage' && customData.get().working === collections;
  update({ stored: answer.state, ...(isSame && { working: answer.state.draft, dirty: false }) });
  return true;
}

function faultOf({ error, path }: { readonly error: string; readonly path?: string }) {
  return { error, ...(path !== undefined && { path }) };
}
