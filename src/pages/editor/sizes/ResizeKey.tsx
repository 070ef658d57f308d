/*
 * A button that opens the resize dialog for the open graphic, and is disabled while the editor is
 * read-only.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { useReadOnly } from '../graphic/ReadOnly.tsx';
import { ResizeDialog } from './ResizeDialog.tsx';
import './sizesTexts.ts';

export function ResizeKey() {
  const t = useTranslate();
  // The dialog is mounted only while this is true, so each opening begins again with the choice of
  // a format.
  const [isOpen, setOpen] = useState(false);
  const isReadOnly = useReadOnly();
  return (
    <>
      <Button
        kind="quiet"
        icon="resize"
        aria-label={t('control.te.resize.button')}
        title={t('control.te.resize.buttonTitle')}
        aria-haspopup="dialog"
        disabled={isReadOnly}
        onClick={() => setOpen(true)}
      >
        <span className="studio-word">{t('control.te.resize.button')}</span>
      </Button>
      {isOpen && <ResizeDialog onClose={() => setOpen(false)} />}
    </>
  );
}
