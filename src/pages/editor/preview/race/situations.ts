// What the race can look like in previews. Each situation is worked out from the race as it is, at every step anew, so
// that one that moves never drifts away.
import { isPlaced, UNCLASSIFIED } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { clamp } from '#common/lib/clamp.ts';
import {
  hundredths,
  padField,
  type Race,
  renumberField,
  sortedCars,
  spreadAlongLaps,
  spreadGaps,
  thousandths,
  withCars,
  withDirector,
  withLiveData,
  withSession,
} from './field.ts';
import { fullestRace } from './fullestRace.ts';
import { longNames } from './sampleNames.ts';

export const situationGroups = ['field', 'race', 'data'] as const;

export interface RaceSituation {
  readonly id: string;
  readonly labelKey: string;
  readonly hintKey: string;
  readonly group: (typeof situationGroups)[number];
  /** It moves: `step` goes up by one each time. */
  readonly stepMs?: number;
  /** It shows what graphics do without some of the data. */
  readonly lacksData?: true;
  /**
   * Returns a new race and leaves the given one alone. Situations that don't move ignore `step`.
   */
  readonly apply: (race: Race, step: number) => Race;
}

const LARGE_FIELD = 40;
/** The pace mode of a restart from two lines. */
const DOUBLE_FILE = 3;

/**
 * The list is built while the module loads. `situation` is hoisted and may be called here, but
 * constants further down, such as `classes`, may be read only inside the callbacks, which run
 * later.
 */
export const raceSituations: readonly RaceSituation[] = [
  situation('normal', 'field', (race) => race),
  situation('large-field', 'field', (race) => {
    const cars = renumberField(padField(sortedCars(race), LARGE_FIELD));
    // The gaps come first, because the position along the lap is worked out from them.
    return withCars(race, spreadAlongLaps(spreadGaps(cars, 6, 2.4)));
  }),
  situation('multiclass', 'field', (race) => {
    // The first four form one class at the front; behind them the classes alternate.
    const cars = sortedCars(race).map((car, index) => ({ ...car, ...classes[index < 4 ? 0 : index % 3] }));
    return withCars(race, spreadGaps(renumberField(cars)));
  }),
  situation('long-names', 'field', (race) => {
    // There are four long names. From the fifth car on the lookup gives undefined, which spreads
    // to nothing, so those cars keep their own.
    const cars = sortedCars(race).map((car, index) => ({ ...car, ...longNames[index] }));
    return withCars(race, change(cars, 0, { carNumber: '1000' }));
  }),
  situation('reorder', 'race', reordered, 2000),
  situation('pit-stop', 'race', inThePits),
  situation('caution', 'race', underCaution),
  situation('dnf', 'race', (race) => {
    const cars = sortedCars(race);
    if (cars.length < 4) return race;
    // Both indexes refer to the order before the retirements. Renumbering has to come afterwards,
    // so that the remaining cars close up to places without holes.
    const retired = change(change(cars, 1, retirement), cars.length - 1, retirement);
    return withCars(race, renumberField(retired));
  }),
  situation('dsq', 'race', (race) => {
    const cars = sortedCars(race);
    if (cars.length < 3) return race;
    // In a field of three this is index 2, the car that has just got `dsq`, and the black flag
    // overwrites it. From seven cars on it is the seventh.
    const black = Math.min(6, cars.length - 1);
    const flagged = change(change(cars, 2, { carFlag: 'dsq' }), black, { carFlag: 'black' });
    return withDirector(withCars(race, renumberField(flagged)), {
      focusedCarIdx: cars[black]?.carIdx ?? null,
    });
  }),
  situation('results', 'race', finished),
  {
    ...situation('missing-data', 'data', (race) => {
      // Every other car loses its data, beginning with the leader, so full and empty rows stand
      // next to each other.
      const cars = sortedCars(race).map((car, index) => (index % 2 === 0 ? { ...car, ...unknown } : car));
      const session = { seriesId: 0, seriesName: '', trackWetness: 0, driverContext: null };
      return withSession(withCars(race, cars), session);
    }),
    lacksData: true,
  },
  situation('rapid', 'data', flickering, 500),
];

/** The hardest that the race allows. Only checks lead there. */
const fullest = situation('fullest', 'field', fullestRace);
/**
 * `fullest` can be found by its id but is missing from `raceSituations`, so whatever lists the
 * situations doesn't offer it.
 */
