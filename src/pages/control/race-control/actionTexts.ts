/*
 * Turns an entry's kind, cause and refusal into words for the operator through the translator it
 * is handed. A structured cause goes before the plain penalty reason, with neither only the kind
 * is named, and a refusal that isn't in the table is shown untranslated.
 */
import type { Translate } from '#common/lib/translateType.ts';
import type { AutoRaceControlLogEntry } from './actionLog.ts';
import type { ActionCause } from './engine/raceControlState.ts';

/** "Drive-through: third incident". */
export function actionText(
  { kind, cause, penaltyReason }: Pick<AutoRaceControlLogEntry, 'kind' | 'cause' | 'penaltyReason'>,
  t: Translate,
): string {
  const why = cause ? causeText(cause, t) : penaltyReason;
  return [t(`control.arc.kind.${kind}`), why].filter(Boolean).join(': ');
}

/**
 * These have a second wording for a single one: points with n = 1 reads
 * `control.arc.cause.points.one`.
 */
const counted = new Set(['cluster', 'jumpStart', 'points']);

function causeText({ key, values }: ActionCause, t: Translate): string {
  const isOne = counted.has(key) && values?.n === 1;
  return t(`control.arc.cause.${key}${isOne ? '.one' : ''}`, values);
}

/**
 * Looked up by the exact text of `refusal`, so the long key has to match word for word.
 */
const refusals: Readonly<Record<string, string>> = {
  notAdmin: 'control.arc.refused.notAdmin',
  failed: 'control.arc.refused.failed',
  unconfirmed: 'control.arc.refused.unconfirmed',
  stopped: 'control.arc.refused.stopped',
  linkLost: 'control.arc.refused.linkLost',
  unreachable: 'control.arc.refused.unreachable',
  'the simulator refuses keys': 'control.arc.refused.keys',
};

/** Others in the service's own words. */
export function refusalText(refusal: string, t: Translate): string {
  const key = refusals[refusal];
  return key ? t(key) : refusal;
}
