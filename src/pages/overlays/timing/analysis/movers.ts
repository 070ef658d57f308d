// Who has won and lost most places.
import { isCautionFlag, isPlaced, type SimFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PositionHistory, PositionTrack, RaceStats } from '#common/domain/live/raceRecords.ts';
import type { Movers } from '#common/domain/scene/movers.ts';
import { isNotRunning } from '#common/race/raceStates.ts';

export interface Mover {
  car: StandingsCar;
  /** Never 0; lost places are below it. */
  net: number;
  /** Counted as the places won and lost are: who adds them up comes to where the car began. */
  place: number;
}

export interface MoverLists {
  gained: readonly Mover[];
  lost: readonly Mover[];
}

const MAX_EACH = 3;

export function moverLists(
  cars: readonly StandingsCar[],
  nets: ReadonlyMap<number, number>,
  mode: Movers['mode'],
  inClass: boolean,
): MoverLists {
  const movers = cars
    .flatMap((car): Mover[] => {
      const net = nets.get(car.carIdx);
      return net && isPlaced(car.position) && !isNotRunning(car, false)
        ? [{ car, net, place: inClass ? car.classPosition : car.position }]
        : [];
    })
    .sort((a, b) => Math.abs(b.net) - Math.abs(a.net) || a.car.position - b.car.position);
  const best = (way: 1 | -1) => movers.filter(({ net }) => net * way > 0).slice(0, MAX_EACH);
  return { gained: mode === 'losses' ? [] : best(1), lost: mode === 'gains' ? [] : best(-1) };
}

/** Both lists as one: the largest change first, a gain before a loss of the same size. */
export function mergedMovers({ gained, lost }: MoverLists): Mover[] {
  return [...gained, ...lost].sort((a, b) => Math.abs(b.net) - Math.abs(a.net) || b.net - a.net);
}

/** The leader's lap at which the last caution ended; null without one. A caution that still runs doesn't count. */
export function restartLap(stats: RaceStats | null | undefined, flag: SimFlag | undefined): number | null {
  const runs = stats?.lapRuns ?? [];
  const isStopped = flag !== undefined && isCautionFlag(flag);
  let lap = Math.max(1, stats?.countedFromLap ?? 1) - 1;
  let restart: number | null = null;
  for (const [index, { kind, laps }] of runs.entries()) {
    lap += laps;
    const isRunning = isStopped && index === runs.length - 1;
    if (kind === 'caution' && !isRunning) restart = lap;
  }
  return restart;
}

/** Car index → places won since that lap of the leader; without the cars of which it isn't known. */
export function netsSince(
  lap: number,
  history: PositionHistory | null,
  cars: readonly StandingsCar[],
  inClass: boolean,
): Map<number, number> {
  return new Map(
    cars.flatMap(({ carIdx, position, classPosition }): [number, number][] => {
      const before = placeAfter(lap, history, carIdx, inClass);
      const now = inClass ? classPosition : position;
      return before && isPlaced(position) && isPlaced(now) ? [[carIdx, before - now]] : [];
    }),
  );
}

/** The car's place as it crossed the line at the end of that lap of the leader. */
export function placeAfter(
  lap: number,
  history: PositionHistory | null,
  carIdx: number,
  inClass: boolean,
): number | null | undefined {
  const track = history?.cars[carIdx];
  return track && (inClass ? track.cls : track.pos)[lapAtEndOf(lap, track)];
}

/**
 * The lap that a car ends as the leader ends this one, or next. Slower classes and lapped cars are on earlier laps than he.
 * Beyond the last one of a car that hasn't come by since.
 */
function lapAtEndOf(lap: number, { down }: PositionTrack): number {
  if (!down) return lap;
  const own = down.findIndex((behind, done) => done + behind >= lap);
  return own === -1 ? down.length : own;
}
