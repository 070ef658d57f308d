import type { Topic } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

export type UpdateMode = SceneConfig['updateMode'];

/**
 * Publications a second; the other topics go out when they change. Pages count the championship's payloads as
 * seconds, so it keeps its pace in both modes.
 */
export const topicRatesHz: Readonly<Record<UpdateMode, Partial<Record<Topic, number>>>> = {
  normal: { director: 10, liveData: 5, standings: 4, session: 2, championship: 1, results: 1 },
  'power-saver': { director: 5, liveData: 2, standings: 2, session: 1, championship: 1, results: 0.5 },
};

/** From this many cars on the power-saver rates apply whatever the operator chose. */
export const BIG_FIELD_CARS = 45;
/** How far below the threshold the field must fall, so that one car that comes and goes switches nothing. */
export const BIG_FIELD_HYSTERESIS = 5;

/** Laps of one car in the lap chart; the newest stay. */
export const HISTORY_LAPS = 200;
/** The largest field that any simulator sends. */
export const HISTORY_CARS = 64;
export const HISTORY_STINTS = 400;
export const HISTORY_INCIDENTS = 50;
/** Charts grow by the lap. Late in a long race each look costs a pass over the whole history, each frame its sending. */
export const HISTORY_REBUILD_MS = 2000;
export const POSITION_HISTORY_CHECK_MS = 4000;

/** A crash may cost this much of what was counted along a race. */
export const REMEMBER_MS = 5000;

/** Places ahead of and behind the followed car that "liveData" carries. */
export const LIVE_WINDOW_PLACES = 5;
/** Cars without an entry that pages can name; the count covers all. */
export const UNMATCHED_CARS = 12;
/** A race that nobody has counted by the next day is none of the championship's evening. */
export const EVENING_MS = 12 * 3_600_000;
