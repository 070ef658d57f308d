/*
 * Takes tonight's round from the live `championship` topic and makes its label. A topic without a
 * value and a value of another shape both end as null, so callers have one case to handle.
 */
import equal from 'fast-deep-equal';
import type { TonightRound } from '#common/domain/league/tonightRound.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTopic } from '../../core/live/topicHooks.ts';

export function useTonightRound(): TonightRound | null {
  return (
    useTopic(
      'championship',
      ({ tonightRound }) => (isTonightRound(tonightRound) ? tonightRound : null),
      equal,
    ) ?? null
  );
}

/** "Round 3 of 10 · Night race · 12 May" */
export function tonightRoundLabel(t: Translate, { round, of, name, date }: TonightRound): string {
  // A round without a number gives an empty part, which the filter drops with its separator:
  // "Night race · 12 May".
  const number = round === null ? '' : t('control.tonightRound.number', { n: round, of });
  return [number, name, date].filter(Boolean).join(' · ');
}

function isTonightRound(value: unknown): value is TonightRound {
  return isRecord(value) && typeof value.of === 'number' && typeof value.name === 'string';
}
