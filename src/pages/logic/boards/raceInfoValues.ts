// What is known of a race before it begins, as texts for the viewers.
import { hasDecimalComma } from '../../core/texts/numbers.ts';
import '../../core/texts/enums/enumTexts.ts';
import '../../core/texts/raceInfo/raceInfoTexts.ts';
import { enumLabels } from '#common/domain/data/enumLabels.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import type { RaceInfo, RaceInfoSection } from '#common/domain/scene/raceInfo.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { wrap } from '#common/lib/wrap.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { stageBoundariesOf } from '#common/race/stages.ts';
import { countryName } from '../../core/texts/countryName.ts';
import { formatLocale } from '../../core/texts/locale.ts';
import {
  formatSpeed,
  formatTemperature,
  formatTrackLength,
  type Measure,
  wetnessKey,
} from '../../core/texts/units.ts';
import { raceLength } from '../race/lapDisplay.ts';
import { type RaceInfoValues, stagesText } from './raceInfoCard.ts';

export interface RaceInfoSources {
  session: SessionPayload;
  cars: readonly StandingsCar[];
  config: SceneConfig;
  /** Name of the track's layout; the session doesn't hold it apart. */
  configuration?: string;
}

/** Only the facts that are known. No simulator tells how high a track lies. */
export function raceInfoValues(
  { session, cars, config, configuration = '' }: RaceInfoSources,
  t: Translate,
): RaceInfoValues {
  // Anything but 'imperial' is shown in metric units.
  const imperial = config.units === 'imperial';
  const { airTempC, trackTempC, relativeHumidity, windSpeedKph, trackLengthM } = session;
  // Matched by value, so sky 0 is found like the others; a value without an entry gives no text.
  const sky = enumLabels.skies.find(({ value }) => value === session.skies)?.labelKey;
  const comma = hasDecimalComma(config.language ?? 'en');
  const wetness = wetnessKey(session.trackWetness);
  const { laps, sec } = raceLength(session);
  // A race may have both a lap and a time limit. It goes by the clock when the countdown is bound
  // to time, even if the session is not marked as timed.
  const isByClock = session.isTimedSession || session.countdownBinding === 'time';
  const isTimed = isByClock && !isNonRace(session.sessionKind);
  // The clock comes first: 100 laps at most within an hour is 'timed'. A timed qualifying is not,
  // as isTimed holds for races only.
  const format = isTimed ? 'timed' : laps ? 'laps' : null;
  // An empty text means not known. Temperatures are tested against null, wind and humidity against
  // undefined, so a real 0 still gets its text; a track length of 0 does not.
  const values: RaceInfoValues = {
    airTemp: airTempC === null ? '' : joined(formatTemperature(airTempC, imperial)),
    trackTemp: trackTempC === null ? '' : joined(formatTemperature(trackTempC, imperial)),
    humidity: relativeHumidity === undefined ? '' : `${Math.round(relativeHumidity * 100)}%`,
    skies: sky ? capitals(t(sky)) : '',
    wind: windSpeedKph === undefined ? '' : joined(formatSpeed(windSpeedKph, imperial, t('units.kph')), ' '),
    trackState: wetness ? t(wetness) : '',
    configuration: capitals(configuration),
    length: trackLengthM ? joined(formatTrackLength(trackLengthM, imperial, comma), ' ') : '',
    country: capitals(countryName(session.trackCountry, formatLocale(config.language))),
    city: capitals(session.trackCity),
    format: format ? t(`overlay.raceInfo.format.${format}`) : '',
    distance: raceDurationText(laps, sec, t),
    stages: stagesText(stageBoundariesOf({ ...session, sceneConfig: config })),
    startType: t(`overlay.raceInfo.start.${session.standingStart ? 'standing' : 'rolling'}`),
    entries: entriesText(cars, config.raceInfo.entriesMode),
  };
  // Drops the empty texts, so callers find a fact with a text or no key at all.
  return Object.fromEntries(Object.entries(values).filter(([, value]) => value));
}

