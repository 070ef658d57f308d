// Fields and settings by lot: what the towers list, against races whose distances are known.
import { expect, test } from 'vitest';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { type Leaderboard, leaderboard } from '#common/domain/scene/leaderboard.ts';
import type { ListedAs } from '#common/race/rowGaps.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { type Lot, lotOf, picker } from '../../../../../tools/shows/lot.ts';
import { topWithFocus } from '../../../logic/tower/topWithFocus.ts';
import { towerRoom, towerSlots } from '../openWheel/openWheelSizes.ts';
import { allOfClasses } from '../pylon/allOfClasses.ts';
import { pylonPanes } from '../pylon/pylonPanes.ts';
import { touringCarRules } from '../touringCar/touringCarRules.ts';
import { listedRows } from './listedRows.ts';
import { type SelectionMoment, selectRows } from './selectRows.ts';
import { wholeField } from './wholeField.ts';

/**
 * The seeds run from 1 to this number, and each makes a race, settings and a moment of its own.
 * The seed stands in the text of a fault, so that one case can be run alone.
 */
const FIELDS = 300;
/**
 * One lap time for the whole field turns seconds into laps: 200 s behind is 2.2 laps, so two full
 * laps down.
 */
const LAP_SEC = 90;

interface List {
  readonly cars: readonly StandingsCar[];
  readonly listedAs: ListedAs;
}

test('each row tells how far it is behind the car ahead, also where the list leaves that out', () => {
  // Faults are gathered over all seeds and looks instead of stopping at the first, which shows
  // whether one look or many are concerned.
  const faults: string[] = [];
  for (let seed = 1; seed <= FIELDS; seed++) {
    const lot = lotOf(seed);
    // Race, settings, followed car and moment draw from the same lot in turn. A draw added or
    // moved changes what later ones give for the same seed.
    const { cars, behindOf } = race(lot);
    const tower = settings(lot);
    // The null is one more choice: nobody is followed, and then there is no followed class either.
    const followed = picker(lot)([...cars, null]);
    const moment: SelectionMoment = {
      focusedIdx: followed?.carIdx ?? null,
      followedClass: followed?.classId ?? null,
      page: Math.floor(lot() * 5),
      isNonRace: false,
      hidesClass: lot() < 0.1,
    };
    // The director's choice of cars hides others.
    const listed = lot() < 0.8 ? cars : cars.filter((car) => car === followed || lot() < 0.5);
    // If the choice hides every car, the whole field is listed, as an empty list counts as a
    // fault. The gaps are still checked against the full field, hidden cars included.
    for (const [look, list] of Object.entries(listsOf(listed.length > 0 ? listed : cars, tower, moment)))
      faults.push(...faultsOf(list, cars, behindOf).map((fault) => `${look}, seed ${seed}: ${fault}`));
  }
  expect(faults.slice(0, 10)).toEqual([]);
});

/** `behindOf`: seconds behind the first car, by which all else is made. */
function race(lot: Lot) {
  const pick = picker(lot);
  const classCount = pick([1, 1, 2, 3, 5]);
  const leaderLaps = 20 + lot();
  // The car objects themselves are the keys, so the looks have to hand on the same objects for
  // their distances to be found.
  const behindOf = new Map<StandingsCar, number>();
  const lastOfClass = new Map<number, StandingsCar>();
  let behind = 0;
  const cars = Array.from({ length: 1 + Math.floor(lot() * 40) }, (_, index) => {
    // The wide choice of up to 60 s lets gaps add up to more than a lap, so that lapped cars occur
    // too.
    const interval = index === 0 ? 0 : lot() * pick([1, 1, 5, 60]);
    behind += interval;
    const classId = 1 + Math.floor(lot() * classCount);
    // Cars are made from front to back, so the last one noted for a class is the one directly
    // ahead in it.
    const ahead = lastOfClass.get(classId);
    // With the leader at 20.5 laps, a car 45 s behind is at 20.5 - 45 / 90 = 20.0: 20 laps
    // completed and 0 of the next.
    const laps = leaderLaps - behind / LAP_SEC;
    const car = simCar(index, {
      classId,
      classPosition: (ahead?.classPosition ?? 0) + 1,
      lapsCompleted: Math.floor(laps),
      lapDistPct: laps % 1,
      gapToLeaderSec: behind,
      intervalSec: index === 0 ? null : interval,
      classIntervalSec: ahead ? behind - (behindOf.get(ahead) ?? 0) : null,
      avgLapTimeSec: LAP_SEC,
    });
    behindOf.set(car, behind);
    // Noted only after the car is made; any earlier and it would be its own car ahead.
    lastOfClass.set(classId, car);
    return car;
  });
  return { cars, behindOf };
}

