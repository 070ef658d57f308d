// What an overlay would show if the operator called it up now, and why it would show nothing.
import {
  type CueRefusalReason,
  isCueHeld,
  type OverlayCueChange,
  type OverlayCueKey,
  writeCue,
} from '../domain/control/cues.ts';
import { isPacing, isRestartPace, type OverlayCueMode, type SimFlag } from '../domain/enums.ts';
import type {
  ChampionshipPayload,
  LeagueHistory,
  SessionPayload,
  StandingsCar,
} from '../domain/live/payloads.ts';
import { isOverlayOn } from '../domain/scene/features.ts';
import { type NorvaneHistorySettings, normalizeStatCardData } from '../domain/scene/norvane/history.ts';
import type { SceneConfig } from '../domain/scene/sceneConfig.ts';
import { closestClassBattle } from './battles.ts';
import {
  bannerFlag,
  currentPenalty,
  type FastestEvent,
  fastestLapHolder,
  freePassContent,
  lastPitStop,
} from './cardContent.ts';
import { carByIdx } from './carTables.ts';
import {
  careerModel,
  championshipModel,
  headToHeadModel,
  headToHeadPair,
  historyUsable,
  lastHereModel,
} from './leagueHistoryCards.ts';
import { isCautionTallyPartial, isNonRace } from './raceStates.ts';
import { finalLapOf } from './timedFinalLap.ts';

type Cars = readonly StandingsCar[];

/**
 * What the check of an overlay's content may read. An optional field that is left out means
 * unknown, which is not the same as empty.
 */
export interface CueContentContext {
  /** Whether the overlay is switched on. */
  readonly enabled: boolean;
  readonly session: SessionPayload | null;
  readonly cars: Cars;
  /** Absent before any live data. */
  readonly flag?: SimFlag;
  readonly focusedIdx?: number | null;
  readonly localYellowFlags?: boolean;
  /** The newest first; absent where none is kept. */
  readonly fastestLapLog?: readonly FastestEvent[] | null;
  readonly fastestSectorLog?: readonly unknown[] | null;
  /** Absent where it isn't known: the overlay is then taken to have content. */
  readonly history?: LeagueHistory | null;
  /**
   * Undefined passes as unknown, whereas null is a known lack of standings and refuses the card.
   */
  readonly championship?: ChampionshipPayload['standings'];
  readonly historyConfig?: NorvaneHistorySettings;
}

export interface CueEmptyReason {
  reason: CueRefusalReason;
  /** For the sentence that tells it: the car ("#7") or the lap. */
  vars?: { car?: string; lap?: string };
}

/**
 * The live part of the context; cueOverlayWithHold adds the two values that come from the scene
 * config. The type names no sector log, history or standings, so those count as unknown there.
 */
export interface LiveCueState {
  readonly session: SessionPayload | null;
  readonly cars: Cars;
  readonly flag?: SimFlag;
  readonly focusedIdx: number | null;
}

export type CueResult =
  /** null: nothing changes. */
  | { ok: true; overlayCues: OverlayCueChange | null }
  | { ok: false; refused: { why: CueRefusalReason; car?: string; lap?: string } };

/** The operator's call from outside the control window. Only what has something to show goes on air. */
export function cueOverlayWithHold(
  config: SceneConfig,
  key: OverlayCueKey,
  mode: OverlayCueMode,
  live: LiveCueState,
  sessionKey: string | null,
): CueResult {
  // A hold from an earlier session doesn't count as held. A new hold then goes through the check
  // again, and off finds nothing to end.
  const isHeld = isCueHeld(config, key, sessionKey);
  // Asking for what is already so succeeds without a change. A show isn't cut short here, even
  // while a hold stands.
  if (mode === 'off' ? !isHeld : mode === 'hold' && isHeld) return { ok: true, overlayCues: null };
  // Off skips the check, since a hold must be possible to end after its overlay was switched off
  // or ran out of content.
  const empty =
    mode === 'off'
      ? null
      : cueEmptyReason(key, {
          ...live,
          enabled: isOverlayOn(config, key),
          localYellowFlags: config.localYellowFlags,
        });
  // The vars move up beside the reason: noRival with the car "#10" in vars becomes { why:
  // 'noRival', car: '#10' }.
  if (empty) return { ok: false, refused: { why: empty.reason, ...empty.vars } };
  return { ok: true, overlayCues: writeCue(config, key, mode, sessionKey) };
}

