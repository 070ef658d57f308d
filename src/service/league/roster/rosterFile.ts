// The operator's own list of drivers: one CSV file, whose rows are kept in memory.
import type { Subscribe } from '#common/domain/bridge/bridgeTypes.ts';
import {
  hasRosterHeads,
  parseRosterCsv,
  type RosterRow,
  rosterTextLength,
} from '#common/league/roster/parseRosterCsv.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { Log } from '../../lib/log.ts';
import { readWhenFree } from '../../lib/readWhenFree.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { setAside } from '../../lib/setAside.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';

export interface RosterFile {
  /** Null without a roster. Throws when there is one that could not be read: it isn't gone. */
  readText(): string | null;
  /** Puts a text in the roster's place; a blank one removes it. Answers the number of drivers. When it rejects, nothing has changed. */
  replace(text: string): Promise<number>;
  /** By customer id. Another map after every change. */
  rows(): ReadonlyMap<number, RosterRow>;
  /** There was one that names nobody on air, since it can't be read. */
  isDamaged(): boolean;
  readonly onChange: Subscribe<void>;
}

export async function openRosterFile(options: { path: string; log: Pick<Log, 'warn'> }): Promise<RosterFile> {
  const { path, log } = options;
  const changed = listeners<void>();
  let failure: Error | null = null;
  let text = await readWhenFree(path).catch((error: NodeJS.ErrnoException) => {
    if (error.code === 'ENOENT') return null;
    failure = error;
    log.warn('[roster] the file can not be read', { error: String(error) });
    return null;
  });
  let rows = parseRosterCsv(text ?? '');
  let isDamaged = failure !== null;
  if (text !== null && rows.size === 0 && !hasRosterHeads(text)) {
    const aside = await setAside(path);
    log.warn('[roster] the file holds no list of drivers: it is left out', { aside });
    isDamaged = true;
    text = null;
  }

  return {
    readText() {
      if (failure) throw failure;
      return text;
    },
    async replace(next) {
      if (next.length > rosterTextLength) throw new Error('roster too large');
      if (failure) await setAside(path);
      if (next.trim() === '') await removeFile(path);
      else await writeFileAtomic(path, next);
      failure = null;
      isDamaged = false;
      text = next.trim() === '' ? null : next;
      rows = parseRosterCsv(next);
      changed.emit();
      return rows.size;
    },
    rows: () => rows,
    isDamaged: () => isDamaged,
    onChange: changed.subscribe,
  };
}
