// The timing board that guests see, made from the race as the graphics show it.
import { isPlaced, type SessionKind } from '#common/domain/enums.ts';
import type {
  DriverBest,
  DriverChange,
  SimCar,
  SimState,
  StintRecord,
} from '#common/domain/live/simState.ts';
import { type RelayRowField, relayRowManifest } from '#common/domain/remote.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { TrackEntry } from '#common/domain/tracks.ts';
import { leaderLap } from '#common/race/laps.ts';
import { isCautionTallyPartial, isNonRace } from '#common/race/raceStates.ts';
import { stageLapsToGo, stagePosition } from '#common/race/stages.ts';
import { stopCount } from '#common/race/stopCount.ts';
import { lapCountOf } from '../../race/model/lapCount.ts';

/**
 * Both numbers are needed to tell one session from another: either may stay the same while the
 * other changes, so isSameSession compares the pair.
 */
export interface SessionIdentity {
  subSessionId: number;
  sessionNum: number;
}

/**
 * The copied fields are limited to those in RelayRowField. pitStopCount is taken out and declared
 * again because a row may hold null there.
 */
export type BoardRow = Omit<Pick<SimCar, RelayRowField>, 'pitStopCount'> & {
  /** Null where none are counted. */
  pitStopCount: number | null;
};

export interface RelayBoard {
  sessionIdentity: SessionIdentity;
  /**
   * Derived from what boardHeader returns, so a field added or renamed there changes this type
   * with it.
   */
  header: ReturnType<typeof boardHeader>;
  rows: readonly BoardRow[];
  director: Pick<SimState, 'focusedCarIdx' | 'camGroupNumber'> & { replayState: string };
  /** These lists are there when something is in them. */
  driverChanges?: readonly DriverChange[];
  driverBests?: readonly Omit<DriverBest, 'custId' | 'country'>[];
  stintHistory?: readonly StintRecord[];
  /**
   * buildRelayBoard sets neither this nor the two fields below, so a board fresh from it lacks all
   * three.
   */
  incidents?: readonly BoardIncident[];
  league?: object;
  driverProfiles?: object;
}

/**
 * Only id has a known type here. Whoever reads another field gets unknown and has to check it
 * first.
 */
export interface BoardIncident {
  readonly id: number | string;
  readonly [field: string]: unknown;
}

export interface BoardOptions {
  /** Ratings and licences are for invited guests, unless the operator shows them to everybody. */
  includeRatings: boolean;
  seriesName: string | null;
  /**
   * Without an outline the header carries null for path, offset and direction alike.
   */
  trackOutline: Pick<TrackEntry, 'path' | 'offset' | 'direction'> | null;
  announcement: string | null;
  units: SceneConfig['units'];
}

/**
 * Builds a new board from one state without changing that state. Rows keep the order of state.cars
 * and aren't sorted by place. Spreading false adds nothing, so an empty list leaves its key out
 * altogether instead of sending an empty array.
 */
export function buildRelayBoard(state: SimState, options: BoardOptions): RelayBoard {
  const { driverChanges, driverBests, stintHistory } = state;
  return {
    sessionIdentity: { subSessionId: state.subSessionId, sessionNum: state.sessionNum },
    header: boardHeader(state, options),
    rows: state.cars.map((car) => boardRow(car, state.sessionKind, options.includeRatings)),
    director: {
      focusedCarIdx: state.focusedCarIdx,
      camGroupNumber: state.camGroupNumber,
      replayState: state.replay.state,
    },
    ...(driverChanges.length > 0 && { driverChanges }),
    // Nobody learns here who is which member of the simulator.
    ...(driverBests.length > 0 && {
      driverBests: driverBests.map(({ custId: _, country: _country, ...best }) => best),
    }),
    ...(stintHistory.length > 0 && { stintHistory }),
  };
}

