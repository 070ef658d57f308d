import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import type { LiveDataPayload } from '#common/domain/live/payloads.ts';
import type { Popout } from '#common/domain/scene/popout.ts';

/** Everything that can make a statistic pop out, as it was last seen. */
export interface PopoutMarks {
  fire: number | null;
  previewFire: number | null;
  cleared: number;
  /** See `fastestLapKey`. */
  fastestLap: string | null;
}

export interface PopoutFire {
  stat: PopoutStat;
  holdSec?: number | undefined;
}

/** What the change from the marks of before to those of now makes pop out: the operator's wish first. */
export function popoutFireOf(
  before: PopoutMarks,
  now: PopoutMarks,
  { fire, previewFire }: Partial<Pick<Popout, 'fire' | 'previewFire'>>,
  autoStat: PopoutStat | null,
): PopoutFire | null {
  if (fire && now.fire !== before.fire) return { stat: fire.column, holdSec: fire.holdSec };
  if (previewFire && now.previewFire !== before.previewFire) return { stat: previewFire.column };
  // The first fastest lap of a session is no news.
  const isBeaten =
    now.fastestLap !== null && before.fastestLap !== null && now.fastestLap !== before.fastestLap;
  return autoStat && isBeaten ? { stat: autoStat } : null;
}

/** Changes with every new fastest lap; null while there is none. */
export function fastestLapKey(
  carIdx: number | null | undefined,
  sec: number | null | undefined,
): string | null {
  if (typeof carIdx !== 'number') return null;
  return `${carIdx}:${sec && sec > 0 ? sec.toFixed(4) : ''}`;
}

export function fastestLapSec({ fastestLap }: LiveDataPayload): number | null {
  return fastestLap?.timeSec ?? null;
}
