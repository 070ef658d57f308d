/*
 * Draws the top bar of the studio, whose buttons depend on where it stands. The props decide about
 * the way back to the whole studio and the switch for the docked programme, and a null leaves the
 * button out. The studio context and useOwnWindow decide about the window button and the tour,
 * neither of which is offered in a popped-out window.
 */
import { JASK_CHAPTER } from '../../../control/tour/jaskTour.ts';
import { useTour } from '../../../control/tour/useTour.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { useStudio } from '../StudioContext.ts';
import { JaskMark } from './JaskMark.tsx';
import { useOwnWindow } from './useOwnWindow.ts';

interface Props {
  /** What stands here alone. */
  shown: string | null;
  /**
   * Studio fills this for the whole view only, as no other view has a dock. The state stays with
   * the caller: the button just asks for the opposite of isOpen.
   */
  dock: { readonly isOpen: boolean; readonly set: (open: boolean) => void } | null;
  /** Shows the whole studio in place of a part. */
  onWhole: (() => void) | null;
}

export function Band({ shown, dock, onWhole }: Props) {
  const t = useTranslate();
  const { isPopout } = useStudio();
  // Null in a popped-out window and where the bridge can't pop out panels, so the button below has
  // to check it.
  const openWindow = useOwnWindow();
  const { start } = useTour();
  return (
    <header className="jask-band" data-region>
      <JaskMark />
      <h1>{t('control.jask.title')}</h1>
      <Badge>{t('control.jask.badge')}</Badge>
      {shown && <span className="jask-soft">{shown}</span>}
      <span className="jask-keys">
        {onWhole && <Button onClick={onWhole}>{t('control.jask.popout.showAll')}</Button>}
        {dock && (
          <Button
            icon="device-tv"
            on={dock.isOpen}
            title={t('control.jask.preview.toggleTitle')}
            onClick={() => dock.set(!dock.isOpen)}
          >
            {t('control.jask.preview.toggle')}
          </Button>
        )}
        {openWindow && (
          <Button
            kind="quiet"
            icon="external-link"
            title={t('control.jask.popout.studioTitle')}
            onClick={() => openWindow('studio')}
          >
            {t('control.jask.popout')}
          </Button>
        )}
        {!isPopout && (
          <Button kind="quiet" icon="route" onClick={() => start(JASK_CHAPTER)}>
            {t('control.jask.tour')}
          </Button>
        )}
      </span>
    </header>
  );
}
