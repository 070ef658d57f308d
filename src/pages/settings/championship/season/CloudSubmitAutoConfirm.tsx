/*
 * Tells whether the last submitted result was confirmed automatically or held back. The submit
 * arrives as a loose record, so each field is checked before use, and other states render nothing.
 * A blocked result shows its reason; a confirmed one shows what happened with posting, plus any
 * warnings. Both add a link to the hub if the deployment has one.
 */
import { deployment } from '#common/domain/deployment.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Message } from '../../../core/ui/Message.tsx';
import { submitWarnings } from './seasonWords.ts';
import './seasonTexts.ts';

/** What the league did by itself with the finish that was sent last. */
export function CloudSubmitAutoConfirm({
  submit,
  leagueId,
}: {
  submit: Readonly<Record<string, unknown>>;
  leagueId: string;
}) {
  const t = useTranslate();
  // Anything but a record becomes an empty one, whose missing state ends the render two lines on.
  const outcome = isRecord(submit.autoConfirm) ? submit.autoConfirm : {};
  const { state } = outcome;
  if (state !== 'confirmed' && state !== 'blocked') return null;
  // Without a text id the link still opens the league, just not a particular result.
  const result = typeof submit.resultSetId === 'string' ? submit.resultSetId : '';
  const review = deployment.leagueHubUrl && (
    <a
      className="ui-btn chp-btn"
      data-testid="cloud-submit-review-hub"
      href={reviewAddress(deployment.leagueHubUrl, leagueId, result)}
      target="_blank"
      rel="noreferrer"
    >
      {t('control.champ.panel.cloud.submit.reviewInHub')}
    </a>
  );
  if (state === 'blocked')
    return (
      <div className="chp-bar" data-testid="cloud-submit-auto-blocked">
        <Message>
          {t('control.champ.panel.cloud.submit.autoBlocked', { reason: blockerText(t, outcome.blocker) })}
        </Message>
        {review}
      </div>
    );
  // Codes that don't come as an array count as no warnings, and the list is then left out.
  const warnings = submitWarnings(t, Array.isArray(submit.warningCodes) ? submit.warningCodes : []);
  return (
    <div data-testid="cloud-submit-auto-confirmed">
      <p className="chp-hint">
        <b>{t('control.champ.panel.cloud.submit.autoConfirmed')}</b>{' '}
        {t(`control.champ.panel.cloud.submit.${postedKey(outcome)}`)}
      </p>
      {warnings.length > 0 && (
        <ul className="chp-list plain" data-testid="cloud-submit-auto-warnings">
          {warnings.map((warning) => (
            <li key={warning}>{warning}</li>
          ))}
        </ul>
      )}
      {review}
    </div>
  );
}

/**
 * Example: league 'a b' and result 'r1' give '?league=a%20b&result=r1' after the hub address. An
 * empty result id drops the second part. The hub address must not carry a query of its own, since
 * the question mark is added here.
 */
export function reviewAddress(hub: string, leagueId: string, resultSetId: string): string {
  const result = resultSetId && `&result=${encodeURIComponent(resultSetId)}`;
  return `${hub}?league=${encodeURIComponent(leagueId)}${result}`;
}

/**
 * The order matters: a finished post wins over the night state, and whatever isn't recognised
 * reads as not posted.
 */
function postedKey({ postedToDiscord, discordNight }: Readonly<Record<string, unknown>>): string {
  if (postedToDiscord === true) return 'autoPosted';
  if (discordNight === 'queued') return 'autoNightQueued';
  return discordNight === 'waiting' ? 'autoNightWaiting' : 'autoNotPosted';
}

/** The league's own words, where it gives any. */
function blockerText(t: Translate, blocker: unknown): string {
  // A record gives its message, or its code if the message is null or absent; a plain text is
  // taken as it is. Empty or other values end in the text for an unknown reason.
  const said = isRecord(blocker) ? (blocker.message ?? blocker.code) : blocker;
  return typeof said === 'string' && said ? said : t('control.champ.panel.cloud.submit.blockerUnknown');
}
