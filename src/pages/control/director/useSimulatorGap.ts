import { simLabels } from '#common/domain/simulators.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import './directorTexts.ts';

const parts = { camera: 'cameraControl', replay: 'replay', orders: 'penalties' } as const;

/** Says that other programs can't use this part of the simulator; null where they can. */
export function useSimulatorGap(part: keyof typeof parts): string | null {
  const t = useTranslate();
  const sim = useTopic('session', ({ sim: id, capabilities }) =>
    id && capabilities?.[parts[part]] === false ? simLabels[id] : null,
  );
  return sim ? t(`control.sim.unavailable.${part}`, { sim }) : null;
}
