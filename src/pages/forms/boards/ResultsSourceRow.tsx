/*
 * Tells the operator which session the results or podium board takes its data from. A pick stored
 * in the scene is resolved against the current event, and without one the row says that the choice
 * is automatic. On the results page a latch can hold the board at another session than the live
 * one; then a button appears that clears it. That is the only write here, as picks are shown but
 * not made.
 */
import equal from 'fast-deep-equal';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { resolveSourcePick } from '#common/domain/scene/sourcePicks.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { resultChoices } from '../../logic/boards/pickedResults.ts';
import { sessionResultsOf } from '../../logic/boards/podiumGroups.ts';
import './boardFormTexts.ts';

/** Which session the board shows, and the way back to the live one. */
export function ResultsSourceRow({ page }: { page: 'results' | 'podium' }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const event = useTopic('session', eventOf, equal);
  const sessions = useTopic('results', sessionResultsOf) ?? null;
  const pick = useSceneValue((config) => config[page].sourcePick, equal);
  // Read on the podium page as well, because React hooks may not be called conditionally.
  const latch = useSceneValue((config) => config.results.sessionLatch, equal);

  // Until the session topic has data, null and -1 take the places of the round's results and the
  // session number.
  const choices = resultChoices(event?.roundResults ?? null, sessions, event?.sessionNum ?? -1);
  // The choices are searched before the live sessions, so their label wins if both know the
  // number. If neither does, session 3 is called '#3'.
  const nameOf = (sessionNum: number) =>
    [...choices, ...(sessions ?? [])].find((session) => session.sessionNum === sessionNum)?.label ??
    `#${sessionNum}`;
  const picked = resolveSourcePick(pick, event?.subSessionId);
  // A pick outranks the latch, so the latch counts only without one. It is mentioned below only if
  // it differs from the live session: a latch on 2 shows while 3 is live, but not while 2 is.
  const latched =
    page === 'results' && picked === null ? resolveSourcePick(latch, event?.subSessionId) : null;
  return (
    <>
      <div className="ui-line">
        <span>{t('control.ovf.results.source.label')}</span>
        <span>
          {picked === null
            ? t('control.ovf.results.source.autoNow')
            : t('control.ovf.results.source.picked', { session: nameOf(picked) })}
        </span>
      </div>
      {latched !== null && latched !== event?.sessionNum && (
        <div className="ui-line">
          <span>{t('control.ovf.roundSource.holding', { session: nameOf(latched) })}</span>
          <Button onClick={() => setters.setResults({ sessionLatch: null })}>
            {t('control.ovf.roundSource.followLive')}
          </Button>
        </div>
      )}
      <p className="form-note">{t('control.ovf.results.source.note')}</p>
    </>
  );
}

/**
 * Cuts the payload down to three fields, so the deep comparison passed to useTopic has only these
 * to look at.
 */
function eventOf({ subSessionId, sessionNum, roundResults }: SessionPayload) {
  return { subSessionId, sessionNum, roundResults };
}
