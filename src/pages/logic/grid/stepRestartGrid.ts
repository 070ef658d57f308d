// When the line-up for a restart goes on air. The simulator gives out places while the field still sorts itself, so a
// grid has to stand for a while first; what has been on air changes only when cars join.
import { isRestartPace } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import {
  hasPaceSlot,
  isLineupComplete,
  isOnRoad,
  lineupCoverage,
  type RestartGrid,
  restartGrid,
} from './restartGrid.ts';
import { restartLabelKey } from './restartLabelKey.ts';

/** A grid stands so long when (nearly) the whole field is in it … */
const SETTLE_MS = 1500;
const FULL_COVERAGE = 0.9;
/** … and so long when some cars are still missing. */
const PARTIAL_SETTLE_MS = 5000;
const PARTIAL_COVERAGE = 0.75;
/** The field moves once more when the lights of the pace car go out. */
const REVEAL_DELAY_MS = 2000;

export interface RestartLineup {
  grid: RestartGrid;
  fileKey: string;
  doubleFile: boolean;
  /** False for the first start. */
  restart: boolean;
}

export interface RestartGridState {
  /** The last grid that has stood long enough. */
  accepted: RestartLineup | null;
  pending: { sig: string; sinceMs: number; coveredSinceMs: number | null } | null;
  /** The last line-up that was on air. */
  aired: RestartLineup | null;
  sessionKey: string | null;
  caution: boolean;
  oneToGreen: boolean;
  revealAtMs: number | null;
  /** The text of the last formation. */
  formation: string | null;
  /** Cars that have been off the road since the caution began. */
  pitCycle: ReadonlySet<number>;
}

export const initialRestartGrid: RestartGridState = {
  accepted: null,
  pending: null,
  aired: null,
  sessionKey: null,
  caution: false,
  oneToGreen: false,
  revealAtMs: null,
  formation: null,
  pitCycle: new Set(),
};

export interface RestartMoment {
  nowMs: number;
  sessionKey: string | null;
  caution: boolean;
  /** One lap to go until the green flag. */
  oneToGreen: boolean;
}

export interface RestartGridStep {
  state: RestartGridState;
  /** The accepted line-up, on air or not. */
  settled: RestartLineup | null;
  onAir: RestartLineup | null;
  /** When the pending grid will have stood long enough. */
  settlesAtMs: number | null;
  /** When to step again, if no data comes before. */
  wakeAtMs: number | null;
}

export function stepRestartGrid(
  cars: readonly StandingsCar[],
  paceMode: number | null,
  before: RestartGridState,
  moment: RestartMoment,
): RestartGridStep {
  const { nowMs } = moment;
  const fileKey = restartLabelKey(paceMode);
  const doubleFile = fileKey === 'overlay.restart.doubleFile';
  const lineup = fileKey && {
    grid: restartGrid(cars),
    fileKey,
    doubleFile,
    restart: isRestartPace(paceMode),
  };
  const followed = followRace(before, fileKey, cars, moment);
  const isComplete = lineup && isLineupComplete(lineup.grid, doubleFile, cars, followed.pitCycle);
  const state = { ...followed, ...(isComplete ? settle(followed, lineup, cars, nowMs) : { pending: null }) };

  const { accepted: settled, pending, revealAtMs } = state;
  const settlesAtMs = settleTime(pending, nowMs);
  const revealsAtMs = revealAtMs === null ? nowMs : revealAtMs + REVEAL_DELAY_MS;
  const isSingleRestart = lineup && !doubleFile && lineup.restart;
  if (!state.aired && nowMs < revealsAtMs && (pending || isSingleRestart)) {
    const wakeAtMs = Math.min(revealsAtMs, settlesAtMs ?? revealsAtMs);
    return { state, settled, onAir: null, settlesAtMs, wakeAtMs };
  }
  const current = settled && isCurrent(settled, fileKey, cars, moment.caution) ? settled : null;
  const onAir = state.aired ? steady(state.aired, current, fileKey) : current;
  const aired = revealAtMs === null ? state.aired : onAir;
  return { state: { ...state, aired }, settled, onAir, settlesAtMs, wakeAtMs: settlesAtMs };
}

