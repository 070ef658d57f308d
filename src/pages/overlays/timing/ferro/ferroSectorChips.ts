// Which sectors of a lap a row shows, and how they went.
import type { LapSectorState, QualifyingBlock, ShowcallerCar } from '#common/domain/live/raceRecords.ts';
import { MAX_SECTOR_CHIPS, sectorWindowStart } from '../../../logic/tower/sectorWindow.ts';

export interface FerroChips {
  readonly spots: readonly { readonly index: number; readonly state: LapSectorState }[];
  /** "S4-9" where the track has more sectors than a row has room for. */
  readonly label: string | null;
  /** The sector that is being driven; times in seconds of the session. */
  readonly live: {
    readonly index: number;
    readonly startedAt: number;
    readonly bestSec: number | null;
  } | null;
}

type Engine = Pick<QualifyingBlock, 'sectors' | 'classes'>;

/** Null on a track without sectors. */
export function ferroSectorChips(
  car: ShowcallerCar | undefined,
  { sectors, classes }: Engine,
): FerroChips | null {
  const count = Math.min(MAX_SECTOR_CHIPS, sectors);
  if (count <= 0) return null;
  const { halt, result } = car ?? {};
  const isHot = car?.phase === 'hot' && !result && !halt;
  const states = halt?.states ?? result?.states ?? (isHot ? car.states : []);
  const current = halt ? halt.sector : result ? sectors - 1 : (car?.sector ?? 0);
  const start = sectorWindowStart(sectors, current);
  const spots = Array.from({ length: count }, (_, at) => {
    const state = states[start + at] ?? 'unset';
    return { index: start + at, state: state === 'void' ? ('unset' as const) : state };
  });
  const running = isHot ? spots.find(({ state }) => state === 'live') : undefined;
  const startedAt = running && car ? sectorStart(car, running.index) : null;
  return {
    spots,
    label: sectors > MAX_SECTOR_CHIPS ? `S${start + 1}-${start + count}` : null,
    live:
      running && startedAt !== null
        ? {
            index: running.index,
            startedAt,
            bestSec: classes.find(({ classId }) => classId === car?.classId)?.splits[running.index] ?? null,
          }
        : null,
  };
}

/** Null while a sector before it has no time. */
function sectorStart({ lapStart, splits }: ShowcallerCar, index: number): number | null {
  return splits
    .slice(0, index)
    .reduce<number | null>((sum, split) => (sum === null || split === null ? null : sum + split), lapStart);
}
