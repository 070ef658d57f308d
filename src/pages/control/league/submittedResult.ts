import { isRecord } from '#common/lib/isRecord.ts';

/** The finish that a league got last, as far as confirming it goes. */
export interface SubmittedResult {
  readonly resultSetId: string;
  /** `<subsession>-<session>` of the race. */
  readonly captureKey: string;
  readonly unscheduledEvent: boolean;
  /** The league had refused an earlier copy. */
  readonly afterReject: boolean;
  /** What became of confirming it without anybody's yes; null where that wasn't asked for. */
  readonly autoConfirm: 'confirmed' | 'blocked' | 'pending' | null;
}

/** Null for one that didn't get there. */
export function readSubmittedResult(
  record: Readonly<Record<string, unknown>> | null | undefined,
): SubmittedResult | null {
  if (!record || typeof record.resultSetId !== 'string' || !record.resultSetId) return null;
  const state = isRecord(record.autoConfirm) ? record.autoConfirm.state : undefined;
  return {
    resultSetId: record.resultSetId,
    captureKey: String(record.captureKey ?? ''),
    unscheduledEvent: record.unscheduledEvent === true,
    afterReject: record.afterReject === true,
    autoConfirm: state === 'confirmed' || state === 'blocked' ? state : state ? 'pending' : null,
  };
}
