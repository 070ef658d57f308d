import type { RaceCue } from '#common/domain/live/raceRecords.ts';

type Stamped = 'seq' | 'sessionTime' | 'at' | 'lap';
type Unstamped<T> = T extends unknown ? Omit<T, Stamped> & { lap?: number | null } : never;

/** A cue before the log numbers it. Without a lap it gets the leader's. */
export type CueNews = Unstamped<RaceCue>;
