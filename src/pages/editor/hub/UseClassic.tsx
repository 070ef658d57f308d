/*
 * Draws the link that saves open work and then turns the new studio flag off.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { setNewStudioFlag } from '../../core/windows/newStudio.ts';
import { saveOpenWork } from '../state/openWork.ts';

/** At the foot of the home's navigation. */
export function UseClassic() {
  const t = useTranslate();
  const leave = async () => {
    // The flag waits for the save to settle, whether or not it succeeded.
    await saveOpenWork().catch(() => false);
    setNewStudioFlag(false);
  };
  return (
    <button type="button" className="hub-link" onClick={() => void leave()}>
      {t('control.studio.nav.classic')}
    </button>
  );
}
