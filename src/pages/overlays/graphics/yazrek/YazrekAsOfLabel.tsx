/*
 * Shows how current the points are, and a second, bold text when they lag behind. English takes
 * both texts from `yazrekFreshness.ts`, the other languages build them here from translated
 * pieces, so a change of wording or rule has to be made in both places.
 */
import type { Translate } from '#common/lib/translateType.ts';
import { formatLocale } from '../../../core/texts/locale.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import {
  type YazrekProvenance,
  type YazrekStaleness,
  yazrekAsOfText,
  yazrekBehindText,
} from '../../../logic/race/yazrekFreshness.ts';
import type { YazrekMeta } from './yazrekMeta.ts';

interface Props {
  meta: YazrekMeta | null;
  staleness: YazrekStaleness;
  showAsOf: boolean;
}

/** After which round the points stand; scores that lag behind always say so. */
export function YazrekAsOfLabel({ meta, staleness, showAsOf }: Props) {
  const t = useTranslate();
  const language = useLanguage();
  const provenance = meta?.provenance;
  if (!provenance) return null;
  const isEnglish = language === 'en';
  // Can be empty even when the scores count as behind, as `behindLine` has nothing to say for 0
  // rounds.
  const behind =
    staleness === 'behind' ? (isEnglish ? yazrekBehindText(provenance) : behindLine(provenance, t)) : '';
  // Scores that lag behind bring the whole label back, with the round as well, even when
  // `showAsOf` is off.
  if (!showAsOf && !behind) return null;
  const now = Date.now();
  return (
    <p className="yz-as-of">
      <span>
        {isEnglish ? yazrekAsOfText(provenance, now) : asOfLine(provenance, now, formatLocale(language), t)}
      </span>
      {behind && <b>{behind}</b>}
    </p>
  );
}

const DAY_MS = 86_400_000;
/** Older scores say how many days ago they were made. */
const FRESH_DAYS = 21;

export function asOfLine(provenance: YazrekProvenance, now: number, locale: string, t: Translate): string {
  const { lastScoredRound, lastScoredLabel, lastScoredAtMs } = provenance;
  const head =
    lastScoredRound !== null
      ? t('overlay.yazrek.asOf.afterRound', { n: lastScoredRound })
      : lastScoredLabel
        ? t('overlay.yazrek.asOf.afterLabel', { round: lastScoredLabel.toUpperCase() })
        : t('overlay.yazrek.asOf.notScored');
  if (lastScoredAtMs === null) return head;
  // Full days only: 21.9 days count as 21 and still show the date alone, from 22 on the number of
  // days is added.
  const n = Math.floor((now - lastScoredAtMs) / DAY_MS);
  // In UTC, so that the day doesn't depend on the time zone of the machine.
  const date = new Date(lastScoredAtMs)
    .toLocaleDateString(locale, { day: 'numeric', month: 'short', timeZone: 'UTC' })
    .toUpperCase();
  return n > FRESH_DAYS
    ? t('overlay.yazrek.asOf.datedAgo', { head, date, n })
    : t('overlay.yazrek.asOf.dated', { head, date });
}

function behindLine({ roundsBehind, lastScoredRound }: YazrekProvenance, t: Translate): string {
  if (roundsBehind <= 0) return '';
  if (roundsBehind > 1) return t('overlay.yazrek.behind.many', { n: roundsBehind });
  // One round behind means the next one is missing: last scored 5 names round 6.
  return lastScoredRound === null
    ? t('overlay.yazrek.behind.one')
    : t('overlay.yazrek.behind.round', { n: lastScoredRound + 1 });
}