export function isSameSession(one: SessionIdentity, other: SessionIdentity): boolean {
  return one.subSessionId === other.subSessionId && one.sessionNum === other.sessionNum;
}

function boardHeader(state: SimState, { seriesName, trackOutline, announcement, units }: BoardOptions) {
  return {
    sessionKind: state.sessionKind,
    trackName: state.trackName,
    seriesName,
    flag: state.flag,
    racePhase: state.racePhase,
    airTempC: state.airTempC,
    trackTempC: state.trackTempC,
    trackWetness: state.trackWetness,
    units,
    trackPath: trackOutline?.path ?? null,
    trackPathOffset: trackOutline?.offset ?? null,
    trackPathDirection: trackOutline?.direction ?? null,
    isTimedSession: state.isTimedSession,
    announcement,
    sessionLapsTotal: state.sessionLapsTotal,
    sessionLapsRemaining: state.sessionLapsRemaining,
    sessionTimeRemainingSec: state.sessionTimeRemainingSec,
    countdownBinding: state.countdownBinding,
    ...boardStageInfo(state),
  };
}

/**
 * Kept to what the stage computation reads, so a caller can pass less than a whole SimState, with
 * cars that have just a position and a lap.
 */
type StageFields = Pick<
  SimState,
  | 'stageBoundariesFrozen'
  | 'cautionCount'
  | 'sessionLapsTotal'
  | 'sessionLapsRemaining'
  | 'sessionResults'
  | 'raceStats'
  | 'resultsOfficial'
  | 'replay'
> & { readonly cars: readonly Pick<SimCar, 'position' | 'lap'>[] };

/** All but the cautions is null in a race without stages, and they are where nobody has counted them all. */
export function boardStageInfo(state: StageFields) {
  const { stageBoundariesFrozen: ends = [], sessionLapsTotal: total } = state;
  const cautionCount = isCautionTallyPartial(state) ? null : state.cautionCount;
  if (ends.length === 0) return { cautionCount, stageNum: null, stageLapsToEnd: null, stageTotal: null };
  // There may be no car in first place; then leader is undefined, and if leaderLap finds no lap
  // either, the stage is worked out for lap 1.
  const leader = state.cars.find(({ position }) => position === 1);
  const lap = leaderLap(lapCountOf(state), leader?.lap) ?? 1;
  // The list holds the ends of all stages but the last, which runs to the finish: two ends make a
  // stageTotal of 3.
  const position = stagePosition(ends, lap, total);
  return {
    cautionCount,
    stageNum: position.stage,
    stageLapsToEnd: stageLapsToGo(position),
    stageTotal: ends.length + 1,
  };
}

/**
 * Copies the listed fields first and then overwrites some of them, so the corrections have to stay
 * below the loop.
 */
function boardRow(car: SimCar, kind: SessionKind, includeRatings: boolean): BoardRow {
  const row: Partial<Record<RelayRowField, unknown>> = {};
  // The manifest decides what leaves this machine: a new field of SimCar doesn't reach guests
  // until it is listed there.
  for (const field of relayRowManifest) row[field] = car[field];
  if (!includeRatings) {
    // Set to null, not deleted, so rows have the same fields for all guests.
    row.iRating = null;
    row.licString = null;
  }
  row.position = placeOrNone(car.position);
  row.classPosition = placeOrNone(car.classPosition);
  row.pitStopCount = stopCount(car, isNonRace(kind));
  // Rounded to hundredths of a lap: 0.4567 becomes 0.46, and 0.997 becomes 1.
  row.lapDistPct = Math.round(car.lapDistPct * 100) / 100;
  // Null has to be kept apart, since Math.round would turn it into 0, a stint that has just begun.
  row.stintTimeSec = car.stintTimeSec === null ? null : Math.round(car.stintTimeSec);
  return row as BoardRow;
}

/** Guests know a car without a place by its place 0. */
function placeOrNone(place: number): number {
  return isPlaced(place) ? place : 0;
}
