/*
 * Gathers what the race info card prints into one object. The texts set for the session's track
 * decide which rows there are, the live session and standings give their values, and the rows are
 * then split into a featured group and three sections. Every hook runs before the first return,
 * since React needs the same hooks in the same order at each render; only then may a missing
 * session end it with null.
 */
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import {
  type RaceInfo,
  type RaceInfoSection,
  raceInfoTextsFor,
  trackOfTexts,
} from '#common/domain/scene/raceInfo.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import {
  featuredRaceInfoRows,
  presetShowsVenue,
  type RaceInfoRow,
  raceInfoPreset,
  raceInfoSectionRows,
  type SeasonStripItem,
  seasonStripItems,
  venueLocation,
} from '../../../logic/boards/raceInfoCard.ts';
import { raceInfoValues } from '../../../logic/boards/raceInfoValues.ts';
import { useTrackInfo } from '../../../logic/trackMap/trackData.ts';

export interface RaceInfoContent {
  readonly session: SessionPayload;
  readonly featured: readonly RaceInfoRow[];
  readonly sections: Readonly<Record<RaceInfoSection, readonly RaceInfoRow[]>>;
  /** Both empty where the card doesn't tell of the venue. */
  readonly venue: string;
  readonly location: string;
  readonly season: readonly SeasonStripItem[];
}

/** What the card has to say; null when that is nothing. Only read while it is wanted. */
export function useRaceInfoContent(settings: RaceInfo, isRead: boolean): RaceInfoContent | null {
  const t = useTranslate();
  const locale = useFormatLocale();
  const config = useSceneValue((whole) => whole);
  const session = useTopic('session', (payload) => payload, Object.is, isRead);
  // Until standings arrive the list is empty, so the values can be worked out from the session
  // alone.
  const cars = useTopic('standings', (payload) => payload.cars, isSameField, isRead) ?? [];
  const trackInfo = useTrackInfo();
  if (!session) return null;
  const { rows, featured, overrides, presetId, venue, crew } = raceInfoTextsFor(
    settings,
    trackOfTexts(session),
  );
  const configuration = trackInfo?.[session.trackId]?.configName;
  // The key is left out altogether, not set to undefined, when the track has no configName or an
  // empty one.
  const values = raceInfoValues({ session, cars, config, ...(configuration && { configuration }) }, t);
  const { featuredCap } = raceInfoPreset(presetId);
  const large = featuredRaceInfoRows(rows, featured, overrides, values, t, featuredCap);
  // The featured rows must be known first, as the sections are built from what they leave: with
  // rows A, B and C and B featured, the sections are offered A and C.
  const others = rows.filter((key) => !large.some((row) => row.key === key));
  const section = (name: RaceInfoSection) => raceInfoSectionRows(others, overrides, name, values, t);
  const sections = { weather: section('weather'), track: section('track'), race: section('race') };
  const showsVenue = presetShowsVenue(presetId);
  const content: RaceInfoContent = {
    session,
    featured: large,
    sections,
    venue: showsVenue ? session.trackName.trim() : '',
    location: showsVenue ? venueLocation(session, venue, locale) : '',
    season:
      showsVenue && venue.seasonStrip ? seasonStripItems(config.leagueSchedule.rounds, session.trackId) : [],
  };
  // The season strip doesn't count as something to say, while crew keeps the card up although it
  // isn't part of the content.
  const hasFacts = [large, ...Object.values(sections)].some((facts) => facts.length > 0);
  return hasFacts || crew.length > 0 || content.venue || content.location ? content : null;
}

/** The card counts the cars of each class and asks nothing else of them. */
function isSameField(a: readonly { classId: number; className: string }[], b: typeof a): boolean {
  // Goes by index, so the same cars in another order count as a change. Without the length test a
  // shorter list that matches the start of b would pass as equal.
  return (
    a.length === b.length &&
    a.every((car, index) => car.classId === b[index]?.classId && car.className === b[index]?.className)
  );
}
