/*
 * Works out everything the podium shows and whether it shows at all. Whether it is wanted is
 * settled first, because the field of cars and the live topics for the fastest lap take that
 * answer as an argument. The field is then ordered, split into class groups and returned together
 * with functions that turn a place into a text or a car into its grid place. Those functions close
 * over the same cars as the groups, so they belong to the render that made them. A session picked
 * by the operator takes the place of the live race throughout.
 */
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { DriverBest } from '#common/domain/live/simState.ts';
import { gapDecimals, lapTimeDecimals } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { withBestLapDriver } from '#common/race/bestLapDriver.ts';
import { isBeforeStart, isCooldown } from '#common/race/raceStates.ts';
import { decimalsOfCar, inGapDecimals } from '#common/race/relativeGap.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useMayShow } from '../../../core/frame/useMayShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { boardDetail } from '../../../logic/boards/boardDetail.ts';
import {
  behindClassWinner,
  bestLapDecides,
  hasWon,
  isOutOfRace,
  isQualifyingBoard,
} from '../../../logic/boards/boardRules.ts';
import {
  fastestPlacedCar,
  orderByBestLap,
  type PodiumGroup,
  podiumGroups,
  podiumLapText,
  podiumResultText,
} from '../../../logic/boards/podiumGroups.ts';
import { useAfterFinish } from '../../../logic/boards/useAfterFinish.ts';
import { useBoardField, usePickedResults } from '../../../logic/boards/useBoardField.ts';
import { useGivesWay } from '../../../logic/boards/useGivesWay.ts';
import { lapsBehindText } from '../../../logic/race/gapText.ts';
import { classGridRanks } from '../../../logic/race/places.ts';
import { fastestWord } from '../../../logic/race/statusGapText.ts';
import './podiumTexts.ts';

export interface PodiumView {
  readonly visible: boolean;
  /** The race that runs, or has just ended; not one that the operator has picked. */
  readonly isLive: boolean;
  /**
   * Can be empty while the podium is forced.
   */
  readonly groups: readonly PodiumGroup[];
  /** Best laps decide, as in a qualifying. */
  readonly byBest: boolean;
  readonly title: string;
  readonly detail: string;
  /** What stands under the car at this place of its group, counted from 0. */
  resultOf(group: PodiumGroup, index: number): string;
  /** Within the class where there are several. */
  gridPlaceOf(car: StandingsCar): number | null;
  /**
   * Null where best laps decide, and where no car in the field holds the lap.
   */
  readonly fastest: { readonly car: StandingsCar; readonly timeSec: number | null } | null;
  readonly timeDecimals: number;
}

