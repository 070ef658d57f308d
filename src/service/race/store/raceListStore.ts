// Keeps the lists of what happened in an event, so that a restart goes on with them.
import { join } from 'node:path';
import * as v from 'valibot';
import { listeners } from '#common/lib/listeners.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import { prepareFolder, readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { removeFile } from '../../lib/removeFile.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { KeptLists, RaceListMemory } from '../incidents/raceListMemory.ts';
import { EVENT_SAVE_DELAY_MS, LISTS_EXPIRE_MS } from './constants.ts';

const VERSION = 1;
const NAME = 'happened';
/** A clock that stands before what has happened is that of another run. */
const CLOCK_SEC = 5;

export interface RaceListStore extends RaceListMemory {
  /** Deletes the lists, with the names in them. `forGood`: the service ends, and nothing more is kept. */
  forget(forGood: boolean): Promise<void>;
  /** Resolves when everything is written. */
  dispose(): Promise<void>;
}

export async function openRaceListStore(
  folder: string,
  log: Pick<Log, 'warn'>,
  now: () => number = Date.now,
): Promise<RaceListStore> {
  const queue = createFileQueue(log, 'race-lists');
  const path = join(folder, `${NAME}.json`);
  const forgotten = listeners<void>();
  let found = await queue(async () => {
    await prepareFolder(folder, NAME);
    return (await readChecked(path, isListFile))?.lists ?? null;
  }, null);
  let latest: KeptLists | null = null;
  let timer: NodeJS.Timeout | undefined;
  let isEnding = false;

  function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    const lists = latest;
    latest = null;
    return queue(async () => {
      if (lists) await writeFileAtomic(path, JSON.stringify({ version: VERSION, lists }), `${path}.tmp`);
    }, undefined);
  }

  return {
    recall({ event, sessionKey, sessionTime }) {
      if (found?.event !== event) return null;
      const { incidents, events } = found;
      found = null;
      // By the newest row: a race can last longer than that.
      const happenedAt = Math.max(...[...incidents, ...events].map(({ wallTime }) => wallTime));
      if (now() - happenedAt >= LISTS_EXPIRE_MS) return null;
      const isOfThisRun = (row: Row) =>
        row.sessionKey !== sessionKey || row.sessionTime <= sessionTime + CLOCK_SEC;
      return { event, incidents: incidents.filter(isOfThisRun), events: events.filter(isOfThisRun) };
    },
    keep(lists) {
      const isEmpty = lists.incidents.length + lists.events.length === 0;
      // Until something happens, the event of before may still come: a simulator needs a moment to name it.
      if (isEnding || (found && isEmpty)) return;
      found = null;
      latest = lists;
      timer ??= setTimeout(() => void flush(), EVENT_SAVE_DELAY_MS);
    },
    onForget: forgotten.subscribe,
    forget(forGood) {
      isEnding = forGood;
      found = null;
      forgotten.emit();
      latest = null;
      return queue(() => removeFile(path), undefined);
    },
    dispose: flush,
  };
}

interface Row {
  sessionKey: string;
  sessionTime: number;
  wallTime: number;
}

const rows = v.array(
  v.looseObject({
    sessionKey: v.string(),
    sessionTime: v.number(),
    wallTime: v.number(),
    carNumber: v.string(),
  }),
);

function isListFile(value: unknown): value is { version: number; lists: KeptLists } {
  const lists = v.looseObject({ event: v.string(), incidents: rows, events: rows });
  return v.is(v.looseObject({ version: v.literal(VERSION), lists }), value);
}
