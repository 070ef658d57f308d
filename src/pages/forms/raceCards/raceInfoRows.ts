/*
 * Builds the form of the race information card as one flat list of rows, in the order they appear.
 * Small predicates over the config decide which rows show, several of them by asking what the
 * chosen preset allows. Top-level fields are bound through sectionRows. Nested parts (auto,
 * sectionHeadings, venue and its billboard) are written whole: the change is laid over what read()
 * returns at that moment. The rows of cardAutoRows and venueRows are spliced into the same list.
 */
import { raceInfo } from '#common/domain/scene/raceInfo.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { billboardMark, presetShowsVenue, raceInfoPreset } from '../../logic/boards/raceInfoCard.ts';
import type { FormRow } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import { cardAutoRows } from './cardAutoRows.ts';
import { RaceInfoFactsEditor } from './RaceInfoFactsEditor.tsx';
import { RaceInfoKey } from './RaceInfoKey.tsx';
import {
  BackgroundRow,
  BillboardPartnerRow,
  CrewRows,
  SeasonStripNote,
  VenueLocationRow,
} from './RaceInfoParts.tsx';
import './raceCardTexts.ts';

type Show = (config: SceneConfig) => boolean;
/**
 * Serves fields that lie directly in raceInfo. Those of venue and billboard need writers of their
 * own, in venueRows, because their neighbours must go along.
 */
const rows = sectionRows(
  raceInfo,
  (config) => config.raceInfo,
  (part, { setRaceInfo }) => setRaceInfo(part),
);

const showsVenue: Show = ({ raceInfo: { presetId } }) => presetShowsVenue(presetId);
/**
 * The strip can still be switched on while a preset without a venue is chosen, so its own switch
 * is not enough; both must hold. The same goes for the billboard below.
 */
const hasStrip: Show = (config) => showsVenue(config) && config.raceInfo.venue.seasonStrip;
const hasBillboard: Show = (config) => showsVenue(config) && config.raceInfo.venue.billboard.enabled;
/**
 * Only a paged layout turns through its facts, so only then do bandCells and bandDwellSec have a
 * row.
 */
const isPaged: Show = ({ raceInfo: { presetId } }) => raceInfoPreset(presetId).paged;
const hasBackdrop: Show = ({ raceInfo: { presetId } }) => raceInfoPreset(presetId).allowsBackdrop;
/**
 * An empty background means no picture. Fit and dimming then have nothing to work on, and they
 * also go when the preset allows no backdrop, even if a picture is still set.
 */
const hasPicture: Show = (config) => hasBackdrop(config) && config.raceInfo.background !== '';
const hasMap: Show = ({ raceInfo: { presetId } }) => raceInfoPreset(presetId).allowsTrackMap;
/** Its logo sets how long the card stays. */
const endsWithLogo: Show = (config) => billboardMark(config.raceInfo, config.partners) !== null;
/** Nothing takes it off then. */
const staysUp: Show = (config) => config.raceInfo.holdSec <= 0 && !endsWithLogo(config);

/**
 * Takes a function rather than a config, so that a nested write sees the settings as they are when
 * the operator makes the change, not as they were when the rows were built.
 */