/** Null when the overlay has something to show. */
export function cueEmptyReason(key: string, context: CueContentContext): CueEmptyReason | null {
  // The switch is asked first, so an overlay that is off says so whatever else it lacks.
  if (!context.enabled) return { reason: 'off' };
  const { session, cars, flag, focusedIdx } = context;
  // The cases that need the followed car test this before they look for content, so noCar goes
  // ahead of noRival and noStop.
  const focused = carByIdx(cars, focusedIdx);
  switch (key) {
    case 'battle':
    case 'battle-card':
      if (!focused) return { reason: 'noCar' };
      return closestClassBattle(cars, focusedIdx) ? null : aboutCar('noRival', focused);
    case 'restart-grid':
      // Being lined up is asked before the kind of pace: mode 2 under green gives notLinedUp, mode
      // 0 under caution gives notRestart.
      if (!session || !isPacing(session.paceMode, flag ?? 'none', session.racePhase))
        return { reason: 'notLinedUp' };
      return isRestartPace(session.paceMode) ? null : { reason: 'notRestart' };
    case 'flag-banner':
      // The final lap can call for a banner without a flag: with one lap remaining, flag 'none'
      // still has something to show.
      return bannerFlag(flag, session && finalLapOf(session, flag), context.localYellowFlags)
        ? null
        : { reason: 'noFlag' };
    case 'pit-popup':
      if (!focused) return { reason: 'noCar' };
      return lastPitStop(cars, focusedIdx) ? null : aboutCar('noStop', focused);
    case 'fastest-lap':
      return fastestLapHolder(context.fastestLapLog, cars, focusedIdx) ? null : { reason: 'noLap' };
    case 'fastest-sector':
      // A log that is null or absent yields undefined here and passes as unknown; a list that is
      // there but empty refuses.
      return context.fastestSectorLog?.length === 0 ? { reason: 'noSector' } : null;
    case 'penalty':
      return currentPenalty(session?.raceControl?.penalties, cars, focusedIdx)
        ? null
        : { reason: 'noPenalty' };
    case 'laps-led': {
      // Without a session or stats the defaults lead to noLeader, not to partial.
      const { countedFromLap = 0, leaders = [] } = session?.raceStats ?? {};
      // A count begun on lap 12 has missed laps 1 to 11, so it is refused even when it has a
      // leader.
      if (countedFromLap > 1) return { reason: 'partial', vars: { lap: String(countedFromLap) } };
      // Just the first entry is read, so the list must not open with someone at zero while others
      // have led.
      return (leaders[0]?.lapsLed ?? 0) > 0 ? null : { reason: 'noLeader' };
    }
    case 'caution-counter':
      if (session && isCautionTallyPartial(session))
        return { reason: 'partial', vars: { lap: String(session.raceStats?.countedFromLap ?? 0) } };
      // No flag means no live data yet. Once there is data, a tally of zero is content too.
      return flag === undefined ? { reason: 'noTally' } : null;
    case 'free-pass':
      return freePassContent(cars) ? null : { reason: 'noFreePass' };
    case 'results':
      return cars.length > 0 ? null : { reason: 'noTally' };
    case 'podium': {
      if (cars.length === 0) return { reason: 'noTally' };
      // Best laps decide there: it would fill the picture with the first one, when nobody expects it.
      const needsTimes = isNonRace(session?.sessionKind ?? 'unknown');
      return needsTimes && !cars.some(hasLapTime) ? { reason: 'noLap' } : null;
    }
    default:
      // Keys without a case above end here, and those that are no history card either, such as
      // 'leaderboard', pass.
      return historyCueReason(key, context, focused);
  }
}

/** For the cards about the league's past; other overlays always pass. */
export function historyCueReason(
  key: string,
  { history, championship, session, cars, historyConfig }: CueContentContext,
  focused: StandingsCar | null,
): CueEmptyReason | null {
  const settings = historyConfig ?? normalizeStatCardData();
  // Unknown history passes, and so does a record that was found. Otherwise a usable history gives
  // the card's own reason and an unusable one gives noHistory. The models are worked out before
  // this call, so they must cope with an undefined history.
  const missing = (record: unknown, empty: CueEmptyReason): CueEmptyReason | null => {
    if (history === undefined || record) return null;
    return historyUsable(history) ? empty : { reason: 'noHistory' };
  };
  switch (key) {
    case 'norvane-last-here':
      return missing(lastHereModel(history, session, settings), { reason: 'notRacedHere' });
    case 'norvane-career':
      if (!focused) return { reason: 'noCar' };
      return missing(careerModel(history, focused.custId, settings), aboutCar('noRecord', focused));
    case 'norvane-head-to-head': {
      const isPick = settings.headToHead.pair === 'pick';
      // A picked pair needs no followed car; otherwise the pair comes from the closest battle
      // around that car.
      if (!isPick && !focused) return { reason: 'noCar' };
      const pair = headToHeadPair(settings, closestClassBattle(cars, focused?.carIdx));
      if (!pair) return isPick ? { reason: 'noPick' } : aboutCar('noRival', focused);
      return missing(headToHeadModel(history, pair, settings), { reason: 'noPairRecord' });
    }
    case 'norvane-championship':
      return championship === undefined || championshipModel(championship, settings)
        ? null
        : { reason: 'noStandings' };
    default:
      return null;
  }
}

function hasLapTime({ bestLapTimeSec }: StandingsCar): boolean {
  return (bestLapTimeSec ?? 0) > 0;
}

/**
 * The callers have made sure of a car by then; the "?" covers the head-to-head case, where the
 * type still allows null.
 */
function aboutCar(reason: CueRefusalReason, car: StandingsCar | null): CueEmptyReason {
  return { reason, vars: { car: `#${car?.carNumber ?? '?'}` } };
}
