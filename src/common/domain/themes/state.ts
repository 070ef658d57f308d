// The look on air: the theme, and what the operator has changed about it.
import { isRecord } from '../../lib/isRecord.ts';
import { pageKeys, sceneKeys } from '../overlays/lookup.ts';
import { bool, field, map, oneOf, optional, section, text, type ValueOf } from '../scene/section.ts';
import { defaultFontId, isFontId } from './fonts.ts';
import { recommendedTheme } from './lookup.ts';
import { clampLogoScale } from './scales.ts';
import type { SlotStates } from './slotStates.ts';
import { sanitiseTextStyles } from './textStyles.ts';

const id = text(200);
const word = optional(text(200));
/** Pictures are data URLs: cutting one would spoil it. */
const picture = optional(field('', (value) => (typeof value === 'string' ? value : undefined)));
const fontId = field<string>(defaultFontId, (value) => (isFontId(value) ? value : undefined));

/** The car or the team that graphics pick out. */
export type FocusTeam = { readonly carNumber: string } | { readonly teamName: string };

function readFocusTeam(value: unknown): FocusTeam | null {
  if (!isRecord(value)) return null;
  if (typeof value.carNumber === 'string') return { carNumber: value.carNumber };
  return typeof value.teamName === 'string' ? { teamName: value.teamName } : null;
}

const brand = section({
  leagueName: word,
  leagueShortName: word,
  season: word,
  website: word,
  teamName: word,
  teamColor: word,
  placeGainColor: word,
  placeLossColor: word,
  leagueLogo: picture,
  leagueLogoOnLight: picture,
  leagueMark: picture,
  teamLogo: picture,
  focusTeam: field<FocusTeam | null>(null, readFocusTeam),
});
export type ThemeBrand = ValueOf<typeof brand>;

const teamEntries = map(section({ color: word, logo: picture }));
const teamTable = section({
  byCarNumber: optional(teamEntries),
  byTeam: optional(teamEntries),
  byClassName: optional(teamEntries),
});
/** Colours and logos of cars, looked up by number, then team, then class. */
export type TeamTable = ValueOf<typeof teamTable>;

/** The first teams of the mock race, so that a new installation shows what the table does. */
export const defaultTeamTable: TeamTable = {
  byTeam: {
    'Abernoth Racing': { color: '#e5383b' },
    'Kestering Racing': { color: '#2e63e6' },
    'Eskerly Racing': { color: '#2ed573' },
    'Ostrandell Racing': { color: '#ff9f1c' },
    'Ibarzun Racing': { color: '#9b5de5' },
    'Castrelli Racing': { color: '#00bbf9' },
  },
};

/** Property → value; what may really be written is asked again where styles are made. */
const declarations = map(text(4096));
const slotStyles = map(declarations);

/** `readThemeState` checks what they hold: that takes the table of data points, which pages can do without. */
const slotStates = field<SlotStates>({}, (value) => (isRecord(value) ? (value as SlotStates) : undefined));

export const themeState = section({
  themeId: text(200, recommendedTheme),
  /** The operator's own theme that is on air, "" for none. */
  customThemeId: id,
  fontId,
  /** The font also replaces the fonts of themes that have their own. */
  fontOverride: bool(false),
  /** "" and absent: the main font. */
  numberFontId: word,
  textStyles: optional(field([], sanitiseTextStyles)),
  colors: map(text(200)),
  brand,
  logoScale: field(1, clampLogoScale),
  /** Of the control windows. */
  controlMode: oneOf(['dark', 'light']),
  motionFeel: oneOf(['calm', 'broadcast', 'punchy'], 'broadcast'),
  teamTable: { ...teamTable, fallback: defaultTeamTable },
  /** Overlay key → id of the published design that stands in for it. */
  sceneOverrides: map(id, { keys: sceneKeys }),
  pageOverrides: optional(map(id, { keys: pageKeys })),
  /** Overlay key → slot → CSS declarations. */
  sceneStyles: map(slotStyles, { keys: sceneKeys }),
  pageStyles: optional(map(slotStyles, { keys: pageKeys })),
  /** Id of a style choice ("grid.style") → value. */
  sceneVariants: map(id),
  slotStates: optional(slotStates),
  sessionStripFollowsStrip: optional(bool(false)),
});
export type ThemeState = ValueOf<typeof themeState>;
