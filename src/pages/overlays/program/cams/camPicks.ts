// Whose camera a card or a wall shows.
import { isPlaced, type SessionKind } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverCamCard } from '#common/domain/scene/cameras/camCard.ts';
import type { DriverCamWall } from '#common/domain/scene/cameras/camWall.ts';
import { findBattleGroups } from '#common/race/battles.ts';

export interface CamPick {
  readonly custId: number;
  /** Absent for a driver who was picked by hand and isn't in the session. */
  readonly car?: StandingsCar;
}

type Cars = readonly StandingsCar[];

/** Drivers by their place; those without one last. */
export function fieldOrder(cars: Cars): StandingsCar[] {
  // A car without a place counts as infinitely far back. Two of those compare as equal and fall to
  // carIdx; subtracting them would give NaN and no dependable order.
  const place = ({ position }: StandingsCar) => (isPlaced(position) ? position : Number.POSITIVE_INFINITY);
  // The filter makes a new array, so the sort leaves the caller's list as it was.
  return cars
    .filter((car) => car.custId > 0)
    .sort((a, b) => (place(a) === place(b) ? a.carIdx - b.carIdx : place(a) - place(b)));
}

/** -1: the car ahead in class, 1: the one behind. */
export function classNeighbour(
  cars: Cars,
  car: StandingsCar | undefined,
  delta: -1 | 1,
): StandingsCar | undefined {
  if (!car || !isPlaced(car.classPosition)) return undefined;
  const place = car.classPosition + delta;
  // A class leader gets place 0 here, which could otherwise match a car of the class that has no
  // place yet.
  if (place < 1) return undefined;
  // The place must match exactly. If it belongs to an entry without a driver, which fieldOrder
  // drops, the result is undefined and not the next car along.
  return fieldOrder(cars).find((other) => other.classId === car.classId && other.classPosition === place);
}

/** Whom the card shows; null when there is nobody. */
export function cardTarget(
  cars: Cars,
  { source, custId }: Pick<DriverCamCard, 'source' | 'custId'>,
  focusedCarIdx: number | null,
): CamPick | null {
  if (source === 'custId') {
    // A driver picked by hand gives a pick even when no car matches; null comes only from a
    // missing or non-positive id.
    return custId && custId > 0 ? pickOf(custId, cars) : null;
  }
  const field = fieldOrder(cars);
  const focused = field.find((car) => car.carIdx === focusedCarIdx);
  const leader = field.find((car) => car.position === 1);
  const car = {
    focus: () => focused,
    leader: () => leader,
    // The class is that of the focused car or, with none in focus, of the overall leader.
    classLeader: () =>
      field.find((other) => other.classPosition === 1 && other.classId === (focused ?? leader)?.classId),
    ahead: () => classNeighbour(field, focused, -1),
    behind: () => classNeighbour(field, focused, 1),
  }[source]();
  return car ? { custId: car.custId, car } : null;
}

interface WarmFacts {
  readonly settings: Pick<DriverCamCard, 'source' | 'custId'>;
  readonly focusedCarIdx: number | null;
  readonly hasCam: (custId: number) => boolean;
  readonly battleCloseSec: number | undefined;
  readonly kind: SessionKind | undefined;
}

const MAX_WARM = 3;

