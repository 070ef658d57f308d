import equal from 'fast-deep-equal';
import { useMemo } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import {
  gapDecimals,
  isOverlayOn,
  lapTimeDecimals,
  overlayNameFormat,
} from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isCooldown, isNonRace } from '#common/race/raceStates.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { hasRouteFlag, isOnAirPage } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { lapsBehind } from '../../../logic/boards/behindLeader.ts';
import { useAfterFinish } from '../../../logic/boards/useAfterFinish.ts';
import { useBoardField, usePickedResults } from '../../../logic/boards/useBoardField.ts';
import { useGivesWay } from '../../../logic/boards/useGivesWay.ts';
import type { ResultsView } from './contracts.ts';
import { resultsGap, resultsOrder } from './resultsOrder.ts';
import './resultsTexts.ts';

/** The classification that the operator wants to see now, as every style and look draws it. */
export function useResultsView(): ResultsView {
  const t = useTranslate();
  const forced = useForcedShow();
  const { isOn, pick, latch, manualStatus, ...settings } = useSceneValue(selectSettings, equal);
  const session = useTopic('session', selectSession, equal);
  const picked = usePickedResults(pick, latch);
  const sortsByBest = hasRouteFlag(location.hash, 'sort=best');
  const byBest = sortsByBest || picked?.race === false;
  const hasMoment = useAfterFinish('results', byBest);
  const givesWay = useGivesWay('results');
  const isWanted = forced || (!givesWay && (hasMoment || picked !== null) && (isOn || !isOnAirPage()));

  const field = useBoardField(picked, isWanted);
  const manualById = useMemo(
    () => new Map(manualStatus.map(({ custId, status }) => [custId, status])),
    [manualStatus],
  );
  const cars = useMemo(() => resultsOrder(field, byBest, manualById), [field, byBest, manualById]);
  const [first] = cars;
  const isRace = !byBest && (picked !== null || !isNonRace(session?.sessionKind ?? 'unknown'));
  return {
    ...settings,
    visible: forced || (isWanted && cars.length > 0),
    cars,
    byBest,
    live: picked === null,
    title: picked
      ? t('overlay.results.roundTitle', { round: picked.label })
      : t(byBest ? 'overlay.session.qualifying' : 'overlay.results.classification'),
    trackName: session?.trackName ?? '',
    manualById,
    gapFor: (car) => resultsGap(car, first, byBest),
    lapsDownFor: (car) => (isRace && first ? lapsBehind(first, car, session?.isOver === true) : 0),
  };
}

function selectSettings(config: SceneConfig) {
  const { showTeam, showTeamDrivers, sourcePick, sessionLatch } = config.results;
  return {
    isOn: isOverlayOn(config, 'results'),
    pick: sourcePick,
    latch: sessionLatch,
    manualStatus: config.manualStatus,
    nameFormat: overlayNameFormat(config, 'results'),
    timeDecimals: lapTimeDecimals(config),
    gapDecimals: gapDecimals(config),
    showTeam,
    showTeamDrivers,
  };
}

function selectSession({ trackName, sessionKind, racePhase }: SessionPayload) {
  return { trackName, sessionKind, isOver: isCooldown(racePhase) };
}
