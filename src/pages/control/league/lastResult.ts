// What a league's answer about the last finish means for the operator.
import type { ConfirmAnswer, ConfirmCheck } from '#common/domain/bridge/league.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { SubmittedResult } from './submittedResult.ts';
import './leagueDeskTexts.ts';

/**
 * lastResultState yields what the check alone can tell. confirming, confirmed, probablyConfirmed,
 * autoConfirmed and refused are laid over it by useLastResultConfirm.
 */
export type LastResultState =
  | 'loading'
  | 'allowed'
  | 'confirming'
  | 'confirmed'
  | 'probablyConfirmed'
  | 'autoConfirmed'
  | 'refused'
  | 'reviewed'
  | 'viewer'
  | 'blocked'
  | 'signedOut'
  | 'checkFailed'
  | 'unavailable';

/**
 * A named role outside this list makes its holder a viewer in a blocked check.
 */
const confirmingRoles: readonly string[] = ['owner', 'manager'];

/**
 * The check is asked for a championship, not for a finish, so its submission may be another one.
 * Null or a missing submission is about nothing.
 */
export function isAbout(check: ConfirmCheck | null, resultSetId: string): boolean {
  return check?.submission?.resultSetId === resultSetId;
}

/**
 * Also applied to the check shown in the dialog before a yes is sent, so a finish that was
 * replaced can't be confirmed by mistake.
 */
export function mayConfirm(check: ConfirmCheck | null, resultSetId: string): boolean {
  return isAbout(check, resultSetId) && check?.reason === 'ready' && check.canConfirm;
}

/** Somebody else has decided about it already. */
export function isDecided(check: ConfirmCheck): boolean {
  return hasBlocker(check, 'NOT_SUBMITTED');
}

/** Before anything was confirmed here. */
export function lastResultState(check: ConfirmCheck | null, resultSetId: string): LastResultState {
  switch (check?.reason) {
    // This is the null check, before the first answer is in.
    case undefined:
      return 'loading';
    case 'ready':
      return mayConfirm(check, resultSetId) ? 'allowed' : 'unavailable';
    case 'blocked':
      // Blockers speak of the submission the check names, so they mean nothing here unless it is
      // this one.
      if (!check || !isAbout(check, resultSetId)) return 'unavailable';
      // Ahead of the role: a finish already decided is reviewed for a viewer, too.
      if (isDecided(check)) return 'reviewed';
      return isOnlyViewer(check) ? 'viewer' : 'blocked';
    case 'signedOut':
      return 'signedOut';
    case 'failed':
    case 'forbidden':
    case 'rateLimited':
    case 'notFound':
      return 'checkFailed';
    default:
      return 'unavailable';
  }
}

function isOnlyViewer(check: ConfirmCheck): boolean {
  // An absent role is not held against anybody: LATE with the role 'driver' gives viewer, LATE
  // without a role gives blocked.
  return hasBlocker(check, 'ROLE') || (Boolean(check.role) && !confirmingRoles.includes(check.role ?? ''));
}

function hasBlocker({ blockers = [] }: ConfirmCheck, code: string): boolean {
  return blockers.some((blocker) => blocker.code === code);
}

/**
 * The order here is the order on screen, and a warning whose code is missing here is not shown.
 */
const counted = [
  ['unmatched-driver', 'control.champ.lastResult.warn.unmatched'],
  ['number-mismatch', 'control.champ.lastResult.warn.number'],
  ['class-mismatch', 'control.champ.lastResult.warn.class'],
  ['sources-differ', 'control.champ.lastResult.warn.sourcesDiffer'],
] as const;

export function lastResultWarnings(
  t: Translate,
  check: ConfirmCheck | null,
  { resultSetId, unscheduledEvent }: Pick<SubmittedResult, 'resultSetId' | 'unscheduledEvent'>,
): string[] {
  // The || covers both a check about another finish, which gives false, and one without warnings.
  const warnings = (isAbout(check, resultSetId) && check?.submission?.warnings) || [];
  const countOf = (code: string) => warnings.filter((warning) => warning.code === code).length;
  // The schedule is named once, whether the submission, the league or both doubt it. The others
  // are counted, so two unmatched drivers make one line with n = 2.
  return [
    ...(unscheduledEvent || countOf('unscheduled-event') > 0
      ? [t('control.champ.lastResult.warn.unscheduled')]
      : []),
    ...counted.flatMap(([code, key]) => {
      const n = countOf(code);
      return n > 0 ? [t(key, { n })] : [];
    }),
  ];
}

