// Who counts for the places of a field: the others close up, as if those who don't had never been between them.
import { isPlaced } from '../domain/enums.ts';
import type { FinishRecord, SimCar } from '../domain/live/simState.ts';
import { type Apart, carsApart } from './carsApart.ts';
import { carAhead, classOrders, distanceBetween, runningOrder } from './carTables.ts';
import { isHome } from './raceStates.ts';

interface Places {
  readonly classId: number;
  readonly position: number;
  readonly classPosition: number;
}

/** The cars that stay, as if the others weren't there: places, gaps, intervals, and how they finished. */
export function closeUpCars(all: readonly SimCar[], staying: readonly SimCar[]): SimCar[] {
  const stays = new Set(staying.map((car) => car.carIdx));
  const gone = all.filter((car) => !stays.has(car.carIdx));
  if (gone.length === 0) return [...staying];
  const running = runningOrder(all);
  const stayingOf = (order: readonly SimCar[]) => order.filter((car) => stays.has(car.carIdx));
  const field = stayingOf(running);
  const classes = new Map([...classOrders(all)].map(([classId, order]) => [classId, stayingOf(order)]));
  const now = carsApart(all, (car) => car);
  const atLine = carsApart(all, ({ finish }) => finish);
  const [leader] = field;
  const newLeader = leader === running[0] ? undefined : leader;
  const isOneClass = staying.every(({ classId }) => classId === staying[0]?.classId);
  return staying.map((car) => {
    const neighbours: Neighbours = {
      ahead: carAhead(field, car),
      classAhead: carAhead(classes.get(car.classId) ?? [], car),
    };
    const finish = car.finish && {
      ...car.finish,
      ...(newLeader?.finish && behindNewWinner(car, newLeader, atLine)),
      ...intervalsTo(neighbours, car, atLine),
    };
    return {
      ...car,
      ...movedUp(car, gone),
      ...(car.pitFrom && { pitFrom: movedUp({ ...car.pitFrom, classId: car.classId }, gone) }),
      // Nobody else is left to lose places to.
      ...(isOneClass &&
        car.pitDeltasInClass && {
          pitRoadDelta: car.pitDeltasInClass.road,
          pitCycleDelta: car.pitDeltasInClass.cycle,
        }),
      ...(finish && { finish }),
      ...(isPlaced(car.position) && intervalsTo(neighbours, car, now)),
      gapToLeaderSec:
        (isHome(car) ? finish?.gapToWinnerSec : null) ??
        (newLeader ? behind(distanceBetween(all, newLeader, car)) : car.gapToLeaderSec),
    };
  });
}

/** Who has passed the leader is placed behind him until the next timing line. */
const behind = (sec: number | null) => (sec === null ? null : Math.max(0, sec));

export function movedUp(row: Places, gone: readonly Places[]): Pick<Places, 'position' | 'classPosition'> {
  const sameClass = gone.filter((one) => one.classId === row.classId);
  return {
    position: placeWithout(
      row.position,
      gone.map((one) => one.position),
    ),
    classPosition: placeWithout(
      row.classPosition,
      sameClass.map((one) => one.classPosition),
    ),
  };
}

export function placeWithout(place: number, freePlaces: readonly (number | null)[]): number {
  return isPlaced(place) ? place - freePlaces.filter((one) => isPlaced(one) && one < place).length : place;
}

interface Neighbours {
  readonly ahead: SimCar | null;
  readonly classAhead: SimCar | null;
}

function intervalsTo({ ahead, classAhead }: Neighbours, car: SimCar, apart: Apart) {
  return {
    intervalSec: ahead && apart(ahead, car),
    classIntervalSec: classAhead && apart(classAhead, car),
  };
}

/** Where a whole class is gone, the new winner can be laps behind the old one, and has no gap to him. */
function behindNewWinner(car: SimCar, winner: SimCar, apart: Apart): Partial<FinishRecord> {
  // A winner who has retired has laps to compare with only once the results are official.
  if (car.carIdx === winner.carIdx)
    return winner.finish?.lapsDown == null ? {} : { lapsDown: 0, gapToWinnerSec: 0 };
  const ofWinner = winner.finish?.lapsDown ?? 0;
  const lapsDown = car.finish?.lapsDown == null ? null : car.finish.lapsDown - ofWinner;
  const [gap, winnerGap] = [car.finish?.gapToWinnerSec ?? null, winner.finish?.gapToWinnerSec ?? null];
  const sec = gap !== null && winnerGap !== null ? gap - winnerGap : apart(winner, car);
  return { lapsDown, gapToWinnerSec: lapsDown === 0 ? sec : null };
}
