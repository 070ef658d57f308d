import { address } from './address.ts';
import { cardAuto } from './ovalPylon/cardAuto.ts';
import {
  bool,
  colour,
  decimal,
  type Field,
  idOrNull,
  int,
  list,
  map,
  oneOf,
  record,
  same,
  section,
  text,
  type ValueOf,
  whole,
} from './section.ts';

/** The facts of the card by section, in the order of the card. */
export const RACE_INFO_FACTS = {
  weather: ['airTemp', 'trackTemp', 'humidity', 'skies', 'wind', 'trackState'],
  track: ['configuration', 'length', 'country', 'city', 'altitude'],
  race: ['format', 'distance', 'stages', 'startType', 'entries'],
} as const;
export type RaceInfoSection = keyof typeof RACE_INFO_FACTS;
export type RaceInfoFact = (typeof RACE_INFO_FACTS)[RaceInfoSection][number];
export const raceInfoFacts: readonly RaceInfoFact[] = Object.values(RACE_INFO_FACTS).flat();

interface RaceInfoPreset {
  /** Most facts in the featured band; 0 = no band. */
  readonly featuredCap: number;
  /** Facts that don't fit go to further pages. */
  readonly paged: boolean;
  readonly allowsTrackMap: boolean;
  readonly allowsBackdrop: boolean;
  readonly featuredSlot: 'band' | 'none';
  /** The section whose facts stand together as one block. */
  readonly clusterSections: 'weather' | 'none';
  readonly showsVenue: boolean;
}

export const RACE_INFO_PRESETS = {
  classic: {
    featuredCap: 3,
    paged: true,
    allowsTrackMap: true,
    allowsBackdrop: true,
    featuredSlot: 'band',
    clusterSections: 'none',
    showsVenue: false,
  },
  venue: {
    featuredCap: 0,
    paged: false,
    allowsTrackMap: true,
    allowsBackdrop: true,
    featuredSlot: 'none',
    clusterSections: 'weather',
    showsVenue: true,
  },
  compact: {
    featuredCap: 0,
    paged: true,
    allowsTrackMap: false,
    allowsBackdrop: false,
    featuredSlot: 'none',
    clusterSections: 'none',
    showsVenue: false,
  },
} as const satisfies Readonly<Record<string, RaceInfoPreset>>;
export type RaceInfoPresetId = keyof typeof RACE_INFO_PRESETS;

const facts = (fallback: readonly RaceInfoFact[]): Field<readonly RaceInfoFact[]> =>
  list(oneOf(raceInfoFacts), { by: same, fallback });
const scale = decimal(1, 0.6, 1.8);
const line = text(120);

/** The card with the event, venue, weather and race facts. Blank texts = the built-in ones. */
export const raceInfo = section({
  /** On the picture now. */
  active: bool(false),
  /** Then it switches itself off; 0 = never. */
  holdSec: decimal(15, 0, 120),
  autoAtPreRace: bool(false),
  /** Key of the session whose automatic start is used up. */
  autoFiredFor: text(200),
  auto: cardAuto('raceInfo'),
  presetId: oneOf(Object.keys(RACE_INFO_PRESETS) as RaceInfoPresetId[], 'classic'),
  rows: facts([
    'airTemp',
    'trackTemp',
    'skies',
    'wind',
    'trackState',
    'configuration',
    'length',
    'country',
    'format',
    'distance',
    'startType',
    'entries',
  ]),
  featured: facts([]),
  /** Texts instead of the measured values. */
  overrides: whole(map(text(60), { keys: raceInfoFacts })),
  /** The track for which he typed those about the venue and its weather; 0 = every track. */
  textsTrackId: int(0, 0, 1_000_000),
  /** Cells on a page; 0 = no limit. */
  bandCells: int(0, 0, 24),
  /** Seconds for a page; 0 = shared out of the hold. */
  bandDwellSec: decimal(0, 0, 60),
  venue: record({
    locationText: line,
    /** The rounds of the league's schedule as a strip. */
    seasonStrip: bool(false),
    /** A partner's logo that takes the card over near its end. */
    billboard: record({
      enabled: bool(false),
      partnerId: idOrNull(),
      afterSec: int(8, 1, 60),
      holdSec: int(8, 1, 60),
    }),
  }),
  crew: list(record({ role: text(80), name: text(80) }), { max: 12 }),
  crewHeading: line,
  kickerText: line,
  seriesText: line,
  roundText: line,
  sectionHeadings: record({ weather: text(60), track: text(60), race: text(60) }),
  showTrackMap: bool(true),
  showSponsors: bool(false),
  showWeatherIcon: bool(true),
  weatherIconStyle: oneOf(['colour', 'line']),
  background: address(),
  backgroundFit: oneOf(['cover', 'contain']),
  backgroundDim: decimal(0.5, 0, 1),
  /** Fills the screen. */
  takeover: bool(false),
  skin: oneOf(['dark', 'light']),
  accent: colour(),
  textScale: scale,
  weatherIconScale: scale,
  logoScale: scale,
  cardW: int(1536, 600, 1920),
  cardH: int(864, 400, 1080),
  entriesMode: oneOf(['count', 'classes']),
});
export type RaceInfo = ValueOf<typeof raceInfo>;

type RaceInfoTexts = Pick<RaceInfo, 'overrides' | 'venue' | 'textsTrackId'>;

/** The track that the operator types for; 0 beside the made-up race, where he prepares one whose track nobody knows yet. */
export function trackOfTexts({ trackId, source }: { trackId: number; source: string | null }): number {
  return source === 'mock' ? 0 : trackId;
}

const isOfVenue = (fact: string) =>
  [...RACE_INFO_FACTS.weather, ...RACE_INFO_FACTS.track].some((key) => key === fact);

/** The operator's texts as they are true here: what he typed for another track or its weather rests. */
export function raceInfoTextsFor<Texts extends RaceInfoTexts>(texts: Texts, trackId: number): Texts {
  const { overrides, venue, textsTrackId } = texts;
  if (textsTrackId === 0 || trackId <= 0 || textsTrackId === trackId) return texts;
  const others = Object.entries(overrides).filter(([fact]) => !isOfVenue(fact));
  return { ...texts, overrides: Object.fromEntries(others), venue: { ...venue, locationText: '' } };
}

/** The change that gives a fact, or the location, a text of the operator's; a blank one takes it away. */
export function raceInfoTextChange(
  texts: RaceInfoTexts,
  trackId: number,
  key: RaceInfoFact | 'location',
  typed: string,
): Partial<RaceInfoTexts> {
  const ofTrack = key === 'location' || isOfVenue(key);
  const { overrides, venue } = ofTrack ? raceInfoTextsFor(texts, trackId) : texts;
  const bound = { textsTrackId: Math.max(0, trackId) };
  if (key === 'location') return { overrides, venue: { ...venue, locationText: typed }, ...bound };
  const { [key]: _, ...others } = overrides;
  const changed = { overrides: typed.trim() ? { ...others, [key]: typed } : others };
  return ofTrack ? { ...changed, venue, ...bound } : changed;
}
