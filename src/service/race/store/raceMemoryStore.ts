// Keeps what was counted along a race, so that a restart in the middle of it goes on from there.
import { join } from 'node:path';
import { deserialize, serialize } from 'node:v8';
import * as v from 'valibot';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { Log } from '../../shell/log.ts';
import type { RaceMemory, RememberedRace } from '../model/raceMemory.ts';
import { KEPT_FILES } from './constants.ts';
import { createFileQueue } from './fileQueue.ts';
import { newestFirst, prepareFolder, pruneFiles, readChecked } from './sessionFiles.ts';

/** One more with every change of what the race model remembers: an old record would be counted on wrongly. */
const VERSION = 1;
const PREFIX = 'race-';

export interface RaceMemoryStore extends RaceMemory {
  /** Resolves when everything is written. */
  dispose(): Promise<void>;
}

const fileSchema = v.object({
  version: v.literal(VERSION),
  /** Maps and sets of thousands of laps: as JSON they would take ten times as long. */
  race: v.pipe(
    v.string(),
    v.check((race) => decode(race) !== null),
  ),
});

export async function openRaceMemory(folder: string, log: Pick<Log, 'warn'>): Promise<RaceMemoryStore> {
  const queue = createFileQueue(log, 'race-memory');
  const isFile = (value: unknown): value is v.InferOutput<typeof fileSchema> => v.is(fileSchema, value);
  let found = await queue(async () => {
    await prepareFolder(folder, PREFIX);
    const [newest] = await newestFirst(folder, /^race-[\d-]+\.json$/);
    const file = newest ? await readChecked(newest, isFile) : null;
    return file && decode(file.race);
  }, null);
  let latest: { sessionKey: string; bytes: Buffer } | null = null;

  async function write() {
    if (!latest) return;
    const { sessionKey, bytes } = latest;
    latest = null;
    const path = join(folder, `${PREFIX}${sessionKey.replaceAll(':', '-')}.json`);
    const text = JSON.stringify({ version: VERSION, race: bytes.toString('base64') });
    await writeFileAtomic(path, text, `${path}.tmp`);
    await pruneFiles(folder, PREFIX, KEPT_FILES);
  }

  return {
    recall(sessionKey) {
      const race = found?.sessionKey === sessionKey ? found : null;
      if (race) found = null;
      return race;
    },
    keep(race) {
      // Until a race is under way, the one of before may still come: a simulator needs a moment to name it.
      found = null;
      const isWaiting = latest !== null;
      latest = { sessionKey: race.sessionKey, bytes: serialize(race) };
      // A slow disk gets the last of those that came meanwhile.
      if (!isWaiting) void queue(write, undefined);
    },
    dispose: () => queue(async () => {}, undefined),
  };
}

function decode(race: string): RememberedRace | null {
  try {
    return deserialize(Buffer.from(race, 'base64'));
  } catch {
    return null;
  }
}