/** Null while the check itself went well. */
export function checkFailureText(t: Translate, { reason, message }: ConfirmCheck): string | null {
  switch (reason) {
    case 'failed':
      return t('control.champ.lastResult.check.failed');
    case 'rateLimited':
      return t('control.champ.lastResult.check.rateLimited');
    case 'notFound':
      return t('control.champ.lastResult.check.notFound');
    case 'forbidden':
      // The league's own reason goes first; an empty one falls back to the general text.
      return message || t('control.champ.lastResult.check.forbidden');
    default:
      return null;
  }
}

export function blockerText({ blockers = [] }: ConfirmCheck): string {
  // Empty messages vanish instead of leaving spaces, and with none left the result is '', which
  // refusalText takes as no reason given.
  return blockers.flatMap(({ message }) => message || []).join(' ');
}

/** Why it can't be confirmed. */
export function refusalText(t: Translate, check: ConfirmCheck): string {
  if (check.reason === 'signedOut') return t('control.champ.lastResult.refused.signedOut');
  if (check.reason === 'blocked') {
    if (isDecided(check)) return t('control.champ.lastResult.status.reviewed');
    const why = blockerText(check);
    if (why) return why;
  }
  // Reached by a blocked check without any message as well, for which checkFailureText has
  // nothing.
  return checkFailureText(t, check) ?? t('control.champ.lastResult.refused.network');
}

export function raceLabel(check: ConfirmCheck | null): string {
  const { roundLabel, sessionLabel } = check?.summary ?? {};
  // 'Round 2' and 'Race' give 'Round 2, Race'; with one of them missing there is no comma, with
  // both missing the label is empty.
  return [roundLabel, sessionLabel].filter(Boolean).join(', ');
}

/**
 * The hook takes check first, then as, which closes the dialog and ends there, and only then
 * refusal.
 */
export interface ConfirmOutcome {
  /** Absent while it isn't. */
  readonly as?: 'confirmed' | 'probablyConfirmed';
  /** What the league says now. */
  readonly check?: ConfirmCheck;
  /** What was shown was out of date; the new one is there to be read. */
  readonly isStale?: true;
  readonly refusal?: string;
  /** Pressing again may help. */
  readonly canRetry?: true;
}

/** The service's own words, in English, where the simulator's gave none. */
const DEFAULT_SIMULATOR_TEXT = /^iRacing did not answer, so it was not confirmed/;

export function confirmOutcome(t: Translate, answer: ConfirmAnswer, resultSetId: string): ConfirmOutcome {
  if (answer.ok) return { as: 'confirmed' };
  const { reason, check, message } = answer;
  // Spread into the outcomes so that the key is left out, not undefined, when the answer had no
  // check.
  const known = check ? { check } : {};
  // Judged by the check in the answer, not by the one the operator had read.
  const isOffered = mayConfirm(check ?? null, resultSetId);
  switch (reason) {
    case 'stale':
    case 'notAllowed':
      // Even after notAllowed a check that can be confirmed means the operator saw an older one,
      // so he is asked again rather than refused.
      if (isOffered) return { ...known, isStale: true };
      return {
        ...known,
        refusal: check ? refusalText(t, check) : t('control.champ.lastResult.refused.network'),
      };
    case 'refused':
      return { refusal: message || t('control.champ.lastResult.refused.network') };
    case 'iracingUnavailable':
      // The service's default sentence gives way to the translated one; other messages are shown
      // as they came.
      return {
        refusal:
          message && !DEFAULT_SIMULATOR_TEXT.test(message)
            ? message
            : t('control.champ.lastResult.confirm.iracingUnavailable'),
        canRetry: true,
      };
    case 'busy':
      return { refusal: t('control.champ.lastResult.confirm.busy'), canRetry: true };
    case 'uncertain':
      // Must come before the general case: the yes got no clear answer, but the league no longer
      // waits for one on this finish.
      if (check && isAbout(check, resultSetId) && isDecided(check))
        return { ...known, as: 'probablyConfirmed' };
      if (isOffered)
        return {
          ...known,
          refusal: t('control.champ.lastResult.confirm.uncertainNotConfirmed'),
          canRetry: true,
        };
      // No retry here, since nothing tells whether the yes arrived.
      return { ...known, refusal: t('control.champ.lastResult.confirm.uncertain') };
    default:
      return { refusal: t('control.champ.lastResult.refused.network'), canRetry: true };
  }
}
