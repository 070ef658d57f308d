// The log of what the race director and the simulator decided: flags, local yellows and penalties.
import { cleanChatText } from '#common/domain/chat.ts';
import type { CarFlag, PenaltyType, SimFlag } from '#common/domain/enums.ts';
import type { PenaltyRecord, RaceControlBlock, RaceCue, RaceTime } from '#common/domain/live/raceRecords.ts';
import type { SimCar, SimState } from '#common/domain/live/simState.ts';
import type { TrackCorner } from '#common/domain/tracks.ts';
import { carByNumber } from '#common/race/carTables.ts';
import { lapOf, leaderLap as leaderLapOf } from '#common/race/laps.ts';
import { PENALTY_REASON_LENGTH } from '#common/race/raceControlFeed.ts';
import { epochSessionKey } from '#common/race/sessionKeys.ts';
import type { IssuedPenalty } from '../contracts.ts';
import { lapCountOf } from '../model/lapCount.ts';
import { leaderByResults } from '../steppers/raceStats.ts';
import { KEPT_CUES, KEPT_OFFERS, KEPT_PENALTIES } from './constants.ts';
import type { CueNews } from './cueNews.ts';
import { type FlagWatch, leaderOf, newFlagWatch, stepFlagCues } from './flagCues.ts';
import { localYellows, newYellowWatch, stepLocalYellows, type YellowWatch } from './localYellows.ts';
import {
  clearPenalties,
  findDisqualification,
  findDriver,
  markCleared,
  newlyFlagged,
  renamePenalties,
} from './penalties.ts';
import { parseStewardCommand } from './stewardCommand.ts';

export interface RaceControlState {
  /** Names this log: readers start afresh when it changes. */
  epoch: number;
  /** The last number given to a cue or a penalty. */
  seq: number;
  /** Null until the first step. */
  sessionKey: string | null;
  cues: RaceCue[];
  penalties: PenaltyRecord[];
  settledOffers: readonly string[];
  flags: FlagWatch;
  yellows: YellowWatch;
  prevCarFlags: Map<number, CarFlag>;
  /** Of the last snapshot. */
  cars: readonly SimCar[];
  sessionTime: number;
  /** Null outside a race. */
  leaderLap: number | null;
  block: RaceControlBlock;
}

export interface RaceControlInput {
  state: SimState;
  /** With the operator's test flag. */
  flag: SimFlag;
  corners: readonly TrackCorner[];
  /** Wall clock, milliseconds. */
  now: number;
}

export interface PenaltyChange {
  /** Absent = the last penalty. */
  seq?: number;
  type?: PenaltyType;
  /** Null takes the reason away. */
  reason?: string | null;
}

/** `epoch`: wall clock, milliseconds. */
export function createRaceControl(epoch: number): RaceControlState {
  const block: RaceControlBlock = {
    epoch,
    sessionKey: '',
    lastSeq: 0,
    penalties: [],
    cues: [],
    localYellows: [],
    raceTime: null,
  };
  return { epoch, seq: 0, sessionKey: null, ...emptySession(), block };
}

function emptySession() {
  return {
    cues: [],
    penalties: [],
    settledOffers: [],
    flags: newFlagWatch(),
    yellows: newYellowWatch(),
    prevCarFlags: new Map<number, CarFlag>(),
    cars: [],
    sessionTime: 0,
    leaderLap: null,
  };
}

/**
 * While a replay of this session plays its cars tell nothing, but flags are called when they are shown: later they would
 * pass for news. True when there is a new block.
 */
export function stepBehindReplay(
  control: RaceControlState,
  { state, flag, now }: Omit<RaceControlInput, 'corners'>,
): boolean {
  const { sessionTime, sessionKind } = state;
  const leaderLap = sessionKind === 'race' ? raceLap(state, leaderLapOf(lapCountOf(state), null)) : null;
  Object.assign(control, { sessionTime, leaderLap });
  const cues = stepFlagCues(control.flags, state, flag);
  addCues(control, cues, now);
  if (cues.length > 0) rebuildBlock(control);
  return cues.length > 0;
}

