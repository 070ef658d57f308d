/*
 * Puts the feedback form into a modal dialog over the page. The form reports when it starts and
 * stops sending, and meanwhile the dialog refuses to be left.
 */
import { useId, useState } from 'react';
import { createPortal } from 'react-dom';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useModal } from '../../core/ui/useModal.ts';
import { FeedbackForm } from './FeedbackForm.tsx';
import './feedbackTexts.ts';
import './feedback.css';

/** Stays open while a message is on its way. */
export function FeedbackDialog({ onClose }: { onClose: () => void }) {
  const t = useTranslate();
  const titleId = useId();
  const [isSending, setSending] = useState(false);
  // Guards the scrim and what `useModal` closes by; the form gets the bare `onClose` and disables
  // its own cancel button while sending.
  const leave = () => {
    if (!isSending) onClose();
  };
  const dialog = useModal<HTMLDivElement>(true, leave);
  // Presses inside the dialog bubble up to the scrim, so comparing the targets is what keeps them
  // from closing it.
  return createPortal(
    <div
      className="ui-layer ui-scrim"
      data-settings-ignore
      data-testid="feedback-backdrop"
      onPointerDown={(event) => event.target === event.currentTarget && leave()}
    >
      <div
        ref={dialog}
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
        tabIndex={-1}
        className="ui-dialog"
      >
        <h2 id={titleId} className="ui-dialog-title">
          {t('control.feedback.title')}
        </h2>
        <FeedbackForm onClose={onClose} onSendingChange={setSending} />
      </div>
    </div>,
    document.body,
  );
}
