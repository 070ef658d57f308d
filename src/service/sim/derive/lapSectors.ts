// The sectors of a car's last lap. Its time comes up to some seconds after the line, and not every lap has one.
import type { SectorTimes } from '#common/race/sectorBests.ts';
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

function sumsTo(sectors: SectorTimes, lapSec: number): boolean {
  const sum = sectors.reduce<number>((total, sec) => total + (sec ?? Number.NaN), 0);
  return Math.abs(sum - lapSec) < SECTOR_SUM_SEC;
}