/** Changes the state; true when there is a new block. */
export function stepRaceControl(control: RaceControlState, input: RaceControlInput): boolean {
  const { state, flag, now } = input;
  const { cars, sessionTime, sessionKind } = state;
  const sessionKey = epochSessionKey(state);
  const isNewSession = sessionKey !== control.sessionKey;
  if (isNewSession) Object.assign(control, emptySession(), { sessionKey });
  const leader = sessionKind === 'race' ? leaderOf(cars) : null;
  Object.assign(control, { cars, sessionTime, leaderLap: leader && raceLap(state, lapOf(leader)) });

  const lastSeq = control.seq;
  const known = control.penalties;
  control.penalties = renamePenalties(known, cars);
  const { flags, yellows, prevCarFlags, penalties } = control;
  const { winner } = flags;
  addCues(control, stepFlagCues(flags, state, flag), now);
  const zones = stepLocalYellows(yellows, input);
  addCues(control, zones.cues, now);
  for (const { car, type } of newlyFlagged(prevCarFlags, cars, sessionTime, penalties)) {
    addPenalty(control, car, { type, source: 'sim', now });
  }

  const changed =
    isNewSession ||
    control.seq !== lastSeq ||
    penalties !== known ||
    zones.changed ||
    flags.winner !== winner;
  if (changed) rebuildBlock(control);
  return changed;
}

/** Never beyond the distance: a leader whose finish nobody has seen goes on counting after the flag. */
function raceLap(state: SimState, lap: number | null): number | null {
  const { racePhase, raceDistanceCompleted, sessionLapsTotal } = state;
  const driven = racePhase === 'cooldown' ? leaderByResults(state)?.lapsComplete : null;
  const distance = raceDistanceCompleted ?? driven ?? sessionLapsTotal;
  return lap && distance ? Math.min(lap, distance) : lap;
}

/** The recorded penalty; null when the line gave none. A line that clears penalties gives null and a new block. */
export function recordIssuedPenalty(
  control: RaceControlState,
  { line, reason, type, carNumber = '', carIdx, source, now }: IssuedPenalty & { now: number },
): PenaltyRecord | null {
  const { cars, penalties } = control;
  const command = parseStewardCommand(line);
  if (command?.kind === 'clear') {
    control.penalties = clearPenalties(penalties, cars, command);
    if (control.penalties !== penalties) rebuildBlock(control);
    return null;
  }
  const car = command ? findDriver(cars, command.driver) : carByNumber(cars, carNumber, carIdx);
  const given = type ?? command?.type;
  if (!car || !given) return null;
  const known = given === 'disqualified' && findDisqualification(penalties, car, control.sessionTime);
  if (known) return giveReason(control, known, reason ?? command?.message);
  const penalty = addPenalty(control, car, {
    ...command,
    type: given,
    reason: cleanReason(reason) ?? cleanReason(command?.message),
    source,
    now,
  });
  rebuildBlock(control);
  return penalty;
}

/** Two hands of race control may have come to the same decision: the one that stands keeps its reason. */
function giveReason(
  control: RaceControlState,
  { seq, reason }: PenaltyRecord,
  given: string | null | undefined,
): PenaltyRecord | null {
  if (reason === null) annotatePenalty(control, { seq, reason: given ?? null });
  return control.penalties.find((penalty) => penalty.seq === seq) ?? null;
}

/** True when something changed. */
export function annotatePenalty(control: RaceControlState, change: PenaltyChange): boolean {
  const { seq, type, reason } = change;
  const { penalties } = control;
  const index = seq === undefined ? penalties.length - 1 : penalties.findIndex((one) => one.seq === seq);
  const penalty = penalties[index];
  if (!penalty) return false;
  const changed = {
    ...penalty,
    type: type ?? penalty.type,
    reason: reason === undefined ? penalty.reason : cleanReason(reason),
  };
  if (changed.type === penalty.type && changed.reason === penalty.reason) return false;
  const { givenAs = penalty.type } = penalty;
  // Another decision shows on no car: it is what it is called now.
  const isRenamed = changed.type !== penalty.type && givenAs !== 'other';
  control.penalties = penalties.with(index, {
    ...changed,
    ...(isRenamed && { givenAs }),
    revision: penalty.revision + 1,
  });
  rebuildBlock(control);
  return true;
}

