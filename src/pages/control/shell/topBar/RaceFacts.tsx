/*
 * Turns the session, live data and standings topics into a row of short facts, each a bold value
 * with a caption. sessionFacts first cuts the session down to what the row needs, and the
 * component then works out the flag, the state word and the laps from it. Time, lap and cautions
 * each appear only under their own condition. While a replay is behind, the flag gives way to the
 * distance from live, and the other facts stay.
 */
import '../../../core/texts/enums/enumTexts.ts';
import equal from 'fast-deep-equal';
import type { ReactNode } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import {
  endsByClock,
  isBeforeStart,
  isCautionTallyPartial,
  isFlagOut,
  isRaceFinished,
} from '#common/race/raceStates.ts';
import { shownFlag } from '#common/race/shownFlag.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { lapCountsOf, raceLap } from '../../../logic/race/lapDisplay.ts';
import { sessionWordKey } from '../../../logic/race/statusReadout.ts';
import { useReplay } from '../../director/panel/useReplay.ts';
import '../shellTexts.ts';

/**
 * The race at a glance: whether it runs and under which flag, what is left of it, its laps and cautions. A replay is told
 * here, too: nobody may forget the way back.
 */
export function RaceFacts() {
  const t = useTranslate();
  const language = useLanguage();
  // sessionFacts builds a new object at each call, so the comparison has to go by content. By
  // identity, every payload would count as a change and draw the row again.
  const session = useTopic('session', sessionFacts, equal);
  const race = useTopic('liveData', ({ flag, cautionCount }) => ({ flag, cautionCount }), equal);
  const replay = useReplay();
  // An empty list of cars gives null here instead of failing on its first entry.
  const leadLap = useTopic('standings', ({ cars }) => cars[0]?.lap ?? null);
  // This early return stands below all hooks, because React needs them to run in the same order at
  // each render.
  if (!session || session.sessionKind === 'unknown') {
    return (
      <div className="cp-facts">
        <Fact value={t('control.top.noSession')}>{t('control.top.noSessionBody')}</Fact>
      </div>
    );
  }
  // The session may arrive before the live data does; the flag then starts from 'none'.
  const flag = shownFlag(session, race?.flag ?? 'none');
  const kind = t(session.wordKey);
  // The end and the time before the start win over a flag, and a flag wins over the kind of
  // session. A flag that is still out after the finish thus no longer gives the word, though the
  // mark beside it keeps its class.
  const state = () => {
    if (session.isOver) return t('control.top.over');
    if (session.isBeforeStart) return t('control.top.grid');
    return flag === 'none' ? kind : t(`overlay.enum.flag.${flag}`);
  };
  // The caption must not repeat the value. With no flag in a running session the value is already
  // the kind, so the track stands below it; under a flag the kind itself moves there.
  const note = state() === kind ? session.track : kind;
  /** Nobody may take it for the race's own. */
  const isTest = session.testFlag === flag && flag !== 'none';
  const { lap, total } = raceLap(session.laps, leadLap);
  // Used only when the total is unknown. The count picks singular or plural while isFlagOut holds
  // for the phase; otherwise one fixed text serves for any lap.
  const lapWords = (count: number) =>
    isFlagOut(session.racePhase)
      ? pluralText(language, count, { one: 'control.top.lap.one', other: 'control.top.lap.other' })
      : t('control.top.lapNow');
  return (
    <div className="cp-facts">
      {replay.state === 'live' ? (
        <div className={`cp-flag ${isTest ? 'test' : ''}`}>
          <i className={`cp-flag-mark ${flag}`} />
          <Fact value={state()}>{isTest ? t('control.top.testFlag') : note}</Fact>
        </div>
      ) : (
        // All that stands beside it is as old as the picture.
        <div className="cp-flag behind">
          <Fact value={t('control.top.replay')}>−{clockText(replay.behindSec)}</Fact>
        </div>
      )}
      {session.timeLeftSec !== null && (
        <Fact value={clockText(session.timeLeftSec)}>{t('control.top.left')}</Fact>
      )}
      {lap !== null && session.sessionKind === 'race' && (
        <Fact value={lap}>{total === null ? lapWords(lap) : t('control.top.lapOf', { total })}</Fact>
      )}
      {session.sessionKind === 'race' && race && session.hasAllCautions && (
        <Fact value={race.cautionCount}>
          {pluralText(language, race.cautionCount, {
            one: 'control.top.caution.one',
            other: 'control.top.caution.other',
          })}
        </Fact>
      )}
    </div>
  );
}

function Fact({ value, children }: { value: ReactNode; children: ReactNode }) {
  return (
    <div className="cp-fact">
      <b>{value}</b>
      {children}
    </div>
  );
}

/** Seconds are enough, so that the bar is drawn once a second. They change with those on air. */
function sessionFacts(session: SessionPayload) {
  // The time left becomes null, and its fact stays out, when there is none or when a race does not
  // end by the clock. Otherwise it is rounded and held at zero: 61.4 gives 61, and −0.7 gives 0
  // instead of −1.
  const { sessionKind, racePhase, trackName, sessionTimeRemainingSec: left } = session;
  return {
    sessionKind,
    wordKey: sessionWordKey(session) ?? '',
    hasAllCautions: !isCautionTallyPartial(session),
    racePhase,
    isBeforeStart: isBeforeStart(sessionKind, racePhase),
    isOver: isRaceFinished(sessionKind, racePhase),
    track: trackName,
    testFlag: session.flagOverride,
    timeLeftSec:
      left !== null && (endsByClock(session) || sessionKind !== 'race')
        ? Math.max(0, Math.round(left))
        : null,
    laps: lapCountsOf(session),
  };
}
