/*
 * Keeps the versions and the trash of all designs as one state in memory, saved whole to one file.
 * Changes wait their turn in a queue, derive a next state and pass it to `commit`, which takes it
 * over only when it has been written. Expiry is the exception: it counts for readers even if the
 * write fails. A file that can't be used is moved aside before anything is written in its place.
 */
import { setImmediate as nextTurn } from 'node:timers/promises';
import type { DesignDoc, DesignKind, DesignVersion } from '#common/domain/designVersions.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import type { JsonStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import { HeldFile } from '../../lib/readAtStart.ts';
import type { VersionStore } from './contracts.ts';
import {
  addToTrash,
  addVersion,
  dropExpired,
  labelVersion,
  normalizeVersionsState,
  noVersions,
  removeFromTrash,
  trashExpiry,
  type VersionsState,
} from './versions.ts';

export interface VersionsOptions {
  storage: JsonStorage;
  log: Pick<Log, 'warn'>;
  /** Whether a draft or a published design has this id: then its history outlives an old trash entry. */
  lives?: (kind: DesignKind, id: string) => boolean;
  now?: () => Date;
}

/** Starts empty when the file can't be read, and keeps that file beside the new one. */
export async function openVersions({
  storage,
  log,
  lives = () => false,
  now = () => new Date(),
}: VersionsOptions): Promise<VersionStore> {
  const { hasLostFile, ...start } = await load(storage, log);
  let { state, isInTheWay } = start;
  let writeError: string | null = null;
  const inTurn = createFileQueue(log, 'versions');

  // Call it only from the queue, or before the store is handed out: it awaits between comparing
  // and replacing `state`. It answers false instead of throwing. An unchanged state is a success
  // without a write and leaves the last error as it was.
  async function commit(next: VersionsState): Promise<boolean> {
    if (next === state) return true;
    try {
      if (isInTheWay && !(await storage.setAside())) throw new Error('the old file can not be moved away');
      // Cleared before the write: if that one fails, the next try has no old file left to move.
      isInTheWay = false;
      await storage.write(next);
      state = next;
      writeError = null;
      return true;
    } catch (error) {
      writeError = messageOf(error);
      log.warn('[versions] the history was not saved', { error: writeError });
      return false;
    }
  }

  /** What has expired is gone for the reader, even while it can't be written. */
  async function purge() {
    const next = dropExpired(state, now(), lives);
    await commit(next);
    // Each write holds the whole state, so what was dropped here leaves the file with the next one
    // that succeeds.
    state = next;
  }

  // Each design builds on the state that the one before it produced, and the sum is written once.
  // If none has changed, `next` is still `state`: the answer is then an empty list, not null.
  function recordAll(kind: DesignKind, designs: readonly DesignDoc[]): Promise<DesignVersion[] | null> {
    return inTurn(async () => {
      const versions: DesignVersion[] = [];
      let next = state;
      for (const design of designs) {
        const added = addVersion(next, kind, design, now());
        if (!added) continue;
        next = added.state;
        versions.push(added.version);
        // All graphics of a look are many, and the show goes on.
        await nextTurn();
      }
      return (await commit(next)) ? versions : null;
    }, null);
  }

  // Needs no queue, as nobody has the store yet. A full disk doesn't stop the opening, because
  // `commit` catches the error.
  await purge();
  return {
    hasLostFile,
    lastWriteError: () => writeError,
    // The state holds the oldest first. `filter` makes a new array, so `reverse` doesn't touch the
    // state.
    list: (kind, designId) =>
      state.versions.filter((version) => version.kind === kind && version.designId === designId).reverse(),
    get: (id) => state.versions.find((version) => version.id === id) ?? null,
    record: async (kind, design) => (await recordAll(kind, [design]))?.[0] ?? null,
    recordAll,
    label: (id, text) =>
      inTurn(
        async () => {
          const labelled = labelVersion(state, id, text);
          if (!labelled) return { ok: false, error: 'not_found' };
          const isSaved = await commit(labelled.state);
          return isSaved ? { ok: true, version: labelled.version } : { ok: false, error: 'write_failed' };
        },
        { ok: false, error: 'write_failed' },
      ),
    trashAdd: (kind, id, design) => inTurn(() => commit(addToTrash(state, kind, id, design, now())), false),
    trashList: () =>
      inTurn(async () => {
        // Purged first, so the answer fits the present time. Entries marked with `expiredAt` may
        // still be in the state, but are hidden.
        await purge();
        return state.trash
          .filter(({ expiredAt }) => !expiredAt)
          .map((entry) => ({ ...entry, expiresAt: trashExpiry(entry).toISOString() }))
          .reverse();
      }, []),
    trashGet: (kind, id) =>
      inTurn(async () => {
        await purge();
        return (
          state.trash.find((entry) => entry.kind === kind && entry.id === id && !entry.expiredAt) ?? null
        );
      }, null),
    trashRemove: (kind, id) => inTurn(() => commit(removeFromTrash(state, kind, id)), false),
  };
}

/** `isInTheWay`: the next write would destroy a file that an unlocked disk or a newer version could read. */
async function load(
  storage: JsonStorage,
  log: Pick<Log, 'warn'>,
): Promise<{ state: VersionsState; isInTheWay: boolean; hasLostFile: boolean }> {
  try {
    const document = await storage.read();
    const isKnown = document === undefined || (isRecord(document) && document.schemaVersion === 1);
    if (!isKnown) log.warn('[versions] the history is of another kind, it starts anew');
    return { state: normalizeVersionsState(document), isInTheWay: !isKnown, hasLostFile: !isKnown };
  } catch (error) {
    // Passed on to the caller, so the opening fails and no empty history is started over a held
    // file.
    if (error instanceof HeldFile) throw error;
    log.warn('[versions] the history can not be read, it starts anew', { error: String(error) });
    // Only text that isn't JSON is moved away at once. After another read error the file stays
    // where it is until the first write has to move it.
    const isAside = error instanceof SyntaxError && (await storage.setAside());
    return { state: noVersions, isInTheWay: !isAside, hasLostFile: true };
  }
}
