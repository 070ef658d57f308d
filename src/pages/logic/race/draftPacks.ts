// Cars that run nose to tail on a superspeedway.

import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { usualLapSec } from '#common/race/laps.ts';

export interface DraftPack {
  /** The one in front on the road first; a lapped car belongs to the pack it runs in. */
  cars: StandingsCar[];
  size: number;
  /** The best overall place in the pack. */
  leaderPos: number;
  /** To the last car of the pack ahead on the road; null for the first pack of the list. */
  gapToPrevSec: number | null;
}

export interface DraftPacks {
  packs: DraftPack[];
  /** Cars behind, in groups that are too small to be packs. */
  stragglers: number;
}

/** While no car has a lap time. */
const USUAL_LAP_SEC = 50;

export function isSuperSpeedway(trackType: string | null | undefined): boolean {
  return trackType?.trim().toLowerCase() === 'super speedway';
}

/** The packs by their best place. */
export function computeDraftPacks(
  cars: readonly StandingsCar[],
  closenessSec: number,
  minPackSize: number,
): DraftPacks {
  const running = cars
    .filter((car) => isPlaced(car.position) && !car.onPitRoad && car.trackLoc === 'on-track')
    .sort((a, b) => a.lapDistPct - b.lapDistPct);
  const groups = groupsOnTrack(running, closenessSec);
  const minSize = Math.max(1, minPackSize);
  const isLarge = ({ cars: together }: Group) => together.length >= minSize;
  const first = Math.min(...running.map((car) => car.position));
  // Whoever has broken away from the packs is no straggler.
  const leads = ({ cars: together }: Group) => together.some((car) => car.position === first);
  const packs = (groups.some(isLarge) ? groups : [])
    .filter((group) => isLarge(group) || leads(group))
    .map(({ cars: inPack, gapAheadSec }) => ({
      cars: inPack,
      size: inPack.length,
      leaderPos: Math.min(...inPack.map((car) => car.position)),
      gapToPrevSec: gapAheadSec,
    }))
    .sort((a, b) => a.leaderPos - b.leaderPos);
  if (packs[0]) packs[0].gapToPrevSec = null;
  return { packs, stragglers: running.length - packs.reduce((sum, { size }) => sum + size, 0) };
}

interface Group {
  cars: StandingsCar[];
  gapAheadSec: number | null;
}

/** `running` in the order of the lap, which closes to a ring. */
function groupsOnTrack(running: readonly StandingsCar[], closenessSec: number): Group[] {
  const lapSec = usualLap(running);
  const gaps = running.map((car, index) => {
    const ahead = running[index + 1];
    const laps = ahead
      ? ahead.lapDistPct - car.lapDistPct
      : 1 + (running[0]?.lapDistPct ?? 0) - car.lapDistPct;
    return laps * lapSec;
  });
  const lastSplit = gaps.findLastIndex((gap) => gap > closenessSec);
  if (lastSplit < 0) {
    return running.length > 0
      ? [{ cars: running.toSorted((a, b) => a.position - b.position), gapAheadSec: null }]
      : [];
  }
  // Begins behind the last gap, so that a pack on the line stays whole.
  const groups: Group[] = [];
  let group: StandingsCar[] = [];
  for (let step = 1; step <= running.length; step++) {
    const index = (lastSplit + step) % running.length;
    const car = running[index];
    const gap = gaps[index];
    if (!car || gap === undefined) continue;
    group.unshift(car);
    if (gap <= closenessSec) continue;
    groups.push({ cars: group, gapAheadSec: gap });
    group = [];
  }
  return groups;
}

/** The middle one of the cars' lap times. */
function usualLap(cars: readonly StandingsCar[]): number {
  const laps = cars
    .map((car) => car.avgLapTimeSec ?? car.lastLapTimeSec ?? usualLapSec(car) ?? 0)
    .filter((sec) => Number.isFinite(sec) && sec > 0)
    .sort((a, b) => a - b);
  return laps[Math.floor(laps.length / 2)] ?? USUAL_LAP_SEC;
}
