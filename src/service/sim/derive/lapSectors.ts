// The sectors of a car's last lap. Its time comes up to some seconds after the line, and not every lap has one.
import { fasterSectors, type SectorTimes } from '#common/race/sectorBests.ts';
import type { SectorTimer } from '#common/race/sectorTiming.ts';
import { SECTOR_SUM_SEC } from './constants.ts';

export interface LapSectors {
  readonly sectors: SectorTimes;
  /** The time of that lap. */
  readonly lapSec: number | null;
}

/** The same sectors until the next lap has its time. */
export function stepLapSectors(
  known: LapSectors,
  { lap }: Pick<SectorTimer, 'lap'>,
  lastLapSec: number | null,
): LapSectors {
  if (lastLapSec === null) return known.lapSec === null ? known : { sectors: [], lapSec: null };
  // Two laps can take as long, and a time can come just before the line was seen.
  const isTold = lastLapSec !== known.lapSec || (lap !== known.sectors && sumsTo(lap, lastLapSec));
  return isTold ? { sectors: lap, lapSec: lastLapSec } : known;
}

/** A car's best sectors as they were at the line. */
export interface BestsAtLine {
  /** The lap that ended there. */
  readonly lap: SectorTimes;
  readonly bests: SectorTimes;
  /** Without that lap; null where nobody knows them, or it is out of them already. */
  readonly before: SectorTimes | null;
}

/** The best sectors with the lap that is being driven: nothing counts of one that was `deleted`. */
export function stepSectorBests(
  known: SectorTimes,
  atLine: BestsAtLine | undefined,
  { lap, running }: Pick<SectorTimer, 'lap' | 'running'>,
  deleted: SectorTimes | null,
): { bests: SectorTimes; atLine: BestsAtLine } {
  let line = atLine ?? { lap, bests: known, before: null };
  let bests = known;
  if (line.lap !== lap) {
    bests = fasterSectors(bests, lap);
    line = { lap, bests, before: line.bests };
  }
  if (line.before && deleted === lap) {
    bests = line.before;
    line = { lap, bests, before: null };
  }
  return { bests: fasterSectors(bests, running), atLine: line };
}

/** Null while it isn't sure which lap that time is of. */
export function sectorsOfTime({ sectors, lapSec }: LapSectors): SectorTimes | null {
  return lapSec !== null && sumsTo(sectors, lapSec) ? sectors : null;
}

function sumsTo(sectors: SectorTimes, lapSec: number): boolean {
  const sum = sectors.reduce<number>((total, sec) => total + (sec ?? Number.NaN), 0);
  return Math.abs(sum - lapSec) < SECTOR_SUM_SEC;
}
