/*
 * Shows the shared pictures and, below them, a button that opens the graphics panel, so a look
 * offers a way to the place where pictures can be used instead of an upload of its own.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { openStudioPanel } from '../../state/panels.ts';
import { SharedPictures } from '../library/SharedPictures.tsx';

/** A look has no canvas for pictures: its graphics show those that all share. */
export function LookUploads() {
  const t = useTranslate();
  return (
    <>
      <SharedPictures />
      <PanelSection hint={t('control.studio.uploads.inGraphics')}>
        <button type="button" className="md-link" onClick={() => openStudioPanel('graphics')}>
          <Icon name="stack-2" />
          <span>{t('control.studio.uploads.toGraphics')}</span>
        </button>
      </PanelSection>
    </>
  );
}
