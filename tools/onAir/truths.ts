// Whether what a graphic says of a car is what the race says.
import { isPlaced } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import { withOwnLaps } from '#common/race/bestLapDriver.ts';
import { lapOf, lapsSincePit, lapTimesApart, lastToBestSec, leaderLap } from '#common/race/laps.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import { stageLapsToGo, stagePosition } from '#common/race/stages.ts';
import { classGridRanks, placesGainedUngated } from '../../src/pages/logic/race/places.ts';
import type { Figure } from './figures.ts';
import type { ShownFact } from './shownFacts.ts';

export interface Race {
  readonly cars: readonly StandingsCar[];
  readonly session: SessionPayload;
}

/** A clock that counts down may round either way. */
const CLOCK_SEC = 1;

/** Seconds and counts as numbers, laps behind as "2 laps". */
type Value = string | number | null | undefined;
type Truth = (car: StandingsCar, race: Race) => readonly Value[];

const distance =
  (what: 'gap' | 'int'): Truth =>
  (car, { cars, session }) => {
    const outsideRaces = isNonRace(session.sessionKind);
    if (outsideRaces) {
      // A lap can be told a moment before the place that it brings.
      const toAhead = what === 'int' ? [car.intervalSec, car.classIntervalSec] : [car.gapToLeaderSec];
      // Towers tell both as what the best lap is ahead.
      return [...toBestLaps(car, cars), ...toAhead];
    }
    return (['field', 'classes', 'class'] as const).flatMap((listedAs) => {
      const gaps = rowGaps(car, cars, listedAs, false);
      const [laps, sec] = what === 'gap' ? [gaps.gapLapsDown, gaps.gapSec] : [gaps.intLapsDown, gaps.intSec];
      return laps > 0 ? [`${laps} laps`, sec] : [sec];
    });
  };

const lastToBestLaps = (car: StandingsCar, cars: readonly StandingsCar[]) =>
  toBestLaps({ ...car, bestLapTimeSec: car.lastLapTimeSec }, cars);

/** The best of the class, or of all. */
function toBestLaps(car: StandingsCar, cars: readonly StandingsCar[]): readonly Value[] {
  const best = (field: readonly StandingsCar[]) =>
    Math.min(...field.map(({ bestLapTimeSec }) => bestLapTimeSec || Infinity));
  const { bestLapTimeSec: own, classId } = car;
  if (!own) return [];
  return [cars, cars.filter((other) => other.classId === classId)].map((field) =>
    lapTimesApart(own, best(field)),
  );
}

const truths: Readonly<Partial<Record<Figure, Truth>>> = {
  place: ({ position }) => [position],
  classPlace: ({ classPosition }) => [classPosition],
  shownPlace: ({ position, classPosition }) => [position, classPosition],
  listedPlace: ({ position, classPosition }, { session }) => [
    isNonRace(session.sessionKind) ? classPosition : position,
  ],
  gap: distance('gap'),
  interval: distance('int'),
  apart: (car, race) => [...distance('gap')(car, race), ...distance('int')(car, race)],
  startPlace: (car, { cars }) => [car.startPosition, classGridRanks(cars).get(car.carIdx)],
  // An arrow may stand for the sign.
  gained: (car, { cars }) =>
    [true, false].flatMap((inClass) => {
      const net = placesGainedUngated(cars, inClass).get(car.carIdx) ?? 0;
      return [net, Math.abs(net)];
    }),
  // Beside a name stand the laps of that driver, in lists those of the car.
  last: (car, { session }) => [car.lastLapTimeSec, withOwnLaps(car, session).lastLapTimeSec],
  best: (car, { session }) => [car.bestLapTimeSec, withOwnLaps(car, session).bestLapTimeSec],
  average: ({ avgLapTimeSec }) => [avgLapTimeSec],
  toBest: (car, { cars, session }) =>
    [car, withOwnLaps(car, session)].flatMap((own) => [
      lastToBestSec(own),
      ...toBestLaps(own, cars),
      ...lastToBestLaps(own, cars),
    ]),
  lapTime: (car, { session }) => [
    ...[car.lastLapTimeSec, car.bestLapTimeSec, car.avgLapTimeSec, car.bestQualLapTimeSec],
    ...[withOwnLaps(car, session)].flatMap((own) => [own.lastLapTimeSec, own.bestLapTimeSec]),
  ],
  lap: (car, { session }) => [Math.min(lapOf(car), session.sessionLapsTotal ?? Infinity), lapOf(car)],
  laps: ({ lapsCompleted }) => [lapsCompleted],
  stops: ({ pitStopCount }) => [pitStopCount],
  lapsSincePit: (car) => [lapsSincePit(car)],
  incidents: ({ incidentCount }) => [incidentCount],
  rating: ({ iRating }) => [iRating],
  tyre: ({ tyreCompound }) => [tyreCompound],
  sector1: ({ sectorTimes }) => [sectorTimes[0]],
  sector2: ({ sectorTimes }) => [sectorTimes[1]],
  sector3: ({ sectorTimes }) => [sectorTimes[2]],
  name: ({ driverName, team }) => [driverName, team],
  team: ({ team }) => [team],
  class: ({ className }) => [className],
};

