// Race states on demand: what a designer wants to see now, laid over each snapshot. The race itself runs on, unless it
// is told to stand still.
import type { CarFlag, RacePhase, SimFlag, StartLight } from '#common/domain/enums.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';

/** Whoever takes them from outside checks them; an absent or null one does nothing. */
export interface MockOverrides {
  still?: boolean | null;
  /** The race runs on, but the simulator tells nothing of it. */
  away?: boolean | null;
  demo?: boolean | null;
  flag?: SimFlag | null;
  startLight?: StartLight | null;
  oneToGreen?: boolean | null;
  paceCarIdx?: number | null;
  focusedCarIdx?: number | null;
  radioCarIdx?: number | null;
  identities?: readonly { custId: number; displayName: string }[] | null;
  racePhase?: RacePhase | null;
  /**
   * `remaining` is laps or seconds, depending on `mode`. Fractions are cut off and a negative
   * number counts as 0.
   */
  countdown?: { mode: 'laps' | 'time'; remaining: number } | null;
  overtime?: 'racing' | 'finished' | null;
  /**
   * False isn't the same as absent here: it sets the pace mode to 4, while null leaves the
   * snapshot's own mode.
   */
  pacing?: boolean | null;
  singleClass?: boolean | null;
  fastestCarIdx?: number | null;
  pitCarIdx?: number | null;
  penalty?: { carIdx: number; flag: CarFlag } | null;
  stress?: {
    longName?: boolean;
    shortName?: boolean;
    bigNumber?: boolean;
    nullTiming?: boolean;
    noTeam?: boolean;
    slowLap?: boolean;
  } | null;
  cautionCausedByIdx?: number | null;
}

const LONG_NAME = 'Maximiliano Wolfeschlegelstein-Arrieta';
const SHORT_NAME = 'Bo';
const BIG_NUMBER = '1000';
const OVERTIME_LAPS = 2;
const SLOW_LAP_SEC = 10;
const UNKNOWN_LAPS = 40;
const UNKNOWN_LAP_SEC = 80;
const DEMO_SERIES_ID = 990000;

/**
 * Keeps the wishes between snapshots and lays them over each one. `set` and the two clearing
 * methods only change the stored keys; `apply` does the work on a copy, so a removed wish is gone
 * at the next snapshot without anything to undo.
 */
export class OverrideLayer {
  #overrides: Record<string, unknown> = {};
  /** Names are dealt once, when the list arrives: dealt anew each time they would swap at every pass. */
  #names: { list: unknown; byCar: Map<number, { custId: number; displayName: string }> } | null = null;

