// Moments of the race that show in the session's numbers.
import type { TriggerEvent } from '#common/domain/control/triggerEvents.ts';
import type { RacePhase, SessionKind } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { endsByClock } from '#common/race/raceStates.ts';

export interface SessionTriggerView {
  readonly kind: SessionKind;
  readonly phase: RacePhase;
  readonly oneToGreen: boolean;
  readonly lapsRemaining: number | null;
  readonly timeRemainingSec: number | null;
  readonly timed: boolean;
  /** Also a race that has a number of laps, but won't reach it. */
  readonly byClock: boolean;
  readonly stages: number;
  readonly leadChanges: number | null;
}

export interface SessionEvent {
  readonly event: TriggerEvent;
  /** For events with a number: whether a rule with this one is due. */
  readonly test?: (value: number | undefined) => boolean;
}

/** More laps or seconds at once are no race but a new connection, or a clock that was set. */
const MAX_LAP_STEP = 3;
const MAX_TIME_STEP_SEC = 60;

export function sessionTriggerView(session: SessionPayload): SessionTriggerView {
  const left = session.sessionTimeRemainingSec;
  return {
    kind: session.sessionKind,
    phase: session.racePhase,
    oneToGreen: session.oneToGreen === true,
    lapsRemaining: session.sessionLapsRemaining,
    timeRemainingSec: left === null ? null : Math.floor(left),
    timed: session.isTimedSession,
    byClock: endsByClock(session),
    stages: session.stageResults?.length ?? 0,
    leadChanges: session.raceStats?.leadChanges ?? null,
  };
}

/** In the order in which they take effect. */
export function sessionEvents(before: SessionTriggerView, now: SessionTriggerView): SessionEvent[] {
  // The window was there before the simulator: what the race has behind it is no news.
  if (before.kind === 'unknown') return now.kind === 'unknown' ? [] : [{ event: 'sessionStart' }];
  const isRace = now.kind === 'race';
  const laps = crossed(before.timed ? null : before.lapsRemaining, now.lapsRemaining, MAX_LAP_STEP);
  const time = crossed(
    before.byClock ? before.timeRemainingSec : null,
    now.timeRemainingSec,
    MAX_TIME_STEP_SEC,
  );
  const found: (SessionEvent | false)[] = [
    before.kind !== now.kind && { event: 'sessionStart' },
    isRace && before.phase === 'pre' && now.phase === 'racing' && { event: 'raceStart' },
    before.phase !== 'cooldown' && now.phase === 'cooldown' && { event: 'cooldown' },
    isRace && !before.oneToGreen && now.oneToGreen && { event: 'oneToGreen' },
    isRace && !now.timed && { event: 'lapsToGo', test: (value) => laps(value) },
    isRace && now.byClock && { event: 'timeRemaining', test: (value) => time(value && value * 60) },
    isRace && hasGrown(before.stages, now.stages) && { event: 'stageEnd' },
    isRace && hasGrown(before.leadChanges, now.leadChanges) && { event: 'leadChange' },
  ];
  return found.filter((one) => one !== false);
}

function crossed(before: number | null, now: number | null, maxStep: number) {
  return (value: number | undefined): boolean =>
    value !== undefined &&
    before !== null &&
    now !== null &&
    before > value &&
    now <= value &&
    before - now <= maxStep;
}

function hasGrown(before: number | null, now: number | null): boolean {
  return before !== null && now !== null && now > before;
}
