import type { Translate } from '#common/lib/translateType.ts';
import type { AutoRaceControlLogEntry } from './actionLog.ts';

/** "Drive-through: third incident". */
export function actionText(
  { kind, cause, penaltyReason }: Pick<AutoRaceControlLogEntry, 'kind' | 'cause' | 'penaltyReason'>,
  t: Translate,
): string {
  const why = cause ? t(`control.arc.cause.${cause.key}`, cause.values) : penaltyReason;
  return [t(`control.arc.kind.${kind}`), why].filter(Boolean).join(': ');
}

const refusals: Readonly<Record<string, string>> = {
  notAdmin: 'control.arc.refused.notAdmin',
  failed: 'control.arc.refused.failed',
  unconfirmed: 'control.arc.refused.unconfirmed',
  stopped: 'control.arc.refused.stopped',
  unreachable: 'control.arc.refused.unreachable',
  'the simulator refuses keys': 'control.arc.refused.keys',
};

/** Others in the service's own words. */
export function refusalText(refusal: string, t: Translate): string {
  const key = refusals[refusal];
  return key ? t(key) : refusal;
}
