// A race as it was, and as the simulator tells it.
import { emptySimState, type SimCar, type SimState } from '#common/domain/live/simState.ts';
import { unknownCar } from '#common/domain/live/unknownCar.ts';
import { classCounter } from '#common/race/classCounter.ts';
import { type Lot, picker } from '../shows/lot.ts';
import type { League, LeagueCar, Person } from './randomLeague.ts';

/** One car in the result of a race. */
export interface Result {
  readonly car: LeagueCar;
  /** Who drove it; the first has brought it home. */
  readonly drivers: readonly Person[];
  readonly grid: number;
  readonly laps: number;
  readonly bestSec: number;
  readonly led: number;
  /** In its class. */
  readonly ledInClass: number;
  readonly ended: 'home' | 'retired' | 'absent';
  readonly isOut: boolean;
}

export interface Race {
  readonly subSessionId: number;
  readonly sessionNum: number;
  /** In the order of the finish, as the simulator has it. */
  readonly results: readonly Result[];
}

interface Entrants {
  readonly league: League;
  /** Somebody whom the league doesn't know. */
  standIn(): Person;
}

const ABSENT = 0.12;
const REPLACED = 0.35;

export function randomRace(
  lot: Lot,
  { league, standIn }: Entrants,
  at: Pick<Race, 'subSessionId' | 'sessionNum'>,
): Race {
  const pick = picker(lot);
  const chance = (share: number) => lot() < share;
  const racing = league.cars.flatMap((car) => {
    const isAway = chance(ABSENT);
    if (isAway && !chance(REPLACED)) return [];
    const crew = isAway ? [standIn()] : shuffled(car.drivers, lot);
    // Not everybody takes the wheel.
    return { car, drivers: crew.slice(0, crew.length > 1 && chance(0.3) ? 1 : crew.length) };
  });
  const field = shuffled(racing, lot);
  const laps = 8 + Math.floor(lot() * 30);
  const grid = shuffled(
    field.map((_, index) => index + 1),
    lot,
  );
  const lost = Math.floor(lot() * 4);
  const results = field.map((entrant, index): Result => {
    const isLost = index >= field.length - lost;
    const ended = isLost ? pick(['retired', 'retired', 'absent'] as const) : 'home';
    const behind = Math.floor((index / field.length) * pick([1, 2, 4]));
    const run = { home: Math.max(1, laps - behind), retired: Math.floor(laps * lot() * 0.9), absent: 0 }[
      ended
    ];
    return {
      ...entrant,
      grid: grid[index] ?? 0,
      laps: run,
      // No two cars have the same.
      bestSec: run > 0 ? 80 + Math.floor(lot() * 90) / 10 + index / 1000 : 0,
      led: 0,
      ledInClass: 0,
      ended,
      // Somebody else has come home.
      isOut: !isLost && field.length - lost > 2 && chance(0.04),
    };
  });
  // Whoever has more laps is ahead.
  results.sort((a, b) => rankOf(b) - rankOf(a));
  return { ...at, results: withLapsLed(results, laps, lot) };
}

const rankOf = ({ ended, laps }: Result) => (ended === 'absent' ? -1 : laps);

export function shuffled<T>(all: readonly T[], lot: Lot): T[] {
  return all
    .map((one) => ({ one, at: lot() }))
    .sort((a, b) => a.at - b.at)
    .map(({ one }) => one);
}

/** The first cars share the laps of the lead, in the race and in each class. */
function withLapsLed(results: readonly Result[], laps: number, lot: Lot): Result[] {
  const share = (cars: readonly Result[]) => {
    const able = cars.filter(({ laps }) => laps > 0).slice(0, 3);
    const first = Math.ceil(laps * (0.3 + lot() * 0.4));
    const second = Math.floor((laps - first) * lot());
    const led = shuffled([first, second, laps - first - second], lot);
    return new Map(able.map((result, index) => [result, Math.min(led[index] ?? 0, result.laps)]));
  };
  const overall = share(results);
  const inClasses = [...Map.groupBy(results, ({ car }) => car.carClass).values()].map(share);
  return results.map((result) => ({
    ...result,
    led: overall.get(result) ?? 0,
    ledInClass: Math.max(...[overall, ...inClasses].map((led) => led.get(result) ?? 0)),
  }));
}

/** The race at one of its moments: on the grid, on the way with these places, and when it is over. */
export function stateOf(
  { results, ...race }: Race,
  phase: 'pre' | 'racing' | 'cooldown',
  { classesBy }: League,
): SimState {
  const hasClasses = classesBy === 'simulator';
  const classes = [...new Set(results.map(({ car }) => car.carClass))].sort();
  const placeInClass = classCounter();
  const winner = results[0]?.laps ?? 0;
  // The simulator numbers the cars in an order of its own.
  const cars = results.map((result, index): SimCar => {
    const { car, drivers, grid, laps, bestSec, ended, isOut } = result;
    const [driver] = drivers;
    const classId = hasClasses ? classes.indexOf(car.carClass) + 1 : 1;
    const lapsDown = ended === 'home' ? winner - laps : null;
    const noGaps = { gapToWinnerSec: null, intervalSec: null, classIntervalSec: null };
    return {
      ...unknownCar,
      carIdx: grid,
      carNumber: car.number,
      driverName: driver?.simName ?? '',
      custId: driver?.custId ?? 0,
      classId,
      className: hasClasses ? car.carClass : '',
      position: index + 1,
      classPosition: placeInClass(classId),
      startPosition: grid,
      lap: laps + 1,
      lapsCompleted: laps,
      lapDistPct: 0.1,
      trackLoc: ended === 'home' ? 'on-track' : 'not-in-world',
      bestLapTimeSec: bestSec || null,
      bestLapNum: bestSec ? 1 : null,
      carFlag: isOut ? 'dsq' : 'none',
      // Made of the driver's name, as simulators do.
      team: drivers.length > 0 ? `Team ${driver?.simName}` : null,
      ...(ended === 'absent' && { offGrid: true }),
      ...(phase === 'cooldown' && {
        finish: {
          ...noGaps,
          status: ended === 'home' ? 'finished' : 'retired',
          lapsDown,
          source: 'official',
        },
      }),
    };
  });
  const empty = emptySimState();
  const leadersBy = (laps: (result: Result) => number) =>
    results.flatMap((result) => {
      const [driver] = result.drivers;
      const lapsLed = laps(result);
      return driver && lapsLed > 0
        ? { custId: driver.custId, carNumber: result.car.number, name: driver.simName, lapsLed }
        : [];
    });
  return {
    ...empty,
    ...race,
    sessionKind: 'race',
    racePhase: phase,
    teamRacing: results.some(({ car }) => car.drivers.length > 1),
    maxDriversPerCar: Math.max(...results.map(({ car }) => car.drivers.length)),
    cars,
    driverBests: results.flatMap(({ car, drivers, grid, bestSec }) =>
      drivers.length > 1
        ? drivers.map(({ custId, simName }, index) => ({
            ...{ carIdx: grid, carNumber: car.number, driverName: simName, custId },
            ...{ bestLapSec: bestSec + index, atLap: 1 + index },
          }))
        : [],
    ),
    raceStats: {
      ...empty.raceStats,
      countedFromLap: 1,
      leaders: leadersBy(({ led }) => led),
      ...(hasClasses && { classLeaders: leadersBy(({ ledInClass }) => ledInClass) }),
    },
  };
}
