// Design records: one file a record, so that an autosave writes one graphic and a damaged file costs one.

import { createHash } from 'node:crypto';
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import type { DamageablePart } from '#common/domain/profileFaults.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { jsonPieces } from '#common/lib/jsonPieces.ts';
import type { Log } from '../lib/log.ts';
import { HeldFile, readAtStart } from '../lib/readAtStart.ts';
import { removeFile } from '../lib/removeFile.ts';
import { setAside } from '../lib/setAside.ts';
import { writeBeside } from '../lib/writeFileAtomic.ts';
import type { Saver } from './saver.ts';

/** Stored as given; whoever reads one checks what it needs. */
export type DesignRecord = Readonly<Record<string, unknown>>;
type WithId = { readonly id: string };

/** All records of one kind, in the order in which they were first saved. */
export interface Shelf {
  list(): DesignRecord[];
  get(id: string): DesignRecord | null;
  save(record: WithId): void;
  delete(id: string): void;
}

export interface DesignStore {
  readonly themes: { readonly draft: Shelf; readonly published: Shelf };
  readonly graphics: { readonly draft: Shelf; readonly published: Shelf };
  readonly fonts: Shelf;
  readonly templates: Shelf;
  /** What was delivered to the operator as a whole. */
  readonly bundles: Shelf;
  /** What another machine has on air, while its race is shown here. */
  readonly received: { readonly graphics: Shelf; readonly fonts: Shelf };

  /** Parts of which a file was set aside at the start. */
  readonly damagedDesigns: ReadonlySet<DamageablePart>;

  getLastPublishedTheme(): DesignRecord | null;
  setLastPublishedTheme(theme: object | null): void;
}

export async function openDesigns(folder: string, saver: Saver, log: Log): Promise<DesignStore> {
  const damagedDesigns = new Set<DamageablePart>();
  const open = async (kind: string, part?: DamageablePart) => {
    const path = join(folder, kind);
    const noteDamage = () => part && damagedDesigns.add(part);
    return openShelf(path, await readEntries(path, log, noteDamage), saver);
  };
  const [themeDrafts, themes, fonts, graphicDrafts, graphics, templates, bundles, lastTheme, ...received] =
    await Promise.all([
      open('theme-drafts', 'looks'),
      open('themes', 'looks'),
      open('fonts', 'fonts'),
      open('overlay-drafts', 'graphics'),
      open('published-overlays', 'graphics'),
      open('my-templates', 'templates'),
      open('delivered-bundles', 'graphics'),
      open('last-published-theme', 'looks'),
      // They come again: the operator has lost nothing.
      open('received-graphics'),
      open('received-fonts'),
    ]);
  return {
    themes: { draft: themeDrafts, published: themes },
    graphics: { draft: graphicDrafts, published: graphics },
    fonts,
    templates,
    bundles,
    received: { graphics: received[0], fonts: received[1] },
    damagedDesigns,
    getLastPublishedTheme: () => lastTheme.get('theme'),
    setLastPublishedTheme: (theme) => (theme ? lastTheme.put('theme', theme) : lastTheme.delete('theme')),
  };
}

interface Entry {
  readonly id: string;
  /** When it was first saved, in milliseconds. */
  readonly since: number;
  readonly record: DesignRecord;
}

function openShelf(
  folder: string,
  stored: readonly Entry[],
  saver: Saver,
): Shelf & { put(id: string, record: object): void } {
  const entries = new Map(stored.map((entry) => [entry.id, entry]));
  function put(id: string, record: object) {
    const entry = { id, since: entries.get(id)?.since ?? Date.now(), record: record as DesignRecord };
    entries.set(id, entry);
    const file = fileOf(folder, id);
    saver.save(file, () => writeBeside(file, jsonPieces(entry), `${file}.tmp`));
  }
  return {
    list: () => Array.from(entries.values(), (entry) => entry.record),
    get: (id) => entries.get(id)?.record ?? null,
    put,
    save: (record) => put(record.id, record),
    delete(id) {
      if (!entries.delete(id)) return;
      const file = fileOf(folder, id);
      saver.save(file, () => removeFile(file));
    },
  };
}

/** Ids come from outside and need not be file names. */
function fileOf(folder: string, id: string): string {
  return join(folder, `${createHash('sha256').update(id).digest('hex').slice(0, 32)}.json`);
}

async function readEntries(folder: string, log: Log, onDamage: () => void): Promise<Entry[]> {
  const names = await readdir(folder).catch((error: NodeJS.ErrnoException) => {
    // A new installation has no designs.
    if (error.code !== 'ENOENT') {
      log.error('[settings] designs can not be read', { folder, error: String(error) });
      onDamage();
    }
    return [];
  });
  const files = names.filter((name) => name.endsWith('.json')).map((name) => join(folder, name));
  const entries = await Promise.all(files.map((file) => readEntry(file, log)));
  if (entries.includes(null)) onDamage();
  return entries.filter((entry) => entry !== null).sort((a, b) => a.since - b.since);
}

async function readEntry(file: string, log: Log): Promise<Entry | null> {
  let reason = 'it holds no design';
  try {
    const entry: unknown = JSON.parse(await readAtStart(file));
    if (isRecord(entry) && typeof entry.id === 'string' && isRecord(entry.record)) {
      return { id: entry.id, since: Number(entry.since) || 0, record: entry.record };
    }
  } catch (error) {
    if (error instanceof HeldFile) throw error;
    reason = String(error);
  }
  log.warn('[settings] a damaged design was set aside', { file, reason, aside: await setAside(file) });
  return null;
}
