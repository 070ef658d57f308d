import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useMissingDesk } from './useMissingDesk.ts';
import { useSimulatorGap } from './useSimulatorGap.ts';

/** Says why the automatic director doesn't cut, however it is set; null where it can. */
export function useAutoDirectorGap(): string | null {
  const t = useTranslate();
  const noCameras = useSimulatorGap('camera');
  const noDesk = useMissingDesk(
    useSceneValue(({ autoDirector }) => autoDirector.enabled && autoDirector.armed),
  );
  if (noCameras || !noDesk) return noCameras;
  const [key, values] = noDesk;
  return t(`control.ad.noDesk.${key}`, values);
}
