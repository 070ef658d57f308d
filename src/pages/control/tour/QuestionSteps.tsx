/*
 * Holds the two questions of the first start, terms and privacy, and the link to the terms that
 * both show. Every press first asks `isAnswerable` and does nothing when it comes too early. An
 * answer is handed to the bridge to be stored, and the card moves on at once without waiting for
 * that.
 */
import type { MouseEvent } from 'react';
import { deployment } from '#common/domain/deployment.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { TERMS_VERSION } from './onboarding.ts';

/**
 * What the card gives to either question; the steps keep no state of their own.
 */
export interface QuestionProps {
  /** The question has been in view long enough to be read. */
  isAnswerable: () => boolean;
  onAnswered: () => void;
}

export function TermsStep({ isAnswerable, onAnswered }: QuestionProps) {
  const t = useTranslate();
  // Where the bridge has no `acceptPolicy`, the whole chain including `catch` is skipped, and the
  // card still moves on.
  const accept = () => {
    if (!isAnswerable()) return;
    // What couldn't be stored is asked again at the next start.
    void getBridge()
      .acceptPolicy?.(TERMS_VERSION)
      .catch(() => {});
    onAnswered();
  };
  // Declining closes the window and stores nothing.
  return (
    <>
      <h2 id="onb-title" tabIndex={-1}>
        {t('control.consent.title')}
      </h2>
      <p>{t('control.consent.body')}</p>
      <p>
        {t('control.consent.view')}{' '}
        <TermsLink isAnswerable={isAnswerable}>{t('control.consent.viewCta')}</TermsLink>
      </p>
      <p className="ui-soft">{t('control.consent.agree', { version: TERMS_VERSION })}</p>
      <footer className="wel-foot">
        <Button onClick={() => isAnswerable() && window.close()}>{t('control.consent.decline')}</Button>
        <Button kind="primary" onClick={accept}>
          {t('control.consent.accept')}
        </Button>
      </footer>
    </>
  );
}

export function PrivacyStep({ isAnswerable, onAnswered }: QuestionProps) {
  const t = useTranslate();
  // Makes the handler for either button. A no is an answer, too: it is stored and moves on just
  // like a yes.
  const answer = (isAllowed: boolean) => () => {
    if (!isAnswerable()) return;
    // Without a stored answer nothing is sent, and the question comes again at the next start.
    void getBridge()
      .setTelemetryConsent?.(isAllowed)
      .catch(() => {});
    onAnswered();
  };
  return (
    <>
      <span className="onb-badge">{t('control.telemetry.kicker')}</span>
      <h2 id="onb-title" tabIndex={-1}>
        {t('control.telemetry.title')}
      </h2>
      <p>{t('control.telemetry.body')}</p>
      <div className="onb-columns">
        <section>
          <h3>{t('control.telemetry.collectTitle')}</h3>
          <p>{t('control.telemetry.collect')}</p>
        </section>
        <section>
          <h3>{t('control.telemetry.neverTitle')}</h3>
          <p>{t('control.telemetry.never')}</p>
        </section>
      </div>
      <TermsLink isAnswerable={isAnswerable}>{t('control.telemetry.view')}</TermsLink>
      <footer className="wel-foot">
        <Button onClick={answer(false)}>{t('control.telemetry.decline')}</Button>
        <Button kind="primary" onClick={answer(true)}>
          {t('control.telemetry.enable')}
        </Button>
      </footer>
    </>
  );
}

/** Opens in the system's browser, once for a double click. */
function TermsLink({ isAnswerable, children }: { isAnswerable: () => boolean; children: string }) {
  // Without an address both steps do without the link.
  if (!deployment.termsUrl) return null;
  // `detail` counts the clicks in a row, so the second of a double click is 2 and stopped. A press
  // by keyboard has 0 and passes.
  const guard = (event: MouseEvent) => {
    if (!isAnswerable() || event.detail > 1) event.preventDefault();
  };
  return (
    <a className="tour-link" href={deployment.termsUrl} target="_blank" rel="noreferrer" onClick={guard}>
      {children}
    </a>
  );
}
