/*
 * Lists all missions in a dialog, each with its state from the stored progress, and starts the one
 * that is pressed. The progress is only read here.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { missions } from './missions.ts';
import { useMissionProgress } from './progress.ts';
import { startMission } from './startMission.ts';
import '../guideTexts.ts';
import '../guides.css';

/** What can be learnt by making it. */
export function MissionChooser({ onClose }: { onClose: () => void }) {
  const t = useTranslate();
  const { of } = useMissionProgress();
  return (
    <Dialog title={t('control.builder.mission.chooser.title')} onClose={onClose}>
      <ul className="gd-missions">
        {missions.map(({ id, titleKey, descKey, steps }) => {
          const { started, completed, step } = of(id);
          // Completed comes before started, so a mission done once keeps saying so. `step` counts
          // from zero: a stored 2 in a mission of five steps is shown as 3 of 5.
          const statusKey = completed
            ? 'control.builder.mission.completed'
            : started
              ? 'control.builder.mission.resume'
              : 'control.builder.mission.start';
          // The dialog closes only when the start succeeded; otherwise it stays open and another
          // mission can be chosen.
          const choose = async () => {
            if (await startMission(id)) onClose();
          };
          return (
            <li key={id}>
              <button type="button" onClick={() => void choose()}>
                <Icon name={completed ? 'check' : 'chevron-right'} />
                <b>{t(titleKey)}</b>
                <small>{t(statusKey, { n: step + 1, total: steps.length })}</small>
                <span>{t(descKey)}</span>
              </button>
            </li>
          );
        })}
      </ul>
    </Dialog>
  );
}
