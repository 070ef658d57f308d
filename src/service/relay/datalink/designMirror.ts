// Copies of the graphics that the sending machine has for the air, with their fonts and clips: its operator switches them
// on here too.
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { validateGraphicDoc } from '#common/document/validate/validateGraphicDoc.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { checkCustomFont } from '../../hub/server/checkCustomFont.ts';
import { MAX_DESIGN_BYTES } from '../../hub/server/designStore.ts';
import type { ClipLibrary } from '../../hub/stores/contracts.ts';
import { download } from '../../lib/download.ts';
import type { Log } from '../../lib/log.ts';
import type { DesignRecord, DesignStore, Shelf } from '../../settings/designs.ts';
import type { SharedDesigns } from '../contracts.ts';
import { fontRevision, graphicRevision, type SharedKind } from './sharedDesigns.ts';

/**
 * `urlFor` must give an address that `download` can fetch, and `onChange` runs after each design
 * kept and after a sync that dropped some, so it may come many times in one pass.
 */
export interface DesignMirrorOptions {
  received: DesignStore['received'];
  clips(): ClipLibrary | undefined;
  urlFor(kind: SharedKind, id: string): string;
  onChange(): void;
  retryMs?: number;
  log: Pick<Log, 'warn'>;
}

export interface DesignMirror {
  /** Fetches what is new, and drops what is gone. */
  sync(designs: SharedDesigns): void;
  stop(): void;
}

/**
 * What the fetching loop needs to know of a kind, so that it treats shelves and the clip library
 * alike.
 */
interface Place {
  has(id: string, revision: string): boolean;
  /** Answers why it can't be shown here, else null. */
  keep(id: string, bytes: Buffer): Promise<string | null> | string | null;
}

export function createDesignMirror(options: DesignMirrorOptions): DesignMirror {
  const { received, clips, urlFor, onChange, retryMs = 10_000, log } = options;
  let wanted: SharedDesigns | null = null;
  let isFetching = false;
  let retry: NodeJS.Timeout | undefined;

  /** In this order: graphics need the others. */
  const places: Readonly<Record<SharedKind, Place>> = {
    fonts: onShelf(received.fonts, fontRevision, checkCustomFont),
    clips: {
      // The revision is ignored: a clip with this id counts as present whatever its content. A
      // library that is missing or can't be listed also answers true, so nothing is downloaded
      // that couldn't be stored.
      has(id) {
        const listed = clips()?.list();
        return !listed?.ok || listed.records.some((clip) => clip.id === id);
      },
      // Only an explicit refusal by the library is a fault; without a library the answer is null
      // too.
      async keep(_id, bytes) {
        const added = await clips()?.add(bytes, 'Data link');
        return added?.ok === false ? added.error : null;
      },
    },
    graphics: onShelf(received.graphics, graphicRevision, (graphic) =>
      validateGraphicDoc(migrateGraphicDoc(graphic)),
    ),
  };
  // String keys keep the order in which they were written above, so this list runs fonts, clips,
  // graphics.
  const kinds = Object.keys(places) as SharedKind[];

  /** Answers whether all of them could be had. */
  async function fetchAll(designs: SharedDesigns): Promise<boolean> {
    let isWhole = true;
    for (const kind of kinds) {
      const place = places[kind];
      for (const [id, revision] of Object.entries(designs[kind])) {
        if (place.has(id, revision)) continue;
        const bytes = await download(urlFor(kind, id), { maxBytes: MAX_DESIGN_BYTES }).catch(() => null);
        // Others are wanted by now.
        if (designs !== wanted) return true;
        // A failed download leaves `fault` null and is counted below instead. A design that is
        // refused doesn't make the pass incomplete, so the timer doesn't fetch it again; the next
        // `sync` does, since `has` still answers false.
        const fault = bytes && (await place.keep(id, bytes));
        if (fault) log.warn(`[datalink] ${kind}: ${id} can't be shown here (${fault})`);
        if (bytes && !fault) onChange();
        isWhole &&= bytes !== null;
      }
    }
    return isWhole;
  }

  // One pass runs at a time. A call during a pass returns at once, because the loop below notices
  // the new list by itself.
  async function fetchMissing() {
    clearTimeout(retry);
    if (isFetching) return;
    isFetching = true;
    let isWhole = true;
    // Goes round until the list just fetched is still the wanted one. If list B arrives while A is
    // being fetched, `fetchAll(A)` ends early, `designs` is A and `wanted` is B, so B gets its own
    // round.
    for (let designs: SharedDesigns | null = null; wanted && designs !== wanted; ) {
      designs = wanted;
      isWhole = await fetchAll(designs);
    }
    isFetching = false;
    if (!isWhole && wanted) retry = setTimeout(fetchMissing, retryMs).unref();
  }

  return {
    sync(designs) {
      // Lists are compared by identity, so a new object with equal content also restarts a running
      // pass; what is kept already is skipped there by `has`.
      wanted = designs;
      // The array makes both drops run. With `||` a dropped font would keep the graphics from
      // being looked at. Clips are not dropped.
      const isDropped = [
        drop(received.fonts, (id) => !Object.hasOwn(designs.fonts, id)),
        drop(received.graphics, (id) => !Object.hasOwn(designs.graphics, id)),
      ].includes(true);
      if (isDropped) onChange();
      void fetchMissing();
    },
    stop() {
      // A running pass sees the null after its current download and ends without a retry.
      wanted = null;
      clearTimeout(retry);
    },
  };
}

/** This machine shows its own race again. */
export function forgetReceivedDesigns({ fonts, graphics }: DesignStore['received']): void {
  for (const shelf of [fonts, graphics]) drop(shelf, () => true);
}

function drop(shelf: Shelf, isGone: (id: string) => boolean): boolean {
  // The ids are collected before the first deletion, and an entry without a text id is left alone.
  const gone = shelf.list().flatMap(({ id }) => (typeof id === 'string' && isGone(id) ? [id] : []));
  for (const id of gone) shelf.delete(id);
  return gone.length > 0;
}

function onShelf(
  shelf: Shelf,
  revisionOf: (design: DesignRecord) => string,
  check: (design: unknown) => { ok: true } | { ok: false; error: string },
): Place {
  return {
    has(id, revision) {
      const kept = shelf.get(id);
      // A changed design has another revision, so it counts as missing and is fetched again over
      // the old one.
      return kept !== null && revisionOf(kept) === revision;
    },
    keep(id, bytes) {
      const design = readRecord(bytes);
      const checked = check(design);
      if (!checked.ok) return checked.error;
      // The id inside must be the one asked for, else `has` would look for it in vain under the
      // listed id. Unreadable bytes, which come as null, can't get past this line either.
      if (design?.id !== id) return 'id_invalid';
      // Saved as it came, not in the migrated form that was checked, so its revision is taken from
      // the sender's own content.
      shelf.save({ ...design, id });
      return null;
    },
  };
}

function readRecord(bytes: Buffer): DesignRecord | null {
  try {
    const record: unknown = JSON.parse(bytes.toString());
    return isRecord(record) ? record : null;
  } catch {
    return null;
  }
}