/** False when there was nothing to take back. */
export function takeBackPenalty(control: RaceControlState, seq: number): boolean {
  const { penalties } = control;
  control.penalties = markCleared(penalties, (penalty) => penalty.seq === seq);
  if (control.penalties === penalties) return false;
  rebuildBlock(control);
  return true;
}

/** False when all of them are settled already. */
export function settleOffers(control: RaceControlState, offers: readonly string[]): boolean {
  const { settledOffers } = control;
  const fresh = offers.filter((offer) => !settledOffers.includes(offer));
  if (fresh.length === 0) return false;
  control.settledOffers = [...settledOffers, ...fresh].slice(-KEPT_OFFERS);
  rebuildBlock(control);
  return true;
}

/** The same object until something changes. */
export function raceControlBlock(control: RaceControlState): RaceControlBlock {
  return control.block;
}

/** The block with the race time of this moment; the winner stops the clock. */
export function blockForPages(
  block: RaceControlBlock | null | undefined,
  sessionTime: number,
): RaceControlBlock | null {
  if (!block?.raceTime) return block ?? null;
  const { greenSessionTime, winnerTimeSec } = block.raceTime;
  const elapsedSec = winnerTimeSec ?? Math.max(0, sessionTime - greenSessionTime);
  return { ...block, raceTime: { ...block.raceTime, elapsedSec } };
}

function addCues(control: RaceControlState, news: CueNews[], now: number): void {
  if (news.length === 0) return;
  const { sessionTime, leaderLap } = control;
  const cues = news.map((cue) => {
    control.seq += 1;
    return { lap: leaderLap, ...cue, seq: control.seq, sessionTime, at: now };
  });
  control.cues = [...control.cues, ...cues].slice(-KEPT_CUES);
}

type Decision = Pick<PenaltyRecord, 'type' | 'source'> &
  Partial<Pick<PenaltyRecord, 'seconds' | 'laps' | 'reason'>> & { now: number };

function addPenalty(control: RaceControlState, car: SimCar, decision: Decision): PenaltyRecord {
  const { type, seconds = null, laps = null, reason = null, source, now } = decision;
  const { carIdx, custId, carNumber, driverName } = car;
  control.seq += 1;
  const penalty = {
    seq: control.seq,
    carIdx,
    custId,
    carNumber,
    driverName,
    type,
    seconds,
    laps,
    reason,
    source,
    sessionTime: control.sessionTime,
    lap: control.leaderLap,
    at: now,
    cleared: false,
    revision: 0,
  };
  control.penalties = [...control.penalties, penalty].slice(-KEPT_PENALTIES);
  return penalty;
}

function cleanReason(reason: string | null | undefined): string | null {
  return cleanChatText(reason ?? '').slice(0, PENALTY_REASON_LENGTH) || null;
}

function rebuildBlock(control: RaceControlState): void {
  const { epoch, sessionKey, seq, penalties, cues, yellows, flags, settledOffers } = control;
  control.block = {
    epoch,
    sessionKey: sessionKey ?? '',
    lastSeq: seq,
    penalties,
    cues,
    localYellows: localYellows(yellows),
    raceTime: raceTimeOf(flags),
    ...(settledOffers.length > 0 && { settledOffers }),
  };
}

function raceTimeOf({ greenAt, winner }: FlagWatch): RaceTime | null {
  if (greenAt === null) return null;
  return {
    greenSessionTime: greenAt,
    elapsedSec: 0,
    finished: winner !== null,
    winnerCarIdx: winner?.carIdx ?? null,
    winnerTimeSec: winner && Math.max(0, winner.t - greenAt),
  };
}
