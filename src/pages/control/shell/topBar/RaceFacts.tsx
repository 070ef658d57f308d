import equal from 'fast-deep-equal';
import type { ReactNode } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import { leaderLap } from '#common/race/laps.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import '../shellTexts.ts';

/** The race at a glance: its flag, what is left of it, its laps and cautions. */
export function RaceFacts() {
  const t = useTranslate();
  const language = useLanguage();
  const session = useTopic('session', sessionFacts, equal);
  const race = useTopic('liveData', ({ flag, cautionCount }) => ({ flag, cautionCount }), equal);
  const leadLap = useTopic('standings', ({ cars }) => cars[0]?.lap ?? null);
  if (!session || session.kind === 'unknown') {
    return (
      <div className="cp-facts">
        <Fact value={t('control.top.noSession')}>{t('control.top.noSessionBody')}</Fact>
      </div>
    );
  }
  const flag = race?.flag ?? 'none';
  const kind = t(`overlay.enum.sessionKind.${session.kind}`);
  const lap = leaderLap(session.lapsTotal, session.lapsRemaining, leadLap);
  const lapWords = (count: number) =>
    pluralText(language, count, { one: 'control.top.lap.one', other: 'control.top.lap.other' });
  return (
    <div className="cp-facts">
      <div className="cp-flag">
        <i className={`cp-flag-mark ${flag}`} />
        <Fact value={flag === 'none' ? kind : t(`overlay.enum.flag.${flag}`)}>
          {flag === 'none' ? session.track : kind}
        </Fact>
      </div>
      {session.timeLeftSec !== null && (
        <Fact value={clockText(session.timeLeftSec)}>{t('control.top.left')}</Fact>
      )}
      {lap !== null && session.kind === 'race' && (
        <Fact value={lap}>
          {session.lapsTotal === null ? lapWords(lap) : t('control.top.lapOf', { total: session.lapsTotal })}
        </Fact>
      )}
      {session.kind === 'race' && race && (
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

/** Seconds are enough, so that the bar is drawn once a second. */
function sessionFacts(session: SessionPayload) {
  const { sessionKind, trackName, sessionTimeRemainingSec: left } = session;
  return {
    kind: sessionKind,
    track: trackName,
    timeLeftSec:
      left !== null && (session.isTimedSession || sessionKind !== 'race')
        ? Math.max(0, Math.ceil(left))
        : null,
    lapsTotal: session.sessionLapsTotal,
    lapsRemaining: session.sessionLapsRemaining,
  };
}