/** The best of each class: of the live race once it is over, or of a session that the operator has picked. */
export function usePodiumView(): PodiumView {
  const t = useTranslate();
  const forced = useForcedShow();
  const { pick, decimals, timeDecimals } = useSceneValue(selectSettings, equal);
  const session = useTopic('session', selectSession, equal);
  const picked = usePickedResults(pick);
  // Until a session has arrived its kind is 'unknown' and isForming is undefined.
  const { sessionKind = 'unknown', isForming } = session ?? {};
  const byBest = bestLapDecides({ picked, sessionKind });
  const hasMoment = useAfterFinish('podium');
  const mayShow = useMayShow('podium');
  // A picked session does not have to wait for a finish, but it needs leave to show just as the
  // live one does.
  const isDue = (hasMoment || picked !== null) && mayShow;
  const givesWay = useGivesWay('podium', isDue);
  // Forcing passes over both the leave to show and giving way to other overlays. givesWay is asked
  // with isDue and not with this value, so forcing does not count there.
  const isWanted = forced || (isDue && !givesWay);

  const field = useBoardField(picked, isWanted);
  // A race keeps the order of the field, and even the same list, so that the groups below are not
  // built again without need.
  const cars = useMemo(() => (byBest ? orderByBestLap(field, false) : field), [field, byBest]);
  const groups = useMemo(
    () => podiumGroups(cars, (car) => isOutOfRace(car, { picked, sessionKind, isForming })),
    [cars, picked, sessionKind, isForming],
  );
  // Asked for only while the podium is wanted and no session is picked, because a picked one finds
  // its fastest lap among its own cars.
  const live = useTopic('liveData', ({ fastestLap }) => fastestLap, equal, isWanted && !picked);
  const driverBests = useTopic('session', (one) => one.driverBests, equal, isWanted && !picked) ?? noBests;
  const fastestIs = fastestWord(t, isQualifyingBoard({ picked, sessionKind }));
  // A picked session counts as over; a live one does not before its session data is there.
  // isNonRace can stay false because resultOf has already returned for best-lap sessions when it
  // hands this on.
  const moment = { isNonRace: false, isOver: picked !== null || session?.isOver === true };
  const words = {
    decimals: inGapDecimals(moment.isOver, decimals),
    lapsDown: (n: number) => lapsBehindText(n, t),
  };
  // Without forcing, at least one group is needed, so the waiting text of the board does not come
  // up by itself on air.
  return {
    visible: forced || (isWanted && groups.length > 0),
    isLive: picked === null,
    groups,
    byBest,
    title: picked ? t('overlay.results.roundTitle', { round: picked.label }) : t('overlay.podium.title'),
    detail: boardDetail(session, picked),
    // Measures the car against the first of its own group. In a class of two cars, index 2 finds
    // no car and gives an empty text.
    resultOf({ cars: best }, index) {
      const [winner, car] = [best[0], best[index]];
      if (!winner || !car) return '';
      if (byBest) return podiumLapText(car, index, winner, inGapDecimals(true, decimals), fastestIs);
      // He is called the winner only once hasWon says so; until then the word is leader.
      const first = t(hasWon(winner, moment.isOver) ? 'overlay.podium.winner' : 'overlay.podium.leader');
      // The gap is worked out with all cars at hand, not just those of the group, and its decimals
      // are settled for each car by itself.
      return podiumResultText(behindClassWinner(winner, car, cars, moment), index, {
        ...words,
        decimals: decimalsOfCar(car, words.decimals),
        winner: first,
      });
    },
    // One car of another class is enough to make the place count within the class: the best
    // starter of a class has place 1 there, even if 15 cars of another class start ahead. A car
    // without a rank gives null.
    gridPlaceOf(car) {
      const isMultiClass = cars.some(({ classId }) => classId !== car.classId);
      return (isMultiClass ? classGridRanks(cars).get(car.carIdx) : car.startPosition) ?? null;
    },
    // Of a session that the best lap decides it is the first car of the board.
    fastest: byBest
      ? null
      : picked
        ? fastestOf(fastestPlacedCar(cars))
        : liveFastest(cars, live, driverBests),
    timeDecimals,
  };
}

/**
 * One list for all renders, so that a missing value does not look like a new one each time.
 */
const noBests: readonly DriverBest[] = [];

/**
 * Finds the car that holds the live lap and lets withBestLapDriver settle its driver from the
 * driver bests. With no lap yet, lap?.carIdx is undefined and matches no car, so the result is
 * null.
 */
function liveFastest(
  cars: readonly StandingsCar[],
  lap: { carIdx: number; timeSec: number } | null | undefined,
  driverBests: readonly DriverBest[],
) {
  const car = cars.find(({ carIdx }) => carIdx === lap?.carIdx);
  return fastestOf(car && withBestLapDriver(car, driverBests), lap?.timeSec);
}

/**
 * A time that is handed in goes first; a picked session hands in none and gets the best lap of the
 * car.
 */
function fastestOf(car: StandingsCar | null | undefined, timeSec?: number): PodiumView['fastest'] {
  return car ? { car, timeSec: timeSec ?? car.bestLapTimeSec } : null;
}

function selectSettings(config: SceneConfig) {
  return {
    pick: config.podium.sourcePick,
    decimals: gapDecimals(config),
    timeDecimals: lapTimeDecimals(config),
  };
}

/**
 * Turns the race phase into two yes-or-no answers. A change of phase that alters neither leaves
 * the result equal to the one before.
 */
function selectSession({ trackName, roundLabel, sessionKind, racePhase }: SessionPayload) {
  return {
    trackName,
    roundLabel,
    sessionKind,
    isOver: isCooldown(racePhase),
    isForming: isBeforeStart(sessionKind, racePhase),
  };
}
