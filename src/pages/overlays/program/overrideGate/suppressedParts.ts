// What a design leaves out because the operator has switched that part off in the overlay that it stands in for.
import equal from 'fast-deep-equal';
import { type ContextType, useMemo } from 'react';
import type { ElementType } from '#common/document/format/elementTypes.ts';
import type { TickerColumnKey } from '#common/domain/columns/surfaces.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { studioApplyOn } from '#common/domain/scene/features.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import type { SuppressedPartsContext } from '../../custom/contexts.ts';

/**
 * Each list is optional, and a missing one takes nothing away. A field is written as scope, dot,
 * name, as in 'car.position'; the types remove whole kinds of element instead.
 */
interface Parts {
  /** Bound values. */
  readonly fields?: readonly string[];
  readonly types?: readonly ElementType[];
  /** Texts that come with the program. */
  readonly i18nKeys?: readonly string[];
  /** Of pictures. */
  readonly sources?: readonly string[];
}

/**
 * The test may also return undefined, for settings that can be absent; that counts as not switched
 * off.
 */
type Rule = readonly [isOff: (config: SceneConfig) => boolean | undefined, parts: Parts];

/**
 * The same fact can reach a design through several scopes and as an element, so one switch has to
 * name them all. A new way to show a nation belongs here, where each rule that uses this set picks
 * it up.
 */
const nation: Parts = {
  fields: ['car.country', 'car.profileNationality', 'championship.country'],
  types: ['nationFlag'],
};
const team: Parts = { fields: ['car.team', 'car.profileTeam', 'championship.team'] };
const number: Parts = { fields: ['car.carNumber', 'car.profileNumber', 'championship.carNumber'] };
const carClass: Parts = { fields: ['car.className', 'championship.carClass'] };
const tyre: Parts = { fields: ['car.tyreCompound'], types: ['tyre'] };
/**
 * Yields names such as 'car.profileSocialTwitch'. The capital letters matter, since each name is
 * appended unchanged.
 */
const socials: Parts = {
  fields: ['Twitch', 'Youtube', 'X', 'Instagram', 'Tiktok', 'Discord'].map(
    (name) => `car.profileSocial${name}`,
  ),
};

/**
 * Shared by the championship entries below and, unlike the two rules after it, not tied to
 * studioApply: switching the number off takes effect at once.
 */
const championshipNumber: Rule = [(config) => !config.championshipOverlay.showCarNumber, number];
/** Their switches are off at first, so that designs obey them only when they are told to. */
const championshipPeople: readonly Rule[] = [
  [ifFollowed('championship', (config) => !config.championshipOverlay.showTeam), team],
  [ifFollowed('championship', (config) => !config.championshipOverlay.showFlag), nation],
];

/**
 * Rules within an entry are independent, and the parts of all that apply are added up. An overlay
 * without an entry leaves out nothing. Some tests also look at the style, because a switch may
 * only have a meaning in certain styles: for grid, showTrack counts with 'cards' but not with
 * 'intro'.
 */
