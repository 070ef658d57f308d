// Saved set-ups of leagues and series: a whole look with its league data, under one name.

import { isDataScopeId } from '#common/domain/dataScope.ts';
import { isLayoutStorageKey } from '#common/domain/layoutStorage.ts';
import { normaliseSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { withOlderDetection } from '#common/domain/scene/olderDetection.ts';
import { read } from '#common/domain/scene/section.ts';
import type { LoadedSetup, SeriesProfile, SetupLeague } from '#common/domain/settings.ts';
import { readThemeState } from '#common/domain/themes/readThemeState.ts';
import { rosterTextLength } from '#common/league/roster/parseRosterCsv.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { classLook } from './classFields.ts';
import type { SettingsCore } from './core.ts';

export interface SetupSettings {
  listSeriesProfiles(): SeriesProfile[];
  getSeriesProfile(name: string): SeriesProfile | null;
  /** Stores it under its trimmed name, in place of one with that name. A blank name stores nothing. */
  saveSeriesProfile(profile: unknown): void;
  /** Takes its bindings along. */
  deleteSeriesProfile(name: string): void;
  /** Series id → profile name. */
  getSeriesBindings(): Readonly<Record<string, string>>;
  /**
   * Null takes the binding away. The name isn't checked against the stored profiles.
   */
  setSeriesBinding(seriesId: number, name: string | null): void;
  /** Simulator league id → profile name. */
  getLeagueBindings(): Readonly<Record<string, string>>;
  setLeagueBinding(leagueId: number, name: string | null): void;
  getLoadedSetup(): LoadedSetup | null;
  setLoadedSetup(setup: LoadedSetup | null): void;
}

export const setupNameLength = 80;

const STORED_TEXT_LENGTH = 200_000;
const CHAMPIONSHIP_ID_LENGTH = 64;
const UUID = /^[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}$/;

/**
 * Holds no state of its own: reads go to core.get(), and changes to profiles and bindings copy the
 * record for core.change instead of altering one that was given out.
 */
export function setupSettings(core: SettingsCore): SetupSettings {
  return {
    listSeriesProfiles: () => Object.values(core.get().seriesProfiles),
    getSeriesProfile(name) {
      const { seriesProfiles } = core.get();
      // Object.hasOwn keeps names such as constructor from finding what objects inherit.
      return (Object.hasOwn(seriesProfiles, name) && seriesProfiles[name]) || null;
    },
    saveSeriesProfile(profile) {
      const read = readSeriesProfile(profile);
      // A profile without a name is passed over without a sign to the caller. The key is the
      // trimmed name, so ' Cup ' replaces 'Cup'.
      if (read) core.change({ seriesProfiles: { ...core.get().seriesProfiles, [read.name]: read } });
    },
    deleteSeriesProfile(name) {
      const { seriesProfiles, seriesBindings, leagueBindings, loadedSetup } = core.get();
      const { [name]: _deleted, ...others } = seriesProfiles;
      // Goes out as one change, so no reader sees the profile gone while a binding still points to
      // it.
      core.change({
        seriesProfiles: others,
        seriesBindings: without(seriesBindings, name),
        leagueBindings: without(leagueBindings, name),
        loadedSetup: loadedSetup?.name === name ? null : loadedSetup,
      });
    },
    getSeriesBindings: () => core.get().seriesBindings,
    setSeriesBinding(seriesId, name) {
      core.change({ seriesBindings: bound(core.get().seriesBindings, seriesId, name) });
    },
    getLeagueBindings: () => core.get().leagueBindings,
    setLeagueBinding(leagueId, name) {
      core.change({ leagueBindings: bound(core.get().leagueBindings, leagueId, name) });
    },
    getLoadedSetup: () => core.get().loadedSetup,
    setLoadedSetup(loadedSetup) {
      core.change({ loadedSetup });
    },
  };
}

/** Undefined without a name. */
export function readSeriesProfile(value: unknown): SeriesProfile | undefined {
  if (!isRecord(value) || typeof value.name !== 'string' || value.name.trim() === '') return undefined;
  // withOlderDetection needs the raw localStorage: older detection settings lie there under keys
  // such as qorIncidentCfg:road, which readLayoutStorage then drops because they aren't for the
  // layout.
  return {
    name: value.name.trim(),
    savedAt: typeof value.savedAt === 'string' ? value.savedAt : '',
    theme: readThemeState(value.theme),
    sceneConfig: normaliseSceneConfig(withOlderDetection(value.sceneConfig, value.localStorage)),
    localStorage: readLayoutStorage(value.localStorage),
    ...normalizeProfileExtras(value),
  };
}

type ProfileExtras = Pick<
  SeriesProfile,
  'roster' | 'standingsLeagueId' | 'activeChampionshipId' | 'classes' | 'league'
>;

/** The league data of a set-up: only what is there and valid. */
export function normalizeProfileExtras(profile: Readonly<Record<string, unknown>>): ProfileExtras {
  // A roster that is too long is left out whole, not cut; an empty text is kept.
  const csv = isRecord(profile.roster) ? profile.roster.csv : undefined;
  const { standingsLeagueId } = profile;
  const championshipId =
    typeof profile.activeChampionshipId === 'string' ? profile.activeChampionshipId.trim() : '';
  const league = normalizeSetupLeague(profile.league);
  // Spreading false adds nothing, so a value that fails its check leaves no key behind. classes
  // has no condition and is there for any input.
  return {
    ...(typeof csv === 'string' && csv.length <= rosterTextLength && { roster: { csv } }),
    ...(isWholeWithin(standingsLeagueId, 0) && { standingsLeagueId }),
    ...(championshipId !== '' &&
      championshipId.length <= CHAMPIONSHIP_ID_LENGTH && { activeChampionshipId: championshipId }),
    classes: read(classLook, profile.classes),
    ...(league && { league }),
  };
}

/** Null when it is no valid link to a league. */
export function normalizeSetupLeague(value: unknown): SetupLeague | null {
  if (!isRecord(value) || !isDataScopeId(value.id) || !isDataScopeId(value.dataScope)) return null;
  const name = typeof value.name === 'string' ? value.name.trim() : '';
  if (name === '') return null;
  const league = { id: value.id, name, dataScope: value.dataScope };
  // A missing cloud id stays missing and null stays null: the two are kept apart.
  if (value.cloudLeagueId === undefined) return league;
  if (value.cloudLeagueId === null) return { ...league, cloudLeagueId: null };
  // Upper case is accepted and stored as lower case. Other types become text first, so a number
  // simply fails the pattern.
  const cloudLeagueId = String(value.cloudLeagueId).toLowerCase();
  // A bad cloud id costs the whole link, not just the id: no-uuid makes the result null, and the
  // set-up loses its league.
  return UUID.test(cloudLeagueId) ? { ...league, cloudLeagueId } : null;
}

function readLayoutStorage(value: unknown): Record<string, string> {
  // Filters entry by entry: a number such as 244 or a text above 200,000 characters goes, and
  // valid neighbours stay.
  const entries = Object.entries(isRecord(value) ? value : {}).filter(
    (entry): entry is [string, string] =>
      isLayoutStorageKey(entry[0]) && typeof entry[1] === 'string' && entry[1].length <= STORED_TEXT_LENGTH,
  );
  return Object.fromEntries(entries);
}

function bound(bindings: Readonly<Record<string, string>>, id: number, name: string | null) {
  // A number as key is turned into text, so id 12 finds '12'. Leaving it out first lets null
  // remove the binding: { 12: 'A' } becomes {}.
  const { [id]: _replaced, ...others } = bindings;
  return name === null ? others : { ...others, [id]: name };
}

function without(bindings: Readonly<Record<string, string>>, name: string) {
  // Compares the names, not the ids, as several ids may be bound to one profile.
  return Object.fromEntries(Object.entries(bindings).filter(([, bound]) => bound !== name));
}
