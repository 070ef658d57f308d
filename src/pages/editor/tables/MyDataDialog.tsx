/*
 * Puts the view of the tables into a modal dialog over the editor. The dialog state may name the
 * table to open first, and whether the tables can be changed comes from useDataReadOnly.
 */
import { useId } from 'react';
import { createPortal } from 'react-dom';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { useModal } from '../../core/ui/useModal.ts';
import type { WindowDialog } from '../state/windowDialog.ts';
import { MyData } from './MyData.tsx';
import { useDataReadOnly } from './useDataReadOnly.ts';

interface Props {
  /**
   * Narrowed to the one kind of window dialog that carries a tableId for this view.
   */
  dialog: Extract<WindowDialog, { readonly kind: 'myData' }>;
  onClose: () => void;
}

/** My data above whatever is being edited. Its columns can be brought into the graphic behind it. */
export function MyDataDialog({ dialog, onClose }: Props) {
  const t = useTranslate();
  // Ties the heading, which is handed to MyData, to the label of the dialog box around it.
  const titleId = useId();
  const box = useModal<HTMLDivElement>(true, onClose);
  const readOnly = useDataReadOnly();
  // Drawn at the end of the body, outside the layout of the editor. A press closes the dialog just
  // when it starts on the scrim itself; one inside the box has another target and is ignored.
  return createPortal(
    <div
      className="ui-layer ui-scrim"
      onPointerDown={(event) => event.target === event.currentTarget && onClose()}
    >
      <div
        ref={box}
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
        tabIndex={-1}
        className="mydata-dialog"
      >
        <MyData
          readOnly={readOnly}
          tableId={dialog.tableId}
          heading={
            <div>
              <h2 id={titleId}>{t('control.myData.title')}</h2>
            </div>
          }
          end={<Button kind="quiet" icon="x" label={t('control.myData.close')} onClick={onClose} />}
        />
      </div>
    </div>,
    document.body,
  );
}
