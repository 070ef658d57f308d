// Eighteen invented cars in two classes: what graphics show while no simulator runs.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { unknownCar } from '#common/domain/live/unknownCar.ts';
import { clamp } from '#common/lib/clamp.ts';
import { scaledSeconds } from '#common/lib/seconds.ts';

/**
 * baseLapSec only feeds the lap times in demoCar; the other fields are copied onto each car as
 * they are.
 */
const classes = {
  A: { classId: 100, className: 'LMP2', classColor: '#33ccff', baseLapSec: 92.4 },
  B: { classId: 200, className: 'GT3', classColor: '#ffcc00', baseLapSec: 104.8 },
} as const;

/**
 * The rows stand in running order: a row's index becomes the car's carIdx, and the index plus one
 * its place.
 */
type DemoRow = readonly [
  carNumber: string,
  driverName: string,
  team: string,
  carClass: keyof typeof classes,
  country: string,
  tyre: string,
  iRating: number,
  /** Start place less the place now. */
  startOffset: number,
];

// Towers set all names in a look's own letters only while the longest has room in them: who chooses a look judges it by these.
// biome-ignore format: one car a line
const rows: readonly DemoRow[] = [
  ['8', 'Dario Vellanti', 'Abernoth Racing', 'A', 'IT', 'S', 8740, 1],
  ['23', 'Elsa Norrvik', 'Kestering Racing', 'A', 'SE', 'S', 8210, -1],
  ['5', 'Tomás Quirelli', 'Eskerly Racing', 'A', 'AR', 'M', 7995, 2],
  ['41', 'Chidi Okarembe', 'Abernoth Racing', 'A', 'NG', 'S', 7640, 0],
  ['12', 'Jonas Hartwede', 'Ostrandell Racing', 'A', 'DE', 'M', 7310, -2],
  ['77', 'Iker Salcedoya', 'Eskerly Racing', 'A', 'ES', 'H', 6980, 0],
  ['3', 'Wyatt Callorane', 'Broadmere Motorsport', 'B', 'US', 'M', 6650, 3],
  ['19', 'Haruto Minasegi', 'Team Kazehiro', 'B', 'JP', 'S', 6420, -1],
  ['54', 'Imogen Thaxbury', 'Ibarzun Racing', 'B', 'GB', 'M', 6180, 0],
  ['7', 'Caio Bragalvo', 'Castrelli Racing', 'B', 'BR', 'H', 5950, 2],
  ['31', 'Rhys Pendarrow', 'Ibarzun Racing', 'B', 'GB', 'M', 5720, -3],
  ['88', 'Artis Kalnvalds', 'Baltmara Autosport', 'B', 'LV', 'S', 5480, 1],
  ['16', 'Maëlle Courtavel', 'Écurie Valbrune', 'B', 'FR', 'M', 5240, -2],
  ['62', 'Lachie Warrabine', 'Southern Cove Racing', 'B', 'AU', 'H', 5010, 0],
  ['9', 'Frieda Osterkamm', 'Ostrandell Racing', 'B', 'DE', 'M', 4780, 2],
  ['44', 'Emilio Tresguera', 'Castrelli Racing', 'B', 'MX', 'S', 4540, -1],
  ['27', 'Aarav Deshmalik', 'Saffron Gate Racing', 'B', 'IN', 'M', 4300, 1],
  ['50', 'Sindre Holmvass', 'Kestering Racing', 'B', 'NO', 'H', 4080, -2],
];

/** The car in the picture. */
export const demoFocusedIdx = 2;

/**
 * Runs while the module loads, so classes and rows must stand above it; the functions it calls are
 * hoisted. All cars are built before withQualifying starts, because a grid needs its whole class.
 */
export const demoCars: readonly StandingsCar[] = withQualifying(rows.map(demoCar));

/** Whether a field is the invented one; a copy of it is not. */
export function isDemoStandings(cars: readonly StandingsCar[]): boolean {
  // The first car decides for the whole field, and an empty field is not the invented one. A new
  // array around the same car objects still counts.
  return cars[0] !== undefined && demoCars.includes(cars[0]);
}

/**
 * Keeps sums of decimal fractions from showing binary remainders, which would also break the exact
 * comparisons in the tests.
 */
export function rounded(value: number, decimals: number): number {
  return scaledSeconds(value, decimals) / 10 ** decimals;
}

