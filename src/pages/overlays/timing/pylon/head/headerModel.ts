/*
 * Works out what the head of the tower shows: the line of progress and the laps behind the bar.
 * The leader's lap and the stage ends are found once and used both for the line and in the
 * returned model, so text and bar rest on the same numbers. Outside races the inputs that belong
 * to racing are blanked before progressLine sees them, which keeps that function free of such
 * checks.
 */
import type { SimFlag } from '#common/domain/enums.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { type LapCount, leaderLap } from '#common/race/laps.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { stageBoundariesOf } from '#common/race/stages.ts';
import { isTimedFinalLap } from '#common/race/timedFinalLap.ts';
import { scheduledLapsTotal } from '../../../../logic/race/lapDisplay.ts';
import type { PylonHeaderTexts } from './headerTexts.ts';
import { type ProgressLine, progressLine } from './progressLine.ts';
import { pylonProgressText } from './pylonProgressText.ts';

interface Race {
  readonly session: SessionPayload;
  readonly settings: Pick<OvalPylon, 'labels' | 'headerFormat'>;
  readonly texts: Pick<PylonHeaderTexts, 'seriesText' | 'eventTitle'>;
  readonly flag: SimFlag;
  readonly leader: { readonly lap: number } | null | undefined;
  readonly finishSeen: boolean;
  readonly resultsLatched: boolean;
  readonly isRestart: boolean;
  /** Under caution the laps are told too. */
  readonly lapLines: boolean;
  readonly lapsToGoFrom: number;
}

export interface PylonHeaderModel {
  readonly header: ProgressLine;
  readonly leaderLap: number;
  /** The laps at which stages end. */
  readonly boundaries: readonly number[];
  /** As scheduled. */
  readonly lapsTotal: number | null;
  /** As it stands now, with overtime. */
  readonly lapsTotalLive: number | null;
}

/** 0 while nobody runs. */
export function leaderLapOf(session: LapCount, leader: Race['leader']): number {
  return leaderLap(session, leader?.lap) ?? 0;
}

export function pylonHeaderModel(race: Race, t: Translate): PylonHeaderModel {
  const { session, settings, texts, flag } = race;
  // Outside races there are no stages, no restart, no lap lines, no one to green and no pace mode.
  // The flag is passed on as it is, so a caution can still show in practice, by its word alone.
  const isRace = !isNonRace(session.sessionKind);
  const boundaries = isRace ? stageBoundariesOf(session) : [];
  const lap = leaderLapOf(session, race.leader);
  // The text before the start takes the first that is not empty: the name of the session in
  // capitals, the series, the event title. A race that is no warmup has no name here, so it begins
  // with the series.
  const header = progressLine(
    {
      session: isRace ? session : { ...session, oneToGreen: false, paceMode: null },
      flag,
      leaderLap: lap,
      finishSeen: race.finishSeen,
      timedFinalLap: isTimedFinalLap(session),
      resultsLatched: race.resultsLatched,
      stageEnds: boundaries,
      isRestart: isRace && race.isRestart,
      lapLines: isRace && race.lapLines,
      lapsToGoFrom: race.lapsToGoFrom,
      format: settings.headerFormat,
      preRaceText: sessionName(session, t).toUpperCase() || texts.seriesText || texts.eventTitle,
    },
    pylonProgressText(t, settings.labels),
  );
  return {
    header,
    leaderLap: lap,
    boundaries,
    lapsTotal: scheduledLapsTotal(session.sessionLapsScheduled, session.sessionLapsTotal),
    lapsTotalLive: session.sessionLapsTotal,
  };
}

/**
 * An empty string means that the session has no name of its own, and lets the caller go on to its
 * next choice. Warmup is asked first, so it wins over the kind of session.
 */
function sessionName({ sessionKind, warmup }: SessionPayload, t: Translate): string {
  if (warmup) return t('overlay.raceInfo.session.warmup');
  if (sessionKind === 'practice') return t('overlay.session.practice');
  return sessionKind === 'qualifying' ? t('overlay.session.qualifying') : '';
}