export const suppressionRules: { readonly [K in OverlayKey]?: readonly Rule[] } = {
  leaderboard: [
    [(config) => !config.leaderboard.showCompound, tyre],
    [(config) => !config.leaderboard.showClass, { fields: ['car.className'] }],
    [(config) => !config.leaderboard.showClassPos, { fields: ['car.classPosition'] }],
    [(config) => !config.leaderboard.pitTimer, { fields: ['car.pitTimeSec', 'car.pitBoxTimeSec'] }],
  ],
  ticker: [
    [lacksColumn('pos'), { fields: ['car.position', 'car.classPosition'] }],
    [lacksColumn('num'), number],
    [lacksColumn('gap'), { fields: ['car.gapToLeaderSec'] }],
    [lacksColumn('last'), { fields: ['car.lastLapTimeSec'] }],
  ],
  status: [
    [
      (config) => !config.statusStrip.showTemps,
      {
        fields: ['session.airTempC', 'session.trackTempC'],
        i18nKeys: ['overlay.status.air', 'overlay.status.trk'],
      },
    ],
    [(config) => !config.statusStrip.showCond, { fields: ['session.trackWetness'] }],
    [(config) => !config.statusStrip.showSplit, { fields: ['session.splitNumber', 'session.splitTotal'] }],
  ],
  telemetry: [
    [lacksReading('name', 'sweep'), { fields: ['car.driverName'] }],
    [lacksReading('livery', 'card', 'sweep'), { types: ['carRender'] }],
    [
      lacksReading('lapTimes', 'card', 'sweep'),
      {
        fields: ['car.lastLapTimeSec', 'car.bestLapTimeSec'],
        i18nKeys: ['overlay.telemetry.last', 'overlay.telemetry.best'],
      },
    ],
    [
      lacksReading('sectors', 'card'),
      { fields: ['car.sector1TimeSec', 'car.sector2TimeSec', 'car.sector3TimeSec'], types: ['sectors'] },
    ],
    [lacksReading('tyre', 'card', 'sweep'), tyre],
    [
      lacksReading('gaps', 'card', 'sweep'),
      {
        fields: ['car.gapToLeaderSec', 'car.intervalSec', 'car.classIntervalSec'],
        i18nKeys: ['overlay.telemetry.gap', 'overlay.telemetry.int'],
      },
    ],
  ],
  grid: [
    [({ grid, gridIntro }) => grid.style === 'intro' && !gridIntro.showTeam, team],
    [({ grid, gridIntro }) => grid.style === 'intro' && !gridIntro.showFlag, nation],
    [({ grid }) => grid.style === 'cards' && !grid.showTrack, { fields: ['session.trackName'] }],
    [({ grid }) => grid.style === 'cards' && !grid.showTeam, team],
    [({ grid }) => grid.style === 'cards' && !grid.showClass, carClass],
  ],
  podium: [[(config) => !config.podium.showTeam, team]],
  results: [[(config) => !config.results.showTeam, team]],
  'championship-standings': [
    [(config) => !config.championshipOverlay.showMovers, { fields: ['championship.moverDelta'] }],
    championshipNumber,
    ...championshipPeople,
    [ifFollowed('championship', (config) => !config.championshipOverlay.showClass), carClass],
    [
      ifFollowed('championship', (config) => !config.championshipOverlay.showWins),
      { fields: ['championship.wins'] },
    ],
  ],
  'championship-hero': [championshipNumber],
  'championship-ticker': [championshipNumber],
  'championship-titlefight': [championshipNumber, ...championshipPeople],
  'championship-finals': [championshipNumber],
  'championship-bubble': [championshipNumber, ...championshipPeople],
  'driver-card': [
    [
      ifFollowed(
        'driver-card',
        ({ driverCard: { style, showPhoto } }) =>
          (style === 'classic' || style === 'pylon-plate') && !showPhoto,
      ),
      { types: ['driverPhoto'] },
    ],
    [
      ifFollowed(
        'driver-card',
        ({ driverCard }) => driverCard.style === 'classic' && !driverCard.showSocials,
      ),
      socials,
    ],
  ],
  'pit-popup': [[(config) => !config.pitPopup.showCycleDelta, { fields: ['car.pitCycleDelta'] }]],
  'yazrek-season-card': [
    [({ yazrekSeasonCard: card }) => card?.showCar === false, { types: ['carRender'] }],
    [({ yazrekSeasonCard: card }) => card?.showFlag === false, nation],
    [({ yazrekSeasonCard: card }) => card?.showCarNumber === false, number],
    [({ yazrekSeasonCard: card }) => card?.showTeam === false, team],
    [({ yazrekSeasonCard: card }) => card?.showClass === false, carClass],
    [lacksSeasonStat('wins'), { fields: ['championship.wins'] }],
    [lacksSeasonStat('bestFinish'), { fields: ['championship.bestFinish'] }],
    [lacksSeasonStat('roundsCounted'), { fields: ['championship.roundsCounted'] }],
  ],
  'career-card': [
    [(config) => !config.careerCard.showCar, { types: ['carRender'] }],
    [(config) => !config.careerCard.showFlag, nation],
    [ifFollowed('career-card', (config) => !config.careerCard.showPhoto), { types: ['driverPhoto'] }],
  ],
  'league-schedule': [
    [(config) => !config.leagueSchedule.showTitle, { fields: ['brand.leagueName'] }],
    [
      (config) => !config.leagueSchedule.showLogo,
      { sources: ['brand:leagueLogo', 'brand:leagueLogoOnLight', 'brand:leagueMark'] },
    ],
    [
      ifFollowed('league-schedule', (config) => config.leagueSchedule.extraLabel.trim() === ''),
      { fields: ['item.extra'] },
    ],
  ],
};

