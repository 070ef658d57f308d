import type { RacePhase, SessionKind, SimFlag } from '#common/domain/enums.ts';
import { type LapCount, leaderLap } from '#common/race/laps.ts';
import { isFinalLapNow, isRaceLive, raceIsOver } from '#common/race/raceStates.ts';
import { stageLapsToGo, stagePosition } from '#common/race/stages.ts';

/** The last laps of a stage are counted down from here on. */
export const STAGE_TO_GO_FROM = 5;

export interface StageRace extends LapCount {
  readonly kind: SessionKind;
  readonly phase: RacePhase;
  readonly flag: SimFlag;
  readonly hasFinished: boolean;
  readonly firstCarLap: number | null;
}

export interface StageStatus {
  readonly stage: number;
  readonly isFinal: boolean;
  readonly lap: number;
  /** Null where the length of the last stage isn't known; so is the next. */
  readonly length: number | null;
  /** The lap being run counts. */
  readonly toGo: number | null;
  readonly isClosing: boolean;
}

/** Null outside of a race in stages. */
export function stageStatus(ends: readonly number[], race: StageRace): StageStatus | null {
  const { kind, phase, flag, hasFinished } = race;
  const isOn = isRaceLive(kind, phase) && !raceIsOver(kind, phase, flag, hasFinished);
  const running = leaderLap(race, race.firstCarLap) ?? 0;
  if (!isOn || ends.length === 0 || running < 1) return null;
  const at = stagePosition(ends, running, race.sessionLapsTotal);
  // Against the clock a race may end before its last stage.
  const isLastLap = isFinalLapNow(kind, phase, flag, hasFinished);
  const toGo = isLastLap ? 1 : stageLapsToGo(at);
  // The leader is home, and the flag a moment late.
  if (toGo === 0) return null;
  return {
    stage: at.stage,
    isFinal: at.isFinalStage,
    lap: at.lapInStage,
    length: at.stageLen,
    toGo,
    isClosing: toGo !== null && toGo <= STAGE_TO_GO_FROM,
  };
}
