import equal from 'fast-deep-equal';
import { useState } from 'react';
import { isUnderCaution } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { battleThresholds } from '#common/domain/scene/battleCard.ts';
import { type BattlePair, closestClassBattle, hasLeftRace } from '#common/race/battles.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { isConnectionBlinking } from '#common/race/raceStates.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { demoCars, demoFocusedIdx } from '../../../core/live/demoField.ts';
import { useIsNonRace } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { filterOverlayCars } from '../../../logic/director/filterOverlayCars.ts';
import { battlePairKey, focusedCarBattle, racingForPlace } from '../../../logic/race/focusedBattle.ts';
import { useManualFlagCues } from '../../kit/manualFlagCues.ts';

interface Options {
  /** Only among the cars that the automatic director follows, where the operator wants that. */
  directedOnly?: boolean;
  /** Not even when it is called up outside of races. */
  racesOnly?: boolean;
  /** The same pair stays when its cars swap places. */
  anyOrder?: boolean;
}

/**
 * The fight of the car in the picture: by itself while two cars race each other for a place, and the nearest rival's
 * whenever the operator calls for it.
 */
export function useFocusedBattle({
  directedOnly = false,
  racesOnly = false,
  anyOrder = false,
}: Options = {}): BattlePair | null {
  const forced = useForcedShow();
  const isCalled = useFrameCue().on || forced;
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const isLive = useTopic('director', ({ replay }) => replay.state === 'live') ?? false;
  const isRaceOn = useIsRaceOn() && isLive;
  const isKept = useIsNonRace() && racesOnly;
  const thresholds = useSceneValue(battleThresholds, equal);
  const director = useSceneValue((config) => (directedOnly ? config.autoDirector : null));
  const [shown, setShown] = useState<BattlePair | null>(null);
  const shownKey = shown && battlePairKey(shown, anyOrder);

  const rules = isCalled ? calledFor : { ...thresholds, ...racingForPlace };
  const live = useTopic(
    'standings',
    ({ cars }) => {
      if (!(isRaceOn || isCalled) || isKept) return null;
      if (shown && isBlinking(shown, cars, focusedIdx)) return shown;
      // The others stay in the field: gaps add up over them, and nobody fights past one of them.
      const followed = new Set(filterOverlayCars(cars, director, focusedIdx));
      return focusedCarBattle(cars, focusedIdx, shownKey, {
        ...rules,
        anyOrder,
        isOut: (car) => rules.isOut(car) || (isCalled && !followed.has(car)),
        accepts: (pair) =>
          followed.has(pair.leader) &&
          followed.has(pair.chaser) &&
          (isCalled ? isLive || isInOrder(pair) : racingForPlace.accepts(pair)),
      });
    },
    equal,
  );
  const pair = live ?? (forced ? samplePair : null);
  if (pair !== shown) setShown(pair);
  return pair;
}

/** A car whose connection blinks has no gap for a moment, and its fight goes on. */
function isBlinking(
  { leader, chaser }: BattlePair,
  cars: readonly StandingsCar[],
  focusedIdx: number | null,
): boolean {
  const pair = [leader, chaser].map(({ carIdx }) => carByIdx(cars, carIdx));
  return (
    pair.some((car) => car?.carIdx === focusedIdx) && pair.some((car) => car && isConnectionBlinking(car))
  );
}

/** However far away the rival is. */
const calledFor = {
  engage: Number.POSITIVE_INFINITY,
  release: Number.POSITIVE_INFINITY,
  isOut: hasLeftRace,
};

/** What the graphic shows while its place is chosen. */
const samplePair = closestClassBattle(demoCars, demoFocusedIdx);

/** Under caution everybody is close, and in practice gaps are between best laps. */
function useIsRaceOn(): boolean {
  const flag = useTopic('liveData', (live) => live.flag);
  const safetyCar = useManualFlagCues(useOverlayThemeId() === 'zeb');
  const isRacing = useTopic(
    'session',
    ({ sessionKind, racePhase, paceMode }) =>
      // The state of the race comes before its flag.
      sessionKind === 'race' && flag !== undefined && !isUnderCaution(paceMode, flag, racePhase),
  );
  return isRacing === true && !(safetyCar.deployed && safetyCar.mirror);
}

/** A replay has the gaps of its moment but the places of now: cars that have swapped them since have no gap. */
function isInOrder({ gap }: BattlePair): boolean {
  return gap > 0;
}
