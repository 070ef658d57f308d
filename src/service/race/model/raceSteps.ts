// Runs everything that is counted along a race over one snapshot, in the order in which one builds on the other.
import { isCautionFlag, isUnderCaution, type SimFlag } from '#common/domain/enums.ts';
import type { RaceControlBlock } from '#common/domain/live/raceRecords.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { mapSame } from '#common/lib/mapSame.ts';
import { leaderLapsDone } from '#common/race/laps.ts';
import { finishSeen, isRacing, raceIsOver } from '#common/race/raceStates.ts';
import { epochSessionKey, historySessionKey } from '#common/race/sessionKeys.ts';
import { stageLaps } from '#common/race/stages.ts';
import type { Log } from '../contracts.ts';
import { type CautionState, stepCautions } from '../steppers/cautions.ts';
import { type ClassLeadersState, classLeadersView, stepClassLeaders } from '../steppers/classLeaders.ts';
import { withCurrentNames } from '../steppers/currentNames.ts';
import { createFreePassTracker, stepFreePass, withoutOldMarks } from '../steppers/freePass.ts';
import { lapLeader } from '../steppers/lapFirst.ts';
import { type LapReadoutHoldState, stepLapReadoutHold } from '../steppers/lapReadoutHold.ts';
import { type LeaderLapGateState, leaderPackLaps, stepLeaderLapGate } from '../steppers/leaderLapGate.ts';
import { createOvertakeTracker, stepOvertakes } from '../steppers/overtakes.ts';
import { type PitCycle, pitCycleView, stepPitCycle } from '../steppers/pitCycle.ts';
import { type PositionHistoryState, stepPositionHistory } from '../steppers/positionHistory.ts';
import {
  type CautionLatch,
  type RaceStatsState,
  stepCautionLatch,
  stepRaceStats,
  type UnseenLaps,
} from '../steppers/raceStats.ts';
import {
  compareRaceStats,
  displayedCautionCount,
  type RaceStatsReference,
  raceStatsView,
} from '../steppers/simRaceStats.ts';
import { type StageState, stepStages } from '../steppers/stages.ts';
import { stepOutOfWorld, withOutOfWorldSec } from './outOfWorld.ts';

/** Where each count stands. Replays leave all but the cautions alone, so that it goes on where the live race left it. */
export interface RaceSteps {
  /** `epochSessionKey` of the race; each race has steps of its own. */
  readonly sessionKey: string;
  cautions?: CautionState;
  /** The operator's correction of the caution count. */
  cautionAdjust: number;
  /**
   * Set as soon as the operator corrects the count, even if the correction comes to zero;
   * `enrichState` passes it on inside `raceStats`.
   */
  cautionsKnown?: true;
  /**
   * Its lap also tells `RaceModel` when the leader has begun another one and the race is to be
   * remembered again.
   */
  gate?: LeaderLapGateState;
  readoutHold?: LapReadoutHoldState;
  /** The most time that was left of the session since it began. */
  longestTimeLeftSec?: number;
  isWhiteOut?: boolean;
  stages?: StageState;
  cautionLatch?: CautionLatch;
  /**
   * Missing until the first snapshot was counted. `RaceModel` takes that as the sign to count a
   * snapshot even from a replay.
   */
  stats?: RaceStatsState;
  classLeaders?: ClassLeadersState | undefined;
  /**
   * Noted by `RaceModel` while a replay is shown; `stepRaceStats` reads it once live snapshots
   * come again.
   */
  unseenLaps?: UnseenLaps | undefined;
  simStats?: RaceStatsReference;
  /**
   * Changed between snapshots too, when the operator sends a strategy command.
   */
  pitCycle?: PitCycle;
  positions?: PositionHistoryState;
  /**
   * The two trackers are changed in place by their steppers, so they are never reassigned and what
   * the steppers return is not the new state.
   */
  readonly freePass: ReturnType<typeof createFreePassTracker>;
  readonly overtakes: ReturnType<typeof createOvertakeTracker>;
  /** Car index → session time at which the car left the world. */
  outOfWorld: ReadonlyMap<number, number>;
}

/**
 * `state.flag` stays the simulator's own. A flag that is only tried out arrives in `flag` alone
 * and so can't add to the cautions or laps counted from `state`.
 */
export interface StepInput {
  state: SimState;
  live: boolean;
  /** With the operator's test flag. */
  flag: SimFlag;
  config: SceneConfig;
  log: Log;
}

/**
 * Counts that are left out make their steppers start from undefined. The trackers must be new for
 * each race, because a shared one would carry its marks into the next.
 */
export function createRaceSteps(sessionKey = ''): RaceSteps {
  return {
    sessionKey,
    cautionAdjust: 0,
    freePass: createFreePassTracker(),
    overtakes: createOvertakeTracker(),
    outOfWorld: new Map(),
  };
}

