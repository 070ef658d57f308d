/*
 * Asks before the job is taken from the machine named in `pc`. It keeps no state: both answers go
 * to the parent, which also says when the dialog is busy and when it closes.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ConfirmDialog } from '../../core/ui/Dialog.tsx';
import './leagueDeskTexts.ts';

interface Props {
  /** The machine that does it now. */
  pc: string;
  busy: boolean;
  onCancel: () => void;
  onConfirm: () => void;
}

export function AutoConfirmMoveDialog({ pc, busy, onCancel, onConfirm }: Props) {
  const t = useTranslate();
  return (
    <ConfirmDialog
      title={t('control.champ.autoConfirm.moveConfirm', { pc })}
      confirmWords={t('control.champ.autoConfirm.moveYes')}
      cancelWords={t('control.champ.autoConfirm.cancel')}
      busy={busy}
      onConfirm={onConfirm}
      onCancel={onCancel}
    />
  );
}
