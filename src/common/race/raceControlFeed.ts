import type { PenaltyRecord, RaceControlBlock, RaceCue } from '../domain/live/raceRecords.ts';

/** Characters of a penalty's reason. */
export const PENALTY_REASON_LENGTH = 120;

/** Names the announcement that tells of a penalty. */
export const penaltyOffer = (epoch: number, seq: number) => `pen:${epoch}:${seq}`;

const CAUTION = 'caution:';

/** Names the announcement that tells of a caution, by race control's ruling. */
export const cautionOffer = (ruling: string) => `${CAUTION}${ruling}`;

export const tellOfCaution = (offers: readonly string[]) => offers.some((offer) => offer.startsWith(CAUTION));

/** The flag follows the call for a caution after a few seconds. */
export const CAUTION_CALLED_MS = 10_000;

/** One of these announcements tells of a penalty that the car doesn't have any more. */
export function isTakenBack(
  feed: Pick<RaceControlBlock, 'epoch' | 'penalties'> | null | undefined,
  offers: readonly string[],
): boolean {
  if (!feed || offers.length === 0) return false;
  return feed.penalties.some(({ seq, cleared }) => cleared && offers.includes(penaltyOffer(feed.epoch, seq)));
}

/** How far a reader has come. */
export interface RaceControlCursor {
  readonly epoch: number;
  readonly seq: number;
}

export interface RaceControlNews {
  cues: RaceCue[];
  penalties: PenaltyRecord[];
  /** For the next call. */
  cursor: RaceControlCursor | null;
}

/** What race control has said since the last look. A reader who comes late, or meets a new log, starts with nothing. */
export function newRaceControlItems(
  feed: Pick<RaceControlBlock, 'epoch' | 'lastSeq' | 'cues' | 'penalties'> | null | undefined,
  cursor: RaceControlCursor | null,
): RaceControlNews {
  if (!feed) return { cues: [], penalties: [], cursor };
  const { epoch, lastSeq } = feed;
  if (cursor?.epoch !== epoch) return { cues: [], penalties: [], cursor: { epoch, seq: lastSeq } };
  const isNew = (item: { seq: number }) => item.seq > cursor.seq;
  return {
    cues: feed.cues.filter(isNew),
    penalties: feed.penalties.filter(isNew),
    cursor: { epoch, seq: Math.max(cursor.seq, lastSeq) },
  };
}

/** Racing goes on as of now. */
export function isNewRestart(cue: RaceCue): boolean {
  return cue.kind === 'green' && cue.restart && !cue.late;
}

/** The newest entry of a log; null for an empty one. */
export function latestEntry<T extends { readonly seq: number }>(
  log: readonly T[] | null | undefined,
): T | null {
  let latest: T | null = null;
  for (const entry of log ?? []) if (!latest || entry.seq > latest.seq) latest = entry;
  return latest;
}