/** Changes the steps. Behind a replay too: a caution that begins there would pass for the one before it. */
export function countCautions(steps: RaceSteps, state: SimState): void {
  // Takes the flag of the state, not the operator's test flag.
  steps.cautions = stepCautions(steps.cautions, {
    ...pickSession(state),
    flag: state.flag,
    sessionTimeSec: state.sessionTime,
  });
}

/** Changes the steps. */
export function stepRace(steps: RaceSteps, { state, live, flag, config, log }: StepInput): void {
  const { cars, sessionTime, sessionKind, racePhase } = state;
  const sessionKey = historySessionKey(state);
  // Unlike the plain session numbers, this key tells a race that is run again from the one before
  // it.
  const epochKey = epochSessionKey(state);

  // Comes first because the comparison with the simulator's statistics further down reads the
  // count of this same snapshot.
  countCautions(steps, state);
  // The clock before the start is another one.
  steps.longestTimeLeftSec =
    racePhase === 'pre' ? 0 : Math.max(steps.longestTimeLeftSec ?? 0, state.sessionTimeRemainingSec ?? 0);
  // White stays out through a yellow that follows it: white, yellow, yellow keeps true. Any other
  // flag ends it, so white, green, yellow gives false.
  steps.isWhiteOut = state.flag === 'white' || (state.flag === 'yellow' && steps.isWhiteOut === true);

  const leader = cars.find((car) => car.position === 1) ?? null;
  const counted = leaderLapsDone(state, leader);
  // Null stands for "no usable lap": there is no count for the leader, or it is negative.
  const raw = counted !== null && counted >= 0 ? counted : null;
  const raceOver = isOver(state);
  // An empty car list doesn't count as everybody having left the world.
  const anyInWorld = cars.length === 0 || cars.some((car) => car.trackLoc !== 'not-in-world');
  // All that is counted by laps below uses the lap this gate lets through, not the raw one, so it
  // has to run before them.
  const gate = stepLeaderLapGate(steps.gate, {
    sessionKey,
    raw,
    sessionTime,
    raceOver,
    leaderPackLaps: leaderPackLaps(cars, leader),
    anyInWorld,
  });
  const { leaderLap, discontinuity } = gate;
  steps.gate = gate.state;
  // Needs the gate's new state: `ahead` tells whether a forward jump is being held back.
  steps.readoutHold = stepLapReadoutHold(steps.readoutHold, {
    sessionKey,
    racing: isRacing(sessionKind, racePhase),
    gateLap: leaderLap,
    discontinuity,
    raw,
    leader,
    sessionTime,
    forwardHeld: gate.state.ahead !== null,
    anyInWorld,
  });

  const onLap = { ...pickSession(state), cars, leaderLap, discontinuity };
  // The boundaries are also joined into the plan's hash: stages ending on laps 60 and 120 give
  // `60|120`, so moving either one gives a different hash.
  const boundaries = stageLaps(
    config.ovalPylon,
    config.autoRaceControl.config.scheduler.stageCautions,
    state.sessionLapsTotal,
  );
  const stages = stepStages(steps.stages, {
    ...onLap,
    racePhase,
    isOff: config.ovalPylon.stageMode === 'off',
    boundaries,
    planHash: boundaries.join('|'),
  });
  // Results keep the names from when they were made, so they are brought up to date here. Identity
  // stands for "unchanged": a result is copied only if its list was replaced, and the stages only
  // if a result was.
  const results = mapSame(stages.results, (result) => {
    const top = withCurrentNames(result.top, cars);
    return top === result.top ? result : { ...result, top };
  });
  steps.stages = results === stages.results ? stages : { ...stages, results };

  const underCaution = isUnderCaution(state.paceMode, state.flag, racePhase);
  // The latched value goes to the race statistics only; the pit cycle and the overtakes take
  // `underCaution` as it is.
  const latched = stepCautionLatch(steps.cautionLatch, { sessionKey, flag: state.flag, underCaution });
  steps.cautionLatch = latched.latch;
  const stats = stepRaceStats(steps.stats, {
    ...onLap,
    leaderCar: lapLeader(leader),
    sessionTime,
    underCaution: latched.underCaution,
    unseenLaps: steps.unseenLaps,
  });
  const leaders = withCurrentNames(stats.leaders, cars);
  steps.stats = leaders === stats.leaders ? stats : { ...stats, leaders };
  steps.classLeaders = stepClassLeaders(steps.classLeaders, {
    ...pickSession(state),
    cars,
    sessionTime,
    raceOver,
  });
  // Compares the count made here, not the displayed one, which itself depends on the outcome of
  // this comparison.
  const compared = compareRaceStats(steps.simStats, {
    sessionKey,
    sessionKind,
    sim: state.simRaceStats ?? null,
    qor: {
      leadChanges: stats.leadChanges,
      lapsUnderCaution: stats.lapsUnderCaution,
      cautionFlags: ownCautionCount(steps),
    },
  });
  steps.simStats = compared.state;
  for (const entry of compared.logs) log('info', 'race-stats-vs-iracing', { ...entry, lap: leaderLap });

  const cfg = config.strategy.pitCycle;
  steps.pitCycle = stepPitCycle(steps.pitCycle, { ...onLap, underCaution, raceOver, cfg });
  steps.positions = stepPositionHistory(steps.positions, { ...onLap, live, sessionTime });

  // The only place where the operator's test flag has an effect: it steers the free pass and stops
  // overtakes, while the pit cycle and the statistics don't see it.
  const stopped = isCautionFlag(flag);
  const onTrack = { sessionKey: epochKey, sessionKind, sessionTime, cars };
  const freePass = stepFreePass(steps.freePass, { ...onTrack, caution: stopped });
  if (freePass) log('info', 'free-pass', { ...freePass, lap: leaderLap });
  stepOvertakes(steps.overtakes, { ...onTrack, racePhase, underCaution: underCaution || stopped });
  steps.outOfWorld = stepOutOfWorld(steps.outOfWorld, state);
}

