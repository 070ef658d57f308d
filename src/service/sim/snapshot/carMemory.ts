// What the builder remembers of one car through a session.
import type { SectorTone, SimCar } from '#common/domain/live/simState.ts';
import type { SectorTimes } from '#common/race/sectorBests.ts';
import type { SectorTimer } from '#common/race/sectorTiming.ts';
import { type GapHold, newGapHold } from '../derive/gaps.ts';
import { type GapMemo, newGapMemo } from '../derive/holdGaps.ts';
import type { LapDistRing } from '../derive/lapDistRing.ts';
import type { BestsAtLine, LapSectors } from '../derive/lapSectors.ts';
import type { LapTimeMemo } from '../derive/lapTimes.ts';
import type { SpeedSample } from '../derive/speedSample.ts';
import type { StintPace } from '../derive/stintFalloff.ts';
import type { PaceStart } from '../derive/timeLost.ts';
import type { RawIdentity } from '../types.ts';
import { driverKeyOf, type Stint } from './enduranceTracker.ts';
import { newPitMemory, type PitMemory } from './pitTracker.ts';

export interface CarMemory {
  who: RawIdentity;
  driverKey: string;
  /** Who drove until this lap before a team-mate took over, or the better part of it. */
  leftOn?: { who: RawIdentity; lap: number };
  /** Places of the tick before. */
  position: number;
  classPosition: number;
  /** When the car was last seen in the world. */
  seenAt: number;
  pct: number;
  /** Measured, or else as the simulator tells it. */
  speedKph: number | null;
  laps: number;
  /** Laps it had when it was first seen. */
  firstLaps: number;
  lapsRoseAt: number;
  intoLapSec: number | null;
  /** Its time into the lap has started afresh, its lap count not yet. */
  wrap: { at: number; laps: number } | null;
  sector?: SectorTimer | undefined;
  lapSectors: LapSectors;
  /** How good the sectors of a lap were when it had its time. */
  lapTones?: { of: SectorTimes; tones: readonly SectorTone[] };
  /** The same list until the car is faster somewhere. */
  sectorBests: SectorTimes;
  bestsAtLine?: BestsAtLine;
  /** By driver, once they have changed. */
  driverSectors?: Map<string, SectorTimes>;
  /** Of whoever sits in it now. */
  ownAtLine?: BestsAtLine | undefined;
  speed?: SpeedSample | undefined;
  ring?: LapDistRing | undefined;
  paceStart?: PaceStart | undefined;
  lapTimes: LapTimeMemo | null;
  /** When its best lap was told. */
  bestAt: number;
  /** Best lap of this race. */
  raceBestSec: number | null;
  stint: Stint | null;
  stintPace?: StintPace | undefined;
  pits: PitMemory;
  gapHold: GapHold;
  gapMemo: GapMemo;
  /** The car as it was last published live. */
  live: SimCar | null;
}

export function newCarMemory(who: RawIdentity, laps: number | null): CarMemory {
  return {
    who,
    driverKey: driverKeyOf(who),
    position: 0,
    classPosition: 0,
    seenAt: Number.NEGATIVE_INFINITY,
    pct: 0,
    speedKph: null,
    laps: Math.max(0, laps ?? 0),
    firstLaps: Math.max(0, laps ?? 0),
    lapsRoseAt: Number.NEGATIVE_INFINITY,
    intoLapSec: null,
    wrap: null,
    lapSectors: { sectors: [], lapSec: null },
    sectorBests: [],
    lapTimes: null,
    bestAt: Number.NEGATIVE_INFINITY,
    raceBestSec: null,
    stint: null,
    pits: newPitMemory(),
    gapHold: newGapHold(),
    gapMemo: newGapMemo(),
    live: null,
  };
}
