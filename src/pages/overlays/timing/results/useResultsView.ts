/*
 * Builds the one view object that a results board draws from, out of the scene settings, the live
 * session and the results that the operator picked. Pick and session kind decide whether best laps
 * or places order the field. That order, with the manual statuses, yields the cars, and the gaps,
 * losses and winner are worked out from them. Whether the board is wanted is settled first,
 * because useBoardField takes it as an argument.
 */
import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import {
  gapDecimals,
  lapTimeDecimals,
  overlayNameFormat,
  towToDnfSeconds,
} from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isBeforeStart, isCooldown, isLost, isNonRace } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { useNameIn } from '../../../core/drivers/useDriverCode.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useMayShow } from '../../../core/frame/useMayShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { hasRouteFlag } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { boardDetail } from '../../../logic/boards/boardDetail.ts';
import {
  behindFirst,
  bestLapDecides,
  hasWon,
  isOutOfRace,
  isQualifyingBoard,
} from '../../../logic/boards/boardRules.ts';
import { useAfterFinish } from '../../../logic/boards/useAfterFinish.ts';
import { useBoardField, usePickedResults } from '../../../logic/boards/useBoardField.ts';
import { useGivesWay } from '../../../logic/boards/useGivesWay.ts';
import { fastestWord } from '../../../logic/race/statusGapText.ts';
import { sessionWordKey } from '../../../logic/race/statusReadout.ts';
import type { BoardLoss, ResultsView } from './contracts.ts';
import { aheadWithHidden, bestLapBehind, resultsOrder } from './resultsOrder.ts';
import './resultsTexts.ts';

/** The classification that the operator wants to see now, as every style and look draws it. */
export function useResultsView(): ResultsView {
  const t = useTranslate();
  const forced = useForcedShow();
  // Whatever isn't named here passes into the view through the spread below. The view then sets
  // gapDecimals anew, so that line has to stay after the spread.
  const { pick, latch, manualStatus, towToDnfSec, keepsPlaces, nameFormat, ...settings } = useSceneValue(
    selectSettings,
    equal,
  );
  const nameOf = useNameIn(nameFormat);
  const session = useTopic('session', selectSession, equal);
  const picked = usePickedResults(pick, latch);
  const sortsByBest = hasRouteFlag(location.hash, 'sort=best');
  const { sessionKind = 'unknown', isForming } = session ?? {};
  const isByBest = bestLapDecides({ picked, sessionKind });
  // isByBest is what the session calls for, byBest the order drawn. They differ when the route
  // asks for best laps in a race, and aheadOf compares the two.
  const byBest = sortsByBest || isByBest;
  // A live qualifying doesn't bring the board up by itself.
  const hasMoment = useAfterFinish('results', sortsByBest || (picked !== null && picked.kind !== 'race'));
  const mayShow = useMayShow('results');
  const isDue = (hasMoment || picked !== null) && mayShow;
  const givesWay = useGivesWay('results', isDue);
  // A forced show skips the moment, the permission and the giving way.
  const isWanted = forced || (isDue && !givesWay);

  const field = useBoardField(picked, isWanted);
  // Memoised so that the map keeps its identity and the sorting below isn't repeated at every
  // render.
  const manualById = useMemo(
    () => new Map(manualStatus.map(({ custId, status }) => [custId, status])),
    [manualStatus],
  );
  const cars = useMemo(() => resultsOrder(field, byBest, manualById), [field, byBest, manualById]);
  const [first] = cars;
  const isFinal = picked !== null || session?.isOver === true;
  // The order of the checks is the ranking: a disqualification beats a manual dnf, and both beat
  // what the race state says. By best laps only those two count. Otherwise a car out of the race
  // reads 'tow' until isLost, given towToDnfSec, makes it 'dnf'.
  const lossOf = (car: StandingsCar): BoardLoss | null => {
    const decided = manualById.get(car.custId);
    if (car.carFlag === 'dsq' || decided === 'dsq') return 'dsq';
    if (decided === 'dnf') return 'dnf';
    if (byBest || !isOutOfRace(car, { picked, sessionKind, isForming })) return null;
    return isLost(car, towToDnfSec) ? 'dnf' : 'tow';
  };
  return {
    ...settings,
    nameOf,
    gapDecimals: inGapDecimals(byBest || isFinal, settings.gapDecimals),
    visible: forced || (isWanted && cars.length > 0),
    cars,
    byBest,
    fastestWord: fastestWord(t, isQualifyingBoard({ picked, sessionKind })),
    hasWinner: first !== undefined && hasWon(first, isFinal),
    live: picked === null,
    title: picked
      ? t('overlay.results.roundTitle', { round: picked.label })
      : t(byBest ? (session?.wordKey ?? 'overlay.session.qualifying') : 'overlay.results.classification'),
    trackName: session?.trackName ?? '',
    detail: boardDetail(session, picked),
    lossOf,
    // The places of a race say nothing of an order by best laps.
    aheadOf: (row) => (keepsPlaces && byBest === isByBest ? aheadWithHidden(cars, row) : row),
    // By best laps nobody is laps down, so lapsDown stays 0 and sec is the difference of the best
    // laps, null on an empty board.
    behindFirst(car) {
      if (byBest) return { lapsDown: 0, sec: first ? bestLapBehind(first, car) : null };
      return behindFirst(cars, car, isFinal);
    },
  };
}

/**
 * Each call makes a new object, which is why the hook gets a deep comparison along with it.
 */
function selectSettings(config: SceneConfig) {
  const { showTeam, showTeamDrivers, sourcePick, sessionLatch } = config.results;
  return {
    pick: sourcePick,
    latch: sessionLatch,
    manualStatus: config.manualStatus,
    keepsPlaces: config.excludedEntities.keepIracingPositions === true,
    towToDnfSec: towToDnfSeconds(config),
    nameFormat: overlayNameFormat(config, 'results'),
    timeDecimals: lapTimeDecimals(config),
    gapDecimals: gapDecimals(config),
    showTeam,
    showTeamDrivers,
  };
}

/**
 * wordKey is null where isNonRace says no; a live board by best laps then takes the qualifying
 * word as its title.
 */
function selectSession(session: SessionPayload) {
  const { trackName, roundLabel, sessionKind, racePhase } = session;
  return {
    trackName,
    roundLabel,
    sessionKind,
    wordKey: isNonRace(sessionKind) ? sessionWordKey(session) : null,
    isOver: isCooldown(racePhase),
    isForming: isBeforeStart(sessionKind, racePhase),
  };
}
