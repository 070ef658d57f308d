import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar } from '#common/domain/live/simState.ts';

export interface GapMemo {
  gapToLeaderSec: number | null;
  intervalSec: number | null;
  classIntervalSec: number | null;
  /** When a gap was last known, in seconds. */
  gapAt: number;
}

export function newGapMemo(): GapMemo {
  return { gapToLeaderSec: null, intervalSec: null, classIntervalSec: null, gapAt: Number.NEGATIVE_INFINITY };
}

/** Keeps a car's last gaps for `holdMs` while no source reports any. Changes cars and memories in place. */
export function holdGaps(
  cars: readonly SimCar[],
  memories: ReadonlyMap<number, { gapMemo: GapMemo }>,
  nowSec: number,
  holdMs: number,
): void {
  if (holdMs <= 0) return;
  for (const car of cars) {
    const memo = memories.get(car.carIdx)?.gapMemo;
    if (!memo || !isPlaced(car.position)) continue;
    const isKnown = car.gapToLeaderSec !== null || car.intervalSec !== null || car.classIntervalSec !== null;
    if (isKnown) {
      memo.gapToLeaderSec = car.gapToLeaderSec;
      memo.intervalSec = car.intervalSec;
      memo.classIntervalSec = car.classIntervalSec;
      memo.gapAt = nowSec;
    } else if ((nowSec - memo.gapAt) * 1000 < holdMs) {
      car.gapToLeaderSec = memo.gapToLeaderSec;
      car.intervalSec = memo.intervalSec;
      car.classIntervalSec = memo.classIntervalSec;
    }
  }
}
