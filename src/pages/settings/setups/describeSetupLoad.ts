// What loading a set-up would change, for whoever asks first.
import isEqual from 'fast-deep-equal';
import { withoutLive } from '#common/domain/scene/liveOnly.ts';
import { normaliseSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { parseRosterCsv } from '#common/league/roster/parseRosterCsv.ts';
import { type LeagueData, noClasses } from './leagueData.ts';
import type { LiveLook } from './liveLook.ts';

/** Keys of overlays. */
export interface SwitchedKeys {
  readonly on: readonly string[];
  readonly off: readonly string[];
}

/**
 * `from` is what is live, `to` what the set-up brings. `changes` is kept apart because the two can
 * read the same while what lies behind them differs, as with number art of one label but other
 * contents.
 */
interface Change<T> {
  readonly from: T;
  readonly to: T;
  readonly changes: boolean;
}

export interface LoadSummary {
  readonly name: string;
  readonly savedAt: string;
  /** Ids. */
  readonly theme: Change<string>;
  /**
   * `count` is how many the set-up has, not how many are added.
   */
  readonly partners: { readonly count: number; readonly changes: boolean };
  readonly wipes: { readonly changes: boolean };
  /** Labels of the number art in use. */
  readonly numberArt: Change<string>;
  /** The following are null when the set-up has none. */
  readonly roster: { readonly drivers: number; readonly changes: boolean } | null;
  /**
   * `from` is 0 when no league's standings are shown now.
   */
  readonly standingsLeagueId: Change<number> | null;
  readonly championship: Change<string> | null;
  /** The overlays that are switched when they are armed with it. */
  readonly arming: SwitchedKeys;
  /**
   * True for a theme that differs in more than its id, for other classes, or for scene parts that
   * no other field covers. Overlays going on or off don't count here.
   */
  readonly otherChanges: boolean;
}

/**
 * Only compares, and changes nothing. Both scenes go through the same two steps first, so that
 * like is compared with like.
 */
export function describeSetupLoad(profile: SeriesProfile, live: LiveLook, data: LeagueData): LoadSummary {
  const now = normaliseSceneConfig(withoutLive(live.sceneConfig));
  const next = normaliseSceneConfig(withoutLive(profile.sceneConfig));
  const { roster, standingsLeagueId, activeChampionshipId } = profile;
  return {
    name: profile.name,
    savedAt: profile.savedAt,
    theme: changeOf(live.theme.themeId, profile.theme.themeId),
    partners: { count: next.partners.length, changes: !isEqual(now.partners, next.partners) },
    wipes: { changes: !isEqual(wipesOf(now), wipesOf(next)) },
    numberArt: {
      ...changeOf(numberArtLabel(now), numberArtLabel(next)),
      changes: !isEqual(now.ovalPylon.numberArt, next.ovalPylon.numberArt),
    },
    roster: roster
      ? { drivers: parseRosterCsv(roster.csv).size, changes: roster.csv !== (data.roster?.csv ?? '') }
      : null,
    standingsLeagueId: standingsLeagueId ? changeOf(data.standingsLeagueId ?? 0, standingsLeagueId) : null,
    championship: activeChampionshipId
      ? changeOf(data.activeChampionshipId ?? '', activeChampionshipId)
      : null,
    arming: switchedBy(profile, live.sceneConfig),
    otherChanges:
      !isEqual({ ...live.theme, themeId: '' }, { ...profile.theme, themeId: '' }) ||
      !isEqual(data.classes ?? noClasses, profile.classes ?? noClasses) ||
      !isEqual(othersOf(now), othersOf(next)),
  };
}

/** The overlays that go on and off when they are switched as the set-up has them. */
export function switchedBy(
  { sceneConfig }: Pick<SeriesProfile, 'sceneConfig'>,
  { features: now }: SceneConfig,
): SwitchedKeys {
  // An overlay that the set-up doesn't mention keeps its live state and lands in neither list.
  // With a and b on now, and a set-up of a: false, c: true, `on` is c and `off` is a.
  const next = { ...now, ...normaliseSceneConfig(sceneConfig).features };
  const keys = Object.keys(next).sort();
  return {
    on: keys.filter((key) => next[key] === true && now[key] !== true),
    off: keys.filter((key) => next[key] !== true && now[key] === true),
  };
}

/**
 * Compares by identity, so it suits texts and numbers: two equal objects would count as a change.
 */
function changeOf<T>(from: T, to: T): Change<T> {
  return { from, to, changes: from !== to };
}

function wipesOf({ boardTakeover, ovalPylon }: SceneConfig) {
  return [boardTakeover, ovalPylon.stateWipes];
}

function numberArtLabel({ ovalPylon: { numberArt } }: SceneConfig): string {
  const id = numberArt.activeProfileId ?? '';
  // A profile without a label is told by its id; with none active the id is an empty text.
  return numberArt.profiles[id] ?? id;
}

/** What isn't told by itself. */
function othersOf(config: SceneConfig) {
  // What has a field of its own in the summary is taken out by name. A part added to the scene
  // later therefore counts as another change until it is taken out here, too.
  const { features: _on, partners: _partners, boardTakeover: _wipes, ovalPylon, ...others } = config;
  const { stateWipes: _states, numberArt, ...pylon } = ovalPylon;
  // With the active id blanked on both sides, merely choosing another profile isn't told twice.
  // Edited profiles still count here.
  return [others, pylon, { ...numberArt, activeProfileId: null }];
}
