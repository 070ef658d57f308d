/*
 * Two unrelated panels: one for what pops out of a list, with a way to the full settings, and one
 * for the delay between layers coming in. The first works on the panels of the editor, the second
 * on the document as a whole, so it needs no selected element.
 */
import { use } from 'react';
import { docLimits } from '#common/document/format/limits.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { PopoutSection } from '../../lists/popout/PopoutSection.tsx';
import { openStudioPanel } from '../../state/panels.ts';
import { DurationField } from '../../style/motion/DurationField.tsx';
import { CloseToolContext } from '../CloseToolContext.ts';
import './itemTexts.ts';

export function PopOutPanel() {
  const t = useTranslate();
  const close = use(CloseToolContext);
  // Closes the toolbar's own panel before the larger one opens and is asked to take the focus.
  const openMore = () => {
    close();
    openStudioPanel('allSettings', 'content', { focus: true });
  };
  return (
    <>
      <PopoutSection />
      <Button size="s" onClick={openMore}>
        {t('control.studio.toolbar.popOutMore')}
      </Button>
    </>
  );
}

/** From one layer of the graphic to the next, as they come in. */
export function StaggerPanel() {
  const t = useTranslate();
  const builder = useBuilder();
  // An absent stagger reads as 0, and 0 is written back as absence: 150 gives { stepMs: 150 }, 0
  // gives undefined for the whole setting.
  const stepMs = useGraphic(({ stagger }) => stagger?.stepMs) ?? 0;
  return (
    <DurationField
      label={t('control.studio.toolbar.staggerSeconds')}
      value={stepMs}
      max={docLimits.staggerMs}
      onChange={(ms) =>
        builder.change((doc) => patched(doc, { stagger: ms > 0 ? { stepMs: ms } : undefined }), 'stagger')
      }
    />
  );
}
