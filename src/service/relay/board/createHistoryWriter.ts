// Writes all laps of the session for viewers: full chunks once, the newest laps in the list of contents.
import { randomUUID } from 'node:crypto';
import isEqual from 'fast-deep-equal';
import type { ExcludedEntities } from '#common/domain/scene/switches.ts';
import type { LapRecorder } from '../../race/store/lapRecorder.ts';
import type { ViewerPublisher } from '../room/contracts.ts';
import { CHUNK_LAPS, CHUNKS_AT_ONCE } from './constants.ts';
import type { VisibleRace } from './hiddenCars.ts';
import { isSameSession, type SessionIdentity } from './relayBoard.ts';

type Increment = NonNullable<ReturnType<LapRecorder['getSnapshotSince']>>;

/** One count of the laps; another race, or other hidden cars, begin a new one. */
interface Generation {
  id: string;
  identity: SessionIdentity;
  excluded: ExcludedEntities;
  /** Also those that have left since. */
  hidden: ReadonlySet<number>;
  /** Of the last laps that were taken in. */
  changeSeq: number | null;
  pending: { index: number; rows: Increment['rows'] }[];
  written: number;
  open: Increment['rows'];
  /** What the list of contents that viewers have goes up to. */
  listedSeq: number | null;
}

export function createHistoryWriter(laps: Pick<LapRecorder, 'getMeta' | 'getSnapshotSince'>) {
  let current: Generation | null = null;
  let isWriting = false;

  /** Takes in what is new. Null when there is nothing to write. */
  function takeLaps(race: VisibleRace): Generation | null {
    const meta = laps.getMeta();
    if (!meta) return null;
    if (!current || !isStillGood(current, race, meta.identity)) {
      current = startGeneration(meta.identity, race, current);
    }
    if (current.changeSeq !== meta.changeSeq) {
      const news = laps.getSnapshotSince(current.changeSeq);
      if (!news) return null;
      if (news.reset && current.changeSeq !== null) {
        current = startGeneration(news.identity, race, current);
      }
      current.changeSeq = news.changeSeq;
      for (const row of news.rows) if (!current.hidden.has(row.carIdx)) current.open.push(row);
      while (current.open.length >= CHUNK_LAPS) {
        const index = current.written + current.pending.length;
        current.pending.push({ index, rows: current.open.splice(0, CHUNK_LAPS) });
      }
    }
    return current.pending.length > 0 || current.listedSeq !== current.changeSeq ? current : null;
  }

  return {
    /** What could not be written comes again with the next call. */
    async write(race: VisibleRace, viewers: ViewerPublisher): Promise<void> {
      if (isWriting) return;
      const generation = takeLaps(race);
      if (!generation) return;
      isWriting = true;
      try {
        if (await writeChunks(generation, viewers)) await writeContents(generation, viewers);
      } finally {
        isWriting = false;
      }
    },
  };
}

function isStillGood(before: Generation, race: VisibleRace, identity: SessionIdentity): boolean {
  return (
    isSameSession(before.identity, identity) &&
    isEqual(before.excluded, race.excluded) &&
    race.hidden.every(({ carIdx }) => before.hidden.has(carIdx))
  );
}

function startGeneration(
  identity: SessionIdentity,
  { excluded, hidden }: VisibleRace,
  before: Generation | null,
): Generation {
  const isHiddenStill =
    before && isSameSession(before.identity, identity) && isEqual(before.excluded, excluded);
  return {
    id: randomUUID(),
    identity,
    excluded,
    hidden: new Set([...(isHiddenStill ? before.hidden : []), ...hidden.map(({ carIdx }) => carIdx)]),
    changeSeq: null,
    pending: [],
    written: 0,
    open: [],
    listedSeq: null,
  };
}

/** False when one failed: it and those after it stay. */
async function writeChunks(generation: Generation, viewers: ViewerPublisher): Promise<boolean> {
  const { id, pending } = generation;
  while (pending.length > 0) {
    const batch = pending.slice(0, CHUNKS_AT_ONCE);
    const results = await Promise.allSettled(
      batch.map(({ index, rows }) =>
        viewers.write(`history-${id}-${index}.json`, { generation: id, index, rows }),
      ),
    );
    const failed = results.findIndex(({ status }) => status === 'rejected');
    const done = failed < 0 ? batch.length : failed;
    generation.written += done;
    pending.splice(0, done);
    if (failed >= 0) return false;
  }
  return true;
}

async function writeContents(generation: Generation, viewers: ViewerPublisher): Promise<void> {
  const { id, identity, written, open, changeSeq } = generation;
  await viewers.write('history-manifest.json', {
    sessionIdentity: identity,
    generation: id,
    chunkCount: written,
    open,
  });
  generation.listedSeq = changeSeq;
}