const byId = new Map([...raceSituations, fullest].map((one) => [one.id, one]));

/** The race as it is for an id that isn't known. */
export function findSituation(id: string): RaceSituation {
  // This relies on `normal` being first in the list; another first entry would become the
  // fallback.
  return byId.get(id) ?? (raceSituations[0] as RaceSituation);
}

function situation(
  id: string,
  group: RaceSituation['group'],
  apply: RaceSituation['apply'],
  stepMs?: number,
): RaceSituation {
  // `pit-stop` becomes `pitStop`, which gives `control.te.scenario.pitStop` and, for the hint,
  // `control.te.scenario.pitStopHint`. A new id needs texts under both keys.
  const name = id.replace(/-(.)/g, (_, letter: string) => letter.toUpperCase());
  const labelKey = `control.te.scenario.${name}`;
  // Without `stepMs` the property is left out altogether, not set to undefined.
  return { id, group, apply, labelKey, hintKey: `${labelKey}Hint`, ...(stepMs && { stepMs }) };
}

const classes = [
  { classId: 100, className: 'LMP2', classColor: '#33ccff' },
  { classId: 200, className: 'GT3', classColor: '#ffcc00' },
  { classId: 300, className: 'GT4', classColor: '#ff6b6b' },
] as const;

/**
 * The missing place is what takes a car out of the numbering. The gaps go with it, as they would
 * otherwise still tell of a place in the race.
 */
const retirement = {
  position: UNCLASSIFIED,
  classPosition: UNCLASSIFIED,
  trackLoc: 'not-in-world',
  isStopped: true,
  speedKph: 0,
  intervalSec: null,
  gapToLeaderSec: null,
  classIntervalSec: null,
} as const;

/**
 * The keys stay, with null or an empty list as their value, so graphics meet a field that is there
 * but has nothing in it.
 */
const unknown = {
  paintUrl: null,
  team: null,
  country: null,
  tyreCompound: null,
  bestLapTimeSec: null,
  lastLapTimeSec: null,
  bestQualLapTimeSec: null,
  iRating: null,
  licString: null,
  avgLapTimeSec: null,
  sectorTimes: [],
} as const;

/**
 * Copies the field with one car patched. An index outside it changes nothing, which is why
 * `long-names` needs no check for an empty field.
 */
function change(
  cars: readonly StandingsCar[],
  index: number,
  patch: Readonly<Partial<StandingsCar>>,
): StandingsCar[] {
  return cars.map((car, i) => (i === index ? { ...car, ...patch } : car));
}

/** Each step another pair of the first six swaps places. */
function reordered(race: Race, step: number): Race {
  const cars = sortedCars(race);
  if (cars.length < 3) return race;
  const among = Math.min(6, cars.length);
  // With six or more cars, step 5 gives 5 and 0, so the sixth swaps with the leader; step 6 begins
  // again with the first pair.
  const first = step % among;
  const second = (first + 1) % among;
  const order = cars.map(
    (car, index) => cars[index === first ? second : index === second ? first : index] ?? car,
  );
  // Gaps belong to places, not to cars: without new ones a swapped car would bring along the gap
  // of its old place.
  return withCars(race, spreadGaps(renumberField(order), 0.4, 0.35));
}

function inThePits(race: Race): Race {
  const cars = sortedCars(race);
  if (cars.length === 0) return race;
  // Keeps the index within the field. An empty field would give -1, hence the return above.
  const at = (index: number) => Math.min(index, cars.length - 1);
  const inStall = { onPitRoad: true, trackLoc: 'in-pit-stall', pitStopCount: 2 } as const;
  const stops: readonly (readonly [index: number, patch: Partial<StandingsCar>])[] = [
    [
      at(2),
      {
        ...inStall,
        isStopped: true,
        speedKph: 0,
        pitTimeSec: 24.6,
        pitBoxTimeSec: 11.4,
        lastPitLap: 12,
        stintLap: 0,
      },
    ],
    [at(5), { ...inStall, pitTimeSec: 8.2, pitBoxTimeSec: 3.1 }],
    [at(8), { onPitRoad: true, trackLoc: 'approaching-pits', pitTimeSec: 1.2, pitStopCount: 1 }],
  ];
  // In a small field the later stop of a car takes the place of the earlier one.
  const byCar = new Map(stops);
  // With three cars all the stops fall on index 2 and the map keeps the last, `approaching-pits`.
  // Patches replace each other whole, so no stall times are left over from an earlier one.
  const stopped = cars.map((car, index) => ({ ...car, ...byCar.get(index) }));
  return withDirector(withCars(race, stopped), { focusedCarIdx: cars[at(2)]?.carIdx ?? null });
}

