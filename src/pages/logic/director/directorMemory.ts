// What the automatic director keeps from one tick to the next. A new session begins with a new one.
import type { AutoDirector, CameraSituation } from '#common/domain/scene/autoDirector.ts';
import type { BandAssignment, BandStatus } from './airTimeBands.ts';
import { dwellFor } from './directorGates.ts';

/** Times are of the page's clock, in ms. */
export interface DirectorMemory {
  /** The car that the last cut went to; null when the simulator chose it. */
  currentCarIdx: number | null;
  lastCutAt: number;
  nextCutAt: number;
  /** Until then the picture stays with a winner. */
  cheerUntil: number;
  /** Who has won the race, and when he came over the line; `isShown` once the picture has gone to him. */
  winner: { carIdx: number; at: number; isShown: boolean } | null;
  /** Since when the car on air has nothing to show. */
  coldSince: number | null;
  /** Car index → when it was last on air. */
  shownAt: Map<number, number>;
  lastTriggerAt: number;
  lastIncidentAt: number;
  tickedAt: number | null;
  /** Battle → its gap when the director last looked for one. */
  battleGaps: ReadonlyMap<string, number>;
  positions: ReadonlyMap<number, number>;
  leaderIdx: number | null;
  /** Ids of the events that had their cut. */
  usedIncidents: Set<number>;
  usedFastestLaps: Set<number>;
  usedFastestSectors: Set<number>;
  bands: {
    signature: string;
    shares: readonly number[];
    status: readonly BandStatus[];
    cars: BandAssignment;
  };
  /** Share of the air time that the selected cars had lately. */
  selectionShare: number;
}

export function newDirectorMemory(): DirectorMemory {
  return {
    currentCarIdx: null,
    lastCutAt: Number.NEGATIVE_INFINITY,
    nextCutAt: Number.NEGATIVE_INFINITY,
    cheerUntil: Number.NEGATIVE_INFINITY,
    winner: null,
    coldSince: null,
    shownAt: new Map(),
    lastTriggerAt: Number.NEGATIVE_INFINITY,
    lastIncidentAt: Number.NEGATIVE_INFINITY,
    tickedAt: null,
    battleGaps: new Map(),
    positions: new Map(),
    leaderIdx: null,
    usedIncidents: new Set(),
    usedFastestLaps: new Set(),
    usedFastestSectors: new Set(),
    bands: { signature: '', shares: [], status: [], cars: new Map() },
    selectionShare: 0,
  };
}

/** Call it for every cut that was sent. `isSimsChoice`: the simulator picks the car, and may pick another one. */
export function noteCut(
  memory: DirectorMemory,
  carIdx: number,
  situation: CameraSituation,
  { config, cameraPrefs }: Pick<AutoDirector, 'config' | 'cameraPrefs'>,
  underCaution: boolean,
  now: number,
  isSimsChoice = false,
): void {
  const own = cameraPrefs.enabled ? cameraPrefs.situations[situation].dwellSec : undefined;
  const dwellSec = dwellFor({ ...config, dwellSec: own ?? config.dwellSec }, underCaution);
  memory.currentCarIdx = isSimsChoice ? null : carIdx;
  memory.lastCutAt = now;
  memory.nextCutAt = now + dwellSec * 1000;
  memory.coldSince = null;
  memory.shownAt.set(carIdx, now);
}

/** The shot of a person, who stays on it as long as he likes. */
export function noteOperatorsShot(memory: DirectorMemory, carIdx: number | null, now: number): void {
  if (carIdx === null || carIdx === memory.currentCarIdx) return;
  memory.currentCarIdx = carIdx;
  memory.lastCutAt = now;
  memory.nextCutAt = now;
  memory.coldSince = null;
  memory.shownAt.set(carIdx, now);
}

/** What changed while the director had no say is no news afterwards. */
export function forgetNews(memory: DirectorMemory): void {
  memory.positions = new Map();
  memory.leaderIdx = null;
}
