// What the head of the tower says.
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { leaderLap } from '#common/race/laps.ts';
import { isBeforeStart } from '#common/race/raceStates.ts';
import { isTimedFinalLap } from '#common/race/timedFinalLap.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { type CountdownMode, countdownKind } from '../../../logic/race/countdown.ts';
import { endOfSessionLabel } from '../../../logic/race/sessionEnd.ts';
import { leaderLapPosition } from '../../../logic/tower/leaderLapPosition.ts';
import { sessionLabelKeys } from './lookConstants.ts';
import { type TowerProgress, towerProgress } from './towerProgress.ts';
import type { TowerField } from './useTowerField.ts';

export interface TowerHeadFacts {
  title: string;
  /** What the session belongs to; null where nothing is known. */
  subtitle: string | null;
  /**
   * Null without a session, and where `towerProgress` finds nothing to tell.
   */
  progress: TowerProgress | null;
  /** Share of the race that is run, 0 to 1. */
  share: number;
}

/**
 * All hooks stand above the early return for a missing session: React needs the same ones in the
 * same order on each draw, and the session can come later.
 */
export function useTowerHead({ session, kind, phase, flag, isRace, field }: TowerField): TowerHeadFacts {
  const t = useTranslate();
  const mode = useSceneValue((config) => config.sessionCountdownMode);
  const lapsToGoFrom = useSceneValue((config) => config.sessionLapsToGoFrom);
  const finalLapByClock = isTimedFinalLap(session);
  if (!session) return { title: t(sessionLabelKeys[kind]), subtitle: null, progress: null, share: 0 };

  const end = endOfSessionLabel(kind, phase, flag);
  // Undefined while no car holds first place; the lap and the share below are worked out with
  // that, too.
  const leader = field.find((car) => car.position === 1);
  const lap = leaderLap(session, leader?.lap);
  // The spread session brings the countdown fields and `racePhase`; the flag isn't taken from it
  // but from the live data.
  const progress = towerProgress(
    {
      ...session,
      isRace,
      nonRaceEnd: end && t(end),
      mode,
      flag,
      cars: field,
      finalLapByClock,
      leaderLap: lap,
      lapsToGoFrom,
    },
    t,
  );
  const title = sessionTitle(session, t);
  // The first of the three that has text and doesn't repeat the title, so an empty round label
  // gives way to the series, and that to the track.
  const about = [session.roundLabel, session.seriesName, session.trackName].find(
    (text) => text && text !== title,
  );
  return {
    title,
    subtitle: about || null,
    progress,
    share: isRace ? raceShare(session, lap, leader, { mode, progress, finalLapByClock }) : 0,
  };
}

/**
 * The time before the start goes first: a session marked as warmup is still titled as the race
 * start then.
 */
export function sessionTitle({ sessionKind, racePhase, warmup }: SessionPayload, t: Translate): string {
  if (isBeforeStart(sessionKind, racePhase)) return t('overlay.session.raceStart');
  return t(warmup ? 'overlay.raceInfo.session.warmup' : sessionLabelKeys[sessionKind]);
}

interface Countdown {
  readonly mode: CountdownMode;
  readonly progress: TowerProgress | null;
  readonly finalLapByClock: boolean;
}

/** By laps or by the clock, whichever the race is counted by: on the last lap, too. */
export function raceShare(
  session: SessionPayload,
  lap: number | null,
  leader: StandingsCar | undefined,
  { mode, progress, finalLapByClock }: Countdown,
): number {
  const { sessionLapsTotal: total, sessionTimeRemainingSec: left } = session;
  // Settled before anything is counted, so the share is full here even where the time or the laps
  // left are unknown.
  if (finalLapByClock || progress?.countdown?.kind === 'endOfRace') return 1;
  if (isBeforeStart(session.sessionKind, session.racePhase)) return 0;
  const counted = countdownKind({
    mode,
    binding: session.countdownBinding,
    hasTime: left !== null,
    hasLaps: total !== null,
    isTimed: session.isTimedSession,
  });
  // A race counted by laps comes here as well if its total is null or 0, which also keeps the
  // division below from a zero.
  if (counted === 'time' || !total) {
    // The clock of the session has run since the cars came to the grid.
    const run = Math.max(0, session.sessionTime - (session.raceControl?.raceTime?.greenSessionTime ?? 0));
    // With a session time of 700, green at 100 and 1800 left, 600 / 2400 gives 0.25. Time left
    // that is unknown or negative gives 0, and `|| 1` avoids 0 / 0 when nothing has run and
    // nothing is left.
    return left === null || left < 0 ? 0 : run / (run + left || 1);
  }
  if (lap === null) return 0;
  // The lap under way counts only by its share: lap 11 at 0.5 of 40 laps is 10.5 / 40, about 0.26.
  // A negative share counts as 0, and laps beyond the total stop at 1.
  const at = leaderLapPosition(lap, leader);
  return Math.min(1, (at.lap - 1 + Math.max(0, at.share)) / total);
}
