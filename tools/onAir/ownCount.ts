// What really happens in a made-up race, counted beside the service: each figure of it that isn't true is told.
import type { FrozenReport } from '#common/domain/bridge/reports.ts';
import { isPlaced } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { buildRaceReport } from '../../src/pages/control/report/raceReport.ts';
import { ALONGSIDE_SEC } from '../../src/service/sim/derive/constants.ts';
import type { Racer } from '../../src/service/sim/mock/racer.ts';
import { STEP_SEC } from '../../src/service/sim/mock/session.ts';
import type { MockWeekend } from '../../src/service/sim/mock/weekend.ts';
import { type LapLog, lapLog } from './lapLog.ts';
import { keepTime, type Timekeeper, toldFalsely } from './raceTruth.ts';

/** Says of each false figure what it is and what would be true. */
export type Tell = (kind: string, what: string) => void;

/** Lap times are known to a thousandth, others to a step of the race. */
const LAP_SLACK = 0.005;
const SECTOR_SLACK = 0.05;
const PITS_SLACK = 1;
const AT_LINE_SLACK = 0.1;
/** So many comparisons in a row: what is false for a moment only is being put right. */
const STAYS = 4;
/** After a replay or an absence the service can measure no gaps until it has seen a lap. */
const SEEN_AGAIN_SEC = 100;
/**
 * A true gap of 50 s lets the told one stray by 3 s, unless ALONGSIDE_SEC allows more.
 */
const GAP_SHARE = 0.06;
/** Until then a car in its box can as well be passing it. */
const SEEN_STANDING_SEC = 1;

/**
 * One visit to pit road. #noteStop adds to it step by step while the car is in and keeps it in
 * #stops only if the car stood in its box. The seconds in the lane include those in the box.
 */
interface Stop {
  /**
   * Counted from 1 and fixed on entry: a car that comes in at a dist of 7.9 is on lap 8.
   */
  readonly lap: number;
  laneSec: number;
  boxSec: number;
  /** Nobody saw it there. */
  isUnseen: boolean;
  /** Of the time in the box. */
  seenSec: number;
  /** As a rule it only drives through. */
  readonly isPenalty: boolean;
}

/**
 * Keeps its own record of the weekend through note() and holds told states against it: compare()
 * during the race, compareResult() at its end. note() has to run once for every step, because time
 * in the pits, gaps and the spell under green are all counted in calls and multiplied by STEP_SEC.
 * A skipped call would shorten them without any error.
 */
export class OwnCount {
  readonly #weekend: MockWeekend;
  /**
   * Taken once, in the constructor. The index plus 1 is the start place; filtered by class, the
   * same order gives the places that the report's gains are reckoned from.
   */
  readonly #grid: readonly number[];
  readonly #stops = new Map<Racer, Stop[]>();
  /** On pit road now. */
  readonly #visits = new Map<Racer, Stop>();
  /** When each car was at each of its sector lines. */
  readonly #lines = new Map<Racer, Map<number, number>>();
  /** Where each car was at each step. */
  readonly #ways = new Map<Racer, number[]>();
  /** The step at which each car last did not race: its seconds from before say nothing. */
  readonly #heldUpAt = new Map<Racer, number>();
  /**
   * Who drives now and since when. #compareCar uses it to tell his own sectors from those that
   * ended before he took over.
   */
  readonly #seats = new Map<Racer, { custId: number; since: number }>();
  /** They have stopped while nobody saw them. */
  readonly #uncounted = new Set<Racer>();
  readonly #timekeeper: Timekeeper;
  readonly #laps: LapLog;
  #stepsUnderGreen = 0;
  /**
   * Never goes back to false. From the first unseen step on, a told null passes check(), the
   * leaders of laps are no longer compared, and some gaps in the report's figures are let through.
   */
  #hasLookedAway = false;
  #unseenUntil = 0;
  #doubted = new Map<string, number>();

  constructor(weekend: MockWeekend) {
    this.#weekend = weekend;
    this.#grid = weekend.racers.map(({ carIdx }) => carIdx);
    this.#timekeeper = keepTime(() => weekend);
    this.#laps = lapLog(() => weekend);
  }