/** On the grid they still tell of the race before. In practice the simulator's tables are a moment behind. */
export function isOfRaceBefore({ overlay }: ShownFact, { session }: Race): boolean {
  const isBehind = session.racePhase === 'pre' || session.sessionKind !== 'race';
  return isBehind && (overlay === 'results' || overlay === 'podium');
}

/** Of the lap that a head or strip tells: the laps that would have been true. */
export function untrueLap({ slot, text }: ShownFact, { cars, session }: Race): string | null {
  const said = /\d+/.exec(text)?.[0];
  const isClock = text.includes(':');
  if (
    slot !== 'lapValue' ||
    !said ||
    isClock ||
    session.sessionKind !== 'race' ||
    session.racePhase === 'pre'
  )
    return null;
  const { sessionLapsTotal: total, sessionLapsRemaining: toGo } = session;
  const lap = leaderLap(session, cars.find(({ position }) => position === 1)?.lap) ?? 0;
  const laps = [Math.min(lap, total ?? session.raceDistanceCompleted ?? lap), toGo, total];
  const stage = stagePosition(session.stageBoundariesFrozen ?? [], lap, total);
  // Under the caution after a stage its number is told.
  const complete = stage.stage - 1;
  const inStages = session.stageBoundariesFrozen
    ? [...Object.values(stage), stageLapsToGo(stage), complete]
    : [];
  return [...laps, ...inStages].includes(Number(said)) ? null : [...laps, ...inStages].join(' or ');
}

/** Of the time that a head or strip says is left: what would have been true. */
export function untrueClock({ overlay, text }: ShownFact, { session }: Race): string | null {
  const { sessionTimeRemainingSec: left } = session;
  if (
    !/^(leaderboard|horizontal-leaderboard|status)$/.test(overlay) ||
    !/^[\d:]+:\d\d$/.test(text) ||
    left === null
  )
    return null;
  const said = text.split(':').reduce((sum, part) => 60 * sum + Number(part), 0);
  return Math.abs(said - left) <= CLOCK_SEC ? null : clockText(left);
}

/** Nothing of it is told of a disqualified car. */
const ofPlaced: ReadonlySet<Figure> = new Set([
  ...(['place', 'classPlace', 'shownPlace', 'listedPlace', 'gained', 'gap', 'interval', 'apart'] as const),
]);

/** What would have been true; null for what is, undefined for what can't be told. */
export function untrue(
  { text, carNumber }: ShownFact,
  figure: Figure,
  race: Race,
): string | null | undefined {
  const car = race.cars.find((one) => one.carNumber === carNumber);
  const said = readValue(text);
  const truth = truths[figure];
  if (!truth || !car || said === null) return undefined;
  const values = truth(car, race);
  const isOut =
    car.carFlag === 'dsq' && race.session.sessionKind === 'race' && race.session.racePhase !== 'pre';
  if (isOut && typeof said.value === 'number' && ofPlaced.has(figure)) return 'disqualified';
  const isPlace = /place$/i.test(figure);
  if (isPlace && !isPlaced(car.position)) return undefined;
  // "BEST" beside a best lap, "towed" in place of a gap.
  const isOfWords = figure === 'name' || figure === 'team' || figure === 'class' || figure === 'tyre';
  if (!isOfWords && typeof said.value === 'string' && !said.value.endsWith(' laps')) return undefined;
  return values.some((value) => agrees(said, value)) ? null : [...new Set(values)].join(' or ');
}

interface Said {
  readonly value: string | number;
  /** Half a unit of the last digit. */
  readonly slack: number;
}

export function sameValue(one: string, other: string): boolean {
  const [a, b] = [readValue(one), readValue(other)];
  return a === null || b === null || agrees({ ...a, slack: a.slack + b.slack }, b.value);
}

function agrees({ value, slack }: Said, truth: Value): boolean {
  if (typeof value === 'number' && typeof truth === 'number') return Math.abs(value - truth) <= slack + 1e-6;
  const plain = (text: Value) =>
    String(text ?? '')
      .toLowerCase()
      // "K. van der Molen", "Hohenberg-Wes…".
      .replace(/^\p{L}\. ?|[\s.]|…$/gu, '');
  const [said, known] = [plain(value), plain(truth)];
  if (/^\d+laps$/.test(said)) return said === known;
  // Some leave out a part of it, or add the country.
  return known !== '' && (known.includes(said) || said.includes(known));
}

/** Null for words that each graphic has of its own, and where it has nothing to say. */
function readValue(text: string): Said | null {
  const laps = /^\+(\d+) ?l(aps?)?$/i.exec(text)?.[1];
  if (laps) return { value: `${laps} laps`, slack: 0 };
  // With the licence behind it.
  const [words = ''] = text.replace(/(\d)[,.](?=\d{3}\b(?!$))/, '$1').split(' · ');
  const number = /^[+P#L▲]?(−|-|▼)? ?(?:(\d+):)?(\d+(?:[.,]\d+)?)x?$/.exec(words);
  if (number) {
    const [, sign, minutes = '0', seconds = ''] = number;
    const decimals = seconds.split(/[.,]/)[1]?.length;
    const value = 60 * Number(minutes) + Number(seconds.replace(',', '.'));
    return { value: sign ? -value : value, slack: decimals ? 0.5 * 10 ** -decimals : 0 };
  }
  return /^(—|–|-|leader|pole|winner|dsq|tow|dnf|out|pit|.*no time|live)?$/i.test(text)
    ? null
    : { value: text, slack: 0 };
}