/** The snapshot with all that was counted. What does not exist yet is undefined. */
export function enrichState(
  steps: RaceSteps,
  state: SimState,
  live: boolean,
  raceControl: RaceControlBlock | null,
): SimState {
  // May be empty before anything was counted; the field is then left out of `raceStats`
  // altogether.
  const classLeaders = classLeadersView(steps.classLeaders);
  const { stages, stats, simStats, pitCycle, freePass, overtakes, outOfWorld } = steps;
  // Sources fill some of these with empty records; only real ones may be seen.
  return {
    ...state,
    cars: withOutOfWorldSec(withoutOldMarks(state.cars, freePass.bits), outOfWorld, state.sessionTime),
    sessionLapsRemaining: heldLapsRemaining(steps, state, live),
    cautionCount: cautionCountNow(steps),
    projectedFreePassCarIdx: freePass.published,
    ...(steps.longestTimeLeftSec && { longestTimeLeftSec: steps.longestTimeLeftSec }),
    ...(steps.isWhiteOut && { isWhiteOut: true }),
    stageResults: stages?.results ?? [],
    stageBoundariesFrozen:
      !stages || stages.planHash === null || stages.isOff ? undefined : stages.boundaries,
    raceStats: {
      ...raceStatsView(stats, simStats),
      ...(classLeaders && { classLeaders }),
      ...(steps.cautionsKnown && { cautionsKnown: true }),
    },
    pitCycle: pitCycleView(pitCycle) ?? undefined,
    pitLog: pitCycle?.pitLog,
    positionHistory: undefined,
    raceControl: raceControl ?? undefined,
    overtakes: overtakes.block ?? undefined,
  };
}

/** As counted here, with the operator's correction. */
export function ownCautionCount({ cautions, cautionAdjust }: RaceSteps): number {
  // A count of 3 with a correction of -1 gives 2. The floor holds when the correction is larger
  // than the count.
  return Math.max(0, (cautions?.count ?? 0) + cautionAdjust);
}

/** As pages show it: the simulator's official count has the last word. */
export function cautionCountNow(steps: RaceSteps): number {
  return displayedCautionCount(ownCautionCount(steps), steps.simStats);
}

/** Laps to go without the simulator's lag behind the leader's crossing, and without laps added after the finish. */
function heldLapsRemaining({ readoutHold, gate }: RaceSteps, state: SimState, live: boolean): number | null {
  // With 200 laps in total and a held lap of 150 this gives 50, even if the simulator still says
  // 51.
  const { sessionLapsTotal: total, sessionLapsRemaining: remaining } = state;
  // In a replay the held laps belong to the live race, and without a total there is nothing to
  // subtract from.
  if (!live || total === null) return remaining;
  const sessionKey = historySessionKey(state);
  if (!isOver(state)) {
    // A lap held for another session is ignored. Timed sessions keep the simulator's number, as
    // their total doesn't decide the end.
    const lap = readoutHold?.sessionKey === sessionKey ? readoutHold.lap : null;
    return lap === null || state.isTimedSession ? remaining : Math.max(0, total - lap);
  }
  const lap = gate?.sessionKey === sessionKey ? gate.lap : null;
  // After the finish the number can only go down: total 200, gate lap 200 and 2 remaining give 0.
  return lap === null || remaining === null ? remaining : Math.min(remaining, Math.max(0, total - lap));
}

/**
 * Shared by the counting and the laps to go, so that both see the race end on the same snapshot.
 */
function isOver({ sessionKind, racePhase, flag, cars }: SimState): boolean {
  return raceIsOver(sessionKind, racePhase, flag, finishSeen(cars));
}

function pickSession({ subSessionId, sessionNum, sessionKind }: SimState) {
  return { subSessionId, sessionNum, sessionKind };
}
