import type { Fields } from '#common/lib/isRecord.ts';
import type { SubmissionResult } from './submitLeagueResults.ts';

/** How the last attempt to hand in a finish went, as the championship's panel shows it. */
export type SubmissionRecord = {
  /** Wall clock, milliseconds. */
  at: number;
  /** "manual": the operator sent it himself. */
  trigger: 'auto' | 'manual';
  captureKey: string;
  /** Of a race without a league, for trying it out. */
  offlineTest?: true;
} & (
  | { result: 'failed'; error: string }
  | {
      result: 'sent' | 'duplicate';
      resultSetId: string;
      unscheduledEvent?: true;
      /** The league had refused an earlier copy. */
      afterReject?: true;
      autoConfirm?: Fields;
      warningCodes?: readonly string[];
    }
);

export function submissionRecord(
  result: SubmissionResult,
  trigger: SubmissionRecord['trigger'],
  captureKey: string,
  at: number,
): SubmissionRecord {
  if (!result.ok) return { at, trigger, captureKey, result: 'failed', error: result.error };
  const { resultSetId, duplicate, unscheduledEvent, previousRejected, autoConfirm, warnings } =
    result.response;
  const warningCodes = [...new Set(warnings.map(({ code }) => code))];
  return {
    ...{ at, trigger, captureKey, resultSetId, result: duplicate ? 'duplicate' : 'sent' },
    ...(unscheduledEvent && { unscheduledEvent }),
    ...(previousRejected && !duplicate && { afterReject: true }),
    ...(autoConfirm && { autoConfirm }),
    ...(autoConfirm && warningCodes.length > 0 && { warningCodes }),
  };
}