function settings(lot: Lot): Leaderboard {
  const pick = picker(lot);
  return {
    ...leaderboard.fallback,
    maxRows: pick([0, 3, 5, 8, 12, 17, 30, 60]),
    groupByClass: lot() < 0.5,
    cycleBottom: lot() < 0.3,
    cycleTopRows: pick([1, 2]),
    focusedClassOnly: lot() < 0.5,
    top3PerClass: lot() < 0.2,
    maxPerClass: pick([1, 2, 3, 8, 15]),
    classOnly: lot() < 0.2 ? pick([1, 2, 9]) : null,
  };
}

/** What each look shows. */
function listsOf(cars: readonly StandingsCar[], tower: Leaderboard, moment: SelectionMoment) {
  const field = selectRows(cars, wholeField(tower), moment).cars;
  // A `maxRows` of 0 is falsy, so this look falls back to 17 rows and the one with `topWithFocus`
  // to 20.
  const room = towerRoom(128, tower.maxRows || 17, { scale: 0.746 });
  const slots = towerSlots(field, { kind: 'neutral' }, moment.focusedIdx, room).slots;
  const ofPylon = selectRows(cars, allOfClasses(tower), moment);
  const { top, pages } = pylonPanes(ofPylon.cars, { top: 5, page: 4 });
  // The page wraps round: page 4 of 3 shows the one at index 1. With no pages at all the divisor
  // stays 1 and the list is just the top.
  return {
    standard: selectRows(cars, tower, moment),
    touringCar: selectRows(cars, touringCarRules(tower), moment),
    norvane: { cars: topWithFocus(field, tower.maxRows || 20, moment.focusedIdx), listedAs: 'field' },
    openWheel: { cars: slots.map(({ car }) => car), listedAs: 'field' },
    pylon: { ...ofPylon, cars: [...top, ...(pages[moment.page % Math.max(1, pages.length)] ?? [])] },
  } satisfies Record<string, List>;
}

function faultsOf(
  { cars, listedAs }: List,
  field: readonly StandingsCar[],
  behindOf: ReadonlyMap<StandingsCar, number>,
): string[] {
  if (cars.length === 0) return ['it is empty'];
  const { gapsOf } = listedRows(cars, field, listedAs, false);
  return cars.flatMap((car) => {
    // Which car is ahead depends on the list: in the whole field it may be of another class, else
    // only cars of the same class count.
    const order = listedAs === 'field' ? field : field.filter(({ classId }) => classId === car.classId);
    // The first car has index 0, so this reads index -1, finds nothing, and the car is passed
    // over.
    const ahead = order[order.indexOf(car) - 1];
    if (!ahead) return [];
    const apart = (behindOf.get(car) ?? 0) - (behindOf.get(ahead) ?? 0);
    const laps = Math.floor(apart / LAP_SEC);
    const { intSec, intLapsDown } = gapsOf(car);
    // A missing interval becomes -1, which can't come within a thousandth of a distance of 0 or
    // more, so it counts as a fault.
    const isTrue = apart >= 0 && intLapsDown === laps && Math.abs((intSec ?? -1) - apart) < 0.001;
    return isTrue ? [] : [`P${car.position} is ${apart} s behind P${ahead.position}, not ${intSec}`];
  });
}
