// All that is known of the driver in the spotlight, ready to be written.
import equal from 'fast-deep-equal';
import type { WatchStat } from '#common/domain/columns/surfaces.ts';
import type { Spotlight, SpotlightBlock } from '#common/domain/scene/onesToWatch.ts';
import { camViewLink } from '../../../core/cameras/camViewLink.ts';
import { profileOf, socialNetworks, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { hasDecimalComma, writeNumber } from '../../../core/texts/numbers.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import type { WatchPick } from '../../../logic/boards/onesToWatchPicks.ts';
import { championshipLines, liveLines, type SpotlightLine } from '../../../logic/boards/spotlight.ts';
import { pointsGapText } from '../../../logic/race/championshipBubble.ts';
import { classGridRanks, racePlaces } from '../../../logic/race/places.ts';
import { usePlacesInClass } from '../../../logic/tower/shownPlaces.ts';
import { pickCareerLine } from '../../graphics/career/careerContent.ts';
import type { DriverStanding } from '../../graphics/championship/driverStanding.ts';
import { useDriverStanding } from '../../graphics/championship/useDriverStanding.ts';
import { useDriverSponsors } from '../../kit/useDriverSponsors.ts';
import { netText, placeText } from './watchStats.ts';

/**
 * A line to be shown needs no id; label and value are enough.
 */
type Line = Omit<SpotlightLine, 'id'>;

/**
 * What the card needs for one driver: the content of its blocks, and which blocks have any.
 */
export interface SpotlightFacts {
  photo: string | null;
  /** The driver's own words. */
  texts: readonly string[];
  /** Lines by block; the first three may be asked for as text instead of rows. */
  lines: Readonly<Record<Exclude<SpotlightBlock, 'camera' | 'sponsors'>, readonly Line[]>>;
  /**
   * Covers camera and sponsors too, which have no entry in `lines`.
   */
  has: Readonly<Record<SpotlightBlock, boolean>>;
  standing: DriverStanding | null;
}

/** `columns` stand on the card already, so they aren't told twice. */
export function useSpotlightFacts(
  pick: WatchPick,
  feature: Spotlight,
  columns: readonly WatchStat[],
): SpotlightFacts {
  const t = useTranslate();
  // Negative ids become 0, so every lookup below works with an id of 0 or more.
  const custId = Math.max(0, pick.car.custId);
  const profile = profileOf(useDriverProfiles(), custId);
  const language = useLanguage();
  const inClass = usePlacesInClass();
  // Until there are standings, the places are worked out from the picked car alone, with an empty
  // map of grid ranks.
  const places =
    useTopic('standings', ({ cars }) => racePlaces(pick.car, classGridRanks(cars), inClass), equal) ??
    racePlaces(pick.car, new Map(), inClass);
  const standing = useDriverStanding(custId);
  const career = useTopic(
    'session',
    ({ driverContext }) => pickCareerLine(driverContext?.[custId]?.career),
    equal,
  );
  // Selects a plain yes or no, so a changed link to the same driver's camera makes no difference
  // here.
  const hasCamera = useSceneValue(({ driverCams }) => camViewLink(driverCams?.[custId]) !== null);
  const hasSponsors = useDriverSponsors(custId) !== null;
  const fields = useSceneValue(({ spotlightFields }) => spotlightFields?.[custId], equal) ?? [];

  const isLines = feature.blockLayout === 'lines';
  const photo = feature.showPhoto ? headshotUrl(custId, profile?.photoHash) : null;
  // A text that is switched off, missing or blank becomes an empty string and is filtered out, so
  // `texts` holds nothing empty.
  const texts = [feature.showBio && profile?.bio, feature.showHighlights && profile?.highlights]
    .map((text) => (text || '').trim())
    .filter(Boolean);
  // Networks without an entry get an empty value here and are dropped by `told` below.
  const socials = feature.showSocials
    ? socialNetworks.map(({ id, label }) => ({ label, value: profile?.socials?.[id]?.trim() ?? '' }))
    : [];
  // The layout changes the form of the live and championship blocks; profile, career and fields
  // are rows either way. A missing or zero rank leaves the championship block empty.
  const lines = {
    profile: told([
      { label: t('overlay.spotlight.hometown'), value: profile?.hometown?.trim() ?? '' },
      ...socials,
    ]),
    live: isLines ? liveTexts() : liveRows(),
    championship: standing?.row.rank
      ? isLines
        ? championshipTexts(standing)
        : championshipRows(standing)
      : [],
    career: told([
      { label: t('overlay.spotlight.starts'), value: figure(career?.starts) },
      { label: t('overlay.spotlight.wins'), value: figure(career?.wins) },
      { label: t('overlay.spotlight.top5'), value: figure(career?.top5) },
      { label: t('overlay.spotlight.poles'), value: career?.poles ? figure(career.poles) : '' },
    ]),
    fields: told(fields),
  };
  // `has` is worked out from the finished lines, after empty values and repeated columns are gone.
  // A profile also counts when it has just a photo or a text.
  return {
    photo,
    texts,
    lines,
    has: {
      profile: photo !== null || texts.length > 0 || lines.profile.length > 0,
      live: lines.live.length > 0,
      championship: lines.championship.length > 0,
      career: lines.career.length > 0,
      camera: hasCamera,
      sponsors: hasSponsors,
      fields: lines.fields.length > 0,
    },
    standing,
  };

  // The live block as text. The settings name these lines differently from the card's columns, so
  // `columnOf` translates: with a `net` column on the card, `gained` is left out. This function
  // and the ones below are called while `lines` is being built, so the values they read from the
  // hook must be set before that.
  function liveTexts(): readonly Line[] {
    const columnOf = { current: 'pos', started: 'start', gained: 'net' } as const;
    const ids = feature.liveLines.filter((id) => !columns.includes(columnOf[id]));
    return liveLines(ids, places, pick.net, language, t);
  }

  // The live block as rows. Here each row carries its column's own name, so it can be compared
  // with `columns` directly.
  function liveRows(): readonly Line[] {
    const rows = [
      { stat: 'start', label: t('overlay.otw.stat.start'), value: placeText(places.start) },
      { stat: 'pos', label: t('overlay.leaderboard.pos'), value: placeText(places.now) },
      { stat: 'net', label: t('overlay.leaderboard.gained'), value: netText(pick.net) },
    ] as const;
    // A missing place is null and turns into an empty value, which `told` drops. A car with no
    // places won or lost has an empty text already, so its row goes as well.
    return told(
      rows
        .filter(({ stat }) => !columns.includes(stat))
        .map(({ label, value }) => ({ label, value: value ?? '' })),
    );
  }

  // Inside this function `told` is the driver's standing and hides the helper of the same name.
  function championshipTexts(told: DriverStanding): readonly Line[] {
    return championshipLines(feature.champLines, told, language, t, feature.champLabel);
  }

  // Zero points are written as a figure; null points leave the row out.
  function championshipRows({ row, points, projected, toCut }: DriverStanding): readonly Line[] {
    return told([
      // The place counts the race being run, too, as on all cards.
      {
        label: t(projected ? 'overlay.spotlight.projected' : 'overlay.spotlight.rank'),
        value: placeText(row.rank) ?? '',
      },
      {
        label: t('overlay.spotlight.points'),
        value: points === null ? '' : writeNumber(points, hasDecimalComma(language)),
      },
      { label: t('overlay.spotlight.toCut'), value: pointsGapText(toCut, language) },
    ]);
  }
}

/**
 * Drops lines whose value is blank and copies just label and value, so other properties of the
 * scene's fields don't travel on. The value keeps its outer spaces; trimming serves the test
 * alone.
 */
function told(lines: readonly Line[]): readonly Line[] {
  return lines.filter(({ value }) => value.trim() !== '').map(({ label, value }) => ({ label, value }));
}

/**
 * Anything but a finite number becomes empty and so loses its row. 0 is kept as "0", so no wins
 * are still told; poles are checked before the call, and 0 of them leave no row.
 */
function figure(value: unknown): string {
  return typeof value === 'number' && Number.isFinite(value) ? String(value) : '';
}
