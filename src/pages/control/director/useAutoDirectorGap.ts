import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useSettled } from '../../core/timers/useSettled.ts';
import { useSimulatorGap } from './useSimulatorGap.ts';

/** A control window that has just opened takes over at once. */
const OPENING_MS = 2000;

/** Says why the automatic director doesn't cut, however it is set; null where it can. */
export function useAutoDirectorGap(): string | null {
  const t = useTranslate();
  const noCameras = useSimulatorGap('camera');
  const isArmed = useSceneValue(({ autoDirector }) => autoDirector.enabled && autoDirector.armed);
  const acts = useTopic('desk', (desk) => desk.acts) ?? true;
  const isAlone = useSettled(isArmed && !acts, OPENING_MS);
  const link = useDataLink();
  if (noCameras || !isAlone || acts) return noCameras;
  return link ? t('control.ad.noDesk.linked', { sender: link.senderName }) : t('control.ad.noDesk.closed');
}
