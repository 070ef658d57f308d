// When a design in an overlay's place shows: at the moments at which the overlay itself would.
import equal from 'fast-deep-equal';
import { type ComponentType, type ReactNode, useEffect, useEffectEvent, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { isCautionFlag } from '#common/domain/enums.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { studioApplyOn } from '#common/domain/scene/features.ts';
import { pitPopupConfig } from '#common/domain/scene/pitPopup.ts';
import { isPylonFamilyTheme } from '#common/domain/themes/lookup.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useRevealOnRise } from '../../../core/frame/useTimedReveal.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { hasRouteFlag } from '../../../core/page/pageKind.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { useAfterFinish } from '../../../logic/boards/useAfterFinish.ts';
import { useGivesWay } from '../../../logic/boards/useGivesWay.ts';
import { pitLaneState } from '../../../logic/race/pitGates.ts';
import { useStayedOutReveal } from '../../../logic/race/stayedOutReveal.ts';
import { isPitCardOfFocus, type PitVisits, showsPitVisit, stepPitVisits } from './pitCards.ts';

/**
 * The children are the rendered design; a rule either returns them or returns null. The design
 * itself is needed only where the rule depends on its content, as for pit-popup.
 */
export interface ShowRuleProps {
  design: GraphicDoc;
  children: ReactNode;
}

/**
 * Keys are optional, so an overlay without an entry has no rule of its own here. The entries may
 * stand above their components because function declarations are hoisted.
 */
export const showRules: { readonly [K in OverlayKey]?: ComponentType<ShowRuleProps> } = {
  'caution-counter': CautionCounter,
  grid: Grid,
  'pit-popup': PitPopup,
  podium: ({ children }) => <AfterFinish board="podium">{children}</AfterFinish>,
  'race-info': RaceInfo,
  relative: Relative,
  results: ({ children }) => <AfterFinish board="results">{children}</AfterFinish>,
  'stayed-out': StayedOut,
  'yazrek-season-card': SeasonCard,
};

/** Whether the design keeps to the operator's settings of the overlay. */
export function useFollowsSettings(family: string): boolean {
  return useSceneValue((config) => studioApplyOn(config, family));
}

function Grid({ children }: ShowRuleProps) {
  const follows = useFollowsSettings('grid');
  const active = useSceneValue((config) => config.grid.active);
  // A design that doesn't follow the settings always shows; the same escape opens most of the
  // rules below.
  return !follows || active ? children : null;
}

function AfterFinish({ board, children }: { board: 'podium' | 'results'; children: ReactNode }) {
  const follows = useFollowsSettings(board);
  const byBest = board === 'results' && hasRouteFlag(location.hash, 'sort=best');
  const isUp = useAfterFinish(board, byBest);
  // The hook is told that the board is up only when the design follows the settings. It is called
  // on each render in any case, as React requires of hooks.
  const givesWay = useGivesWay(board, follows && isUp);
  return !follows || (isUp && !givesWay) ? children : null;
}

function PitPopup({ design, children }: ShowRuleProps) {
  // PitCard is a component of its own so that its subscriptions and visit state exist only for
  // designs about the focused car.
  return isPitCardOfFocus(design) ? <PitCard>{children}</PitCard> : children;
}

function PitCard({ children }: { children: ReactNode }) {
  const settings = useSceneValue(pitPopupConfig);
  const follows = useFollowsSettings('pit-popup');
  const lane = useTopic('session', ({ sessionKind, racePhase }) =>
    pitLaneState(settings.showDuring, sessionKind, racePhase),
  );
  const cars = useTopic('standings', (standings) => standings.cars);
  const focused = useTopic('director', (director) => director.focusedCarIdx);
  const [seen, setSeen] = useState<{ cars: typeof cars; lane: typeof lane; visits: PitVisits }>();
  // State is set during rendering, which React allows when a condition ends it: after the update,
  // cars and lane equal the stored ones. React then renders again before any children, so an
  // outdated visit is never drawn. Changed settings alone don't cause a step; they count from the
  // next cars or lane.
  if (cars && (seen?.cars !== cars || seen.lane !== lane)) {
    const rules = {
      topOnly: settings.topOnly,
      positionMode: settings.positionMode,
      maxStopSec: follows ? settings.maxStopSec : 0,
      lane: follows ? (lane ?? 'unknown') : 'open',
    };
    setSeen({ cars, lane, visits: stepPitVisits(seen?.visits ?? new Map(), cars, rules) });
  }
  // The loose comparison covers both null and undefined. Without a focused car or a recorded
  // visit, showsPitVisit answers true and the design stays up.
  const visit = focused == null ? undefined : seen?.visits.get(focused);
  return showsPitVisit(visit, settings.showOn) ? children : null;
}

function RaceInfo({ children }: ShowRuleProps) {
  const follows = useFollowsSettings('race-info');
  // The selector builds a new object on each call, so equal is passed to compare by content. An
  // active grid makes race info count as inactive, which also stops its timer.
  const { active, holdSec } = useSceneValue(
    ({ raceInfo, grid }) => ({ active: raceInfo.active && !grid.active, holdSec: raceInfo.holdSec }),
    equal,
  );
  const timers = usePausableTimers();
  const { change } = useSceneStore();
  // An effect event sees the latest change function without being a dependency, so a new one
  // doesn't restart the countdown.
  const end = useEffectEvent(() => change({ raceInfo: { active: false } }));
  // A hold of 0 means no automatic end.
  const ends = follows && active && holdSec > 0;
  useEffect(() => {
    if (!ends) return;
    // A hold of 8 seconds runs 8000 ms and then switches the overlay off in the scene config
    // itself. A changed holdSec clears the timer and starts the full time again.
    const timer = timers.setTimeout(() => end(), Math.round(holdSec * 1000));
    return () => timers.clearTimeout(timer);
  }, [ends, holdSec, timers]);
  return !follows || active ? children : null;
}

function StayedOut({ children }: ShowRuleProps) {
  const follows = useFollowsSettings('stayed-out');
  const pitCycle = useTopic('session', (session) => session.pitCycle, equal);
  const actions = useSceneValue((config) => config.strategy.pitCycle.actions);
  const isUp = useStayedOutReveal(pitCycle, actions);
  return !follows || isUp ? children : null;
}

function Relative({ children }: ShowRuleProps) {
  const follows = useFollowsSettings('relative');
  const hides = useSceneValue((config) => config.relative.hideUnderCaution);
  // Undefined until live data has come, which the comparison with true turns into "no caution", so
  // the design shows meanwhile.
  const caution = useTopic('liveData', ({ flag }) => flag === 'caution') === true;
  return follows && hides && caution ? null : children;
}

/**
 * In seconds, counted from the moment at which the flag turns to caution.
 */
const COUNTER_SEC = 6;

function CautionCounter({ children }: ShowRuleProps) {
  const isPylon = isPylonFamilyTheme(useOverlayThemeId('leaderboard'));
  const byItself = useSceneValue((config) => config.ovalPylon.cautionCounterAutoShow);
  const caution = useTopic('liveData', ({ flag }) => isCautionFlag(flag));
  const isUp = useRevealOnRise(caution, COUNTER_SEC);
  const cue = useFrameCue();
  // Hides only for a pylon theme with automatic showing on. Then either the timed reveal or a cue
  // brings the design up; in all other cases it stays visible.
  return isPylon && byItself && !isUp && !cue.on ? null : children;
}

/** With a class chosen, only for its drivers. */
function SeasonCard({ children }: ShowRuleProps) {
  // A missing card config and a filter of blanks both end as the empty text, which means no
  // restriction.
  const carClass = useSceneValue((config) => config.yazrekSeasonCard?.classFilter.trim() ?? '');
  const focused = useTopic('director', (director) => director.focusedCarIdx);
  const custId = useTopic('standings', ({ cars }) => cars.find((car) => car.carIdx === focused)?.custId);
  const isOfClass = useTopic('championship', ({ standings }) =>
    standings?.drivers.some((driver) => driver.custId === custId && driver.carClass === carClass),
  );
  // With a class chosen, missing standings or a focused car that isn't among their drivers hide
  // the card.
  return carClass === '' || isOfClass ? children : null;
}
