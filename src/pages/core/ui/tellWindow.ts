import type { Translate } from '#common/lib/translateType.ts';
import { showToast } from './toasts.ts';

/** Whether the window has opened; says so to the operator when it hasn't. */
export function tellWindow(opening: Promise<unknown>, t: Translate): Promise<boolean> {
  return opening.then(
    () => true,
    () => {
      showToast({ text: t('control.windowFailed'), isWarning: true });
      return false;
    },
  );
}