/**
 * Taken from the context's own type with null removed, so a change of the context there shows up
 * as a type error in together.
 */
type Suppressed = NonNullable<ContextType<typeof SuppressedPartsContext>>;

/** Null when nothing is switched off; the same object for as long as the same parts are. */
export function useSuppressedParts(overlayKey: OverlayKey): Suppressed | null {
  // suppressedParts returns a new array on each call. Comparing by content keeps the earlier array
  // while the same rules apply, and the memo below relies on that identity.
  const parts = useSceneValue((config) => suppressedParts(config, overlayKey), equal);
  // An unchanged array gives the same sets again, so consumers of the context aren't rendered anew
  // for an unrelated change of the config.
  return useMemo(() => (parts.length > 0 ? together(parts) : null), [parts]);
}

/**
 * Kept apart from the hook so that it works on a plain config, without React. The result follows
 * the order of the rules and may name the same field in more than one part.
 */
export function suppressedParts(config: SceneConfig, overlayKey: OverlayKey): readonly Parts[] {
  return (suppressionRules[overlayKey] ?? []).filter(([isOff]) => isOff(config)).map(([, parts]) => parts);
}

function together(all: readonly Parts[]): Suppressed {
  // Sets drop repeated names and make lookups cheap. With showCompound and showClass off for
  // leaderboard, the fields become 'car.tyreCompound' and 'car.className' and the types just
  // 'tyre'.
  const every = (name: keyof Parts): ReadonlySet<string> =>
    new Set(all.flatMap((parts) => parts[name] ?? []));
  // All four sets are present even when empty, so readers needn't check for them. A list added to
  // Parts has to be added here as well to have any effect.
  return {
    fields: every('fields'),
    types: every('types'),
    i18nKeys: every('i18nKeys'),
    sources: every('sources'),
  };
}

/**
 * Makes a switch count only when the operator has told designs of that family to follow the
 * settings. The rules above call this while the module loads, which works because function
 * declarations are hoisted; as a const it would throw there. The family can differ from the
 * overlay key: all championship overlays share 'championship'.
 */
function ifFollowed(family: string, isOff: (config: SceneConfig) => boolean): Rule[0] {
  return (config) => studioApplyOn(config, family) && isOff(config);
}

/**
 * A column counts as switched off when it isn't in the ticker's list, so an empty list suppresses
 * the parts of each column named in the rules.
 */
function lacksColumn(column: TickerColumnKey): Rule[0] {
  return ({ ticker }) => !ticker.columns.includes(column);
}

type Telemetry = SceneConfig['telemetry'];

/**
 * The styles given are those in which the switch has an effect. With 'card' and 'sweep' listed and
 * the style at 'hud', the part stays even if its switch is off. A call without styles would never
 * suppress anything.
 */
function lacksReading(name: keyof Telemetry['show'], ...styles: readonly Telemetry['style'][]): Rule[0] {
  return ({ telemetry: { style, show } }) => styles.includes(style) && !show[name];
}

/**
 * Compared with false, not merely tested for being falsy: without a card config, without
 * statsShown or without this entry, the value stays in the design.
 */
function lacksSeasonStat(stat: 'wins' | 'bestFinish' | 'roundsCounted'): Rule[0] {
  return ({ yazrekSeasonCard }) => yazrekSeasonCard?.statsShown?.[stat] === false;
}
