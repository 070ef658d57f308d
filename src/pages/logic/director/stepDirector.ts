// One tick of the automatic director: whether the camera should move, where to, and why. It is called a few times a
// second and whenever an incident is found. Who calls it sends the command and notes the cut.
import { isCautionFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { AutoDirector, CameraSelection, CameraSituation } from '#common/domain/scene/autoDirector.ts';
import { isSelectionEmpty } from '#common/domain/scene/isSelectionEmpty.ts';
import { findBattleGroups } from '#common/race/battles.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { isHome } from '#common/race/raceStates.ts';
import { gapToLeader } from '#common/race/relativeGap.ts';
import { countAirTime } from './airTime.ts';
import { cameraTriggerKind } from './cameraTriggerKind.ts';
import type { CameraTrigger } from './cameraTriggers.ts';
import { type DirectorBattle, type DirectorContext, isInPits, isParked } from './directorContext.ts';
import { engineActiveFor } from './directorGates.ts';
import { type DirectorMemory, forgetNews, noteOperatorsShot } from './directorMemory.ts';
import type { DirectorTick, DirectorView } from './directorTick.ts';
import { eligibleCarSet } from './eligibleCars.ts';
import { choosesNobody } from './filterOverlayCars.ts';
import { findTrigger } from './findTrigger.ts';
import { pickNextCar } from './pickNextCar.ts';
import { FINISH_SEC, momentOfRace } from './raceMoments.ts';
import { type CameraCandidate, isBattleReason, scoreCameraTargets } from './scoreCameraTargets.ts';

export interface DirectorCut {
  carIdx: number;
  situation: CameraSituation;
  /** For the operator to read. */
  reason: string;
}

export interface DirectorDecision {
  /** Null: the shot stays. */
  cut: DirectorCut | null;
  /** Where the next cut would go if nothing happens until then. */
  next: DirectorCut | null;
}

/** The simulator tells this much after a cut which car it shows, ms. */
const FOCUS_LAG_MS = 2000;
/** A car this near to the followed one is in the picture. */
const IN_PICTURE_SEC = 0.5;
/** After the start or a restart the picture stays for a while. */
const MOMENT_HOLD_MS = 8000;
/** A winner drives past the line and lifts his hand. */
const CHEER_MS = 5000;
/** The line itself is worth seeing: who came second may have been on air. */
const LINE_MS = 1500;
/** The reason for a car that just drives around. */
const NO_STORY = 'variety';
const nothing: DirectorDecision = { cut: null, next: null };
const nobody: CameraSelection = { classIds: [], carNumbers: [], teams: [], driverNames: [] };

/** Changes the memory. */
export function stepDirector(
  memory: DirectorMemory,
  view: DirectorView,
  asked: AutoDirector,
  now: number,
): DirectorDecision {
  const settings = choosesNobody(view.standings, asked.selection) ? { ...asked, selection: nobody } : asked;
  const elapsedMs = memory.tickedAt === null ? 0 : now - memory.tickedAt;
  memory.tickedAt = now;
  const { config, selection, selectionScope, includeClassLeaders, favourWholeField } = settings;
  if (!settings.enabled || view.inReplay || !engineActiveFor(view.sessionKind, config)) {
    forgetNews(memory);
    return nothing;
  }

  const cars = view.standings.filter((car) => !isParked(car, view.sessionKind));
  const context: DirectorContext = {
    battles: fightsOf(view, config.battleCloseSec),
    // What happens in the pits has a weight of its own.
    incidents: view.incidents.filter(({ kind }) => kind !== 'pit'),
    lapsRemaining: view.lapsRemaining,
    underCaution: isCautionFlag(view.flag),
    now,
  };
  const scored = scoreCameraTargets(
    cars,
    selection,
    selectionScope,
    context,
    config,
    includeClassLeaders,
    favourWholeField,
  );
  const candidates = inFront(scored, view, config.frontRunningTo);
  const onAirIdx = carOnAir(memory, view, now);
  const tick: DirectorTick = {
    memory,
    view,
    settings,
    context,
    candidates,
    onAirIdx,
    onAir: scored.find(({ carIdx }) => carIdx === onAirIdx) ?? null,
    companions: companionsOf(onAirIdx, cars, context.battles),
    eligible: eligibleCarSet(cars, selection, selectionScope, includeClassLeaders, favourWholeField),
    now,
  };
  countAirTime(tick, elapsedMs);
  if (!settings.armed || view.isOperatorsShot) {
    noteOperatorsShot(memory, view.focusedCarIdx, now);
    forgetNews(memory);
    return { cut: null, next: nextCut(tick) };
  }
  const winnerIdx = winnerToShow(tick);
  if (winnerIdx !== null) {
    memory.cheerUntil = now + CHEER_MS;
    return { cut: cutTo(tick, winnerIdx, 'lead', 'winner'), next: null };
  }
  // Whatever is on air as he comes over the line stays until he takes it.
  if (memory.winner && now - memory.winner.at < LINE_MS) return nothing;
  if (now < memory.cheerUntil && (memory.winner || view.flag === 'checkered')) return nothing;
  const moment = momentOfRace(view);
  if (moment && tick.eligible.has(moment.carIdx)) {
    // Who fights for the win may change places on the last metres: the picture stays with them.
    const isBeside = tick.companions.has(moment.carIdx) && now - memory.lastCutAt < FINISH_SEC * 1000;
    const isShown = moment.carIdx === onAirIdx || (view.finalLap && isBeside);
    if (isShown) {
      memory.nextCutAt = Math.max(memory.nextCutAt, now + MOMENT_HOLD_MS);
      memory.cheerUntil = now + CHEER_MS;
    } else if (mayLeave(tick)) return { cut: cutTo(tick, moment.carIdx, 'lead', 'leader'), next: null };
    // Only an accident at the start is worth more.
    if (isShown && !view.startLight) return nothing;
  }
  const nextCar = pickNextCar(tick);
  const trigger = findTrigger(tick, nextCar);
  const next = nextCar && cutToCandidate(tick, nextCar);
  if (trigger) return { cut: cutTo(tick, trigger.carIdx, trigger.kind, trigger.reason), next };
  const talker = view.radioTransmitCarIdx;
  if (
    config.followRadio &&
    talker !== null &&
    talker !== onAirIdx &&
    mayTalk(tick, talker) &&
    mayLeave(tick)
  ) {
    return { cut: cutTo(tick, talker, 'radio', 'radio'), next };
  }
  return isShotOver(tick, next) ? { cut: next, next: null } : { cut: null, next };
}

/** Two by two: in a long train one close pair says nothing about the others. Who turns into the pits is let past. */
function fightsOf({ standings, sessionKind }: DirectorView, closeSec: number): DirectorBattle[] {
  return findBattleGroups(standings, closeSec, sessionKind).flatMap(({ className, cars }) =>
    cars.flatMap(({ car, gapAhead }, i) => {
      const ahead = cars[i - 1]?.car;
      if (!ahead || gapAhead === null || isInPits(ahead) || isInPits(car)) return [];
      return { className, minGap: gapAhead, cars: [{ car: ahead }, { car }] };
    }),
  );
}

/** Who has chosen cars wants to hear those. */
function mayTalk({ candidates, settings, eligible }: DirectorTick, carIdx: number): boolean {
  const isChosen = candidates.some((candidate) => candidate.carIdx === carIdx && candidate.selected);
  return eligible.has(carIdx) && (isChosen || isSelectionEmpty(settings.selection));
}

/** The winner, when another car was on air as he came over the line. */
function winnerToShow({ memory, view, eligible, onAirIdx, now }: DirectorTick): number | null {
  const first = view.standings.find(({ position }) => position === 1);
  // The flag may come later: it is told apart from the cars.
  if (view.sessionKind !== 'race' || first?.finish?.status !== 'finished') return null;
  memory.winner ??= { carIdx: first.carIdx, at: now, isShown: false };
  const { winner } = memory;
  if (winner.isShown || now - winner.at < LINE_MS) return null;
  winner.isShown = true;
  return winner.carIdx !== onAirIdx && eligible.has(winner.carIdx) ? winner.carIdx : null;
}

/** Where the camera would go now. */
function nextCut(tick: DirectorTick): DirectorCut | null {
  const picked = pickNextCar(tick);
  return picked && cutToCandidate(tick, picked);
}

function cutToCandidate(tick: DirectorTick, candidate: CameraCandidate): DirectorCut {
  const { carIdx, reasons } = candidate;
  return cutTo(tick, carIdx, storyOf(candidate), reasons.join(', ') || NO_STORY);
}

function storyOf({ reasons }: CameraCandidate): 'battle' | 'lead' | null {
  if (reasons.some(isBattleReason)) return 'battle';
  return reasons.some((reason) => reason.endsWith('leader')) ? 'lead' : null;
}

/** The end of a race belongs to those in front, and then to those who still fight their way to the line. */
function inFront(candidates: readonly CameraCandidate[], view: DirectorView, frontRunningTo: number) {
  if (view.standings.some((car) => car.position === 1 && isHome(car))) {
    const home = new Set(view.standings.filter(isHome).map(({ carIdx }) => carIdx));
    const coming = candidates.filter(({ carIdx }) => !home.has(carIdx));
    return coming.some(({ reasons }) => reasons.some(isBattleReason)) ? coming : candidates;
  }
  if (!view.finalLap) return candidates;
  const front = candidates.filter(({ carIdx }) => {
    const position = carByIdx(view.standings, carIdx)?.position ?? 0;
    return position >= 1 && position <= frontRunningTo;
  });
  return front.length > 0 ? front : candidates;
}

/** The shot has had its shortest time. */
function mayLeave({ memory, settings, now }: DirectorTick): boolean {
  return now - memory.lastCutAt >= settings.config.minOnAirSec * 1000;
}

function isShotOver(tick: DirectorTick, next: DirectorCut | null): boolean {
  const { memory, settings, context, onAir, now } = tick;
  if (now >= memory.nextCutAt) return true;
  // It has left the track.
  if (!onAir) return mayLeave(tick);
  if (onAir.reasons.length > 0) memory.coldSince = null;
  else memory.coldSince ??= now;
  const isCold = memory.coldSince !== null && now - memory.coldSince >= settings.config.releaseColdSec * 1000;
  // Behind a pace car nobody has more to show.
  return isCold && !context.underCaution && next?.reason !== NO_STORY && mayLeave(tick);
}

function carOnAir(memory: DirectorMemory, view: DirectorView, now: number): number | null {
  const isSettled = now - memory.lastCutAt > FOCUS_LAG_MS;
  return (isSettled ? view.focusedCarIdx : null) ?? memory.currentCarIdx ?? view.focusedCarIdx;
}

/** Whoever fights with the car, or is near it on the road in another class. */
function companionsOf(
  carIdx: number | null,
  cars: readonly StandingsCar[],
  battles: readonly DirectorBattle[],
): Set<number> {
  const followed = carByIdx(cars, carIdx);
  const gap = followed && gapToLeader(followed);
  const near = cars.filter((car) => {
    const other = gapToLeader(car);
    return gap !== null && other !== null && Math.abs(other - gap) < IN_PICTURE_SEC;
  });
  const battle = battles.find((one) => one.cars.some(({ car }) => car.carIdx === carIdx));
  return new Set([...near, ...(battle?.cars.map(({ car }) => car) ?? [])].map((car) => car.carIdx));
}

function cutTo(
  { view }: DirectorTick,
  carIdx: number,
  trigger: CameraTrigger['kind'] | 'radio' | null,
  reason: string,
): DirectorCut {
  const { startLight, flag, finalLap } = view;
  const onPitRoad = carByIdx(view.standings, carIdx)?.onPitRoad ?? false;
  const situation = cameraTriggerKind({ trigger, startLight, onPitRoad, flag, finalLap });
  return { carIdx, situation, reason };
}
