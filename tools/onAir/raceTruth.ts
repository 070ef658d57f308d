// How a made-up race really stands, and what the service says of it that isn't so.
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapToLeader } from '#common/race/relativeGap.ts';
import type { Racer } from '../../src/service/sim/mock/racer.ts';
import { STEP_SEC } from '../../src/service/sim/mock/session.ts';
import type { MockWeekend } from '../../src/service/sim/mock/weekend.ts';

interface Standing {
  /** At the last timing lines. */
  readonly rank: number;
  /** Laps driven, with the part of the one it is on. */
  readonly way: number;
  readonly isHome: boolean;
  readonly gapSec: number | null;
}

/** Of each car that races, or is home, by its number. */
export type Truth = ReadonlyMap<string, Standing>;

/** The service reckons gaps from the way along the track, at the pace of the lap: a share of the gap, and never less. */
const TOLD = { share: 0.06, leastSec: 0.5 };
/** Cars that are nearer to each other may change places at the next line. */
const SIDE_BY_SIDE = 0.02;

export function toldFalsely(cars: readonly StandingsCar[], truth: Truth): readonly string[] {
  const known = cars
    .flatMap((car) => {
      const number = car.simCarNumber ?? car.carNumber;
      const real = truth.get(number);
      return real ? [{ ...real, number, told: car.gapToLeaderSec, position: car.position }] : [];
    })
    .sort((a, b) => a.position - b.position);
  return known.flatMap(({ number, rank, way, isHome, gapSec, told, position }, index) => {
    const next = known[index + 1];
    const isAhead = next && (next.way >= way + SIDE_BY_SIDE || (isHome && next.isHome));
    if (next && isAhead && next.rank < rank)
      return `P${position} of #${number}, but #${next.number} is ahead of it`;
    const isTold = (sec: number | null) =>
      told === null || sec === null || Math.abs(told - sec) <= Math.max(TOLD.leastSec, TOLD.share * told);
    // Two that have just passed each other have the gaps of their places until the next line.
    const hasPassed = [known[index - 1], next].some(
      (other) => other && other.position < position === other.way < way && isTold(other.gapSec),
    );
    return told === null || gapSec === null || isTold(gapSec) || hasPassed
      ? []
      : `+${told.toFixed(1)} of #${number}, true: ${gapSec.toFixed(1)}`;
  });
}

/** Gaps can't shrink from one place to the next: one of them is of another moment, such as that of a replay. */
export function gapsOutOfOrder(cars: readonly StandingsCar[]): readonly string[] {
  const gaps = cars
    .filter(({ position }) => isPlaced(position))
    .sort((a, b) => a.position - b.position)
    .flatMap((car) => {
      const sec = gapToLeader(car);
      return sec === null ? [] : [{ car, sec }];
    });
  return gaps.flatMap(({ car, sec }, index) => {
    const ahead = gaps[index - 1];
    if (!ahead || sec >= ahead.sec) return [];
    return `P${car.position} is +${sec.toFixed(1)} behind, P${ahead.car.position} +${ahead.sec.toFixed(1)}`;
  });
}

export interface Timekeeper {
  /** After each step of the weekend. */
  note(): void;
  truth(): Truth;
}

/** Knows where each car of the race was at each step. */
export function keepTime(weekendNow: () => MockWeekend): Timekeeper {
  let run: MockWeekend['run'] | undefined;
  let stepsUnderGreen = 0;
  let ways = new Map<Racer, number[]>();
  return {
    note() {
      const { run: now, racers } = weekendNow();
      if (now !== run) ways = new Map(racers.map((racer) => [racer, []]));
      run = now;
      stepsUnderGreen = weekendNow().race?.isUnderGreen ? stepsUnderGreen + 1 : 0;
      for (const [racer, way] of ways) way.push(racer.dist);
    },
    truth() {
      const { run: now, race } = weekendNow();
      if (race?.status().racePhase === 'pre') return new Map();
      const { times } = now;
      const [leader] = times.order.filter(({ disqualified }) => !disqualified);
      const isHome = (racer: Racer) => times.of(racer).finishedLaps !== null;
      const gapSec = (racer: Racer) => {
        if (!race || !leader) return null;
        const [own, first] = [times.of(racer), times.of(leader)];
        if (first.finishedLaps !== null)
          return own.finishedLaps === first.finishedLaps ? own.passedAt - first.passedAt : null;
        const way = ways.get(leader) ?? [];
        const steps = way.length - way.findLastIndex((dist) => dist <= racer.dist) - 1;
        // Seconds say little at the pace of a safety car or of the pit lane, and nothing of laps.
        const isPassed = times.order.some(({ dist }) => dist > leader.dist);
        const isAtPace =
          !isPassed && isInRace(leader, false) && steps + leader.lapSec / STEP_SEC < stepsUnderGreen;
        return isAtPace && leader.dist - racer.dist < 1 ? steps * STEP_SEC : null;
      };
      return new Map(
        times.order
          .filter((racer) => times.of(racer).place > 0 && isInRace(racer, isHome(racer)))
          .map((racer, rank) => {
            const way = times.of(racer).finishedLaps ?? racer.dist;
            return [racer.who.carNumber, { rank, way, isHome: isHome(racer), gapSec: gapSec(racer) }];
          }),
      );
    },
  };
}

/** Whoever stands, limps or is in the pits keeps a place until others have passed it: that is for rules to say. */
function isInRace({ disqualified, hasLeft, where, effort, visit, trouble }: Racer, isHome: boolean): boolean {
  if (disqualified || hasLeft) return false;
  return isHome || (where === 'track' && effort === 1 && !visit?.isComing && !trouble);
}
