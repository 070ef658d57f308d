// What a session counts down, and how far a race has come.
import type { CountdownBinding } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { scheduledLapsTotal } from './lapDisplay.ts';

/** The operator's choice: by time, by laps, or as the session runs. */
export type CountdownMode = SceneConfig['sessionCountdownMode'];

export interface CountdownFacts {
  mode: CountdownMode;
  binding: CountdownBinding | null;
  hasTime: boolean;
  hasLaps: boolean;
  isTimed: boolean;
}

export interface RaceProgressInput {
  raceOver: boolean;
  finalLap: boolean;
  mode: CountdownMode;
  binding: CountdownBinding | null;
  isTimedSession: boolean;
  timeRemainingSec: number | null;
  lapsTotal: number | null;
  lapsScheduled: number | null;
  lapsRemaining: number | null;
  leaderLap: number | null;
  /** The last laps are counted down, from here on; 0 = never. */
  lapsToGoFrom: number;
}

export type RaceProgress =
  | { kind: 'endOfRace' | 'finalLap' }
  | { kind: 'time'; sec: number }
  | { kind: 'lapsToGo'; laps: number }
  | { kind: 'lapProgress'; lap: number; total: number }
  | { kind: 'lapsTotal'; total: number }
  | { kind: 'lap'; lap: number };

export type SessionCountdown = { kind: 'time'; sec: number } | { kind: 'lapsLeft'; laps: number };

/** Time or laps; the other one where the wanted one is missing. */
export function countdownKind({
  mode,
  binding,
  hasTime,
  hasLaps,
  isTimed,
}: CountdownFacts): CountdownBinding | null {
  const wanted = mode === 'auto' ? (binding ?? (isTimed ? 'time' : 'laps')) : mode;
  if (wanted === 'time' ? hasTime : hasLaps) return wanted;
  if (hasTime) return 'time';
  return hasLaps ? 'laps' : null;
}

/**
 * The session as its countdown goes: one that the clock counts has no laps. A race of 45 minutes, but at most 100 laps, is on
 * no lap "of 100".
 */
export function asCounted<
  Session extends Pick<
    SessionPayload,
    | 'countdownBinding'
    | 'isTimedSession'
    | 'sessionTimeRemainingSec'
    | 'sessionLapsTotal'
    | 'sessionLapsScheduled'
    | 'sessionLapsRemaining'
  >,
>(session: Session, mode: CountdownMode): Session {
  const { sessionTimeRemainingSec: sec, sessionLapsTotal: total, sessionLapsRemaining: left } = session;
  const kind = countdownKind({
    mode,
    binding: session.countdownBinding,
    hasTime: sec !== null,
    hasLaps: total !== null || left !== null,
    isTimed: session.isTimedSession,
  });
  if (kind !== 'time') return session;
  return { ...session, sessionLapsTotal: null, sessionLapsScheduled: null, sessionLapsRemaining: null };
}

/** For practice and qualifying: by the clock, as the laps of a limit are everybody's own, unless the operator wants them. */
export function sessionCountdown(
  mode: CountdownMode,
  session: Pick<SessionPayload, 'isTimedSession' | 'sessionTimeRemainingSec' | 'sessionLapsRemaining'>,
): SessionCountdown | null {
  const { sessionTimeRemainingSec: sec, sessionLapsRemaining: laps } = session;
  const kind = countdownKind({
    mode,
    binding: 'time',
    hasTime: sec !== null,
    hasLaps: laps !== null,
    isTimed: session.isTimedSession,
  });
  if (kind === 'time' && sec !== null) return { kind: 'time', sec: Math.max(0, sec) };
  return kind === 'laps' && laps !== null ? { kind: 'lapsLeft', laps } : null;
}

/** The progress line of a race; null while there is nothing to say. */
export function raceProgress(race: RaceProgressInput): RaceProgress | null {
  if (race.raceOver) return { kind: 'endOfRace' };
  if (race.finalLap) return { kind: 'finalLap' };
  const { timeRemainingSec, lapsRemaining, lapsTotal, leaderLap } = race;
  const kind = countdownKind({
    mode: race.mode,
    binding: race.binding,
    hasTime: timeRemainingSec !== null,
    hasLaps: lapsRemaining !== null || lapsTotal !== null,
    isTimed: race.isTimedSession,
  });
  if (kind === 'time' && timeRemainingSec !== null)
    return { kind: 'time', sec: Math.max(0, timeRemainingSec) };
  if (kind === 'laps') return lapsProgress(race);
  return leaderLap !== null && leaderLap > 0 ? { kind: 'lap', lap: leaderLap } : null;
}

function lapsProgress({
  lapsRemaining,
  lapsTotal,
  lapsScheduled,
  leaderLap,
  lapsToGoFrom,
}: RaceProgressInput): RaceProgress | null {
  if (lapsRemaining !== null && lapsRemaining <= 0) return { kind: 'endOfRace' };
  const toGo: RaceProgress | null =
    lapsRemaining === null
      ? null
      : lapsRemaining === 1
        ? { kind: 'finalLap' }
        : { kind: 'lapsToGo', laps: lapsRemaining };
  if (lapsRemaining !== null && lapsRemaining <= lapsToGoFrom) return toGo;
  if (lapsTotal === null) return toGo;
  if (leaderLap === null) return { kind: 'lapsTotal', total: lapsTotal };
  const total = scheduledLapsTotal(lapsScheduled, lapsTotal) ?? lapsTotal;
  return { kind: 'lapProgress', lap: Math.min(leaderLap, total), total };
}
