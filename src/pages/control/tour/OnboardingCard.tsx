/*
 * Shows the steps of the first start one at a time in a modal card above the page. The tour's
 * state says which step is due; the card picks its content by that and hands the question steps a
 * check of time and the way onward. An answer calls `moveOn`, the next step comes in, and both the
 * clock and the focus start anew.
 */
import { useEffect, useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { useModal } from '../../core/ui/useModal.ts';
import { LanguagePicker } from './LanguagePicker.tsx';
import { isBlocking, type Onboarding, type OnboardingStep } from './onboarding.ts';
import { PrivacyStep, type QuestionProps, TermsStep } from './QuestionSteps.tsx';
import { useTour } from './useTour.ts';
import { WelcomeStep } from './WelcomeStep.tsx';

/** Who still presses keys from before must not answer a question that he hasn't read. */
const READ_MS = 600;

/**
 * The Record type demands a label here for a step that is added to `OnboardingStep`.
 */
const labelKeys: Readonly<Record<OnboardingStep, string>> = {
  licence: 'control.onboarding.step.licence',
  privacy: 'control.onboarding.step.privacy',
  start: 'control.welcome.getStarted',
};

/** The first start: terms and privacy, which ask for an answer, and the welcome. */
export function OnboardingCard({ steps, index }: Onboarding) {
  const t = useTranslate();
  const { closeWelcome, moveOn } = useTour();
  // An index beyond the list shows the welcome instead of an empty card.
  const current = steps[index] ?? 'start';
  // While an answer is due, the card has no close button.
  const mustAnswer = isBlocking({ steps, index });
  const dialog = useModal<HTMLDivElement>(true, closeWelcome);
  const shownAt = useRef(0);
  // Runs before the browser paints the step, and again for each one, so time spent on the terms
  // doesn't count for privacy.
  useLayoutEffect(() => {
    shownAt.current = performance.now();
  }, [current]);
  // The card stays while its content changes, so the focus has to be moved to the new title.
  useEffect(() => {
    dialog.current?.querySelector<HTMLElement>('#onb-title')?.focus();
  }, [current, dialog]);
  // The clock is read at the press, so no render is needed when the time is up: 599 ms are too
  // few, 600 are enough.
  const question: QuestionProps = {
    isAnswerable: () => performance.now() - shownAt.current >= READ_MS,
    onAnswered: moveOn,
  };
  return createPortal(
    <div
      ref={dialog}
      role="dialog"
      aria-modal="true"
      aria-labelledby="onb-title"
      tabIndex={-1}
      className="ui-layer tour-root onb-root"
    >
      <div
        className={`tour-backdrop ${mustAnswer ? 'onb-backdrop-block' : ''}`}
        onClick={closeWelcome}
        aria-hidden="true"
      />
      <div className="wel-hub onb-card">
        <header className="wel-head">
          <span className="wel-mark">
            QOR <b>BROADCAST</b>
          </span>
          <span className="ui-soft">
            {t(steps.length > 1 ? 'control.onboarding.kicker' : 'control.welcome.kicker')}
          </span>
          {!mustAnswer && (
            <Button kind="quiet" icon="x" label={t('control.tour.close')} onClick={closeWelcome} />
          )}
        </header>
        {steps.length > 1 && (
          <ol
            className="onb-steps"
            aria-label={t('control.onboarding.progress', { n: index + 1, total: steps.length })}
          >
            {steps.map((step, at) => (
              <li
                key={step}
                className={at < index ? 'done' : at === index ? 'on' : ''}
                aria-current={at === index ? 'step' : undefined}
              >
                <i>{at < index ? <Icon name="check" size={14} /> : at + 1}</i>
                {t(labelKeys[step])}
              </li>
            ))}
          </ol>
        )}
        <LanguagePicker />
        {current === 'licence' && <TermsStep {...question} />}
        {current === 'privacy' && <PrivacyStep {...question} />}
        {current === 'start' && <WelcomeStep />}
      </div>
    </div>,
    document.body,
  );
}