export const raceInfoRows = (read: () => SceneConfig): readonly FormRow[] => [
  { kind: 'own', Content: RaceInfoKey },
  rows.stepper('holdSec', 'control.ovf.raceInfo.holdOnScreen', { unit: 's' }),
  rows.check('autoAtPreRace', 'control.ovf.raceInfo.autoAtPreRace', {
    tipKey: 'control.ovf.raceInfo.autoAtPreRaceNote',
  }),
  {
    kind: 'warning',
    textKey: 'control.ovf.raceInfo.autoHoldWarn',
    // Coming up by itself is a problem only when nothing takes the card down. With holdSec 0 and
    // no billboard logo the warning shows; holdSec 10 or a logo removes it.
    show: (config) => config.raceInfo.autoAtPreRace && staysUp(config),
  },
  { kind: 'own', Content: () => StudioApplyRow({ section: 'race-info' }) },

  { kind: 'head', textKey: 'control.towerCards.auto.head' },
  ...cardAutoRows('raceInfo', {
    read,
    ruleOf: (config) => config.raceInfo.auto,
    // The part holds just the changed fields. Spreading the stored rule first means that a new
    // everyMin carries moments and afterLaps along.
    write: (part, { setRaceInfo }) => setRaceInfo({ auto: { ...read().raceInfo.auto, ...part } }),
  }),
  {
    kind: 'warning',
    textKey: 'control.towerCards.holdZeroWarn',
    // Same test as for the pre-race switch, but for the moments of the rule. The two are stored
    // apart, so each has its own warning.
    show: (config) => config.raceInfo.auto.moments.length > 0 && staysUp(config),
  },

  { kind: 'head', textKey: 'control.raceInfo.look' },
  rows.select('presetId', 'control.raceInfo.preset', 'control.raceInfo.preset.'),
  rows.check('takeover', 'control.raceInfo.takeover'),
  rows.select('skin', 'control.raceInfo.skin', 'control.raceInfo.skin.'),
  {
    kind: 'colour',
    labelKey: 'control.raceInfo.accent',
    get: (config) => config.raceInfo.accent,
    // Written by hand, since this row is not made by sectionRows; accent lies directly in
    // raceInfo, so no spread is needed.
    set: (accent, { setRaceInfo }) => setRaceInfo({ accent }),
  },
  rows.stepper('cardW', 'control.raceInfo.cardW', { unit: 'px', step: 20, show: isCard }),
  rows.stepper('cardH', 'control.raceInfo.cardH', { unit: 'px', step: 20, show: isCard }),
  rows.stepper('textScale', 'control.raceInfo.textScale', { as: 'percent', step: 5 }),
  rows.stepper('logoScale', 'control.raceInfo.logoScale', { as: 'percent', step: 5 }),
  rows.check('showTrackMap', 'control.raceInfo.showTrackMap', { show: hasMap }),
  rows.check('showSponsors', 'control.raceInfo.showSponsors'),
  { kind: 'own', Content: BackgroundRow, show: hasBackdrop },
  rows.select('backgroundFit', 'control.raceInfo.backgroundFit', 'control.raceInfo.backgroundFit.', {
    show: hasPicture,
  }),
  rows.stepper('backgroundDim', 'control.raceInfo.backgroundDim', {
    as: 'percent',
    step: 5,
    show: hasPicture,
  }),

  { kind: 'head', textKey: 'control.raceInfo.facts' },
  { kind: 'own', Content: RaceInfoFactsEditor },
  rows.select('entriesMode', 'control.raceInfo.entriesMode', 'control.raceInfo.entriesMode.'),
  rows.check('showWeatherIcon', 'control.raceInfo.showWeatherIcon'),
  rows.select('weatherIconStyle', 'control.raceInfo.weatherIconStyle', 'control.raceInfo.weatherIconStyle.', {
    show: hasWeatherIcon,
  }),
  rows.stepper('weatherIconScale', 'control.raceInfo.weatherIconScale', {
    as: 'percent',
    step: 5,
    show: hasWeatherIcon,
  }),
  rows.stepper('bandCells', 'control.raceInfo.bandCells', {
    tipKey: 'control.raceInfo.bandCells.title',
    show: isPaged,
  }),
  rows.stepper('bandDwellSec', 'control.raceInfo.bandDwellSec', {
    unit: 's',
    tipKey: 'control.raceInfo.bandDwellSec.title',
    show: isPaged,
  }),

  { kind: 'head', textKey: 'control.raceInfo.words' },
  ...(['kickerText', 'seriesText', 'roundText'] as const).map((key) =>
    rows.text(key, `control.raceInfo.${key}`, { placeholderKey: 'control.raceInfo.usual' }),
  ),
  ...(['weather', 'track', 'race'] as const).map(
    (section): FormRow => ({
      kind: 'text',
      labelKey: `control.raceInfo.heading.${section}`,
      placeholderKey: `overlay.raceInfo.section.${section}`,
      max: raceInfo.fields.sectionHeadings.fields[section].max,
      // Headings lie one level down, keyed by section. An empty one leaves the placeholder in
      // view, which is the overlay's own name for that section.
      get: (config) => config.raceInfo.sectionHeadings[section],
      // The other headings are spread in first: changing track sends weather and race along with
      // it.
      set: (text, { setRaceInfo }) =>
        setRaceInfo({ sectionHeadings: { ...read().raceInfo.sectionHeadings, [section]: text } }),
    }),
  ),

  { kind: 'head', textKey: 'control.raceInfo.crew' },
  { kind: 'own', Content: CrewRows },
  rows.text('crewHeading', 'control.raceInfo.crewHeading', { placeholderKey: 'control.raceInfo.usual' }),

  ...venueRows(read),
];