function underCaution(race: Race): Race {
  const cars = sortedCars(race);
  // The fifth car, or the last of a smaller field. In an empty field the index is -1 and there is
  // no causer, which ends up as null below.
  const causer = cars[Math.min(4, cars.length - 1)];
  const behindPaceCar = cars.map((car, index) => ({
    ...car,
    gapToLeaderSec: index === 0 ? null : hundredths(0.9 * index),
    intervalSec: index === 0 ? null : 0.9,
    speedKph: 78,
    // A line with a gap in it would still be forming.
    ...(isPlaced(car.position) && {
      onPitRoad: false,
      trackLoc: 'on-track' as const,
      paceLine: index % 2,
      paceRow: Math.floor(index / 2),
    }),
  }));
  const cause = causer && {
    carIdx: causer.carIdx,
    carNumber: causer.carNumber,
    driverName: causer.driverName,
  };
  const slow = withLiveData(withCars(race, behindPaceCar), {
    flag: 'caution',
    cautionCount: 2,
    cautionCausedBy: cause ?? null,
  });
  // The restart moment builds on this result and sets its own flag and pace mode over it.
  return withSession(slow, {
    racePhase: 'racing',
    paceMode: DOUBLE_FILE,
    paceCarIdx: causer?.carIdx ?? null,
  });
}

function finished(race: Race): Race {
  const cars = sortedCars(race).map((car, index) => {
    // Five cars of a field of 18 finish a lap down, so that graphics have lapped cars to show.
    const lap = index < 13 ? 40 : 39;
    return {
      ...car,
      lap,
      lapsCompleted: lap,
      speedKph: 0,
      onPitRoad: false,
      trackLoc: 'on-track' as const,
    };
  });
  const flagged = withLiveData(withCars(race, spreadGaps(cars, 2.4, 1.4)), {
    flag: 'checkered',
    startLight: 'none',
  });
  return withSession(flagged, {
    racePhase: 'cooldown',
    sessionLapsRemaining: 0,
    sessionTimeRemainingSec: 0,
  });
}

/** All figures change at every step. */
function flickering(race: Race, step: number): Race {
  // Lies between -`by` and `by` and depends on nothing but `step` and `n`, so the same step gives
  // the same figures. The factor 3 shifts neighbouring cars against each other; otherwise they
  // would all rise and fall together.
  const wobble = (n: number, by: number) => hundredths(Math.sin((step + 3 * n) * 0.9) * by);
  // Gap and interval wobble separately and needn't add up. The interval runs from 0.2 to 1.6; a
  // small gap could fall below zero without the floor of 0.05. Places stay as they are.
  const cars = sortedCars(race).map((car, k) => ({
    ...car,
    gapToLeaderSec:
      k === 0 ? null : Math.max(0.05, hundredths((car.gapToLeaderSec ?? 1.8 * k) + wobble(k, 0.9))),
    intervalSec: k === 0 ? null : Math.max(0.05, hundredths(0.9 + wobble(k, 0.7))),
    speedKph: Math.round(215 + wobble(k, 42)),
    lastLapTimeSec: thousandths((car.bestLapTimeSec ?? 92.4) + 0.4 + wobble(k, 0.6)),
    rpm: Math.round(7600 + wobble(k, 1400)),
  }));
  // The followed car has figures of its own apart from the standings, so these have to be moved
  // too, if there are any.
  const focusedCar = race.director?.focusedCar;
  const moved = withCars(race, cars);
  if (!focusedCar) return moved;
  // The gear goes through 4, 5 and 6, and the throttle swings between 0.2 and 1.
  return withDirector(moved, {
    focusedCar: {
      ...focusedCar,
      speedKph: Math.round(240 + wobble(0, 48)),
      rpm: Math.round(8000 + wobble(1, 1200)),
      gear: 4 + (step % 3),
      throttle: clamp(0.6 + wobble(2, 0.4), 0, 1),
    },
  });
}
