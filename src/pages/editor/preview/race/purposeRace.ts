// The race in which a graphic has something to tell.
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import {
  type Race,
  sortedCars,
  thousandths,
  withCars,
  withDirector,
  withLiveData,
  withSession,
} from './field.ts';
import type { GraphicPurpose } from './graphicPurpose.ts';
import { findSituation } from './situations.ts';

/**
 * In seconds, as are the next three: 2712 reads as 45:12 on a clock, 318 as 5:18 and 437 as 7:17.
 */
const CLOCK_SEC = 2712;
const COUNTDOWN_SEC = 318;
const QUALIFYING_SEC = 437;
const BATTLE_SEC = 0.4;
/** Whoever chases somebody in the championship. */
const CHASER_RANK = 2;

/**
 * Changes only what the purpose needs and leaves the given race untouched. Where there is no
 * purpose, or no car that could play the part, the very same race comes back.
 */
export function raceForPurpose(race: Race, purpose: GraphicPurpose | null): Race {
  const cars = sortedCars(race);
  switch (purpose) {
    case 'pit':
      return findSituation('pit-stop').apply(race, 0);
    case 'penalty':
      return findSituation('dsq').apply(race, 0);
    case 'finish':
      // The real result stays as it is: pictures of it are posted.
      return race.session?.racePhase === 'cooldown' ? race : findSituation('results').apply(race, 0);
    case 'replay':
      return withReplay(race);
    case 'clock':
      return withSession(race, { sessionTimeRemainingSec: CLOCK_SEC });
    case 'countdown':
      return withSession(race, { sessionKind: 'practice', sessionTimeRemainingSec: COUNTDOWN_SEC });
    case 'radio': {
      // The second car in order, or the only one there is.
      const talker = cars[1] ?? cars[0];
      return talker ? withLiveData(race, { radioTransmitCarIdx: talker.carIdx }) : race;
    }
    case 'battle': {
      const chaser = chaserIn(cars);
      if (!chaser) return race;
      // The nearest car ahead in the same class; cars of other classes in between are passed over.
      const chased = cars
        .slice(0, cars.indexOf(chaser))
        .findLast(({ classId }) => classId === chaser.classId);
      // Both intervals and the gap to the leader must tell the same story: with the chased car
      // 12.0 seconds back, the chaser is 12.4 back. A leader without a gap counts as 0, which
      // gives 0.4.
      const close = {
        ...chaser,
        intervalSec: BATTLE_SEC,
        classIntervalSec: BATTLE_SEC,
        gapToLeaderSec: (chased?.gapToLeaderSec ?? 0) + BATTLE_SEC,
      };
      const fighting = cars.map((car) => (car === chaser ? close : car));
      return withDirector(withCars(race, fighting), { focusedCarIdx: chaser.carIdx });
    }
    case 'chaser': {
      // The demo championship steps in only where the race has none at all; one without standings
      // stays and leaves the race as it is.
      const { championship = demoTopicPayload.championship } = race;
      const custId = championship.standings?.drivers.find(({ rank }) => rank === CHASER_RANK)?.custId;
      const car = cars.find((one) => one.custId === custId);
      return car ? withDirector(race, { focusedCarIdx: car.carIdx }) : race;
    }
    case 'qualifying':
      return withSession(withCars(race, qualifyingOrder(cars)), {
        sessionKind: 'qualifying',
        sessionTimeRemainingSec: QUALIFYING_SEC,
      });
    default:
      return race;
  }
}

/** The third, or who comes next with somebody of his class to fight with: several classes may lead the field. */
function chaserIn(cars: readonly StandingsCar[]): StandingsCar | undefined {
  // Whoever has a car of his class somewhere ahead of him, so the leader of each class drops out.
  const chasers = cars.filter(({ classId }, index) =>
    cars.slice(0, index).some((ahead) => ahead.classId === classId),
  );
  // With the classes A, A, B, B in order the chasers are the second and the fourth car. The third
  // leads its class, so the fourth is taken. If all chasers are further up, the first of them
  // serves, and a field without any falls back on its second car.
  return chasers.find((car) => cars.indexOf(car) >= 2) ?? chasers[0] ?? cars[1];
}

/** The picture isn't live. */
function withReplay(race: Race): Race {
  const { director } = race;
  // Spreads the old replay so that only its state changes. Without a director there is nothing to
  // mark.
  return director ? withDirector(race, { replay: { ...director.replay, state: 'playing' } }) : race;
}

/** The field as a qualifying session would have ordered it. */
export function qualifyingOrder(cars: readonly StandingsCar[]): StandingsCar[] {
  // Cars without a time go to the end. Two of them give Infinity minus Infinity, which is NaN and
  // thus falsy, so the car index decides, as it does for equal times.
  const timed = cars
    .map((car) => ({ car, time: car.bestQualLapTimeSec ?? car.bestLapTimeSec }))
    .sort((a, b) => (a.time ?? Infinity) - (b.time ?? Infinity) || a.car.carIdx - b.car.carIdx);
  const ofClass = new Map<number, number>();
  return timed.map(({ car, time }, i) => {
    const classPosition = (ofClass.get(car.classId) ?? 0) + 1;
    ofClass.set(car.classId, classPosition);
    // No gap for the first car, nor where either time is missing. Others get the difference in lap
    // time: 80.5 after 80.2 is 0.3 behind.
    const behind = (other: number | null | undefined) =>
      i === 0 || time === null || other == null ? null : thousandths(time - other);
    // The last lap is made a bit slower than the best, by 0.31, 0.43 or 0.55 in turn, so that the
    // two columns differ. The eighth and the fourteenth car are in the pits.
    return {
      ...car,
      position: i + 1,
      classPosition,
      bestLapTimeSec: time,
      lastLapTimeSec: time === null ? car.lastLapTimeSec : thousandths(time + 0.31 + (i % 3) * 0.12),
      gapToLeaderSec: behind(timed[0]?.time),
      intervalSec: behind(timed[i - 1]?.time),
      onPitRoad: i === 7 || i === 13,
    };
  });
}

/** With the tables that a template brings, where the operator has none of that name with anything in it. */
export function withBundledTables(race: Race, tables: readonly CustomDataCollection[]): Race {
  // A table of the operator that has the right id but only blank cells counts as missing. It is
  // taken out before the bundled one goes in, or the id would be there twice.
  const own = race.customData?.collections ?? [];
  const missing = tables.filter(({ id }) => !own.some((table) => table.id === id && isFilled(table)));
  if (missing.length === 0) return race;
  const kept = own.filter(({ id }) => !missing.some((table) => table.id === id));
  return {
    ...race,
    customData: { revision: race.customData?.revision ?? 0, collections: [...kept, ...missing] },
  };
}

/**
 * One cell with a value is enough, and 0 or false is a value. A table without rows isn't filled.
 */
function isFilled({ rows }: CustomDataCollection): boolean {
  return Object.values(rows).some((row) =>
    Object.values(row).some((value) => value !== null && value !== ''),
  );
}
