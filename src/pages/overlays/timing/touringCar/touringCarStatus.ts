/*
 * Decides what the head says about the progress of a session, as a lap count, a clock or a few
 * words. The cases are tried in a fixed order and the first that fits wins: an ending, the laps,
 * the final lap by the clock, the clock, and last the title.
 */
import type { RacePhase, SessionKind, SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { leaderLap } from '#common/race/laps.ts';
import { finishSeen, isFinalLapNow, isFlagOut, isNonRace, raceIsOver } from '#common/race/raceStates.ts';
import { lapForDisplay, scheduledLapsTotal } from '../../../logic/race/lapDisplay.ts';
import { endOfSessionLabel } from '../../../logic/race/sessionEnd.ts';

type Session = Pick<
  SessionPayload,
  | 'sessionLapsTotal'
  | 'sessionLapsRemaining'
  | 'liveLap'
  | 'sessionLapsScheduled'
  | 'raceDistanceCompleted'
  | 'sessionTimeRemainingSec'
>;

export interface TouringCarMoment {
  kind: SessionKind;
  phase: RacePhase;
  flag: SimFlag;
  /** By position. */
  field: readonly StandingsCar[];
  /** The clock of a timed race has run out. */
  finalLapByClock?: boolean;
}

/**
 * "total" marks the lap form and "isClock" a running time; a text without either is words, which
 * need fitting.
 */
export type TouringCarStatus = { lap: number; total: number } | { text: string; isClock?: true };

/** How far the session has come; `title` stands where that can't be told. */
export function touringCarStatus(
  session: Session | null,
  { kind, phase, flag, field, finalLapByClock = false }: TouringCarMoment,
  title: string,
  t: Translate,
): TouringCarStatus {
  if (raceIsOver(kind, phase, flag, finishSeen(field))) return { text: t('overlay.progress.endOfRace') };
  const end = endOfSessionLabel(kind, phase, flag);
  if (end) return { text: t(end) };
  // Comes after the endings because those need no session data, so they are told even while it is
  // null.
  if (!session) return { text: title };

  const { sessionLapsTotal, raceDistanceCompleted } = session;
  const total = scheduledLapsTotal(session.sessionLapsScheduled, sessionLapsTotal);
  // In practice and qualifying everybody has laps of his own.
  if (total !== null && sessionLapsTotal && !isNonRace(kind)) {
    const afterFlag = isFlagOut(phase);
    // The first car of the field counts as the leader. With an empty field and no lap known the
    // count starts at 1.
    const lap = leaderLap(session, field[0]?.lap) ?? 1;
    // The lower bound matters before the start, when the laps left can exceed the total.
    return {
      lap: lapForDisplay(Math.max(1, lap), { afterFlag, lapsTotal: total, raceDistanceCompleted }),
      total,
    };
  }
  // The clock would stand at 0:00 for a whole lap.
  if (isFinalLapNow(kind, phase, flag, finishSeen(field), finalLapByClock))
    return { text: t('overlay.progress.finalLap') };
  // An empty clock text means that no time is known, and the title takes its place.
  const clock = clockText(session.sessionTimeRemainingSec);
  return clock ? { text: clock, isClock: true } : { text: title };
}
