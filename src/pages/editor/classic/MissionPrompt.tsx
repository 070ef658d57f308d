/*
 * Shows a strip that offers to start a mission, until somebody has answered it. Both buttons store
 * the same answer, so accepting and declining alike put it away for later starts.
 */
import { useStoredState } from '../../core/storage/useStoredState.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { startMission } from '../guides/missions/startMission.ts';
import { Strip } from '../preview/Strip.tsx';
import { useGuidanceSlot } from '../state/guidance.ts';
import '../guides/guideTexts.ts';

const read = (stored: string | null) => stored === 'answered';
const write = (isAnswered: boolean) => (isAnswered ? 'answered' : '');

/** Offers a first graphic, once. */
export function MissionPrompt() {
  const t = useTranslate();
  const [isAnswered, setAnswered] = useStoredState('qor.editor.missionPrompt', read, write);
  // The stored answer tells whether the prompt wants the slot; the slot then decides whether it
  // shows.
  if (!useGuidanceSlot('missionPrompt', !isAnswered)) return null;
  return (
    <Strip label={t('control.builder.mission.chooser.title')}>
      <span>{t('control.builder.mission.prompt')}</span>
      <Button
        size="s"
        onClick={() => {
          // Stored before the mission starts and without waiting for it, so the prompt goes away
          // whatever becomes of the mission.
          setAnswered(true);
          void startMission('leaderboard');
        }}
      >
        {t('control.builder.mission.promptGo')}
      </Button>
      <Button kind="quiet" size="s" onClick={() => setAnswered(true)}>
        {t('control.builder.mission.promptDismiss')}
      </Button>
    </Strip>
  );
}
