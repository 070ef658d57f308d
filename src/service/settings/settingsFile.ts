// "settings.json" and its backup: at any moment an old or a new version lies on disk, whole.

import { chmod } from 'node:fs/promises';
import type { SettingsRecovery } from '#common/domain/settings.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import { HeldFile, readAtStart } from '../lib/readAtStart.ts';
import { readWhenFree } from '../lib/readWhenFree.ts';
import { renameFile } from '../lib/renameFile.ts';
import { setAside } from '../lib/setAside.ts';
import { isHeld } from '../lib/whenFree.ts';
import { writeFlushed } from '../lib/writeFileAtomic.ts';

export type RawSettings = Readonly<Record<string, unknown>>;

export interface SettingsFile {
  /**
   * Null: there is nothing to go on with, the defaults apply. Rejects with a `HeldFile` when a file is there, but
   * doesn't open: the defaults would take its place for good.
   */
  load(): Promise<{ raw: RawSettings | null; recovery: SettingsRecovery | null }>;
  /** Throws when it fails; the version before stays as the backup. */
  write(settings: RawSettings): Promise<void>;
}

/** For its owner alone: it holds the key that lets other machines in. */
const MODE = 0o600;

/** `read` waits for a file that another program holds. */
export function settingsFile(path: string, read: typeof readWhenFree = readWhenFree): SettingsFile {
  const backup = `${path}.bak`;
  const temporary = `${path}.tmp`;
  /** Damaged files that could not be moved out of the way yet. */
  const inTheWay = new Set<string>();

  async function quarantine(file: string): Promise<string | null> {
    const aside = await setAside(file);
    if (aside === null) inTheWay.add(file);
    else inTheWay.delete(file);
    return aside;
  }

  return {
    async load() {
      await Promise.all([path, backup, temporary].map((file) => chmod(file, MODE).catch(() => {})));
      const main = await readSettings(path, read);
      if (main.raw) return { raw: main.raw, recovery: null };
      const spare = await readSettings(backup, read);
      const reason = main.damage ?? spare.damage;
      if (reason === null) return { raw: spare.raw, recovery: null };
      const mainAside = main.damage === null ? null : await quarantine(path);
      const spareAside = spare.damage === null ? null : await quarantine(backup);
      const recovery = { quarantined: mainAside ?? spareAside, backup: spare.raw ? backup : null, reason };
      return { raw: spare.raw, recovery };
    },

    async write(settings) {
      for (const file of inTheWay) {
        if ((await quarantine(file)) === null)
          throw new Error(`the damaged file ${file} can't be moved out of the way`);
      }
      await writeFlushed(temporary, JSON.stringify(settings, null, 2), MODE);
      await renameFile(path, backup).catch(unlessMissing);
      await renameFile(temporary, path);
    },
  };
}

/** `damage` says why an existing file can't be used. */
async function readSettings(
  path: string,
  read: typeof readWhenFree,
): Promise<{ raw: RawSettings | null; damage: string | null }> {
  try {
    const raw: unknown = JSON.parse(await readAtStart(path, read));
    // Every file of ours names its installation.
    const isOurs = isRecord(raw) && typeof raw.machineId === 'string';
    return isOurs ? { raw, damage: null } : { raw: null, damage: 'it holds no settings of QOR-TV' };
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return { raw: null, damage: null };
    if (error instanceof HeldFile) throw error;
    if (isHeld(error)) throw new HeldFile(path, messageOf(error));
    return { raw: null, damage: messageOf(error) };
  }
}

function unlessMissing(error: NodeJS.ErrnoException) {
  if (error.code !== 'ENOENT') throw error;
}
