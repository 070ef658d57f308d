// What a race is doing, asked of the session in the order of a race, then of its cars. Whoever compares the phase by himself
// forgets a case: practice, a flag before the winner is home, a race of which nothing is known yet.
import { isCautionFlag, isPlaced, type RacePhase, type SessionKind, type SimFlag } from '../domain/enums.ts';
import type { SessionPayload } from '../domain/live/payloads.ts';
import type { ResultRow } from '../domain/live/raceRecords.ts';
import type { SimCar } from '../domain/live/simState.ts';

/** Practice or qualifying; an unknown session is neither. */
export function isNonRace(kind: SessionKind): boolean {
  return kind === 'practice' || kind === 'qualifying';
}

/** On the grid or behind the pace car: nothing of the race has been driven yet. */
export function isBeforeStart(kind: SessionKind, phase: RacePhase): boolean {
  return kind === 'race' && phase === 'pre';
}

/** Times and gaps mean something: always but before the start of a race. */
export function pitTimingLive(kind: SessionKind, phase: RacePhase): boolean {
  return kind !== 'unknown' && !isBeforeStart(kind, phase);
}

/** Where a car stands in the pits is told while its result is open: not on the grid, nor where it parks after the flag. */
export function pitsAreNews(car: Pick<SimCar, 'finish'>, kind: SessionKind, phase: RacePhase): boolean {
  const isOver = isNonRace(kind) ? isFlagOut(phase) : isCooldown(phase);
  return pitTimingLive(kind, phase) && !isHome(car) && !isOver;
}

/** A race that has begun, also once it is over: it has a running order of its own, with places gained, movers and the like. */
export function isRaceLive(kind: SessionKind, phase: RacePhase): boolean {
  return kind === 'race' && (phase === 'racing' || isFlagOut(phase));
}

/** The race is on, and its end isn't: under green and under caution. */
export function isRacing(kind: SessionKind, phase: RacePhase): boolean {
  return kind === 'race' && phase === 'racing';
}

/** The clock ends it, though it may have a number of laps, too, which it won't reach: "45 minutes, but at most 100 laps". */
export function endsByClock({
  countdownBinding,
  isTimedSession,
}: Pick<SessionPayload, 'countdownBinding' | 'isTimedSession'>): boolean {
  return countdownBinding === null ? isTimedSession : countdownBinding === 'time';
}

/** Laps of the session are being driven, also those that somebody finishes after the flag. */
export function isUnderWay(phase: RacePhase): boolean {
  return phase === 'racing' || phase === 'checkered';
}

/** The chequered flag, also while the winner is still on his way. The flag itself is out a moment before the phase tells. */
export function isFlagOut(phase: RacePhase | undefined, flag?: SimFlag): boolean {
  return phase === 'checkered' || phase === 'cooldown' || flag === 'checkered';
}

/** `timedFinalLap`: the clock of a timed race has run out. */
export function isFinalLapNow(
  kind: SessionKind,
  phase: RacePhase,
  flag: SimFlag,
  someFinished: boolean,
  timedFinalLap = false,
): boolean {
  if (kind !== 'race' || isCautionFlag(flag) || raceIsOver(kind, phase, flag, someFinished)) return false;
  // The chequered flag is out before the session and the winner's finish tell of it.
  return flag === 'white' || timedFinalLap || isFlagOut(phase, flag);
}

/** The winner is home. The chequered flag alone is not enough: it is shown before. */
export function raceIsOver(
  kind: SessionKind,
  phase: RacePhase,
  flag: SimFlag,
  someFinished: boolean,
): boolean {
  if (kind !== 'race') return false;
  return isCooldown(phase) || (someFinished && isFlagOut(phase, flag));
}

/** The session is over for everybody. */
export function isCooldown(phase: RacePhase): boolean {
  return phase === 'cooldown';
}

/** The race is over for everybody: from here on results and podium come up by themselves. */
export function isRaceFinished(kind: SessionKind, phase: RacePhase): boolean {
  return kind === 'race' && isCooldown(phase);
}

/** Has a place and keeps it. */
export function isClassified(car: Pick<SimCar, 'position' | 'carFlag'>): boolean {
  return isPlaced(car.position) && car.carFlag !== 'dsq';
}

/** A car that is in the pit lane for less than this was never there: the simulator blinks. */
export const PIT_BLIP_SEC = 1;

/** The car has taken the flag. From the winner's finish on every car has a record of it, also those that still race. */
export function isHome({ finish }: Pick<SimCar, 'finish'>): boolean {
  return finish?.status === 'finished';
}

export function finishSeen(cars: readonly Pick<SimCar, 'finish'>[]): boolean {
  return cars.some(isHome);
}

/** Counting began during the race, so the tally may lack laps under caution, and changes of the lead. */
export function isRaceTallyPartial(session: Pick<SessionPayload, 'raceStats' | 'resultsOfficial'>): boolean {
  return (session.raceStats?.countedFromLap ?? 0) > 1 && !session.resultsOfficial;
}

/** The number of cautions may lack some. */
export function isCautionTallyPartial(
  session: Pick<SessionPayload, 'raceStats' | 'resultsOfficial'>,
): boolean {
  return isRaceTallyPartial(session) && !session.raceStats?.cautionsKnown;
}

/** Connections blink: who is back sooner never left. */
const LEFT_SEC = 3;

/** Whoever drives that car is most likely back in a moment. */
export function isConnectionBlinking({ outOfWorldSec }: Pick<SimCar, 'outOfWorldSec'>): boolean {
  return outOfWorldSec !== undefined && outOfWorldSec < LEFT_SEC;
}

/** Towed or retired. Where a car goes after its finish is no matter. */
export function isNotRunning(
  car: Pick<SimCar, 'finish' | 'trackLoc' | 'liveRoad' | 'outOfWorldSec'>,
  nonRace: boolean,
): boolean {
  if (nonRace) return false;
  if (car.finish) return car.finish.status === 'retired';
  return (car.liveRoad ?? car).trackLoc === 'not-in-world' && !isConnectionBlinking(car);
}

/** It isn't running, and won't come back. */
export function isLost(
  { finish, outOfWorldSec }: Pick<SimCar, 'finish' | 'outOfWorldSec'>,
  towToDnfSec: number,
): boolean {
  return finish?.status === 'retired' || (outOfWorldSec !== undefined && outOfWorldSec >= towToDnfSec);
}

/** Of a result: whoever leaves after taking the flag has finished all the same. */
export function gaveUpRace({
  disconnected,
  retired = false,
  lapsDown,
  homeAtSec,
}: Pick<ResultRow, 'disconnected' | 'retired' | 'lapsDown' | 'homeAtSec'>): boolean {
  return (disconnected || retired) && homeAtSec === undefined && lapsDown !== 0;
}

const liveSources = new Set<unknown>(['irsdk', 'assetto-corsa', 'acc', 'ac-evo']);

/** Whether the telemetry comes from a simulator; the simulated race doesn't. */
export function isLiveSimSource(source: string | null | undefined): boolean {
  return liveSources.has(source);
}

/** A driver who can score in a championship. */
export function isStandingsEntrant(car: Pick<SimCar, 'position' | 'custId' | 'isSpectator'>): boolean {
  return isPlaced(car.position) && car.custId > 0 && !car.isSpectator;
}
