// The finish order: provisional from the line crossings, then official; and how it is written into the cars.
import { type FinishStatus, isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { FinishRecord, SimCar } from '#common/domain/live/simState.ts';
import { classCounter } from '#common/race/classCounter.ts';
import type { FinishTracker, OfficialRow, SnapshotEntry } from './finishLine.ts';
import { type Crossing, compareCrossings, isTimeless } from './lineWatch.ts';

/** Car indexes in finish order. */
export function finishOrder(
  tracker: FinishTracker,
  officialRows: ReadonlyMap<number, OfficialRow>,
): number[] {
  const provisional = [...tracker.snapshot.keys()].sort((a, b) => compareFinishers(tracker, a, b));
  if (!tracker.official) return provisional;
  const place = (carIdx: number) => officialRows.get(carIdx)?.position || UNCLASSIFIED;
  return provisional.sort((a, b) => place(a) - place(b));
}

function compareFinishers(tracker: FinishTracker, a: number, b: number): number {
  const entryA = tracker.snapshot.get(a);
  const entryB = tracker.snapshot.get(b);
  if (!entryA || !entryB) return 0;
  const finishA = tracker.finished.get(a);
  const finishB = tracker.finished.get(b);
  // A car on its way to the line will complete the lap that it is on. Once all are in, the results tell each one's laps.
  const lapsOf = (entry: SnapshotEntry, finish: Crossing | undefined) =>
    finish?.laps ?? entry.lapsAtSnap + (entry.projected && !entry.retired && !tracker.cooldown ? 1 : 0);
  const byLaps = lapsOf(entryB, finishB) - lapsOf(entryA, finishA);
  if (byLaps !== 0) return byLaps;
  if (finishA && finishB) return compareCrossings(finishA, finishB);
  if (finishA || finishB) return finishA ? -1 : 1;
  if (entryA.projected && entryB.projected) return entryA.slot - entryB.slot;

  const { lastLapAt: lapA, resultsPos: placeA } = entryA;
  const { lastLapAt: lapB, resultsPos: placeB } = entryB;
  if (lapA !== null && lapB !== null && lapA !== lapB) return lapA - lapB;
  const isSettled = !entryA.projected && !entryB.projected;
  if (isSettled && placeA !== null && placeB !== null && placeA !== placeB) return placeA - placeB;
  return entryA.slot - entryB.slot;
}

/** The cars in finish order, each with its finish; the same cars while there is no order. */
export function applyFinishOrder(
  cars: readonly SimCar[],
  tracker: FinishTracker,
  officialRows: ReadonlyMap<number, OfficialRow>,
  sessionTime: number,
): readonly SimCar[] {
  const { order, winner } = tracker;
  if (!order || !winner) return cars;
  const byIdx = new Map(cars.map((car) => [car.carIdx, car]));
  const ordered = order.flatMap((carIdx) => byIdx.get(carIdx) ?? []);
  const referenceLaps = ordered
    .map((car) => officialRows.get(car.carIdx))
    .find((row) => row !== undefined)?.lapsComplete;

  const placeInClass = classCounter();
  const classAhead = new Map<number, Home>();
  let ahead: Home | undefined;
  let gapAhead = 0;
  const finished = ordered.map((car, i) => {
    const crossing = tracker.finished.get(car.carIdx);
    const atChequer = tracker.snapshot.get(car.carIdx);
    // By its gap at the chequer it should be home: how far behind it is, only the line will tell.
    const isOverdue = !crossing && (atChequer?.gap ?? Infinity) < sessionTime - winner.t;
    // When nobody saw the winner, the gaps of that moment are those of the cool-down lap.
    const isUntold = isOverdue || isTimeless(winner) || (crossing && isTimeless(crossing));
    const told = finishOf(car, tracker, officialRows.get(car.carIdx), referenceLaps ?? winner.laps);
    const finish = isOverdue && !tracker.official ? { ...told, gapToWinnerSec: null } : told;
    const home = { finish, crossedAt: crossing?.isUnseen ? undefined : crossing?.t };
    const [carAhead, ofClass] = [ahead, classAhead.get(car.classId)];
    ahead = home;
    classAhead.set(car.classId, home);
    const intervalSec = intervalBetween(carAhead, home);
    const classIntervalSec = intervalBetween(ofClass, home);
    // After the flag cars drive as they like: what the line doesn't tell stays as it was at the chequer. Behind somebody who
    // came home unseen it would be measured to where he rolls out.
    const kept = (to: Home | undefined, sec: number | null) =>
      (isUntold || to?.crossedAt === undefined) && to?.finish.status === 'finished' ? null : sec || null;
    const gapSec = finish.gapToWinnerSec ?? (isUntold ? null : (atChequer?.gap ?? car.gapToLeaderSec));
    // Who is placed behind somebody with a larger gap was measured before that one lost time.
    const isInOrder = gapSec !== null && gapSec >= gapAhead;
    if (isInOrder) gapAhead = gapSec;
    const source = tracker.official ? 'official' : 'provisional';
    // The cool-down lap belongs to no race distance.
    const lapsCompleted = Math.min(car.lapsCompleted, crossing?.laps ?? Infinity);
    return {
      ...car,
      lapsCompleted,
      lap: lapsCompleted + 1,
      position: i + 1,
      classPosition: placeInClass(car.classId),
      finish: { ...finish, intervalSec, classIntervalSec, source },
      gapToLeaderSec: isInOrder ? gapSec : null,
      intervalSec: intervalSec ?? kept(carAhead, atChequer?.interval ?? car.intervalSec),
      classIntervalSec: classIntervalSec ?? kept(ofClass, atChequer?.classInterval ?? car.classIntervalSec),
    };
  });

  const ranked = new Set(order);
  let next = finished.length;
  const others = cars
    .filter((car) => !ranked.has(car.carIdx))
    .sort((a, b) => a.position - b.position)
    .map((car) => {
      if (!isPlaced(car.position)) return car;
      next += 1;
      return { ...car, position: next, classPosition: placeInClass(car.classId) };
    });
  return [...finished, ...others];
}

type Finish = Pick<FinishRecord, 'lapsDown' | 'gapToWinnerSec'> & { status: FinishStatus };

interface Home {
  finish: Finish;
  /** Session time; undefined before the car is home, and when nobody saw it. */
  crossedAt: number | undefined;
}

function finishOf(
  car: SimCar,
  tracker: FinishTracker,
  row: OfficialRow | undefined,
  referenceLaps: number,
): Finish {
  const { carIdx } = car;
  const crossing = tracker.finished.get(carIdx);
  const entry = tracker.snapshot.get(carIdx);
  const winner: Crossing = tracker.winner ?? { t: 0, laps: 0 };
  if (tracker.official && row) {
    const lapsDown = Math.max(0, referenceLaps - row.lapsComplete);
    let status: FinishStatus = entry?.retired ? 'retired' : 'running';
    if (crossing || lapsDown === 0) status = 'finished';
    const hasGap = lapsDown === 0 && row.time !== null && row.time >= 0;
    return { status, lapsDown, gapToWinnerSec: hasGap ? row.time : null };
  }
  if (crossing) {
    const lapsDown = Math.max(0, winner.laps - crossing.laps);
    const isSeen = !crossing.isUnseen && !isTimeless(winner);
    const hasGap = isSeen || crossing.isTimed || carIdx === tracker.winner?.carIdx;
    const gapToWinnerSec = lapsDown === 0 && hasGap ? Math.max(0, crossing.t - winner.t) : null;
    return { status: 'finished', lapsDown, gapToWinnerSec };
  }
  if (!entry || entry.retired) return { status: 'retired', lapsDown: null, gapToWinnerSec: null };
  // A car on its way to the line will complete the lap that it is on.
  const isComing = entry.projected && !tracker.cooldown;
  const lapsDown = Math.max(0, winner.laps - entry.lapsAtSnap - (isComing ? 1 : 0));
  const gapToWinnerSec = lapsDown === 0 && isComing && !isTimeless(winner) ? entry.gap : null;
  return { status: 'running', lapsDown, gapToWinnerSec };
}

/** Between cars on the same lap. Laps behind the winner only the line tells it: whole classes finish there. */
function intervalBetween(ahead: Home | undefined, behind: Home): number | null {
  if (!ahead || ahead.finish.lapsDown !== behind.finish.lapsDown) return null;
  const [gapAhead, gapBehind] = [ahead.finish.gapToWinnerSec, behind.finish.gapToWinnerSec];
  if (gapAhead !== null && gapBehind !== null) {
    const apart = gapBehind - gapAhead;
    // A car that has outlasted its forecast isn't beside the one ahead. Of two that swap on the way only the line will tell.
    const isUnsure = apart < 0 || (apart === 0 && behind.finish.status === 'running');
    return isUnsure ? null : apart;
  }
  const apart = (behind.crossedAt ?? Number.NaN) - (ahead.crossedAt ?? Number.NaN);
  return apart >= 0 ? apart : null;
}