/**
 * Width and height have a meaning only while the graphic is a card; with takeover on, both
 * steppers go.
 */
function isCard({ raceInfo: { takeover } }: SceneConfig): boolean {
  return !takeover;
}

function hasWeatherIcon({ raceInfo: { showWeatherIcon } }: SceneConfig): boolean {
  return showWeatherIcon;
}

/** Of the one layout that tells of the place. */
function venueRows(read: () => SceneConfig): readonly FormRow[] {
  // Made anew on each call because its writer needs read. The stored venue is spread under the
  // part, so ticking seasonStrip keeps the billboard settings.
  const venue = sectionRows(
    raceInfo.fields.venue,
    (config) => config.raceInfo.venue,
    (part, { setRaceInfo }) => setRaceInfo({ venue: { ...read().raceInfo.venue, ...part } }),
  );
  const billboard = sectionRows(
    raceInfo.fields.venue.fields.billboard,
    (config) => config.raceInfo.venue.billboard,
    (part, { setRaceInfo }) => {
      // Read once, so that both levels of the spread below come from the same settings.
      const stored = read().raceInfo.venue;
      // The billboard lies two levels deep and each level has to be spread. A new holdSec then
      // keeps afterSec beside it and seasonStrip above it; without the outer spread the strip
      // setting would be missing from what is sent.
      setRaceInfo({ venue: { ...stored, billboard: { ...stored.billboard, ...part } } });
    },
  );
  // Each of these rows asks for the venue layout, directly or through hasStrip, hasBillboard or
  // endsWithLogo, so the section disappears as one with its heading.
  return [
    { kind: 'head', textKey: 'control.raceInfo.venue.head', show: showsVenue },
    { kind: 'own', Content: VenueLocationRow, show: showsVenue },
    venue.check('seasonStrip', 'control.raceInfo.venue.strip', {
      tipKey: 'control.raceInfo.venue.stripNote',
      show: showsVenue,
    }),
    { kind: 'own', Content: SeasonStripNote, show: hasStrip },
    billboard.check('enabled', 'control.raceInfo.venue.billboard', {
      tipKey: 'control.raceInfo.venue.billboardNote',
      show: showsVenue,
    }),
    { kind: 'own', Content: BillboardPartnerRow, show: hasBillboard },
    billboard.stepper('afterSec', 'control.raceInfo.venue.after', { unit: 's', show: hasBillboard }),
    billboard.stepper('holdSec', 'control.raceInfo.venue.hold', { unit: 's', show: hasBillboard }),
    {
      kind: 'note',
      textKey: 'control.raceInfo.venue.total',
      // The logo comes after afterSec and stays for holdSec, so the whole run is their sum: 20 and
      // 10 give n = 30.
      vars: ({ raceInfo: { venue: settings } }) => ({
        n: settings.billboard.afterSec + settings.billboard.holdSec,
      }),
      show: endsWithLogo,
    },
  ];
}
