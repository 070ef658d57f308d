// What graphics say of two cars at once, and of the whole race.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapOf, lapTimesApart, leaderLap, usualLapSec } from '#common/race/laps.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { gapToLeader } from '#common/race/relativeGap.ts';
import type { RaceOnAir } from './followRace.ts';
import type { ShownFact } from './shownFacts.ts';
import type { FalseText } from './whileRunning.ts';

/** Of a lap: a share of it tells the time only roughly. */
const SWING = 0.08;

/**
 * A text passes if its number fits any one of the values that truthsOf allows for its slot. No
 * allowed value means that nothing can be checked, so the text isn't reported.
 */
export function falseAmongCars(facts: readonly ShownFact[], race: RaceOnAir): readonly FalseText[] {
  return facts.flatMap((fact): FalseText[] => {
    const { overlay, slot, text, carNumber } = fact;
    // The first number in the text, with a decimal comma read as a point. A sign before it is
    // lost, so gaps are compared as plain distances.
    const said = Number(/\d+(?:[.,]\d+)?/.exec(text)?.[0].replace(',', '.') ?? Number.NaN);
    if (Number.isNaN(said) || text.includes(':')) return [];
    const truths = truthsOf(fact, facts, race);
    // Half of the last digit shown, as rounding may have moved it: "1.25" may be off by 0.005,
    // "12" by 0.5. The tiny rest absorbs floating-point error.
    const slack = 0.5 * 10 ** -(/[.,](\d+)/.exec(text)?.[1]?.length ?? 0) + 1e-6;
    const isTrue = truths.some(({ sec, swing = 0 }) => Math.abs(said - sec) <= slack + swing);
    if (truths.length === 0 || isTrue) return [];
    const what = `"${text}"${carNumber && ` of #${carNumber}`}, true: ${truths.map(({ sec }) => sec.toFixed(3)).join(' or ')}`;
    return [{ overlay, kind: `among cars, ${overlay} ${slot}`, what }];
  });
}

interface Truth {
  readonly sec: number;
  readonly swing?: number;
}

function truthsOf(
  { overlay, slot, carNumber }: ShownFact,
  facts: readonly ShownFact[],
  race: RaceOnAir,
): readonly Truth[] {
  const { cars, session, director, cautions } = race;
  const { raceStats } = session;
  const counts = (...values: readonly number[]) => values.map((sec) => ({ sec }));
  if (overlay === 'caution-counter' && slot === 'statValue') return counts(cautions);
  // The recap's figures share one slot, so a text can't be tied to one of them and may match any
  // of the three.
  if (overlay === 'race-recap' && slot === 'statValue')
    return counts(cautions, raceStats?.leadChanges ?? 0, lapShown(race));
  const car = cars.find((one) => one.carNumber === carNumber);
  if (overlay === 'laps-led' && slot === 'statValue' && car)
    return counts(raceStats?.leaders.find(({ custId }) => custId === car.custId)?.lapsLed ?? 0);
  if (overlay === 'relative' && slot === 'gap' && car) {
    const followed = cars.find(({ carIdx }) => carIdx === director.focusedCarIdx);
    return followed ? distances(car, followed) : [];
  }
  // Texts that name a car are left out here: what remains belongs to the pair as a whole.
  if (!overlay.startsWith('battle') || carNumber || (slot !== 'gap' && slot !== 'position')) return [];
  const numbers = new Set(facts.filter((one) => one.overlay === overlay).map((one) => one.carNumber));
  const pair = cars.filter((one) => numbers.has(one.carNumber));
  // The pair is found through other texts of the same overlay that do name cars. Unless exactly
  // two are found, nothing is compared.
  if (pair.length !== 2) return [];
  if (slot === 'position') return counts(...pair.flatMap((one) => [one.position, one.classPosition]));
  const [bestA = 0, bestB = 0] = pair.map(({ bestLapTimeSec }) => bestLapTimeSec ?? 0);
  if (isNonRace(session.sessionKind)) return counts(Math.abs(lapTimesApart(bestA, bestB)));
  // Missing intervals drop out through flat(), so they don't count as zero.
  return counts(...pair.flatMap((one) => [one.intervalSec ?? [], one.classIntervalSec ?? []].flat()));
}

function lapShown({ session, cars }: RaceOnAir): number {
  const leader = cars.find(({ position }) => position === 1);
  const lap = leaderLap(session, leader && lapOf(leader)) ?? 0;
  // The lap never exceeds the distance: with 200 laps in total, a leader on lap 201 gives 200.
  return Math.min(lap, session.sessionLapsTotal ?? session.raceDistanceCompleted ?? lap);
}

/** On the road, whatever the laps, and by the gaps that the tower shows. */
function distances(car: StandingsCar, followed: StandingsCar): readonly Truth[] {
  const lapSec = usualLapSec(followed);
  const [gap, ofFollowed] = [gapToLeader(car), gapToLeader(followed)];
  const byGaps = gap === null || ofFollowed === null ? [] : [{ sec: Math.abs(gap - ofFollowed) }];
  if (!lapSec || car.lapDistPct < 0) return [];
  // Rounding takes the shorter way round the track: 0.95 against 0.05 is 0.9 laps, less 1 makes
  // 0.1, or 9 s of a 90 s lap, give or take 7.2 s.
  const laps = followed.lapDistPct - car.lapDistPct;
  return [...byGaps, { sec: Math.abs(laps - Math.round(laps)) * lapSec, swing: SWING * lapSec }];
}
