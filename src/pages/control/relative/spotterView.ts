// Who runs around the car in the picture, and the closest fights of the field.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { canFight } from '#common/race/battles.ts';
import { isHome } from '#common/race/raceStates.ts';
import { intervalInList } from '#common/race/rowGaps.ts';

export interface SpotterSlot {
  readonly car: StandingsCar;
  /** Between it and the car in the picture. */
  readonly gapSec: number | null;
}

export interface SpotterBattle {
  readonly ahead: StandingsCar;
  readonly behind: StandingsCar;
  readonly gapSec: number;
}

export interface SpotterView {
  readonly focus: StandingsCar | null;
  readonly ahead: SpotterSlot | null;
  readonly behind: SpotterSlot | null;
  readonly battles: readonly SpotterBattle[];
}

const BATTLES_SHOWN = 6;

/** Cars without a place run around nobody. */
export function spotterView(
  cars: readonly StandingsCar[],
  focusedIdx: number | null,
  { closenessSec, isRace }: { closenessSec: number; isRace: boolean },
): SpotterView {
  const placed = cars.filter(({ position }) => isPlaced(position)).sort((a, b) => a.position - b.position);
  const focus = cars.find(({ carIdx }) => carIdx === focusedIdx) ?? null;
  const at = focus ? placed.indexOf(focus) : -1;
  const [ahead, behind] = at < 0 ? [] : [placed[at - 1], placed[at + 1]];
  return {
    focus,
    ahead: ahead ? { car: ahead, gapSec: focus && intervalInList(focus, cars, 'field') } : null,
    behind: behind ? { car: behind, gapSec: intervalInList(behind, cars, 'field') } : null,
    // Elsewhere intervals compare lap times.
    battles: isRace ? closestBattles(placed, closenessSec) : [],
  };
}

function closestBattles(placed: readonly StandingsCar[], closenessSec: number): SpotterBattle[] {
  return placed
    .flatMap((behind, index) => {
      const ahead = placed[index - 1];
      const gapSec = behind.intervalSec;
      return ahead &&
        canFight(ahead) &&
        canFight(behind) &&
        !isHome(ahead) &&
        gapSec !== null &&
        gapSec < closenessSec
        ? [{ ahead, behind, gapSec }]
        : [];
    })
    .sort((a, b) => a.gapSec - b.gapSec)
    .slice(0, BATTLES_SHOWN);
}

export type Trend = 'closing' | 'pulling' | 'flat';

/** Gaps move by less than this from frame to frame, so they are compared over a while. */
const COMPARE_MS = 3000;
const STEADY_SEC = 0.03;

/** Whether gaps grow or shrink, by car. */
export function createGapTrends() {
  const known = new Map<number, { gapSec: number; at: number; trend: Trend }>();
  return (carIdx: number, gapSec: number | null, now: number): Trend => {
    const before = known.get(carIdx);
    if (gapSec === null) return 'flat';
    if (before && now - before.at < COMPARE_MS) return before.trend;
    const trend = before ? trendOf(gapSec - before.gapSec) : 'flat';
    known.set(carIdx, { gapSec, at: now, trend });
    return trend;
  };
}

function trendOf(changeSec: number): Trend {
  // Hundredths, or 1.03 - 1 would be more than 0.03.
  const change = Number(changeSec.toFixed(4));
  if (change < -STEADY_SEC) return 'closing';
  return change > STEADY_SEC ? 'pulling' : 'flat';
}
