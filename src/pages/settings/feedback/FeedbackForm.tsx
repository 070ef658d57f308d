/*
 * Collects a category, a message and the consent to be contacted, and sends them through the
 * bridge. The checks run on each render, but their complaint shows only after the first try to
 * send. One status drives the rest: it goes from idle to sending to the meaning of the answer,
 * which locks the fields, picks the status line and, once sent, replaces the form.
 */
import { useId, useState } from 'react';
import { type FeedbackCategory, feedbackCategories } from '#common/domain/bridge/app.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { TextArea } from '../../core/ui/TextArea.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import {
  checkFeedbackText,
  FEEDBACK_LENGTH,
  type FeedbackResult,
  feedbackResultView,
  feedbackTextLength,
} from './checkFeedback.ts';

interface Props {
  onClose: () => void;
  onSendingChange: (isSending: boolean) => void;
}

/**
 * The form adds the two states before an answer; the others come from `feedbackResultView`.
 */
type Status = FeedbackResult | { readonly kind: 'idle' | 'sending' };

export function FeedbackForm({ onClose, onSendingChange }: Props) {
  const t = useTranslate();
  const group = useId();
  // An empty string means that nothing is chosen, which is allowed as long as there is text.
  const [category, setCategory] = useState<FeedbackCategory | ''>('');
  // Who describes what is wrong closes this to look at it once more.
  const [message, setMessage] = useKeptState('feedback.message', '');
  const [contactOk, setContactOk] = useState(false);
  const [wasTried, setTried] = useState(false);
  const [status, setStatus] = useState<Status>({ kind: 'idle' });
  const isSending = status.kind === 'sending';
  const problem = checkFeedbackText(category, message);
  // Counted without the blanks at the ends: 2000 letters between two spaces count as 2000 and may
  // go, 2001 are too long.
  const length = feedbackTextLength(message);

  // Reads `problem`, `length` and the texts of the render it was made in, so they stay the same
  // across the wait.
  const send = async () => {
    // Set before the check, or a refused press would show no reason.
    setTried(true);
    if (problem || isSending) return;
    setStatus({ kind: 'sending' });
    // Tells the dialog too, so that it stays until the answer is there. Each path from here has to
    // reach the call with `false` below.
    onSendingChange(true);
    // The text goes out as typed, with its outer blanks; only one made up of blanks becomes empty.
    const feedback = { kind: 'feedback', category, message: length > 0 ? message : '', contactOk } as const;
    // A rejected call becomes null, and a bridge without the method gives undefined. Both count as
    // failed, so the code below runs in either case.
    const answer = await getBridge()
      .submitFeedback?.(feedback)
      .catch(() => null);
    const result = feedbackResultView(answer);
    setStatus(result);
    // The kept text is dropped only on success; after a failure it is still there for another try.
    if (result.kind === 'sent') setMessage('');
    onSendingChange(false);
  };

  const said = statusText(status, t);
  const isSent = status.kind === 'sent';
  const statusLine = said && (
    <p
      role={isSent ? 'status' : 'alert'}
      className={`fbk-status ${isSent ? 'fbk-status--ok' : 'fbk-status--warn'}`}
      data-testid="feedback-status"
    >
      {said}
    </p>
  );
  // Only a close button remains, so the same message can't be sent twice by a further press.
  if (isSent) {
    return (
      <div className="fbk" data-testid="feedback-form">
        {statusLine}
        <div className="ui-dialog-foot">
          <Button kind="primary" onClick={onClose}>
            {t('control.feedback.close')}
          </Button>
        </div>
      </div>
    );
  }
  return (
    <div className="fbk" data-testid="feedback-form">
      <fieldset className="fbk-categories" disabled={isSending}>
        <legend>{t('control.feedback.category')}</legend>
        {feedbackCategories.map((id) => (
          <label key={id} className={id === category ? 'on' : ''}>
            <input type="radio" name={group} checked={id === category} onChange={() => setCategory(id)} />
            {t(`control.feedback.cat.${id}`)}
          </label>
        ))}
      </fieldset>
      <div className="fbk-message">
        <span aria-hidden="true">{t('control.feedback.message')}</span>
        <span
          className={`fbk-counter ${length > FEEDBACK_LENGTH ? 'over' : ''}`}
          aria-live="polite"
          data-testid="feedback-counter"
        >
          {t('control.feedback.counter', { n: length, max: FEEDBACK_LENGTH })}
        </span>
        <TextArea
          label={t('control.feedback.message')}
          placeholder={t('control.feedback.messagePh')}
          rows={6}
          disabled={isSending}
          value={message}
          onChange={setMessage}
        />
      </div>
      <div>
        <Check checked={contactOk} disabled={isSending} onChange={setContactOk}>
          {t('control.feedback.contact')}
        </Check>
        <p className="fbk-note">{t('control.feedback.contactHint')}</p>
      </div>
      <p className="fbk-note">{t('control.feedback.what')}</p>
      {wasTried && problem && (
        <p role="alert" className="fbk-status fbk-status--warn">
          {t(problem === 'tooLong' ? 'control.feedback.tooLong' : 'control.feedback.needSomething', {
            max: FEEDBACK_LENGTH,
          })}
        </p>
      )}
      {statusLine}
      <div className="ui-dialog-foot">
        <Button kind="quiet" disabled={isSending} onClick={onClose}>
          {t('control.feedback.cancel')}
        </Button>
        <Button kind="primary" busy={isSending} onClick={send}>
          {t(isSending ? 'control.feedback.sending' : 'control.feedback.send')}
        </Button>
      </div>
    </div>
  );
}

/** Null while there is nothing to say. */
function statusText(status: Status, t: Translate): string | null {
  switch (status.kind) {
    case 'sent':
      return t(status.linked ? 'control.feedback.sentLinked' : 'control.feedback.sent');
    case 'failed':
      return t('control.feedback.failed');
    case 'invalid':
      return t('control.feedback.invalid');
    case 'rate_limited':
      // Minutes were rounded up: a wait of 90,000 ms is told as 2. Null means that the answer
      // named no wait above zero.
      return status.minutes === null
        ? t('control.feedback.rateLimitedNoTime')
        : t('control.feedback.rateLimited', { n: status.minutes });
    // Idle and sending need no line; the send button itself tells that it is sending.
    default:
      return null;
  }
}
