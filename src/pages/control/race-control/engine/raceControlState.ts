// What automatic race control sees, remembers and answers with.

import { type ChatCommand, simChatCommand } from '#common/domain/chat.ts';
import type { CountdownBinding, PaceMode, RacePhase, SimFlag } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { usualLapSec } from '#common/race/laps.ts';
import { type ActionKind, driverToken } from './ruleActionCommand.ts';

export interface AutoRaceControlSnapshot {
  /** The page's clock, ms. */
  readonly now: number;
  readonly isRace: boolean;
  readonly flag: SimFlag;
  readonly leaderLap: number;
  readonly lapsRemaining: number | null;
  readonly lapsTotal: number | null;
  readonly timeRemainingSec: number | null;
  /** Since the green flag. */
  readonly raceSec: number | null;
  readonly countdownBinding: CountdownBinding | null;
  readonly sessionId: string;
  /** Of this session, the newest first. */
  readonly incidents: readonly IncidentRow[];
  readonly cars: readonly StandingsCar[];
  readonly racePhase: RacePhase;
  readonly paceMode: PaceMode | null;
  readonly oneToGreen: boolean;
  /** The one that is out now counts. */
  readonly cautionCount: number;
  /** The keys of all that was done, offered or turned down in this session, also before the page was loaded anew. */
  readonly done: ReadonlySet<string>;
  /** Those of them that the operator has turned down or not taken yet. */
  readonly unsent: ReadonlySet<string>;
  /** A replay is shown, or a flag is tried out on air. */
  readonly observeOnly: boolean;
}

/** What is known of one car; the first look only learns. */
export interface CarMemory {
  readonly points: number;
  /** Within the window of the penalties. */
  readonly recentPoints: number;
  readonly incidents: number;
  readonly lapsCompleted: number;
  /** Laps completed when its last incident came. */
  readonly cleanSince: number;
}

export interface AutoRaceControlState {
  cars: ReadonlyMap<number, CarMemory>;
  /** When a car of a rule began to hold up another; the page's clock, ms. */
  heldSince: Map<string, number>;
  lookedAt: number;
  /** Race laps and seconds at the first look: what was planned before then is over. */
  firstLook: { readonly lap: number; readonly sec: number } | null;
  wasUnderCaution: boolean | null;
  cautionStartedAt: number;
  /** Names its steps: the operator may correct the count of cautions while one is out. */
  cautionNumber: number;
  lastCautionAt: number;
  /** When this saw a crash that is worth one, whatever the operator made of it. */
  lastCrashAt: number;
  /** Its own cautions that were sent; null before the first look. */
  cautionsSent: number | null;
  /** The leader's lap when the caution came. */
  cautionLap: number;
  /** His lap when the field was last seen behind the pace car: a stage that ended by then needs no caution of its own. */
  pacedLap: number;
  /** The field was seen on its way to the start. */
  isStartAhead: boolean;
  /** Ids of incidents that have brought a caution. */
  consumed: Set<number>;
}

export function createAutoRaceControlState(): AutoRaceControlState {
  return {
    cars: new Map(),
    heldSince: new Map(),
    lookedAt: 0,
    firstLook: null,
    wasUnderCaution: null,
    cautionStartedAt: 0,
    cautionNumber: 0,
    lastCautionAt: 0,
    lastCrashAt: 0,
    cautionsSent: null,
    cautionLap: 0,
    pacedLap: 0,
    isStartAhead: false,
    consumed: new Set(),
  };
}

/** Why, for the operator to read in his language. */
export interface ActionCause {
  readonly key: string;
  readonly values?: Readonly<Record<string, string | number>>;
}

export interface AutoRaceControlAction {
  /** Names what it answers to: nothing is answered twice in a session. */
  readonly key: string;
  readonly kind: ActionKind;
  /** As it goes to the simulator's chat. */
  readonly line: string;
  readonly reason: string;
  readonly carIdx?: number;
  readonly custId?: number;
  readonly carNumber?: string;
  readonly driverName?: string;
  /** Its own delay; absent: that of the settings. */
  readonly actionDelaySec?: number;
  /** For the record of the penalty. */
  readonly penaltyReason?: string;
  readonly cause?: ActionCause;
}

type CarField = 'carIdx' | 'custId' | 'carNumber' | 'driverName';

interface NewAction extends Omit<AutoRaceControlAction, 'line' | CarField> {
  readonly command: ChatCommand;
  readonly car?: StandingsCar | null;
}

/** None when the command can't be written as a line. */
export function actionOf({ command, car, ...action }: NewAction): AutoRaceControlAction[] {
  try {
    const line = simChatCommand(car ? { driver: driverToken(car), ...command } : command);
    if (!car) return [{ ...action, line }];
    const { carIdx, custId, carNumber, driverName } = car;
    return [{ ...action, line, carIdx, custId, carNumber, driverName }];
  } catch {
    return [];
  }
}

/** Within the last laps of the race. Under the clock they follow from the leader's pace. */
export function isInFinalLaps(snapshot: AutoRaceControlSnapshot, laps: number): boolean {
  const { lapsRemaining, countdownBinding, timeRemainingSec, cars } = snapshot;
  if (laps <= 0) return false;
  if (countdownBinding !== 'time') return lapsRemaining !== null && lapsRemaining <= laps;
  if (timeRemainingSec === null) return false;
  const leader = cars.find(({ position }) => position === 1);
  const lapSec = leader?.lastLapTimeSec ?? (leader && usualLapSec(leader)) ?? 0;
  if (timeRemainingSec <= 0) return true;
  return lapSec > 0 && Math.floor(timeRemainingSec / lapSec) + 1 <= laps;
}

export function carOf({ cars }: AutoRaceControlSnapshot, carIdx: number): StandingsCar | null {
  return cars.find((car) => car.carIdx === carIdx) ?? null;
}