/** Forgets what belongs to an earlier session, caution or formation. */
function followRace(
  before: RestartGridState,
  fileKey: string | null,
  cars: readonly StandingsCar[],
  { nowMs, sessionKey, caution, oneToGreen }: RestartMoment,
): RestartGridState {
  const startsAfresh = sessionKey !== before.sessionKey || (caution && !before.caution);
  const isReformed = startsAfresh || (fileKey !== null && fileKey !== before.formation);
  const isLastLap = oneToGreen && !before.oneToGreen;
  const away = cars.filter((car) => !isOnRoad(car)).map((car) => car.carIdx);
  return {
    accepted: isReformed ? null : before.accepted,
    pending: isReformed ? null : before.pending,
    aired: startsAfresh || isLastLap ? null : before.aired,
    sessionKey,
    caution,
    oneToGreen,
    revealAtMs: isLastLap ? nowMs : startsAfresh ? null : before.revealAtMs,
    formation: fileKey ?? before.formation,
    pitCycle: new Set(startsAfresh ? away : [...before.pitCycle, ...away]),
  };
}

function settle(
  { accepted, pending, pitCycle }: RestartGridState,
  lineup: RestartLineup,
  cars: readonly StandingsCar[],
  nowMs: number,
): Pick<RestartGridState, 'accepted' | 'pending'> {
  const sig = signature(lineup);
  if (accepted && signature(accepted) === sig) return { accepted: lineup, pending: null };
  const same = pending?.sig === sig ? pending : null;
  const sinceMs = same?.sinceMs ?? nowMs;
  const coverage = lineupCoverage(lineup.grid, cars, pitCycle);
  // Cars that left the pits count as well here, or a handful of cars would make a grid.
  const isMostOfField = lineupCoverage(lineup.grid, cars) >= PARTIAL_COVERAGE;
  const coveredSinceMs = isMostOfField && coverage >= FULL_COVERAGE ? (same?.coveredSinceMs ?? nowMs) : null;
  const hasSettled =
    (coveredSinceMs !== null && nowMs - coveredSinceMs >= SETTLE_MS) ||
    (isMostOfField && coverage >= PARTIAL_COVERAGE && nowMs - sinceMs >= PARTIAL_SETTLE_MS);
  return hasSettled
    ? { accepted: lineup, pending: null }
    : { accepted, pending: { sig, sinceMs, coveredSinceMs } };
}

/** Null once it has passed: then only new data can help, and nobody should wait for it in a busy loop. */
function settleTime(pending: RestartGridState['pending'], nowMs: number): number | null {
  if (!pending) return null;
  const { sinceMs, coveredSinceMs } = pending;
  const atMs = coveredSinceMs === null ? sinceMs + PARTIAL_SETTLE_MS : coveredSinceMs + SETTLE_MS;
  return atMs > nowMs ? atMs : null;
}

/** Whether the line-up still is what the field does; under caution all of its cars must still be in line. */
function isCurrent(
  { fileKey, grid }: RestartLineup,
  formation: string | null,
  cars: readonly StandingsCar[],
  caution: boolean,
): boolean {
  if (formation && formation !== fileKey) return false;
  if (!caution) return true;
  const inLine = new Set(cars.filter((car) => isOnRoad(car) && hasPaceSlot(car)).map((car) => car.carIdx));
  return carsOf(grid).every((carIdx) => inLine.has(carIdx));
}

/** What viewers have seen stays, unless the formation changes or more cars join. */
function steady(
  aired: RestartLineup,
  current: RestartLineup | null,
  formation: string | null,
): RestartLineup {
  if (!current) return aired;
  if (formation && formation !== aired.fileKey) return current;
  return signature(current) === signature(aired) || hasGrown(aired, current) ? current : aired;
}

function hasGrown(aired: RestartLineup, current: RestartLineup): boolean {
  const cars = new Set(carsOf(current.grid));
  return (
    current.fileKey === aired.fileKey &&
    current.grid.count > aired.grid.count &&
    carsOf(aired.grid).every((carIdx) => cars.has(carIdx))
  );
}

function carsOf({ inside, outside }: RestartGrid): number[] {
  return [...inside, ...outside].map(({ car }) => car.carIdx);
}

function signature({ fileKey, restart, grid }: RestartLineup): string {
  const line = (entries: RestartGrid['inside']) =>
    entries.map(({ car, rawRow }) => `${car.carIdx}@${rawRow}`).join();
  return [fileKey, restart ? 'R' : 'S', line(grid.inside), line(grid.outside)].join('|');
}
