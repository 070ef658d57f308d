import type { CustomDataResult, CustomDataState } from '#common/document/data/customDataState.ts';
import type { LiveCustomData } from '#common/document/data/types.ts';
import type { FileQueue } from '../../lib/fileQueue.ts';
import type { JsonStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import { applyCustomDataAction } from './applyCustomDataAction.ts';
import { readCustomDataState } from './checkCustomDataState.ts';

/** The operator's tables of one league. States are never changed in place: whoever reads one may keep it. */
export interface CustomDataStore {
  get(): CustomDataResult;
  /** What the broadcast shows; null while the file can't be read. */
  live(): LiveCustomData | null;
  /** Takes a `CustomDataAction` from outside and checks it whole. */
  apply(action: unknown): Promise<CustomDataResult>;
}

/** What only the keeper of all leagues does with the store of one, in its own turn. */
export interface LeagueStore extends CustomDataStore {
  /** Takes another league's tables. Rejects when they can't be written. */
  replace(state: CustomDataState): Promise<void>;
  /** Its file is another one now. */
  reload(): Promise<void>;
  /** Pages ignore tables with a revision that they have seen. */
  liftRevision(above: number): void;
}

export interface CustomDataStoreOptions {
  storage: Pick<JsonStorage, 'read' | 'write'>;
  /** The graphics whose fields must stay as they are. */
  documents(): unknown;
  /** After every change, on air or not. */
  onStored(revision: number): void;
  /** After every commit and restore. */
  onLive(live: LiveCustomData, store: CustomDataStore): void;
  inTurn: FileQueue;
  log: Pick<Log, 'error'>;
}

export const emptyCustomDataState: CustomDataState = {
  schemaVersion: 4,
  revision: 0,
  draft: [],
  live: { revision: 0, collections: [] },
  previous: null,
};

/** A file that can't be read stays as it is: nothing is written over it. */
export async function openCustomDataStore(options: CustomDataStoreOptions): Promise<LeagueStore> {
  const { storage, documents, onStored, onLive, inTurn } = options;
  let state = await loadCustomDataState(options);

  const get = (): CustomDataResult =>
    state ? { ok: true, state } : { ok: false, error: 'store_unreadable' };
  const store: LeagueStore = {
    get,
    live: () => state?.live ?? null,
    apply: (action) =>
      inTurn<CustomDataResult>(
        async () => {
          if (!state) return get();
          const result = applyCustomDataAction(state, action, documents());
          if (!result.ok) return result;
          const shown = state.live;
          await storage.write(result.state);
          state = result.state;
          onStored(state.revision);
          if (state.live !== shown) onLive(state.live, store);
          return result;
        },
        { ok: false, error: 'disk_write_failed' },
      ),
    async replace(copied) {
      await storage.write(copied);
      state = copied;
    },
    async reload() {
      state = await loadCustomDataState(options);
    },
    liftRevision(above) {
      if (state) state = newerThan(above, state);
    },
  };
  return store;
}

export function newerThan(above: number, state: CustomDataState): CustomDataState {
  const lifted = (revision: number) => Math.max(revision, above + 1);
  const live = { ...state.live, revision: lifted(state.live.revision) };
  return { ...state, revision: lifted(state.revision), live };
}

async function loadCustomDataState({
  storage,
  log,
}: CustomDataStoreOptions): Promise<CustomDataState | null> {
  try {
    const document = await storage.read();
    return document === undefined ? emptyCustomDataState : readCustomDataState(document);
  } catch (error) {
    log.error('[custom-data] the tables can not be read', { error: String(error) });
    return null;
  }
}