  /** After each step of the weekend. `isUnseen`: a replay plays, or the simulator is away. */
  note(isUnseen: boolean): void {
    const { racers, run, race, time } = this.#weekend;
    this.#timekeeper.note();
    this.#laps.note();
    if (isUnseen) {
      this.#hasLookedAway = true;
      // Moved on by each unseen step, so the wait runs from the last one: unseen until 400 s, gaps
      // are compared again from 500 s.
      this.#unseenUntil = time + SEEN_AGAIN_SEC;
    }
    // One step that isn't green starts the count anew, so this is the length of the present spell
    // and not a total.
    this.#stepsUnderGreen = race?.isUnderGreen ? this.#stepsUnderGreen + 1 : 0;
    for (const racer of racers) {
      const times = run.times.of(racer);
      const lines = this.#lines.get(racer) ?? new Map();
      this.#lines.set(racer, lines);
      if (times.passed >= 0) lines.set(times.passed, times.passedAt);
      const way = this.#ways.get(racer) ?? [];
      this.#ways.set(racer, way);
      // One entry for each call, so a distance between two indexes is a time in steps. #compareGap
      // rests on that.
      way.push(racer.dist);
      // Comes after the push: the value is the count of entries up to and including this step, and
      // way.length minus it is the number of steps raced since.
      if (!isRacing(racer)) this.#heldUpAt.set(racer, way.length);
      const { custId } = racer.who;
      // Only a change of driver writes a new entry; otherwise `since` would move on with each
      // step.
      if (this.#seats.get(racer)?.custId !== custId) this.#seats.set(racer, { custId, since: time });
      this.#noteStop(racer, isUnseen);
    }
  }

  /**
   * Opens a visit on the first step in, adds to it on the following ones, and closes it on the
   * first step outside.
   */
  #noteStop(racer: Racer, isUnseen: boolean): void {
    const isIn = racer.where === 'pitRoad' || racer.where === 'stall';
    // Read before a new visit is set, so the step of entry adds no time: a car found in on 11
    // steps has 10 steps in the lane.
    const visit = this.#visits.get(racer);
    if (isIn && !visit) {
      const lap = Math.floor(racer.dist) + 1;
      const isPenalty = racer.flag === 'black';
      this.#visits.set(racer, { lap, laneSec: 0, boxSec: 0, isUnseen, seenSec: 0, isPenalty });
    }
    if (isIn && visit) {
      visit.laneSec += STEP_SEC;
      // A single seen step makes it false for the rest of the visit; it stays true only if the
      // whole visit went unseen.
      visit.isUnseen &&= isUnseen;
      if (racer.where === 'stall') visit.boxSec += STEP_SEC;
      if (racer.where === 'stall' && !isUnseen) visit.seenSec += STEP_SEC;
    }
    if (isIn || !visit) return;
    this.#visits.delete(racer);
    // Between two moments on the track it can as well have spun.
    const isHeldUnseen = visit.isPenalty && visit.boxSec > 0 && visit.seenSec < SEEN_STANDING_SEC;
    // Holds for the rest of the race: with one stop possibly missed, neither the number of stops
    // nor the figures of the last one can be expected to match, so #compareCar leaves them out for
    // this car.
    if (visit.isUnseen || isHeldUnseen) this.#uncounted.add(racer);
    // Without time in the box it was a mere drive through the lane, which counts as no stop.
    if (visit.boxSec > 0) this.#stops.set(racer, [...(this.#stops.get(racer) ?? []), visit]);
  }

