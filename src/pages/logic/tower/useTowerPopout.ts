// The statistic that stands beside the tower's rows for a while: fired by the operator, a new fastest lap or the clock,
// or held.
import equal from 'fast-deep-equal';
import { use, useEffect, useEffectEvent, useRef, useState } from 'react';
import { type PopoutStat, popoutKeys } from '#common/domain/columns/surfaces.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Popout, PopoutLook } from '#common/domain/scene/popout.ts';
import { isNonRace, isRaceLive } from '#common/race/raceStates.ts';
import { FullSamplesContext } from '../../core/frame/FullSamplesContext.ts';
import { useIsNonRace, useSessionReset } from '../../core/live/sessionHooks.ts';
import { useTopic, useTopicKnown } from '../../core/live/topicHooks.ts';
import { isPreviewPage } from '../../core/page/pageKind.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import type { TimerId } from '../../core/timers/pausableTimers.ts';
import { usePausableTimers } from '../../core/timers/usePausableTimers.ts';
import { lapsPerTank } from './fuel.ts';
import { hasValuesIn, raceStats } from './popoutCell.ts';
import { type PopoutFire, type PopoutMarks, popoutFireOf } from './popoutFire.ts';
import { lookAutoStat } from './popoutStats.ts';
import { usePlacesInClass } from './shownPlaces.ts';
import { useColumnIsTold } from './useColumnIsTold.ts';
import { useTimedPopout } from './useTimedPopout.ts';

/** Style sheets play the way out in this time. */
const EXIT_MS = 300;
const DEFAULT_HOLD_SEC = 6;

export interface TowerPopoutOptions {
  /** Graphics that don't follow the operator leave parts out. */
  popout: Partial<Popout> | null | undefined;
  look: PopoutLook;
  fastestSec: number | null | undefined;
  /** Instead of the settings' own. */
  holdSec?: number | undefined;
  /** The statistics that the tower has cells for. */
  accepts?: (stat: PopoutStat) => boolean;
  /** The cars that it pops out beside; the whole field when absent. */
  beside?: readonly StandingsCar[];
}

export interface TowerPopout {
  fired: PopoutStat | null;
  firedExiting: boolean;
  held: PopoutStat | null;
  heldExiting: boolean;
  /** The one to show: a held statistic covers a fired one. */
  col: PopoutStat | null;
  exiting: boolean;
  /** Counts the fires. */
  fireSeq: number;
}

type FiredStat = Pick<TowerPopout, 'fired' | 'firedExiting' | 'fireSeq'>;
type HeldStat = Pick<TowerPopout, 'held' | 'heldExiting'>;

const always = () => true;
const idle = { fired: null, firedExiting: false };

export function useTowerPopout(options: TowerPopoutOptions): TowerPopout {
  const { popout, look, accepts = always } = options;
  const isFull = use(FullSamplesContext);
  const fire = useFiredStat(options);
  const wanted = popout?.held ?? (isFull && popout ? comesByItself(popout, look) : null);
  const isTold = useColumnIsTold();
  const isNonRace = useIsNonRace();
  // Its room is kept in practice, too.
  const hasMoment = (stat: PopoutStat) => isFull || !isNonRace || !raceStats.includes(stat);
  const held = useHeldStat(wanted && accepts(wanted) && isTold(wanted) && hasMoment(wanted) ? wanted : null);
  return {
    ...fire,
    ...held,
    col: held.held ?? fire.fired,
    exiting: held.held ? held.heldExiting : fire.firedExiting,
  };
}

function comesByItself(popout: Partial<Popout>, look: PopoutLook): PopoutStat | null {
  const { enabled = false, stats = [] } = popout.timed ?? {};
  return lookAutoStat(popout, look) ?? (enabled ? (stats[0] ?? null) : null);
}

