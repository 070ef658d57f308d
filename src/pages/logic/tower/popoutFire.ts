import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import type { LiveDataPayload } from '#common/domain/live/payloads.ts';
import type { Popout } from '#common/domain/scene/popout.ts';

/** Everything that can make a statistic pop out, as it was last seen. */
export interface PopoutMarks {
  fire: number | null;
  previewFire: number | null;
  cleared: number;
  /** Seconds. */
  fastestLap: number | null;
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
  // The first fastest lap of a session is no news, nor is the slower one that is left when it is taken away.
  const isBeaten =
    now.fastestLap !== null && before.fastestLap !== null && now.fastestLap < before.fastestLap;
  return autoStat && isBeaten ? { stat: autoStat } : null;
}

export function fastestLapSec({ fastestLap }: LiveDataPayload): number | null {
  return fastestLap?.timeSec ?? null;
}
