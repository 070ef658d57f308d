// The words and colours in which graphics tell how the session stands.
import type { SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { isBeforeStart, isFinalLapNow, raceIsOver } from '#common/race/raceStates.ts';
import { isTimedFinalLap } from '#common/race/timedFinalLap.ts';
import { type CountdownMode, raceProgress, sessionCountdown } from './countdown.ts';
import { endOfSessionLabel } from './sessionEnd.ts';

/**
 * `label` is ready to show: a translated word, or the round label just as the session gives it.
 */
export interface StatusLabel {
  label: string;
  color: string;
}

export interface StatusProgress {
  /** Null while there is nothing to count. */
  main: string | null;
  /**
   * The unit that goes with the count; empty when `main` is a phrase of its own, as at the end of
   * a race.
   */
  sub: string;
}

export interface StatusProgressInput {
  session: SessionPayload | null;
  flag: SimFlag;
  mode: CountdownMode;
  /** The last laps are counted down, from here on; 0 = never. */
  lapsToGoFrom: number;
  /** Somebody has taken the flag. */
  finishSeen: boolean;
  /** The lap that the race is on; without it a race by laps only tells how long it is. */
  leaderLap?: number | null;
}

/**
 * `none` also steps in for a flag that isn't listed. The colour stays that of the flag even where
 * `statusLabel` swaps the word.
 */
const flags: Readonly<Record<SimFlag, { key: string; color: string }>> = {
  none: { key: 'overlay.status.track', color: '#9aa3b0' },
  green: { key: 'overlay.flags.green', color: '#2ed573' },
  yellow: { key: 'overlay.flags.yellow', color: '#f0f000' },
  caution: { key: 'overlay.flags.caution', color: '#f0f000' },
  red: { key: 'overlay.flags.red', color: '#ff4d5e' },
  white: { key: 'overlay.flags.white', color: '#eef2f6' },
  checkered: { key: 'overlay.flags.chequered', color: '#eef2f6' },
};

/**
 * `unknown` has no word, so `statusLabel` falls back to the key of the flag:
 * `overlay.status.track` while none is out.
 */
const sessionKeys = {
  race: 'overlay.session.race',
  qualifying: 'overlay.session.qualifying',
  practice: 'overlay.session.practice',
  unknown: null,
} as const;

/** The word for what is being run; null while that isn't known. */
export function sessionWordKey({ sessionKind, warmup }: Pick<SessionPayload, 'sessionKind' | 'warmup'>) {
  // Warm-up wins over the kind: a practice with `warmup` set reads as warm-up.
  return warmup ? 'overlay.raceInfo.session.warmup' : sessionKeys[sessionKind];
}

/** The flag; while none is out, what is being run. */
export function statusLabel(session: SessionPayload | null, flag: SimFlag, t: Translate): StatusLabel {
  const { key, color } = flags[flag] ?? flags.none;
  if (!session) return { label: t(key), color };
  const { sessionKind, racePhase, roundLabel } = session;
  const isBeforeRace = isBeforeStart(sessionKind, racePhase);
  // The round's name stands in only while no flag is out and the race isn't still to start: in
  // phase `pre`, "Heat 1" gives way to the word for the race start.
  if (flag === 'none' && !isBeforeRace && roundLabel) return { label: roundLabel, color };
  // Qualifying under the chequered flag reads as qualifying in the flag's colour, since
  // `statusProgress` tells its end; a race still in phase `racing` keeps the word of the flag.
  const hasEnded = flag === 'checkered' && endOfSessionLabel(sessionKind, racePhase, flag) !== null;
  if (flag !== 'none' && !hasEnded) return { label: t(key), color };
  return { label: t(isBeforeRace ? 'overlay.session.raceStart' : (sessionWordKey(session) ?? key)), color };
}

/** What is left, or how far the race has come. */
export function statusProgress(status: StatusProgressInput, t: Translate): StatusProgress {
  const { session, flag, mode } = status;
  const sub = t('overlay.progress.toGoShort');
  if (!session) return { main: null, sub };
  // A race has its own reading; where that finds nothing, the empty count still carries the "to
  // go" text.
  if (session.sessionKind === 'race') return raceStatus(session, status, t) ?? { main: null, sub };
  const end = endOfSessionLabel(session.sessionKind, session.racePhase, flag);
  // The end is asked for before the countdown, so time or laps left over aren't shown after it.
  if (end) return { main: t(end), sub: '' };
  const countdown = sessionCountdown(mode, session);
  if (countdown?.kind === 'lapsLeft') return lapsToGo(countdown.laps, t);
  // Null without a countdown, otherwise a clock: 65 s read 1:05.
  return { main: countdown && clockText(countdown.sec), sub };
}

function raceStatus(
  session: SessionPayload,
  { flag, mode, lapsToGoFrom, finishSeen, leaderLap = null }: StatusProgressInput,
  t: Translate,
): StatusProgress | null {
  const { sessionKind, racePhase } = session;
  // `raceProgress` picks one kind out of these facts, and the switch after it only puts that into
  // words. `finishSeen` bears on both the end of the race and the final lap; `isTimedFinalLap`
  // adds the last lap of a race against the clock.
  const progress = raceProgress({
    raceOver: raceIsOver(sessionKind, racePhase, flag, finishSeen),
    finalLap: isFinalLapNow(sessionKind, racePhase, flag, finishSeen, isTimedFinalLap(session)),
    mode,
    binding: session.countdownBinding,
    isTimedSession: session.isTimedSession,
    timeRemainingSec: session.sessionTimeRemainingSec,
    lapsTotal: session.sessionLapsTotal,
    lapsScheduled: session.sessionLapsScheduled,
    lapsRemaining: session.sessionLapsRemaining,
    leaderLap,
    lapsToGoFrom,
  });
  const lap = t('overlay.progress.lapShort');
  switch (progress?.kind) {
    case 'endOfRace':
      return { main: t('overlay.progress.endOfRace'), sub: '' };
    case 'finalLap':
      return { main: t('overlay.progress.finalLap'), sub: '' };
    case 'lapsToGo':
      return lapsToGo(progress.laps, t);
    case 'time':
      return { main: clockText(progress.sec), sub: t('overlay.progress.toGoShort') };
    case 'lapProgress':
      // Lap 12 of 40 reads "12/40".
      return { main: `${progress.lap}/${progress.total}`, sub: lap };
    case 'lapsTotal':
      // Only the length: 40 laps with 12 left read "40" when no `leaderLap` is given and the
      // countdown starts at 5.
      return { main: String(progress.total), sub: lap };
    case 'lap':
      return { main: String(progress.lap), sub: lap };
    default:
      // Nothing to tell; `statusProgress` turns this into a null count.
      return null;
  }
}

function lapsToGo(laps: number, t: Translate): StatusProgress {
  // Only 1 takes the singular; 0 would read as plural.
  return {
    main: String(laps),
    sub: t(laps === 1 ? 'overlay.progress.lapToGo' : 'overlay.progress.lapsToGo'),
  };
}