/**
 * Derives everything from the row and its index, without chance, so each load gives the same
 * field. The remainders of i vary the values from car to car.
 */
function demoCar(
  [carNumber, driverName, team, carClass, country, tyre, iRating, startOffset]: DemoRow,
  i: number,
): StandingsCar {
  // baseLapSec is taken out so that the spread below adds only the class's id, name and colour.
  const { baseLapSec, ...looks } = classes[carClass];
  const position = i + 1;
  // Counts the rows of the same class up to and including this one: for i = 6 there is one, so
  // that car leads its class from seventh place.
  const classPosition = rows.slice(0, position).filter((row) => row[3] === carClass).length;
  // The class leader is the fastest of its class: 92.4 + 0.06 = 92.46 for i = 0. Further back the
  // order is looser: i = 2 gets 92.66 and i = 3 gets 92.64.
  const best = rounded(baseLapSec + classPosition * 0.06 + (i % 3) * 0.04, 3);
  // unknownCar goes first so that the fields below override it. Leaders have null gaps, overall
  // for i = 0 and in class for classPosition 1. The three sector shares add up to 1, and the stint
  // of six laps fits a stop on lap 6 with the car now on lap 12.
  return {
    ...unknownCar,
    carIdx: i,
    carNumber,
    driverName,
    custId: 100_000 + i,
    ...looks,
    classPosition,
    position,
    startPosition: clamp(position + startOffset, 1, rows.length),
    lap: 12,
    lapsCompleted: 11,
    lapDistPct: (i * 0.043) % 1,
    gapToLeaderSec: i === 0 ? null : rounded(position * 1.8 + (i % 3) * 0.4, 2),
    intervalSec: i === 0 ? null : rounded(0.6 + (i % 4) * 0.5, 2),
    classIntervalSec: classPosition === 1 ? null : rounded(0.8 + (i % 3) * 0.6, 2),
    lastLapTimeSec: rounded(best + 0.15 + (i % 4) * 0.05, 3),
    bestLapTimeSec: best,
    sectorTimes: [0.32, 0.36, 0.32].map((share) => rounded(best * share, 3)),
    speedKph: 210 + (i % 6) * 8,
    topSpeedKph: 268 - (i % 5) * 6,
    avgLapTimeSec: rounded(best + 0.4, 3),
    trackLoc: 'on-track',
    pitStopCount: 1,
    lastPitLap: 6,
    lastPitLaneSec: rounded(36.2 + (i % 5) * 1.7, 1),
    lastPitBoxSec: rounded(19.8 + (i % 3) * 1.1, 1),
    pitCycleDelta: ((3 * i) % 5) - 2,
    pitRoadDelta: ((2 * i) % 7) - 3,
    stintLap: 6,
    stintTimeSec: 6 * best,
    stintCount: 2,
    stintFalloffSec: rounded(((i % 5) - 1) * 0.17, 2),
    stintCleanLaps: 6 + (i % 4),
    tyreCompound: tyre,
    qualTyreCompound: tyre,
    p2pCount: Math.max(0, 8 - (i % 5)),
    p2pActive: i === 2,
    incidentCount: (i % 4) * 2,
    iRating,
    licString: `A ${(4 - (i % 5) * 0.3).toFixed(2)}`,
    team,
    country,
    rosterUnmatched: false,
  };
}

/** The grid of each class stands in the order of its qualifying times. */
function withQualifying(cars: readonly StandingsCar[]): StandingsCar[] {
  return cars.map((car) => {
    const rivals = cars.filter(({ classId }) => classId === car.classId);
    // A car without a best lap counts as infinitely slow, so it can't set the time that the grid
    // is built on.
    const pole = Math.min(...rivals.map(({ bestLapTimeSec }) => bestLapTimeSec ?? Number.POSITIVE_INFINITY));
    // toSorted leaves rivals alone and keeps the same car objects, which indexOf needs to find
    // this one.
    const grid = rivals.toSorted((a, b) => (a.startPosition ?? 0) - (b.startPosition ?? 0));
    const j = grid.indexOf(car);
    // Times rise by 0.108 or 0.066 in turn, so they never contradict the grid. The first car
    // starts second in its class: 92.46 - 0.35 + 0.087 + 0.021 = 92.218.
    return { ...car, bestQualLapTimeSec: rounded(pole - 0.35 + j * 0.087 + (j % 2) * 0.021, 3) };
  });
}
