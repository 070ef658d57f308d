/*
 * Brings together what stands above the pylon's rows: the car in first place, the head's texts and
 * the model of its state. The texts are made before the model, because a series text without a
 * slot is handed on to it while the event title is always blanked. Flag, leader and finish are
 * read from the same field on each render.
 */
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { finishSeen } from '#common/race/raceStates.ts';
import { stageBoundariesOf } from '#common/race/stages.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { asCounted } from '../../../../logic/race/countdown.ts';
import type { TowerField } from '../../tower/useTowerField.ts';
import { leaderLapOf, type PylonHeaderModel, pylonHeaderModel } from './headerModel.ts';
import { type PylonHeaderTexts, pylonHeaderTexts } from './headerTexts.ts';
import { useRestartLatch } from './useRestartLatch.ts';

export interface PylonHead {
  leader: StandingsCar | undefined;
  texts: PylonHeaderTexts;
  model: PylonHeaderModel;
}

/** What stands above the rows. */
export function usePylonHead(
  { field, flag }: TowerField,
  session: SessionPayload,
  settings: OvalPylon,
  resultsLatched: boolean,
): PylonHead {
  const t = useTranslate();
  const lapsToGoFrom = useSceneValue((config) => config.sessionLapsToGoFrom);
  // Undefined while no car holds place 1, as in an empty field; the restart latch, the model and
  // the caller all get it that way.
  const leader = field.find((car) => car.position === 1);
  const texts = pylonHeaderTexts(settings, session);
  // What stands in the head already isn't said again before the start.
  const unsaid = {
    eventTitle: '',
    seriesText: texts.isBroadcast && !texts.seriesSlot ? texts.seriesText : '',
  };
  const mode = useSceneValue((config) => config.sessionCountdownMode);
  // Steers two things together: without stages the session passes through asCounted and lap lines
  // are on; with stages the session goes in untouched and they are off.
  const hasStages = stageBoundariesOf(session).length > 0;
  const race = {
    session: hasStages ? session : asCounted(session, mode),
    settings,
    texts: unsaid,
    flag,
    leader,
    finishSeen: finishSeen(field),
    resultsLatched,
    isRestart: useRestartLatch(settings.headerStates, flag, leaderLapOf(session, leader)),
    // There is no room for the laps of a stage beside the caution.
    lapLines: !hasStages,
    lapsToGoFrom,
  };
  return { leader, texts, model: pylonHeaderModel(race, t) };
}
