// How far the session has come, as the head of the tower says it.
import type { RacePhase, SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { finishSeen, isFinalLapNow, raceIsOver } from '#common/race/raceStates.ts';
import {
  type CountdownMode,
  type RaceProgress,
  raceProgress,
  sessionCountdown,
} from '../../../logic/race/countdown.ts';
import './towerTexts.ts';

/** From here on the clock of a race is urgent. */
const URGENT_SEC = 60;

export interface TowerProgressInput
  extends Pick<
    SessionPayload,
    | 'countdownBinding'
    | 'isTimedSession'
    | 'sessionTimeRemainingSec'
    | 'sessionLapsTotal'
    | 'sessionLapsScheduled'
    | 'sessionLapsRemaining'
  > {
  isRace: boolean;
  /** Words for the end of practice or qualifying, once it has ended. */
  nonRaceEnd: string | null;
  mode: CountdownMode;
  racePhase: RacePhase;
  flag: SimFlag;
  cars: readonly StandingsCar[];
  /** The clock of a timed race has run out. */
  finalLapByClock: boolean;
  /** The lap that the leader is on. */
  leaderLap: number | null;
  /** The last laps are counted down, from here on; 0 = never. */
  lapsToGoFrom: number;
}

export interface TowerProgress {
  text: string;
  urgent: boolean;
  final: boolean;
  /** For looks that draw it themselves; races only. */
  countdown: RaceProgress | null;
}

export function towerProgress(input: TowerProgressInput, t: Translate): TowerProgress | null {
  return input.isRace ? progressOfRace(input, t) : progressOfSession(input, t);
}

function progressOfSession(input: TowerProgressInput, t: Translate): TowerProgress | null {
  const told = { final: false, countdown: null };
  if (input.nonRaceEnd) return { ...told, text: input.nonRaceEnd, urgent: true };
  const left = sessionCountdown(input.mode, input);
  if (!left) return null;
  const text = left.kind === 'time' ? clockText(left.sec) : t('overlay.progress.toGo', { n: left.laps });
  return { ...told, text, urgent: false };
}

function progressOfRace(input: TowerProgressInput, t: Translate): TowerProgress | null {
  const { racePhase, flag, cars } = input;
  const someFinished = finishSeen(cars);
  const countdown = raceProgress({
    raceOver: raceIsOver('race', racePhase, flag, someFinished),
    finalLap: isFinalLapNow('race', racePhase, flag, someFinished, input.finalLapByClock),
    mode: input.mode,
    binding: input.countdownBinding,
    isTimedSession: input.isTimedSession,
    timeRemainingSec: input.sessionTimeRemainingSec,
    lapsTotal: input.sessionLapsTotal,
    lapsScheduled: input.sessionLapsScheduled,
    lapsRemaining: input.sessionLapsRemaining,
    leaderLap: input.leaderLap,
    lapsToGoFrom: input.lapsToGoFrom,
  });
  return countdown && { ...wordsOf(countdown, t), countdown };
}

function wordsOf(progress: RaceProgress, t: Translate): Omit<TowerProgress, 'countdown'> {
  const say = (text: string, urgent = false) => ({ text, urgent, final: progress.kind === 'finalLap' });
  switch (progress.kind) {
    case 'endOfRace':
      return say(t('overlay.progress.endOfRace'), true);
    case 'finalLap':
      return say(t('overlay.progress.finalLap'), true);
    case 'lapsToGo':
      return say(t('overlay.progress.toGo', { n: progress.laps }), true);
    case 'time':
      return say(clockText(progress.sec), progress.sec <= URGENT_SEC);
    case 'lapProgress':
      return say(t('overlay.progress.lapOfTotal', { n: progress.lap, total: progress.total }));
    case 'lapsTotal':
      return say(t('overlay.leaderboard.lapsTotal', { n: progress.total }));
    case 'lap':
      return say(t('overlay.leaderboard.lap', { n: progress.lap }));
  }
}
