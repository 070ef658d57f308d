// Asks once for each heat event how many places its grids are turned round, since the simulator doesn't tell.
import type { GridInversion, SimDataResult } from './contracts.ts';

export interface GridInvertReaderOptions {
  fetch(subSessionId: number): Promise<SimDataResult<GridInversion>>;
  /** Null takes back what was said of the event before. */
  apply(value: (GridInversion & { subSessionId: number }) | null): void;
  info(line: string): void;
  now?: () => number;
}

const MOST_TRIES = 5;
const RETRY_MS = 60_000;

/** For every state of the simulator; `wanted` while one of several races of an event is on. */
export function createGridInvertReader({ fetch, apply, info, now = Date.now }: GridInvertReaderOptions) {
  const fresh = (id: number) => ({
    id,
    tries: 0,
    triedAt: Number.NEGATIVE_INFINITY,
    done: false,
    applied: false,
  });
  let session = fresh(0);
  let isAsking = false;

  async function ask() {
    const asked = session;
    isAsking = true;
    const answer = await fetch(asked.id).catch(() => null);
    isAsking = false;
    if (session !== asked || !answer) return;
    if (answer.ok) {
      const { heat, feature } = answer.data;
      asked.done = true;
      asked.applied = true;
      apply({ subSessionId: asked.id, heat, feature });
      info(
        `[grid] Positions to invert from the iRacing session ${asked.id}: heat ${heat}, feature ${feature}`,
      );
      return;
    }
    const { reason } = answer;
    asked.done = reason === 'no-access' || reason === 'unauthorized';
    info(
      `[grid] Positions to invert not read from iRacing for session ${asked.id} (try ${asked.tries}): ${reason}`,
    );
  }

  return function observe(subSessionId: number, wanted: boolean): void {
    const id = Math.max(subSessionId, 0);
    if (id !== session.id) {
      if (session.applied) apply(null);
      session = fresh(id);
    }
    if (!wanted || id === 0 || session.done || isAsking || session.tries >= MOST_TRIES) return;
    if (now() - session.triedAt < RETRY_MS) return;
    session.triedAt = now();
    session.tries += 1;
    void ask();
  };
}
