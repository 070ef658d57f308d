// What the race information card shows of its settings and facts.
import '../../core/texts/raceInfo/raceInfoTexts.ts';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import {
  RACE_INFO_FACTS,
  RACE_INFO_PRESETS,
  type RaceInfo,
  type RaceInfoFact,
  type RaceInfoPresetId,
  type RaceInfoSection,
} from '#common/domain/scene/raceInfo.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { roundForTrack } from '#common/race/roundForTrack.ts';
import { type PartnerMark, partnerMarks } from '../../core/logos/partnerMarks.ts';
import { countryName } from '../../core/texts/countryName.ts';

/**
 * A missing fact is one that is not known; factRows treats an empty text the same way.
 */
export type RaceInfoValues = Partial<Record<RaceInfoFact, string>>;

/**
 * Made by factRows only for facts with a text, so the value is never empty. The id and the key
 * hold the same fact.
 */
export interface RaceInfoRow {
  id: string;
  key: RaceInfoFact;
  label: string;
  value: string;
}

/**
 * One round with a track. The number is that of the schedule, so it may skip: rounds without a
 * track have no item.
 */
export interface SeasonStripItem {
  key: string;
  trackId: number;
  state: 'done' | 'current' | 'next';
  round: number;
}

/**
 * Asks for own keys, so an inherited name such as 'toString' also falls back to 'classic' instead
 * of passing as a layout.
 */
export function normaliseRaceInfoPreset(id: string): RaceInfoPresetId {
  return Object.hasOwn(RACE_INFO_PRESETS, id) ? (id as RaceInfoPresetId) : 'classic';
}

/**
 * The lookup goes through the fallback, so an unknown id gives the entry of 'classic', not
 * undefined.
 */
export function raceInfoPreset(id: string): (typeof RACE_INFO_PRESETS)[RaceInfoPresetId] {
  return RACE_INFO_PRESETS[normaliseRaceInfoPreset(id)];
}

export function presetShowsVenue(id: string): boolean {
  return raceInfoPreset(id).showsVenue;
}

/** The partner that takes over the card near its end; null when there is nothing to show, or in a layout without one. */
export function billboardMark(
  { presetId, venue }: Pick<RaceInfo, 'presetId' | 'venue'>,
  partners: readonly Partner[],
): PartnerMark | null {
  const { enabled, partnerId } = venue.billboard;
  // Three conditions must hold: switched on, a partner chosen, and a layout that shows the venue.
  // The last keeps a partner chosen earlier from appearing in 'classic'.
  const isShown = enabled && partnerId !== null && presetShowsVenue(presetId);
  const [mark] = isShown ? partnerMarks([partnerId], partners) : [];
  // An unknown partner leaves the mark undefined and an empty logo is falsy; both end as null.
  return mark?.logo ? mark : null;
}

/** The facts of one section in the operator's order; his own texts replace the measured ones. */
export function raceInfoSectionRows(
  rows: readonly RaceInfoFact[],
  overrides: RaceInfoValues,
  section: RaceInfoSection,
  values: RaceInfoValues,
  t: Translate,
): RaceInfoRow[] {
  const facts: readonly RaceInfoFact[] = RACE_INFO_FACTS[section];
  return factRows(
    rows.filter((key) => facts.includes(key)),
    overrides,
    values,
    t,
  );
}

/** The facts that stand large at the top. */
export function featuredRaceInfoRows(
  rows: readonly RaceInfoFact[],
  featured: readonly RaceInfoFact[],
  overrides: RaceInfoValues,
  values: RaceInfoValues,
  t: Translate,
  cap: number,
): RaceInfoRow[] {
  // The cap comes last, after facts without a text are gone, so they take up no place. With
  // airTemp, wind and length featured, wind unknown and a cap of 2, airTemp and length are shown.
  return factRows(
    featured.filter((key) => rows.includes(key)),
    overrides,
    values,
    t,
  ).slice(0, cap);
}

export function venueLocation(
  session: Pick<SessionPayload, 'trackCity' | 'trackCountry'>,
  { locationText }: Pick<RaceInfo['venue'], 'locationText'>,
  locale: string,
): string {
  const country = countryName(session.trackCountry, locale);
  // A text of blanks counts as none. Otherwise city and country are joined and empty parts
  // dropped: 'Marle' and 'Italy' in 'de' give 'Marle, Italien', without a city just the country.
  return locationText.trim() || [session.trackCity, country].filter(Boolean).join(', ');
}

/** The rounds with a track, and where the season stands. */
export function seasonStripItems(rounds: readonly ScheduleRound[], trackId: number): SeasonStripItem[] {
  // Compared by identity below, so at most one entry is current even when the season visits the
  // track twice. Without a match the items are just 'done' or 'next'.
  const current = roundForTrack(rounds, trackId);
  // The index makes the key unique for a track that comes twice: '0:47' and '3:47'.
  return rounds.flatMap((round, index) =>
    round.trackId === undefined
      ? []
      : [
          {
            key: `${index}:${round.trackId}`,
            trackId: round.trackId,
            state: round === current ? 'current' : round.completed ? 'done' : 'next',
            round: round.round,
          },
        ],
  );
}

/** The laps at which stages end: "20 / 40". */
export function stagesText(ends: readonly number[]): string {
  // No stages give an empty text, which raceInfoValues then leaves out.
  return ends.join(' / ');
}

export function raceInfoCardSize({ cardW, cardH }: Pick<RaceInfo, 'cardW' | 'cardH'>) {
  return { w: cardW, h: cardH };
}

/**
 * Below 900 is narrow, from 1300 wide; 900 itself is still normal.
 */
export function raceInfoCardShape(width: number): 'narrow' | 'normal' | 'wide' {
  if (width < 900) return 'narrow';
  return width >= 1300 ? 'wide' : 'normal';
}

/**
 * The last step of both row functions. It keeps the order of the keys and drops those with neither
 * a text of the operator nor a measured one.
 */
function factRows(
  keys: readonly RaceInfoFact[],
  overrides: RaceInfoValues,
  values: RaceInfoValues,
  t: Translate,
): RaceInfoRow[] {
  return keys.flatMap((key) => {
    // Uses || and not ??, because a trimmed text may be empty and must then give way to the
    // measured value: ' ' leaves '21°C'.
    const value = overrides[key]?.trim() || values[key];
    return value ? [{ id: key, key, label: t(`overlay.raceInfo.row.${key}`), value }] : [];
  });
}