  /** A key without a value is removed. */
  set(patch: Record<string, unknown>): void {
    // Later keys win, and only undefined removes a key. A null stays in the store and shows up in
    // `get`, though `apply` treats it as no wish.
    const merged = { ...this.#overrides, ...patch };
    this.#overrides = Object.fromEntries(Object.entries(merged).filter(([, value]) => value !== undefined));
  }

  clear(key: string): void {
    this.set({ [key]: undefined });
  }

  clearAll(): void {
    this.#overrides = {};
  }

  get(): Record<string, unknown> {
    return { ...this.#overrides };
  }

  /** The state itself while nothing is overridden, else a changed copy. */
  apply(original: SimState): SimState {
    const overrides: MockOverrides = this.#overrides;
    // Only null and undefined count as nothing: a stored false still leads to a copy. The caller
    // may get its own object back here and can't rely on a new one.
    if (Object.values(overrides).every((value) => value == null)) return original;
    // The copy goes one level into the cars. Anything nested deeper is still shared with the
    // original, so the functions below must replace such values and never edit them in place.
    const state: SimState = { ...original, cars: original.cars.map((car) => ({ ...car })) };
    // These are the same car objects as in `state.cars`, only sorted, so a change through either
    // list shows in both.
    const byPlace = state.cars.toSorted((a, b) => a.position - b.position);
    // First, so that the single wishes below can still overrule what the demo fills in, such as an
    // interval that `nullTiming` takes away again.
    if (overrides.demo) showDemo(state, byPlace);
    Object.assign(state, given(overrides));
    // The focus moves only to a car that is in the snapshot; with an unknown index the snapshot's
    // own focus stays.
    if (state.cars.some((car) => car.carIdx === overrides.focusedCarIdx)) {
      state.focusedCarIdx = overrides.focusedCarIdx ?? null;
    }
    // Called without a list too, because that is how the dealt names are dropped.
    this.#rename(byPlace, overrides.identities);
    if (overrides.racePhase) setPhase(state, overrides.racePhase);
    if (overrides.countdown) setCountdown(state, overrides.countdown);
    // After phase and countdown on purpose: overtime sets the phase and the remaining laps itself,
    // and wins over both.
    if (overrides.overtime) setOvertime(state, byPlace, overrides.overtime);
    if (overrides.pacing != null) state.paceMode = overrides.pacing ? 3 : 4;
    if (overrides.singleClass) joinClasses(byPlace);
    // Comes last, so the stress cases act on the finished cars: `nullTiming` may blank the lap
    // that `fastestCarIdx` has just set.
    changeCars(state, overrides);
    return state;
  }

  #rename(byPlace: readonly SimCar[], list: MockOverrides['identities']): void {
    if (!list) {
      this.#names = null;
      return;
    }
    // Compared by reference: another array with equal contents is dealt anew, by the places of
    // that moment. With the same array, the car that was first keeps the first name after it has
    // dropped to third.
    if (this.#names?.list !== list) {
      // Cars beyond the end of the list get no entry and keep their own names.
      const pairs = byPlace.flatMap((car, i) => (list[i] ? [[car.carIdx, list[i]] as const] : []));
      this.#names = { list, byCar: new Map(pairs) };
    }
    for (const car of byPlace) {
      const identity = this.#names.byCar.get(car.carIdx);
      if (!identity) continue;
      car.custId = identity.custId;
      car.driverName = identity.displayName;
    }
  }
}

/** Those that go into the state as they are. */
function given({ flag, startLight, oneToGreen, paceCarIdx, radioCarIdx }: MockOverrides): Partial<SimState> {
  // Tested against null and not for truth, because car index 0 and a false `oneToGreen` are real
  // wishes. Unset keys must be left out altogether, or `Object.assign` would write undefined over
  // the snapshot.
  return {
    ...(flag != null && { flag }),
    ...(startLight != null && { startLight }),
    ...(oneToGreen != null && { oneToGreen }),
    ...(paceCarIdx != null && { paceCarIdx }),
    ...(radioCarIdx != null && { radioTransmitCarIdx: radioCarIdx }),
  };
}

function showDemo(state: SimState, byPlace: readonly SimCar[]): void {
  // At least 12, so that the shares below give sensible numbers early in a race. With 40 laps the
  // first three have led 22, 10 and 4; with 12 they have led 7, 3 and 1.
  const laps = Math.max(12, state.sessionLapsTotal ?? 0, ...state.cars.map((car) => car.lap));
  state.raceStats = {
    countedFromLap: 1,
    lapsUnderCaution: 4,
    leadChanges: Math.min(3, Math.max(0, state.cars.length - 1)),
    leaders: byPlace.slice(0, 3).map((car, i) => ({
      custId: car.custId,
      carNumber: car.carNumber,
      name: car.driverName,
      lapsLed: Math.max(1, Math.round(laps * ([0.55, 0.25, 0.1][i] ?? 0))),
    })),
  };
  state.replay = { state: 'playing', speed: 1, slowMotion: false, frame: 12000, framesToLive: 3600 };
  // The third car, or the second where there are only two. A lone leader has nobody ahead and
  // stays as it is.
  const close = byPlace[2] ?? byPlace[1];
  if (close) close.intervalSec = 0.28;
  state.seriesId ||= DEMO_SERIES_ID;
}

function setPhase(state: SimState, racePhase: RacePhase): void {
  state.racePhase = racePhase;
  if (!state.gridReady) return;
  // Only cars with both a line and a row count as standing on the grid.
  const standing = state.cars.filter((car) => car.paceLine !== null && car.paceRow !== null);
  // A forced phase can't make an empty grid ready: it takes a race session and two placed cars.
  // Otherwise the snapshot's reason is kept.
  const ready = state.sessionKind === 'race' && standing.length >= 2;
  state.gridReady = { ...state.gridReady, ready, reason: ready ? null : state.gridReady.reason };
}

function setCountdown(state: SimState, { mode, remaining }: NonNullable<MockOverrides['countdown']>): void {
  const left = Math.floor(Math.max(0, remaining));
  const isLaps = mode === 'laps';
  state.isTimedSession = !isLaps;
  state.countdownBinding = mode;
  if (isLaps) {
    state.sessionLapsRemaining = left;
    // The total is raised if need be, so that no more laps remain than the race has: 50 left of 40
    // makes it 50.
    state.sessionLapsTotal = Math.max(left, state.sessionLapsTotal ?? 0);
  } else state.sessionTimeRemainingSec = left;
}

/** The race runs two laps longer than scheduled. */
function setOvertime(state: SimState, byPlace: readonly SimCar[], stage: 'racing' | 'finished'): void {
  // The scheduled distance comes first, since the total may already have grown. 40 scheduled laps
  // make 42.
  const distance = (state.sessionLapsScheduled ?? state.sessionLapsTotal ?? UNKNOWN_LAPS) + OVERTIME_LAPS;
  const left = stage === 'racing' ? 1 : 0;
  // One shift for the whole field, so the gaps in laps stay. With 42 laps, one left and the leader
  // at 20, it is 21: the leader goes to 41 and a car at 18 to 39.
  const added = distance - left - (byPlace[0]?.lapsCompleted ?? 0);
  for (const car of state.cars) {
    // The shift is negative when the leader is already past the new distance; a car far behind
    // must not drop below 0.
    car.lapsCompleted = Math.max(0, car.lapsCompleted + added);
    car.lap = car.lapsCompleted + 1;
  }
  state.sessionLapsTotal = distance;
  state.sessionLapsRemaining = left;
  state.racePhase = stage === 'racing' ? 'racing' : 'cooldown';
  if (stage === 'finished') state.raceDistanceCompleted = distance;
}

function joinClasses(byPlace: readonly SimCar[]): void {
  const [leader] = byPlace;
  if (!leader) return;
  const { classId, className, classColor } = leader;
  for (const car of byPlace) {
    // With a single class, the place in class is the overall place.
    Object.assign(car, { classId, className, classColor, classPosition: car.position });
  }
}

function changeCars(state: SimState, overrides: MockOverrides): void {
  // An absent index matches no car, so each wish below needs only a check for the car found.
  const carWith = (carIdx: number | null | undefined) => state.cars.find((car) => car.carIdx === carIdx);
  const fastest = carWith(overrides.fastestCarIdx);
  if (fastest) setFastest(fastest, state);
  const inPits = carWith(overrides.pitCarIdx);
  if (inPits) {
    Object.assign(inPits, {
      onPitRoad: true,
      trackLoc: 'in-pit-stall',
      isStopped: true,
      pitTimeSec: 28.4,
      pitBoxTimeSec: 22.1,
      speedKph: 58,
    } satisfies Partial<SimCar>);
  }
  const penalised = carWith(overrides.penalty?.carIdx);
  if (penalised && overrides.penalty) penalised.carFlag = overrides.penalty.flag;
  if (overrides.stress) stretch(state.cars, overrides.stress);
}

function setFastest(car: SimCar, state: SimState): void {
  const bests = state.cars.flatMap(({ bestLapTimeSec }) => bestLapTimeSec ?? []);
  // Half a second under the best lap of the field, or 79.5 when nobody has a time. It doesn't
  // creep down from pass to pass, because each starts from an unchanged snapshot.
  const best = (bests.length > 0 ? Math.min(...bests) : UNKNOWN_LAP_SEC) - 0.5;
  // Uses `||` because an empty list gives 0, which would leave no sectors and divide by zero.
  const count = state.sectorStartPct.length || 3;
  car.bestLapTimeSec = Math.round(best * 1000) / 1000;
  car.lastLapTimeSec = car.bestLapTimeSec;
  car.sectorTimes = Array.from(
    { length: count },
    (_, sector) => Math.round((best / count - (sector === 0 ? 0.1 : 0)) * 100) / 100,
  );
  // All three sector fields share one array; an edit in place would show in each of them.
  car.lastLapSectors = car.sectorTimes;
  delete car.lastLapTones;
  car.sectorBests = car.sectorTimes;
}

function stretch(cars: readonly SimCar[], stress: NonNullable<MockOverrides['stress']>): void {
  // `i` is the position in the snapshot's list, not the place in the race.
  cars.forEach((car, i) => {
    if (stress.longName && i === 1) car.driverName = LONG_NAME;
    if (stress.shortName && i === 2) car.driverName = SHORT_NAME;
    if (stress.bigNumber && i === 3) car.carNumber = BIG_NUMBER;
    if (stress.noTeam) car.team = null;
    // Cars 1, 4, 7 and so on. `nullTiming` takes 0, 3, 6, so the two never meet on one car.
    if (stress.slowLap && i % 3 === 1 && car.lastLapTimeSec !== null) car.lastLapTimeSec += SLOW_LAP_SEC;
    // Leaves the callback for this car only. Whatever is added below this line reaches just every
    // third car, and only with `nullTiming`.
    if (!stress.nullTiming || i % 3 !== 0) return;
    car.bestLapTimeSec = null;
    car.lastLapTimeSec = null;
    car.bestQualLapTimeSec = null;
    car.gapToLeaderSec = null;
    car.intervalSec = null;
  });
}