/** "40 laps", "2 hours", "45 min"; empty when neither is known. */
export function raceDurationText(laps: number | null, seconds: number | null, t: Translate): string {
  // Known laps win over the time. One lap has a text of its own, as the plural takes a number.
  if (laps && laps > 0)
    return laps === 1 ? t('overlay.raceInfo.dur.lap') : t('overlay.raceInfo.dur.laps', { n: laps });
  if (!seconds || seconds <= 0) return '';
  const minutes = Math.round(seconds / 60);
  // Only whole hours are told in hours: 5400 s are 90 minutes and stay '90 min', while 7200 s are
  // 120 and become 2 hours.
  if (minutes < 60 || minutes % 60 > 0) return t('overlay.raceInfo.dur.min', { n: minutes });
  return minutes === 60
    ? t('overlay.raceInfo.dur.hour')
    : t('overlay.raceInfo.dur.hours', { n: minutes / 60 });
}

/** "34", by class "20 GT3 · 14 GT4". */
export function entriesText(cars: readonly StandingsCar[], mode: RaceInfo['entriesMode']): string {
  // An empty field is not told as '0'; the empty text makes raceInfoValues leave the fact out.
  if (cars.length === 0) return '';
  // Grouped by class id, so two classes that share a name are counted apart. The name is that of
  // the first car in the group.
  const classes = [...Map.groupBy(cars, (car) => car.classId).values()].map((ofClass) => ({
    count: ofClass.length,
    name: capitals(ofClass[0]?.className),
  }));
  // A single class says no more than the total, so it gets the bare number in both modes.
  if (mode === 'count' || classes.length < 2) return String(cars.length);
  // Groups without a name go last whatever their size, then the larger first, then by name so that
  // equal counts keep a fixed order. The trim removes the blank a missing name leaves.
  return classes
    .sort(
      (a, b) =>
        Number(a.name === '') - Number(b.name === '') || b.count - a.count || a.name.localeCompare(b.name),
    )
    .map(({ count, name }) => `${count} ${name}`.trim())
    .join(' · ');
}

/**
 * All three sections must be present; one without rows is an empty list.
 */
type Bands<Row> = Readonly<Record<RaceInfoSection, readonly Row[]>>;

/** One page of the three sections side by side; `perPage` 0 = all on one. The index runs round. */
export function raceInfoPage<Row>(
  groups: Bands<Row>,
  perPage: number,
  index: number,
): { groups: Bands<Row>; pages: number } {
  const filled = Object.values(groups).filter((rows) => rows.length > 0);
  // Written as a negation so that NaN, like 0 and below, puts everything on one page.
  if (!(perPage > 0) || filled.length === 0) return { groups, pages: 1 };
  // Only sections with rows share the page, and each gets at least one row. With three filled
  // sections and perPage 2, a page therefore holds up to three rows.
  const size = Math.max(1, Math.floor(perPage / filled.length));
  // The longest section sets the number of pages: 3 rows at 2 a page make 2.
  const pages = Math.max(...filled.map((rows) => Math.ceil(rows.length / size)));
  // The index may grow without end or be negative; wrapping brings it into the range from 0 to
  // pages - 1.
  const first = wrap(index, pages) * size;
  // The sections turn together, so a shorter one is empty on later pages but keeps its place in
  // the result.
  const cut = (rows: readonly Row[]) => rows.slice(first, first + size);
  return {
    groups: { weather: cut(groups.weather), track: cut(groups.track), race: cut(groups.race) },
    pages,
  };
}

/**
 * Units stand right after the number unless a separator is given: '32°F', but '62 mph'.
 */
function joined({ value, unit }: Measure, between = ''): string {
  return `${value}${between}${unit}`;
}

/**
 * Missing text becomes an empty one, which both the filter in raceInfoValues and the sorting in
 * entriesText read as none.
 */
function capitals(text: string | undefined): string {
  return text?.trim().toUpperCase() ?? '';
}
