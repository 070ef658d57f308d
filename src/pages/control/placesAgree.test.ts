// Who has a place, and which: a graphic that numbers the rows of a list by itself tells one of a car that has none.
import { expect, test } from 'vitest';
import { calculationSources } from '#common/document/data/calculationSources.ts';
import { UNCLASSIFIED } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { emptySimState, type SimCar } from '#common/domain/live/simState.ts';
import { resolveDataPoint } from '#common/race/dataPoints/resolveDataPoint.ts';
import { withDisqualifiedLast } from '#common/race/disqualified.ts';
import { simCar } from '../../../tests/lib/simCar.ts';
import { buildTopicPayload } from '../../service/race/model/payloads.ts';
import { translateIn } from '../core/texts/translate.ts';
import { placesGainedUngated } from '../logic/race/places.ts';
import { fieldPlaceText, positionText } from '../logic/race/positionText.ts';
import { cardStats } from '../overlays/graphics/driver/cardStats.tsx';
import { norvaneDriverCardModel } from '../overlays/graphics/looks/norvaneCardModel.ts';
import { placeText as tickerPlace } from '../overlays/graphics/ticker/tickerTexts.ts';
import { statValue } from '../overlays/timing/analysis/watchStats.ts';
import { shownPlace } from '../overlays/timing/openWheel/openWheelState.ts';
import { resultsOrder } from '../overlays/timing/results/resultsOrder.ts';
import { resultsPositionText } from '../overlays/timing/results/resultsText.ts';
import { shownPosition } from '../overlays/timing/tower/columns.tsx';
import { isOpenWheelOut } from '../overlays/timing/tower/openWheelTiming.ts';
import { driverRows } from './director/table/driverRows.ts';
import { placeText as panelPlace } from './standings/fieldRow.ts';

type Session = Pick<SessionPayload, 'sessionKind' | 'racePhase'>;
/**
 * What a graphic says may be a number, a text or nothing, hence unknown; the test below reduces it
 * to its digits.
 */
type Teller = (car: StandingsCar, cars: readonly StandingsCar[], session: Session) => unknown;

const t = (key: string) => translateIn('en', key);
/**
 * Resolves a field as a custom graphic would when it is bound to the car of its row. The casts let
 * the test pass just the parts of the context that it sets up here.
 */
const bound =
  (field: string): Teller =>
  (rowCar, cars) =>
    resolveDataPoint(
      { scope: 'car', field, selector: { type: 'row' } } as never,
      { standings: { cars }, rowCar } as never,
    );
/**
 * A key that no source has gives undefined, which reads as "no place", so a renamed key shows up
 * as a failure in the rows that expect a number.
 */
const calculated =
  (key: string): Teller =>
  (car) =>
    calculationSources.find((source) => source.key === key)?.read({ car } as never);
const facts = { isNonRace: false, inClass: false, gridRanks: new Map() } as never;

/**
 * One teller for each graphic, called with the published car, the whole published list and the
 * session. The key becomes part of the test's name.
 */
const ofField: Readonly<Record<string, Teller>> = {
  // The tower is handed the place to show by its caller, so this passes the overall one, and the
  // entry in ofClass passes the one in class.
  tower: (car) => shownPosition(car, { opStatus: null, shownPos: car.position }),
  'pylon tower': (car) => positionText(car.position),
  'open wheel': (car, _, { racePhase }) => shownPlace(car, isOpenWheelOut(car, racePhase)),
  // The ticker's text depends on the session as well, so both switches are derived from the moment
  // under test instead of being fixed.
  ticker: (car, _, { sessionKind, racePhase }) =>
    tickerPlace(car, { isNonRace: sessionKind !== 'race', preGreen: racePhase === 'pre' }),
  // indexOf compares by identity. It works because the car is taken from the same published list
  // that is passed as cars; a copy would give -1.
  results: (car, cars) => resultsPositionText(car, resultsOrder(cars, false, new Map()).indexOf(car), null),
  'driver card': (car) => cardStats(['overallpos'], car, { t } as never)[0]?.text,
  'driver card of Norvane': (car, cars) => norvaneDriverCardModel(car, cars).pos,
  'ones to watch': (car) => statValue('pos', { car, net: null }, facts),
  'own graphics': bound('position'),
  calculations: calculated('driver.position'),
  'table of drivers': (car, cars) =>
    driverRows(cars, [], { t, sessionKind: 'race' } as never).find(({ carIdx }) => carIdx === car.carIdx)
      ?.place,
  standings: (car) => panelPlace(car),
};
/**
 * The same question for the place in class. Graphics that are asked for the overall place alone
 * are absent here.
 */
