import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { tellWindow } from '../../../core/ui/tellWindow.ts';
import { useStudio } from '../StudioContext.ts';
import { type StudioView, studioPanelId } from '../studioSections.ts';

/** Opens a part of the studio in a window of its own; null where there are none, and in such a window. */
export function useOwnWindow(): ((view: StudioView) => void) | null {
  const t = useTranslate();
  const { isPopout } = useStudio();
  const { popOutPanel } = getBridge();
  if (isPopout || !popOutPanel) return null;
  return (view) => {
    const studio = t('control.jask.title');
    const part = view === 'deck' ? t('control.jask.deck.title') : t(`control.jask.section.${view}`);
    const title = view === 'studio' ? studio : `${studio} - ${part}`;
    void tellWindow(popOutPanel(studioPanelId(view), title), t);
  };
}