function useFiredStat({
  popout,
  look,
  fastestSec,
  holdSec = popout?.holdSec ?? DEFAULT_HOLD_SEC,
  accepts = always,
  beside,
}: TowerPopoutOptions): FiredStat {
  const hasValues = useHasValues(beside);
  const timers = usePausableTimers();
  const timer = useRef<TimerId>(undefined);
  const marks = useRef<PopoutMarks>(undefined);
  const [state, setState] = useState<FiredStat>({ ...idle, fireSeq: 0 });

  function leave() {
    timers.clearTimeout(timer.current);
    setState((shown) => ({ ...shown, firedExiting: shown.fired !== null }));
    timer.current = timers.setTimeout(() => setState((shown) => ({ ...shown, ...idle })), EXIT_MS);
  }

  /** False when it may not be shown. */
  function show({ stat, holdSec: ownHoldSec }: PopoutFire): boolean {
    if (!accepts(stat) || !hasValues(stat)) return false;
    timers.clearTimeout(timer.current);
    setState(({ fireSeq }) => ({ fired: stat, firedExiting: false, fireSeq: fireSeq + 1 }));
    timer.current = timers.setTimeout(leave, (ownHoldSec || Math.max(1, holdSec)) * 1000);
    return true;
  }

  // The schedule comes after whatever has popped out already.
  useTimedPopout(popout ?? {}, (next) => state.fired === null && show(next));

  useSessionReset(() => {
    timers.clearTimeout(timer.current);
    setState((shown) => ({ ...shown, ...idle }));
    if (marks.current) marks.current = { ...marks.current, fastestLap: null };
  });

  const see = useEffectEvent((now: PopoutMarks) => {
    const before = marks.current;
    marks.current = now;
    const fire = before && popout && popoutFireOf(before, now, popout, lookAutoStat(popout, look));
    if (fire) show(fire);
    // The operator has taken it off.
    else if (before && (now.cleared !== before.cleared || (before.fire !== null && now.fire === null)))
      leave();
  });
  // Until the service has sent its settings, a fire of long ago would look new.
  const isReady = useTopicKnown('session');
  const fireNonce = popout?.fire?.nonce ?? null;
  const previewNonce = isPreviewPage() ? (popout?.previewFire?.nonce ?? null) : null;
  const cleared = popout?.cleared ?? 0;
  const fastestLap = fastestSec ?? null;
  useEffect(() => {
    if (isReady) see({ fire: fireNonce, previewFire: previewNonce, cleared, fastestLap });
  }, [isReady, fireNonce, previewNonce, cleared, fastestLap]);

  useEffect(() => () => timers.clearTimeout(timer.current), [timers]);
  return state;
}

/** See `hasValuesIn`. */
function useHasValues(beside: readonly StandingsCar[] | undefined): (stat: PopoutStat) => boolean {
  const session = useTopic(
    'session',
    ({ sessionKind: kind, racePhase: phase, trackId }) => ({
      isNonRace: isNonRace(kind),
      isRaceLive: isRaceLive(kind, phase),
      trackId,
    }),
    equal,
  );
  const tankLaps = useSceneValue(({ strategy }) => lapsPerTank(strategy.fuel, session?.trackId));
  const inClass = usePlacesInClass();
  const moment = { isNonRace: false, isRaceLive: false, ...session, inClass, tankLaps };
  const ofField = useTopic(
    'standings',
    ({ cars }) => popoutKeys.filter((stat) => hasValuesIn(stat, cars, moment)),
    equal,
    beside === undefined,
  );
  return (stat) => (beside ? hasValuesIn(stat, beside, moment) : (ofField?.includes(stat) ?? true));
}

/** A statistic that is no longer held stays for the time of its exit. */
function useHeldStat(held: PopoutStat | null): HeldStat {
  const timers = usePausableTimers();
  const [last, setLast] = useState(held);
  if (held && held !== last) setLast(held);
  const isExiting = last !== null && !held;
  useEffect(() => {
    if (!isExiting) return;
    const end = timers.setTimeout(() => setLast(null), EXIT_MS);
    return () => timers.clearTimeout(end);
  }, [isExiting, timers]);
  return { held: held ?? last, heldExiting: isExiting };
}
