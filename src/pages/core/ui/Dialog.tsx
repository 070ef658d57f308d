import './ui.css';
import './uiTexts.ts';
import { type ReactNode, useId } from 'react';
import { createPortal } from 'react-dom';
import { pluralText } from '../texts/translate.ts';
import { useLanguage, useTranslate } from '../texts/useTranslate.ts';
import { Button } from './Button.tsx';
import { Lamp } from './Lamp.tsx';
import { useModal } from './useModal.ts';

interface DialogProps {
  /** A question, or what is done here. */
  title: string;
  /** Escape, and a press beside the dialog. It may refuse while the dialog is busy. */
  onClose: () => void;
  /** A press beside it is no answer, where that would lose what was typed, or the only offer. */
  staysOpen?: boolean;
  /** Buttons, the primary one last. */
  actions?: ReactNode;
  /** 560 px instead of 440. */
  wide?: boolean;
  children?: ReactNode;
}

/** Over everything else; the first thing that takes the keyboard has it, and gives it back at the end. */
export function Dialog({ title, onClose, staysOpen = false, actions, wide = false, children }: DialogProps) {
  const id = useId();
  const dialog = useModal<HTMLDivElement>(true, onClose);
  return createPortal(
    <div
      className="ui-layer ui-scrim"
      onPointerDown={(event) => event.target === event.currentTarget && !staysOpen && onClose()}
    >
      <div
        ref={dialog}
        role="dialog"
        aria-modal="true"
        aria-labelledby={id}
        tabIndex={-1}
        className={`ui-dialog ${wide ? 'wide' : ''}`}
      >
        <h2 id={id} className="ui-dialog-title">
          {title}
        </h2>
        {children && <div className="ui-dialog-body">{children}</div>}
        {actions && <div className="ui-dialog-foot">{actions}</div>}
      </div>
    </div>,
    document.body,
  );
}

interface ConfirmProps {
  title: string;
  /** What follows from it, in one sentence. */
  text?: string;
  /** Repeats the title's verb: "Switch". */
  confirmWords: string;
  cancelWords?: string;
  /** Graphics on air that it touches. */
  onAir?: number;
  busy?: boolean;
  onConfirm: () => void;
  onCancel: () => void;
}

/** Asks before a step. The focus starts on Cancel. */
export function ConfirmDialog(props: ConfirmProps) {
  const { title, text, confirmWords, cancelWords, onAir = 0, busy = false, onConfirm, onCancel } = props;
  const t = useTranslate();
  const language = useLanguage();
  const cancel = () => {
    if (!busy) onCancel();
  };
  return (
    <Dialog
      title={title}
      onClose={cancel}
      actions={
        <>
          <Button kind="quiet" onClick={cancel}>
            {cancelWords ?? t('ui.no')}
          </Button>
          <Button kind="primary" busy={busy} onClick={onConfirm}>
            {confirmWords}
          </Button>
        </>
      }
    >
      {text}
      {onAir > 0 && (
        <p className="ui-dialog-air">
          <Lamp state="air" />
          {pluralText(language, onAir, { one: 'ui.onAirNow.one', other: 'ui.onAirNow.other' })}
        </p>
      )}
    </Dialog>
  );
}
