// Keeps what was counted along a race, so that a restart in the middle of it goes on from there.
import { join } from 'node:path';
import { deserialize, serialize } from 'node:v8';
import * as v from 'valibot';
import type { HistoryLap } from '#common/domain/live/payloads.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { createFileQueue } from '../../lib/fileQueue.ts';
import { newestFirst, prepareFolder, pruneFiles, readChecked } from '../../lib/folderFiles.ts';
import type { Log } from '../../lib/log.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';
import type { RaceMemory, RememberedRace } from '../model/raceMemory.ts';
import { KEPT_FILES } from './constants.ts';

/** One more with every change of what the race model remembers: an old record would be counted on wrongly. */
const VERSION = 5;
const PREFIX = 'race-';

export interface RaceMemoryStore extends RaceMemory {
  /** Deletes what is there, with the names in it. `forGood`: the service ends, and nothing more is kept. */
  forget(forGood: boolean): Promise<void>;
  /** Resolves when everything is written. */
  dispose(): Promise<void>;
}

/** Not as JSON: the maps and lists of thousands of laps would hold up the race for ten times as long. */
interface RaceFile {
  version: number;
  race: RememberedRace;
}

interface PackedFile extends RaceFile {
  /** By car index; the history in the race has none. */
  laps: Map<number, Buffer>;
}

export async function openRaceMemory(folder: string, log: Pick<Log, 'warn'>): Promise<RaceMemoryStore> {
  const queue = createFileQueue(log, 'race-memory');
  let found = await queue(async () => {
    await prepareFolder(folder, PREFIX);
    const [newest] = await newestFirst(folder, /^race-[\d-]+\.bin$/);
    return newest ? ((await readChecked(newest, isRaceFile, unpackFile))?.race ?? null) : null;
  }, null);
  let latest: { sessionKey: string; bytes: Buffer } | null = null;
  let isEnding = false;

  async function write() {
    if (!latest) return;
    const { sessionKey, bytes } = latest;
    latest = null;
    const path = join(folder, `${PREFIX}${sessionKey.replaceAll(':', '-')}.bin`);
    await writeFileAtomic(path, bytes, `${path}.tmp`);
    await pruneFiles(folder, PREFIX, KEPT_FILES);
  }

  return {
    recall(sessionKey) {
      const race = found?.sessionKey === sessionKey ? found : null;
      if (race) found = null;
      return race;
    },
    keep(race) {
      if (isEnding) return;
      // Until a race is under way, the one of before may still come: a simulator needs a moment to name it.
      found = null;
      const isWaiting = latest !== null;
      latest = { sessionKey: race.sessionKey, bytes: packRace(race) };
      // A slow disk gets the last of those that came meanwhile.
      if (!isWaiting) void queue(write, undefined);
    },
    forget(forGood) {
      isEnding = forGood;
      latest = null;
      return queue(() => pruneFiles(folder, PREFIX, 0), undefined);
    },
    dispose: () => queue(async () => {}, undefined),
  };
}

/** A car's laps are the most of a long race, and their list stays the same until the next one. */
const packLaps = oncePer((laps: HistoryLap[]) => serialize(laps));

export function packRace(race: RememberedRace): Buffer {
  const laps = new Map([...race.lapHistory.laps].map(([carIdx, own]) => [carIdx, packLaps(own)]));
  const lapHistory = { ...race.lapHistory, laps: new Map() };
  return serialize({ version: VERSION, race: { ...race, lapHistory }, laps } satisfies PackedFile);
}

function unpackFile(bytes: Buffer): RaceFile {
  const { version, race, laps }: PackedFile = deserialize(bytes);
  for (const [carIdx, packed] of laps) race.lapHistory.laps.set(carIdx, deserialize(packed));
  return { version, race };
}

/** Null for what this version doesn't count on from. */
export function unpackRace(bytes: Buffer): RememberedRace | null {
  try {
    const file = unpackFile(bytes);
    return isRaceFile(file) ? file.race : null;
  } catch {
    return null;
  }
}

const fileSchema = v.looseObject({
  version: v.literal(VERSION),
  race: v.looseObject({ sessionKey: v.string(), sessionTime: v.number() }),
});

function isRaceFile(value: unknown): value is RaceFile {
  return v.is(fileSchema, value);
}
