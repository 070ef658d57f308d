/*
 * Shows the button that opens the feedback dialog and holds whether that dialog is open. The
 * dialog is mounted only while it is open, so everything the form doesn't keep elsewhere starts
 * afresh with each opening.
 */
import { useState } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { FeedbackDialog } from './FeedbackDialog.tsx';
import './feedbackTexts.ts';

interface Props {
  className?: string;
  /** "link" stands in a line of text. */
  variant?: 'button' | 'link';
}

/** Nothing in windows that can't send. */
export function FeedbackButton({ className, variant = 'button' }: Props) {
  const t = useTranslate();
  const [isOpen, setOpen] = useState(false);
  // Stands after the hooks, because React needs the same hooks in each render.
  if (!getBridge().submitFeedback) return null;
  const isLink = variant === 'link';
  return (
    <>
      <Button
        kind={isLink ? 'quiet' : 'key'}
        icon="message-report"
        className={className ?? (isLink ? 'fbk-link' : 'fbk-btn')}
        title={t('control.feedback.openHint')}
        data-testid="send-feedback-open"
        onClick={() => setOpen(true)}
      >
        {t(isLink ? 'control.feedback.accountLink' : 'control.feedback.open')}
      </Button>
      {isOpen && <FeedbackDialog onClose={() => setOpen(false)} />}
    </>
  );
}
