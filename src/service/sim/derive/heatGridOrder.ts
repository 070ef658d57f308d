// The grid of a later race from the finishes of the heats before it.
import type { RoundResult } from '#common/domain/live/raceRecords.ts';
import { buildCarIdentityLookup, type CarIdentity } from '#common/race/carIdentity.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { isHeatRaceName } from '#common/race/heats.ts';

export interface GridPlace {
  position: number;
  classPosition: number;
}

interface HeatFinish {
  carIdx: number;
  finish: number;
  /**
   * Index among the earlier heats in session order, not the session number: sessions 2 and 3
   * become 0 and 1.
   */
  heat: number;
  classId: number;
  disconnected: boolean;
}

/** All heat winners first, then all second places; empty without an earlier heat. */
export function heatGridOrder(
  roundResults: readonly RoundResult[] | null,
  sessionNum: number,
  cars: Iterable<CarIdentity | number>,
  options: { teamRacing: boolean },
): Map<number, GridPlace> {
  // Session order matters because a later heat overwrites or deletes what an earlier one stored.
  // The filters have already made a new array, so sorting leaves the caller's results as they
  // were.
  const heats = (roundResults ?? [])
    .filter((round) => !round.current && round.sessionNum < sessionNum)
    .filter((round) => isHeatRaceName(round.roundLabel) && round.rows.length > 0)
    .sort((a, b) => a.sessionNum - b.sessionNum);
  if (heats.length === 0) return new Map();

  const identities = Array.from(cars, (car) => (typeof car === 'number' ? { carIdx: car } : car));
  const lookup = buildCarIdentityLookup(identities, options);
  const finishes = new Map<number, HeatFinish>();
  heats.forEach((round, heat) => {
    for (const row of round.rows) {
      // A row without a place is skipped and leaves a finish from an earlier heat standing.
      const car = row.position > 0 ? lookup(row) : null;
      if (!car?.loaded) continue;
      const { carIdx } = car;
      // Removes a finish from an earlier heat too; a valid row in a later heat would put the car
      // back.
      if (row.dsq) finishes.delete(carIdx);
      else {
        const { position: finish, classId, disconnected } = row;
        finishes.set(carIdx, { carIdx, finish, heat, classId, disconnected });
      }
    }
  });

  // Disconnected cars go behind the rest whatever they finished. The car index comes last, so that
  // equal finishes never depend on insertion order.
  const ordered = [...finishes.values()].sort(
    (a, b) =>
      Number(a.disconnected) - Number(b.disconnected) ||
      a.finish - b.finish ||
      a.heat - b.heat ||
      a.carIdx - b.carIdx,
  );
  // Counts up with each call, so it has to be called in grid order.
  const placeInClass = classCounter();
  return new Map(
    ordered.map(({ carIdx, classId }, i) => [
      carIdx,
      { position: i + 1, classPosition: placeInClass(classId) },
    ]),
  );
}
