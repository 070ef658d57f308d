// A car's sector times, from where it is on the lap at each tick.
import { isLapFraction, isLineCrossing, lapStep, MAX_LAP_STEP } from './lapStep.ts';

export interface SectorTimer {
  lastPct: number;
  lastTime: number;
  /** When the car entered its current sector; null until it has crossed a sector line. */
  entryTime: number | null;
  /** Counted from 0. */
  sector: number;
  /** Those of the running lap once one of its sectors has a time; until then the last lap's. */
  times: readonly (number | null)[];
  /** Those of the running lap so far. */
  running: readonly (number | null)[];
  /** Those of the last lap that ended at the line: another list with each lap. */
  lap: readonly (number | null)[];
}

/** The green can be reported this many seconds after the leader took it at the line. */
const GREEN_LAG_SEC = 1;

/** Before the green only the line that a car has just crossed can begin a lap of the race. */
export function mayBeFirstLap(lineCrossedAt: number | null, time: number): boolean {
  return lineCrossedAt !== null && time - lineCrossedAt < GREEN_LAG_SEC;
}

/** Changes the timer in place and returns it. Its list of times is another one when a sector is over. */
export function stepSectorTiming(
  timer: SectorTimer | undefined,
  pct: number,
  time: number,
  sectorStarts: readonly number[],
): SectorTimer {
  // The sectors can be unknown for a moment: the next sample tells what was driven meanwhile.
  if (timer && (sectorStarts.length < 2 || !isLapFraction(pct))) return timer;
  const sector = sectorAt(pct, sectorStarts);
  // Some simulators don't tell them at first.
  if (timer?.times.length !== sectorStarts.length) {
    const times = sectorStarts.map(() => null);
    return { lastPct: pct, lastTime: time, entryTime: null, sector, times, running: times, lap: times };
  }

  const { lastPct, lastTime } = timer;
  timer.lastPct = pct;
  timer.lastTime = time;
  const dt = time - lastTime;
  const step = lapStep(lastPct, pct, dt);
  if (step === null) {
    // Where it was before may have been another lap. Who rolls back a little after a spin is still on his.
    const wasUnseen = dt <= 0;
    if (wasUnseen || Math.abs(pct - lastPct) > MAX_LAP_STEP) timer.running = timer.times.map(() => null);
    // The last lap, and the next one whose time comes, can be laps that nobody has seen.
    if (wasUnseen) timer.times = timer.lap = timer.running;
    timer.entryTime = null;
    timer.sector = sector;
  } else if (isLineCrossing(lastPct, pct)) {
    enterSector(timer, 0, lastTime + ((1 - lastPct) / step) * dt);
  } else if (sector > timer.sector) {
    enterSector(timer, sector, lastTime + (((sectorStarts[sector] ?? 0) - lastPct) / step) * dt);
  }
  return timer;
}

function enterSector(timer: SectorTimer, sector: number, crossedAt: number): void {
  const { entryTime, times } = timer;
  const before = (sector === 0 ? times.length : sector) - 1;
  const isWhole = timer.sector === before && entryTime !== null;
  const sec = isWhole ? Math.round((crossedAt - entryTime) * 1000) / 1000 : null;
  timer.running = timer.running.with(before, sec);
  if (sec !== null) timer.times = timer.running;
  if (sector === 0) {
    timer.lap = timer.running;
    timer.running = times.map(() => null);
  }
  timer.entryTime = crossedAt;
  timer.sector = sector;
}

/** Counted from 0. */
export function sectorAt(pct: number, sectorStarts: readonly number[]): number {
  for (let sector = sectorStarts.length - 1; sector > 0; sector--) {
    if ((sectorStarts[sector] ?? 0) <= pct) return sector;
  }
  return 0;
}