/** Whom the card would show after the director's likely next cuts: to a neighbour, or to the closest battle. */
export function cardWarmCandidates(
  cars: Cars,
  { settings, focusedCarIdx, hasCam, battleCloseSec, kind }: WarmFacts,
): number[] {
  const focused = fieldOrder(cars).find((car) => car.carIdx === focusedCarIdx);
  // These two sources don't depend on the focus, so a cut changes nothing that could be made
  // ready.
  if (settings.source === 'custId' || settings.source === 'leader' || !focused) return [];
  const battles = battleCloseSec !== undefined && kind ? findBattleGroups(cars, battleCloseSec, kind) : [];
  // With equal gaps the earlier group stays.
  const closest = battles.reduce<(typeof battles)[number] | undefined>(
    (best, group) => (best && best.minGap <= group.minGap ? best : group),
    undefined,
  );
  // The order is the priority, since the list is cut to MAX_WARM at the end: neighbours first,
  // then the battle.
  const likely = [
    classNeighbour(cars, focused, -1),
    classNeighbour(cars, focused, 1),
    ...(closest?.cars.map(({ car }) => car) ?? []),
  ];
  const current = cardTarget(cars, settings, focusedCarIdx)?.custId;
  // Each likely car is taken as the next focus, and cardTarget tells whom the card would show
  // then. With "behind" and class places 1, 2, 3 held by cars 1, 3, 4 and car 3 in focus, a cut to
  // car 1 shows car 3, and a cut to car 4 shows nobody.
  const ids = likely.flatMap((car) => (car && cardTarget(cars, settings, car.carIdx)?.custId) || []);
  // Duplicates, the driver shown now and those without a camera go before the cut, so they don't
  // use up any of the few places.
  return [...new Set(ids)].filter((id) => id !== current && hasCam(id)).slice(0, MAX_WARM);
}

export interface PickContext {
  readonly cars: Cars;
  readonly focusedCarIdx: number | null;
  readonly hasCam: (custId: number) => boolean;
  /** For the fills that tell of places won and lost, or of ratings. */
  readonly stories: Cars;
}

interface PickRules {
  readonly fill: DriverCamWall['fill'];
  readonly count: number;
  readonly custIds: readonly number[];
  readonly onlyWithCam: boolean;
}

export function autoCamPicks(
  { fill, count, custIds, onlyWithCam }: PickRules,
  context: PickContext,
): CamPick[] {
  const { cars, focusedCarIdx, hasCam, stories } = context;
  const field = fieldOrder(cars);
  const focused = field.find((car) => car.carIdx === focusedCarIdx);
  const asPicks = (picked: Cars): CamPick[] => picked.map((car) => ({ custId: car.custId, car }));
  // A table of functions, so that only the chosen fill is worked out.
  const all = {
    live: () => asPicks(field),
    leaders: () => asPicks(field),
    classLeaders: () => asPicks(field.filter((car) => car.classPosition === 1)),
    battle: () =>
      asPicks(
        [classNeighbour(field, focused, -1), focused, classNeighbour(field, focused, 1)].filter(
          (car) => car !== undefined,
        ),
      ).slice(0, 3),
    manual: () => custIds.map((custId) => pickOf(custId, cars)),
    // The three story fills keep the order in which the stories come; they aren't sorted by place.
    gainers: () => asPicks(stories.filter((car) => car.custId > 0)),
    losers: () => asPicks(stories.filter((car) => car.custId > 0)),
    irating: () => asPicks(stories.filter((car) => car.custId > 0)),
  }[fill]();
  // "live" asks for a camera whatever onlyWithCam says. Filtering before the cut to count lets
  // later drivers move up into the free tiles.
  const shown = onlyWithCam || fill === 'live' ? all.filter(({ custId }) => hasCam(custId)) : all;
  return shown.slice(0, count);
}

/** Who joins when the director cuts to a neighbour in the battle. */
export function battleNext(count: number, onlyWithCam: boolean, context: PickContext): CamPick[] {
  const { cars, focusedCarIdx } = context;
  const focused = fieldOrder(cars).find((car) => car.carIdx === focusedCarIdx);
  // The count holds for each side by itself, and a driver in both battles is listed twice. With
  // car 3 between cars 1 and 4 the result is 1, 3, 3, 4.
  return ([-1, 1] as const).flatMap((delta) => {
    const next = classNeighbour(cars, focused, delta);
    if (!next) return [];
    const rules = { fill: 'battle', count, custIds: [], onlyWithCam } as const;
    return autoCamPicks(rules, { ...context, focusedCarIdx: next.carIdx });
  });
}

function pickOf(custId: number, cars: Cars): CamPick {
  const car = cars.find((one) => one.custId === custId);
  // The key is left out altogether when no car matches, as CamPick says, and isn't set to
  // undefined.
  return { custId, ...(car && { car }) };
}
