/*
 * Shows the round and session of the race that counts now, as a plain status line, or as a Message
 * with a second text when needsPick is set.
 */
import equal from 'fast-deep-equal';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Message } from '../../../core/ui/Message.tsx';
import './seasonTexts.ts';

/** Which race of an event with several counts now. */
export function LiveRaceLine() {
  const t = useTranslate();
  const race = useTopic('championship', ({ liveRace }) => liveRace, equal);
  // The topic may carry no live race, and then no element is left behind.
  if (!race) return null;
  const { round, session, needsPick } = race;
  const text = t('control.champ.panel.liveRace', { round, session });
  return needsPick ? (
    <Message>
      {text} {t('control.champ.panel.liveRace.check')}
    </Message>
  ) : (
    <p className="chp-hint" role="status" data-testid="chp-live-race">
      {text}
    </p>
  );
}