  compare(told: SimState, tell: Tell): void {
    const doubts = new Map<string, number>();
    const later: Tell = (kind, what) => {
      // The kind and the first number in the text, such as "last lap #12". The figures themselves
      // stay out of the key, since they may change between comparisons while the same thing
      // remains false.
      const key = `${kind} ${/#\d+/.exec(what)?.[0]}`;
      const times = (this.#doubted.get(key) ?? 0) + 1;
      doubts.set(key, times);
      // Equal, not "at least": a last lap that stays false is told at the fourth comparison and
      // not once more at the fifth.
      if (times === STAYS) tell(kind, what);
    };
    for (const car of told.cars) this.#compareCar(car, later);
    for (const { carIdx, carNumber, custId = 0, driverName, bestLapSec } of told.driverBests) {
      const isHis = this.#laps
        .all()
        .some(
          (lap) =>
            lap.carIdx === carIdx && lap.custIds.has(custId) && Math.abs(lap.sec - bestLapSec) < LAP_SLACK,
        );
      // Any lap of this driver in this car will do, not just his fastest: the check is that he
      // really drove the told time.
      if (!isHis) later("a driver's best lap", `#${carNumber} ${driverName}: ${bestLapSec}`);
    }
    this.#doubted = doubts;
    // Figures of single cars were compared above even so; only gaps and the order of the race wait
    // until the service has seen enough again.
    if (this.#weekend.time < this.#unseenUntil) return;
    this.#compareGaps(told, later);
    for (const what of toldFalsely(told.cars, this.#timekeeper.truth())) later('the race itself', what);
  }

  #compareGaps({ cars }: SimState, tell: Tell): void {
    const ofClass = new Map<number, SimCar>();
    let ahead: SimCar | undefined;
    for (const car of cars
      .filter(({ position }) => isPlaced(position))
      .sort((a, b) => a.position - b.position)) {
      // Both neighbours are read before this car replaces them. With A and C in one class and B
      // between them in another, C is measured against B overall and against A in class.
      this.#compareGap('interval', car.intervalSec, car, ahead, tell);
      this.#compareGap('interval in class', car.classIntervalSec, car, ofClass.get(car.classId), tell);
      ahead = car;
      ofClass.set(car.classId, car);
    }
  }

  #compareGap(kind: string, said: number | null, car: SimCar, ahead: SimCar | undefined, tell: Tell): void {
    const [own, other] = [car, ahead].map((one) =>
      this.#weekend.racers.find(({ carIdx }) => carIdx === one?.carIdx),
    );
    if (said === null || !own || !other) return;
    // Sorted by the distance really driven, since the told order may lag behind a pass that has
    // just happened.
    const [behind, first] = own.dist <= other.dist ? [own, other] : [other, own];
    const way = this.#ways.get(first) ?? [];
    // How many steps ago the one in front was where the other is now. If 1000 entries are kept and
    // the last one not beyond that point has index 979, it is 20 steps.
    const steps = way.length - 1 - way.findLastIndex((dist) => dist <= behind.dist);
    // Seconds say little at the pace of a safety car.
    if (steps + own.lapSec / STEP_SEC > this.#stepsUnderGreen) return;
    // Counts for whichever of the two was held up last. Both must have raced for longer than the
    // gap itself: 20 steps of gap need at least 21 raced steps, or the standstill would be
    // measured along with it.
    const heldUpAt = Math.max(this.#heldUpAt.get(own) ?? 0, this.#heldUpAt.get(other) ?? 0);
    if (way.length - heldUpAt <= steps) return;
    const sec = steps * STEP_SEC;
    if (Math.abs(said - sec) > Math.max(ALONGSIDE_SEC, GAP_SHARE * sec))
      tell(kind, `#${car.carNumber} to #${ahead?.carNumber}: ${said.toFixed(2)}, true: ${sec.toFixed(1)}`);
  }

  #compareCar(car: SimCar, tell: Tell): void {
    const racer = this.#weekend.racers.find(({ carIdx }) => carIdx === car.carIdx);
    if (!racer) return;
    const { run, event } = this.#weekend;
    const times = run.times.of(racer);
    // Null and undefined count as the same. A told null is forgiven once something went unseen,
    // but a told number where there should be none never is. Without a slack the two must be
    // equal.
    const check = (
      kind: string,
      said: number | null | undefined,
      truth: number | null | undefined,
      slack = 0,
    ) => {
      const [a, b] = [said ?? null, truth ?? null];
      if (
        a === b ||
        (a === null && this.#hasLookedAway) ||
        (a !== null && b !== null && Math.abs(a - b) <= slack)
      )
        return;
      tell(kind, `#${car.carNumber}: ${a}, true: ${b}`);
    };
    check('start place', car.startPosition, this.#grid.indexOf(car.carIdx) + 1);
    check('incidents', car.incidentCount, racer.who.incidentCount ?? 0);
    // A best lap from qualifying counts as none told. That is right while the car has no best in
    // the race, and false as soon as it has one, unless something went unseen.
    check('best lap', car.bestLapFromQual ? null : car.bestLapTimeSec, times.bestSec, LAP_SLACK);
    check('last lap', car.lastLapTimeSec, times.lastSec, LAP_SLACK);
    check('laps', car.lapsCompleted, run.times.laps(racer));
    const lastLap = this.#laps.all().findLast(({ carIdx }) => carIdx === car.carIdx);
    // Of a lap that both have driven either may be told.
    const isOneOfTwo = lastLap && lastLap.custIds.size > 1;
    // False when both sides agree: either the present driver drove the lap and it is put down to a
    // team mate, or he didn't and it isn't. A missing flag reads as "his own".
    if (lastLap && !isOneOfTwo && lastLap.custIds.has(car.custId) === (car.lastLapByTeamMate === true))
      tell('driver of the last lap', `#${car.carNumber} ${car.driverName}`);
    // A visit reaches #stops only after the car has left pit road, so until then the last stop
    // known here is the one before.
    if (racer.where !== 'track') return;
    if (!this.#uncounted.has(racer)) {
      const stops = this.#stops.get(racer) ?? [];
      const last = stops.at(-1);
      check('stops', stopCount(car, false), stops.length);
      // Of a stop that nobody saw begin, the lap is that on which it ended.
      check('lap of the last stop', car.lastPitLap, last?.lap, Number(this.#hasLookedAway));
      check('time in the lane', car.lastPitLaneSec, last?.laneSec, PITS_SLACK);
      check('time in the box', car.lastPitBoxSec, last?.boxSec, PITS_SLACK);
    }
    const count = event.sectorStarts.length;
    const lines = this.#lines.get(racer) ?? new Map<number, number>();
    // The lap whose sectors should be on show. With three sectors, 7 lines passed give lap 2, of
    // which only the first sector is complete. At 9 it is still lap 2, now whole, because the line
    // that ends a lap doesn't clear it; at 10 it is lap 3. At 0 it is -1 and nothing is compared.
    const lap = Math.floor(times.passed / count) - (times.passed % count === 0 ? 1 : 0);
    event.sectorStarts.forEach((_, sector) => {
      const line = lap * count + sector;
      const [from, to] = [lines.get(line), lines.get(line + 1)];
      // A sector counts as the driver's own if it ended after he took over. Otherwise, or if one
      // of its lines is still to come, null is expected.
      const isOwn = from !== undefined && to !== undefined && to >= (this.#seats.get(racer)?.since ?? 0);
      if (lap >= 0)
        check(`sector ${sector + 1}`, car.sectorTimes[sector], isOwn ? to - from : null, SECTOR_SLACK);
    });
  }

  /**
   * Each difference is told at once, with no count of repeats. It needs the lines gathered by
   * note() up to the end of the race.
   */
  compareResult(told: SimState, tell: Tell): void {
    const { run } = this.#weekend;
    const { times } = run;
    const order = this.#resultOrder();
    const numberOf = (racer: Racer | undefined) => `#${racer?.who.carNumber}`;
    const ofPlace = told.cars
      .filter(({ position }) => isPlaced(position))
      .sort((a, b) => a.position - b.position);
    // Disqualified cars are last in the order, so they don't shift the index of the others. Those
    // without the flag are skipped but still take up their place.
    order.forEach((racer, i) => {
      // Between those who never saw the flag rules decide.
      if (racer.disqualified || times.of(racer).finishedLaps === null) return;
      if (ofPlace[i]?.carIdx !== racer.carIdx)
        tell('result', `P${i + 1} is #${ofPlace[i]?.carNumber}, true: ${numberOf(racer)}`);
    });
    const [winner] = order;
    if (!winner) return;
    const first = times.of(winner);
    for (const racer of order) {
      const car = told.cars.find(({ carIdx }) => carIdx === racer.carIdx);
      const own = times.of(racer);
      if (!car || racer.disqualified || own.finishedLaps === null || first.finishedLaps === null) continue;
      // With 40 laps for the winner and 39 for this car it is 1, and no gap in seconds is asked
      // for; that is compared only on the winner's own lap.
      const lapsDown = first.finishedLaps - own.finishedLaps;
      if (car.finish?.lapsDown !== lapsDown)
        tell('laps down', `${numberOf(racer)}: ${car.finish?.lapsDown}, true: ${lapsDown}`);
      const gap = own.passedAt - first.passedAt;
      const said = car.finish?.gapToWinnerSec ?? null;
      if (lapsDown === 0 && (said === null || Math.abs(said - gap) > AT_LINE_SLACK))
        tell('gap at the line', `${numberOf(racer)}: ${said}, true: ${gap.toFixed(3)}`);
    }
    const { cautionFlags } = run.status();
    if (told.cautionCount !== cautionFlags) tell('cautions', `${told.cautionCount}, true: ${cautionFlags}`);
    // Who led a lap that nobody saw is a guess.
    if (!this.#hasLookedAway) this.#compareLeaders(told, first.finishedLaps ?? 0, tell);
    this.#compareReport(told, order, tell);
  }

  #compareLeaders({ raceStats }: SimState, laps: number, tell: Tell): void {
    const led = new Map<string, number>();
    const ledBy = this.#leadersOfLaps(laps);
    for (const racer of ledBy) led.set(racer.who.carNumber, (led.get(racer.who.carNumber) ?? 0) + 1);
    const leaders = new Map<string, number>();
    // Added up by car number, so several entries for one car make one sum.
    for (const { carNumber, lapsLed } of raceStats.leaders)
      leaders.set(carNumber, (leaders.get(carNumber) ?? 0) + lapsLed);
    // Sorted, so that two maps with the same content give the same text in whatever order they
    // were filled.
    const text = (all: Map<string, number>) =>
      [...all]
        .sort()
        .map(([number, laps]) => `#${number} ${laps}`)
        .join(', ');
    if (text(led) !== text(leaders)) tell('laps led', `${text(leaders)}, true: ${text(led)}`);
    // The first leader is no change: A, A, B, A makes 2.
    const changes = ledBy.filter((racer, i) => i > 0 && racer !== ledBy[i - 1]).length;
    if (raceStats.leadChanges !== changes) tell('lead changes', `${raceStats.leadChanges}, true: ${changes}`);
  }

  /** Of those who weren't home the last whole lap counts. */
  #resultOrder(): readonly Racer[] {
    const { run, event } = this.#weekend;
    const { times } = run;
    const lapEndedAt = (racer: Racer) => {
      const { finishedLaps, passedAt } = times.of(racer);
      const line = times.laps(racer) * event.sectorStarts.length;
      return finishedLaps === null ? (this.#lines.get(racer)?.get(line) ?? 0) : passedAt;
    };
    const isHome = (racer: Racer) => Number(times.of(racer).finishedLaps !== null);
    // Disqualified cars go last; then more laps, having seen the flag, and the earlier end of the
    // last lap decide, in that order. The copy leaves the order of the run itself untouched.
    return times.order.toSorted(
      (a, b) =>
        Number(a.disqualified) - Number(b.disqualified) ||
        times.laps(b) - times.laps(a) ||
        isHome(b) - isHome(a) ||
        lapEndedAt(a) - lapEndedAt(b),
    );
  }

  /** Whoever was first to complete each lap. */
  #leadersOfLaps(laps: number): readonly Racer[] {
    const count = this.#weekend.event.sectorStarts.length;
    return Array.from({ length: laps }, (_, lap) => {
      // A car that didn't get that far sorts behind those that did. Two such cars give NaN, which
      // sorting treats as equal.
      const at = ([, lines]: [Racer, Map<number, number>]) => lines.get((lap + 1) * count) ?? Infinity;
      return [...this.#lines].toSorted((a, b) => at(a) - at(b))[0]?.[0];
    }).filter((racer) => racer !== undefined);
  }

  /**
   * Builds the report from the told state and compares it with the true order, so it also covers
   * what the report works out by itself.
   */
  #compareReport(told: SimState, order: readonly Racer[], tell: Tell): void {
    const frozen: FrozenReport = { ...told, status: 'final', seriesName: null };
    const report = buildRaceReport(frozen, {
      ...{ official: null, raceControlLog: [], language: 'en', gapDecimals: 1, imperial: false },
      towToDnfSec: 0,
      nameOf: (name) => name,
    });
    const { times } = this.#weekend.run;
    const classified = order.filter(({ disqualified }) => !disqualified);
    // Cars without a time are gone before the sorting, so the 0 never stands in for a lap.
    const fastest = classified
      .filter((racer) => times.of(racer).bestSec !== null)
      .toSorted((a, b) => (times.of(a).bestSec ?? 0) - (times.of(b).bestSec ?? 0))[0];
    if (report.fastestOverall?.carNumber !== fastest?.who.carNumber)
      tell('report, fastest lap', `#${report.fastestOverall?.carNumber}, true: #${fastest?.who.carNumber}`);
    const isHome = new Set(
      classified.filter((racer) => times.of(racer).finishedLaps !== null).map(({ who }) => who.carNumber),
    );
    for (const group of report.classes) {
      const ofClass = classified.filter(({ who }) => who.classId === group.classId);
      // Both lists are cut down to the cars that are home, so the places of the others in the
      // report don't matter.
      const said = group.rows.map(({ carNumber }) => carNumber).filter((carNumber) => isHome.has(carNumber));
      const truth = ofClass.map(({ who }) => who.carNumber).filter((carNumber) => isHome.has(carNumber));
      if (said.join() !== truth.join()) tell('report, class', `${said}, true: ${truth}`);
      const gridOf = this.#grid.filter(
        (carIdx) =>
          this.#weekend.racers.find((racer) => racer.carIdx === carIdx)?.who.classId === group.classId,
      );
      ofClass.forEach((racer, i) => {
        const row = group.rows.find(({ carNumber }) => carNumber === racer.who.carNumber);
        // Fifth on the grid of the class and second at the end is 4 - 1 = 3. Disqualified cars
        // still count on the grid but not in the result: whoever started right behind one and wins
        // has gained a place.
        const gained = gridOf.indexOf(racer.carIdx) - i;
        const isUntold = row?.gained === null && this.#hasLookedAway;
        if (row && isHome.has(row.carNumber) && !isUntold && row.gained !== gained)
          tell('report, gained', `#${row.carNumber}: ${row.gained}, true: ${gained}`);
        // Laps and gaps are reckoned from the first of the class, not from the overall winner as
        // in compareResult().
        const [own, first] = [racer, ofClass[0]].map((one) => one && times.of(one));
        if (!row || !own || !first || own.finishedLaps === null || first.finishedLaps === null) return;
        const { lapsDown, sec } = row.behind;
        const laps = first.finishedLaps - own.finishedLaps;
        if (lapsDown !== laps) tell('report, laps down', `#${row.carNumber}: ${lapsDown}, true: ${laps}`);
        // It is 0 for the first of the class itself. A told null is read as -1 below, which misses
        // that by a whole second and so is told, unless something went unseen.
        const behind = own.passedAt - first.passedAt;
        // A replay or an absence at the finish leaves no time at the line.
        if (
          laps === 0 &&
          !(sec === null && this.#hasLookedAway) &&
          Math.abs((sec ?? -1) - behind) > AT_LINE_SLACK
        )
          tell('report, gap', `#${row.carNumber}: ${sec}, true: ${behind.toFixed(3)}`);
      });
    }
  }
}

/**
 * Being on the track isn't enough: if any of these conditions fails, note() marks the step as held
 * up, and #compareGap waits until the car has raced for longer than the gap.
 */
function isRacing({ where, effort, visit, trouble, isSlowed, hasLeft }: Racer): boolean {
  return where === 'track' && effort === 1 && !visit && !trouble && !isSlowed && !hasLeft;
}
