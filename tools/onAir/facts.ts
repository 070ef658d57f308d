// Whether a text on air was true at one of the latest moments of the race.
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { raceLeader } from '#common/race/carTables.ts';
import { leaderLap } from '#common/race/laps.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { rowGaps } from '#common/race/rowGaps.ts';
import type { Truth } from './leavingSimulator.ts';
import type { ShownFact } from './shownFacts.ts';

export interface Moment {
  /** Wall clock, ms. */
  readonly at: number;
  readonly cars: readonly StandingsCar[];
  readonly session: SessionPayload;
  /** Null while the simulator is away; absent where only the service tells of the race. */
  readonly truth?: Truth | null;
}

/** The service reckons gaps from the way along the track, at the pace of the lap: a share of the gap, and never less. */
const TOLD = { share: 0.04, leastSec: 0.5 };

/** A gap that runs away is out of date by more of it. */
const SHOWN_SHARE = 0.03;
const LEAST_SLACK_SEC = 0.2;

/** They show the classes together, and so count places in the whole field. */
export const wholeField: ReadonlySet<string> = new Set([
  'relative',
  'horizontal-leaderboard',
  'ticker',
  'sector-info',
  'telemetry',
]);

/** What the service says of places and gaps, as if a graphic did. */
export function serviceFacts({ cars }: Moment): ShownFact[] {
  return cars.flatMap(({ carNumber, position, gapToLeaderSec }) => [
    { overlay: 'service', slot: 'position', text: String(position), carNumber },
    ...(gapToLeaderSec === null
      ? []
      : [{ overlay: 'service', slot: 'gap', text: gapToLeaderSec.toFixed(1), carNumber }]),
  ]);
}

/** What would have been true; null for what is, undefined for what can't be told. */
export function untrue(
  { overlay, slot, text, carNumber }: ShownFact,
  moments: readonly Moment[],
): string | null | undefined {
  if (overlay === 'own graphic') return undefined;
  if (slot === 'lapValue') {
    // Timed sessions show the time that is left, and the last lap has words.
    const lap = /^(\d+)(\/\d+)?$/.exec(text)?.[1];
    if (!lap) return undefined;
    // "Lap 12", then "5 to go".
    const laps = moments.flatMap(({ cars, session }) => [
      leaderLap(session, raceLeader(cars)?.lap),
      // Behind the line the simulator counts on.
      (raceLeader(cars)?.lap ?? 0) > (session.sessionLapsTotal ?? Infinity) ? session.sessionLapsTotal : null,
      session.raceDistanceCompleted,
      session.sessionLapsRemaining,
    ]);
    return oneOf(Number(lap), laps);
  }
  if (overlay === 'service') {
    const truths = moments.flatMap(({ truth }) => truth?.get(carNumber) ?? []);
    if (truths.length < moments.length) return undefined;
    if (slot === 'position')
      return oneOf(
        Number(text),
        truths.map(({ place }) => place),
      );
    return oneOf(
      Number(text),
      truths.map(({ gapSec }) => gapSec),
      Math.max(TOLD.leastSec, TOLD.share * Number(text)),
    );
  }
  const cars = moments.flatMap((moment) => {
    const car = moment.cars.find((one) => one.carNumber === carNumber);
    return car ? [{ car, moment }] : [];
  });
  const all = cars.map(({ car }) => car);
  // Until the next race has begun, results are those of the race before.
  if (overlay === 'results' && moments.at(-1)?.session.racePhase === 'pre') return undefined;
  // Boards of a championship also name who isn't here, and count places by points.
  if (overlay.startsWith('championship') && (all.length === 0 || slot !== 'driverName')) return undefined;
  if (slot === 'driverName') {
    const names = all.flatMap(({ driverName, team }) => [driverName, team ?? '']);
    // Some stand on two lines.
    const surname = text
      .toLowerCase()
      .replace(/^\p{L}\. ?/u, '')
      .replace('- ', '-');
    // Some leave out the second of three names.
    const words = surname.split(' ');
    return names.some((name) => words.every((word) => name.toLowerCase().includes(word)))
      ? null
      : [...new Set(names)].join();
  }
  if (slot === 'className' || slot === 'classChip') {
    const names = all.map(({ className }) => className);
    return names.includes(text) ? null : [...new Set(names)].join();
  }
  if (slot === 'position') {
    // Some towers list the classes together.
    const places = all.flatMap(({ position, classPosition }) =>
      wholeField.has(overlay)
        ? position
        : overlay === 'leaderboard'
          ? [position, classPosition]
          : classPosition,
    );
    const place = /^P?(\d+)$/i.exec(text)?.[1];
    return place ? oneOf(Number(place), places) : undefined;
  }
  const [, minutes = '0', seconds] = /^(?:(\d+):)?(\d\d\.\d{3})$/.exec(text) ?? [];
  if (seconds) {
    const times = all.flatMap((car) => [car.lastLapTimeSec, car.bestLapTimeSec, car.bestQualLapTimeSec]);
    return oneOf(60 * Number(minutes) + Number(seconds), times, 0.0011);
  }
  // Between two cars on the road, to the driver's own best lap, and to the car behind.
  if (overlay === 'relative' || overlay === 'sector-info' || slot === 'statValue') return undefined;
  const gaps = cars.flatMap(({ car, moment }) =>
    (['field', 'classes', 'class'] as const).map((listedAs) =>
      rowGaps(car, moment.cars, listedAs, isNonRace(moment.session.sessionKind)),
    ),
  );
  const laps = /^\+(\d+) ?L/i.exec(text)?.[1];
  if (laps)
    return oneOf(
      Number(laps),
      gaps.flatMap((gap) => [gap.gapLapsDown, gap.intLapsDown]),
    );
  const gap = /^\+(\d+:)?(\d+\.\d+)$/.exec(text);
  if (!gap) return undefined;
  const sec = 60 * Number.parseInt(gap[1] ?? '0', 10) + Number(gap[2]);
  const known = (all: readonly (number | null)[]) => all.filter((one) => one !== null);
  const ranges = [known(gaps.map(({ gapSec }) => gapSec)), known(gaps.map(({ intSec }) => intSec))];
  const slack = Math.max(LEAST_SLACK_SEC, SHOWN_SHARE * sec);
  const isTrue = ranges.some(
    (range) => sec >= Math.min(...range) - slack && sec <= Math.max(...range) + slack,
  );
  return isTrue ? null : ranges.map((range) => `${Math.min(...range)} to ${Math.max(...range)}`).join(', ');
}

function oneOf(said: number, truths: readonly (number | null | undefined)[], slack = 0): string | null {
  const isTrue = truths.some((truth) => typeof truth === 'number' && Math.abs(truth - said) <= slack);
  return isTrue ? null : [...new Set(truths)].join(' or ');
}
