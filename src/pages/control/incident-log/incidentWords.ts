// What a line of the incident log says of its incident.
import type { IncidentKind } from '#common/domain/enums.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { formatSpeed } from '../../core/texts/units.ts';
import { penaltyWord } from '../incidents/penaltyWord.ts';

/**
 * Typed as a set of strings so that any kind can be looked up, while the list itself is still
 * checked against IncidentKind.
 */
const serious: ReadonlySet<string> = new Set<IncidentKind>(['contact', 'wall', 'multi']);

/**
 * A live row doesn't count as serious, even when its kind is contact.
 */
export const isSerious = ({ kind, source }: IncidentRow) => source !== 'live' && serious.has(kind);

const isNoStop = ({ kind, source }: IncidentRow) => source === 'event' && kind !== 'pit';

/** The report that tells most of a car: that it is out of the race, then a crash, then a flag. */
export function gravestOf(all: readonly IncidentRow[]): IncidentRow | undefined {
  const rows = all.filter(({ isWithdrawn }) => !isWithdrawn);
  // Three passes, so rank goes before position; within a rank the first in the list wins. The
  // result is undefined when only pit events, live rows or withdrawn reports are left.
  return rows.find(({ kind }) => kind === 'dsq') ?? rows.find(isSerious) ?? rows.find(isNoStop);
}

/** One or two words. */
export function incidentTag({ kind, source, delta, towed }: IncidentRow, t: Translate): string {
  // A live row with no points, or zero, falls through to the word for its kind.
  if (source === 'live' && delta) return `${delta}x`;
  if (kind === 'pit' && towed) return t('control.incident.tag.tow');
  return t(`control.incident.kind.${kind}.tag`);
}

/** What is known besides: "~4x ✓4x". */
export function incidentDetail(row: IncidentRow, t: Translate): string {
  const { kind, source, delta, towed, count, realTotal, likelyCause, isWithdrawn } = row;
  // The tag already tells the points of a live row.
  if (source === 'live') return '';
  if (source === 'event') {
    // Seconds are for a stop in the pits with a known time: 12 gives "12s", while a tow or a zero
    // gives nothing.
    const stopped = kind === 'pit' && !towed && delta ? `${delta}s` : '';
    return [
      stopped,
      penaltyWord(row, t),
      likelyCause && t('control.incident.tag.likelyCause'),
      isWithdrawn && t('control.incident.tag.withdrawn'),
    ]
      .filter(Boolean)
      .join(' ');
  }
  // Missing or zero parts drop out: count 3, delta 4 and total 6 give "(3) ~4x ✓6x", without the
  // count "~4x ✓6x".
  return [count && `(${count})`, delta && `~${delta}x`, realTotal && `✓${realTotal}x`]
    .filter(Boolean)
    .join(' ');
}

/** The line's tip: how sure it is, and why it is there. */
export function incidentTitle(row: IncidentRow, t: Translate, imperial = false): string {
  const { source, confidence, evidence, causedCaution, realTotal, likelyCause, towed, isWithdrawn } = row;
  const parts: string[] = [];
  if (source === 'predicted') {
    // A confidence of zero or none shows no percentage rather than "0 %".
    const sure = confidence ? ` (${Math.round(confidence * 100)} %)` : '';
    parts.push(t('control.incident.tag.predictedTitle', { tag: incidentTag(row, t) }) + sure);
  } else if (towed) parts.push(t('control.incident.tag.towedTitle'));
  else parts.push(penaltyWord(row, t) || t(`control.incident.kind.${row.kind}`));
  // Only lostSpeed has its number converted, from km/h; the other signs pass theirs to the text
  // unchanged.
  const signs = evidence.map(({ sign, n = '' }) => {
    const { value, unit } = formatSpeed(Number(n), imperial, 'km/h');
    return t(`control.incident.sign.${sign}`, sign === 'lostSpeed' ? { n: value, unit } : { n });
  });
  if (signs.length > 0) parts.push(signs.join(', '));
  if (likelyCause) parts.push(t('control.incident.tag.likelyCauseTitle'));
  if (isWithdrawn) parts.push(t('control.incident.tag.withdrawn'));
  if (causedCaution) parts.push(t('control.incident.tag.causedCautionSuffix'));
  if (realTotal) parts.push(t('control.incident.tag.realTotalTitle', { n: realTotal }));
  return parts.join(' · ');
}