const ofClass: Readonly<Record<string, Teller>> = {
  tower: (car) => shownPosition(car, { opStatus: null, shownPos: car.classPosition }),
  card: (car) => fieldPlaceText(car.classPosition),
  'ones to watch': (car) => statValue('classPos', { car, net: null }, facts),
  'own graphics': bound('classPosition'),
  calculations: calculated('driver.classPosition'),
};

/**
 * The class of the cars that are not in class 1, which the test gives to a car without a class of
 * its own.
 */
const SLOW = 2;
/**
 * A car that is classified neither in the field nor in its class.
 */
const none = { position: UNCLASSIFIED, classPosition: UNCLASSIFIED };
const home = (status: 'finished' | 'retired') => ({
  finish: {
    ...{ status, lapsDown: 0, gapToWinnerSec: 3, intervalSec: 1 },
    classIntervalSec: 1,
    source: 'live',
  },
});
const race = (racePhase: Session['racePhase']): Session => ({ sessionKind: 'race', racePhase });

/** Each car with its place in the field and in its class. */
const moments: [string, Session, [Partial<SimCar>, number | null, number | null][]][] = [
  [
    'the winner is disqualified',
    race('cooldown'),
    [
      [{ ...home('finished'), carFlag: 'dsq', classPosition: 1 }, null, null],
      [{ ...home('finished'), classPosition: 1, classId: SLOW }, 1, 1],
      [{ ...home('finished'), classPosition: 2 }, 2, 1],
      [{ ...home('finished'), carFlag: 'dsq', classPosition: 2, classId: SLOW }, null, null],
    ],
  ],
  [
    'cars are in the pits, under a flag, or have never started',
    race('racing'),
    [
      [{ classPosition: 1, onPitRoad: true, trackLoc: 'in-pit-stall' }, 1, 1],
      [{ classPosition: 2, carFlag: 'black' }, 2, 2],
      [{ ...none, offGrid: true, trackLoc: 'not-in-world' }, null, null],
    ],
  ],
  [
    'a car was disqualified before the start',
    race('pre'),
    [
      [{ classPosition: 1 }, 1, 1],
      [{ classPosition: 2, carFlag: 'dsq' }, null, null],
    ],
  ],
  [
    'not everybody has a lap in practice',
    { sessionKind: 'practice', racePhase: 'racing' },
    [
      [{ classPosition: 1, bestLapTimeSec: 80 }, 1, 1],
      [none, null, null],
    ],
  ],
];

// Crosses the moments with the graphics: four moments by twelve overall and five class tellers.
// The value of at is an index into a row of the moment, where 0 is the patch, 1 the place in the
// field and 2 the place in class.
test.each(
  moments.flatMap(([moment, session, field]) => [
    ...Object.entries(ofField).map(([graphic, tell]) => ({ moment, session, field, graphic, tell, at: 1 })),
    ...Object.entries(ofClass).map(([graphic, tell]) => {
      // Several graphics are in both tables under the same key, so the suffix keeps their test
      // names apart.
      return { moment, session, field, graphic: `${graphic}, in class`, tell, at: 2 };
    }),
  ]),
)('when $moment, places in $graphic', ({ session, field, tell, at }) => {
  // The patch is spread last, so its classId wins over the default 1. The index serves as carIdx,
  // which ties a car to its row in the moment.
  const cars = field.map(([patch], index) => simCar(index, { classId: 1, ...patch }));
  // Goes the way of live data: the disqualified are put last first, then the payload is built, and
  // the graphics see nothing but that payload.
  const state = withDisqualifiedLast({ ...emptySimState(), ...session, cars });
  const published = buildTopicPayload('standings', state).cars;
  // Walks the cars in the order of the moment and looks them up by carIdx, so the order of the
  // published list does not matter.
  const said = cars.map(({ carIdx }) => {
    const car = published.find((one) => one.carIdx === carIdx) as StandingsCar;
    // Takes the first run of digits, so "P3" and 3 both become "3". A dash, an empty text, null or
    // undefined has no digits and becomes null, which lets graphics differ in how they write a
    // missing place.
    return /\d+/.exec(String(tell(car, published, session) ?? ''))?.[0] ?? null;
  });
  // Compared as a whole list, so a failure shows what the graphic said of the entire field.
  // Expected numbers become strings to match the digits found above.
  expect(said).toEqual(field.map((row) => row[at]?.toString() ?? null));
});

// The disqualified car started fifth, so a place ahead of that would count as a gain if it were
// still given one. It must be missing from the map altogether, not stand there with 0.
test('who has no place has won none', () => {
  const cars = [simCar(0, { carFlag: 'dsq', startPosition: 5 }), simCar(1, { startPosition: 1 })];
  const published = buildTopicPayload('standings', { ...emptySimState(), cars }).cars;
  expect([...placesGainedUngated(published).keys()]).toEqual([1]);
});
