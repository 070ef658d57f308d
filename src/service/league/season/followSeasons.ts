// Keeps the championships on air in line with the seasons of their leagues.
import type { CloudSource } from '#common/domain/live/championshipSources.ts';
import { type LeagueSchedule, leagueSchedule } from '#common/domain/scene/leagueSchedule.ts';
import type { ChampionshipStore, CloudSeasonLink } from '#common/league/points/types.ts';
import type { Log } from '../../lib/log.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { SettingsStore } from '../../settings/store.ts';
import type { OfficialSeasons, SeasonOnAir } from './contracts.ts';
import { createRetryCadence } from './retryCadence.ts';
import { createWithdrawnSeasons } from './withdrawnSeasons.ts';

export interface SeasonFollowerOptions {
  seasons: OfficialSeasons;
  settings: Pick<
    SettingsStore,
    'getAllChampionships' | 'getActiveChampionshipId' | 'saveChampionshipById' | 'update' | 'flushSave'
  >;
  /**
   * A championship without a link has no season to follow: sync refuses it, poll passes it over
   * and refresh shows nothing of a season for it.
   */
  linkOf(championshipId: string): CloudSeasonLink | null;
  /** A scoring service has taken the place of the championship kept here, or of the calendar. */
  scoring(): { championship: boolean; schedule: boolean };
  /** What else is kept of the drivers' names. */
  forgetNames(isClosing: boolean): Promise<void>;
  log: Pick<Log, 'info'>;
  now?: () => number;
}

/** Passing: asked once more, it answers. */
export type SeasonSync =
  | { ok: true; changed: boolean; standingsVersion: number | null }
  | { ok: false; error: string; isPassing?: true };

/** An unchanged season costs little to ask for, and confirmed results are awaited. */
const INTERVAL_MS = 30_000;

export function createSeasonFollower(options: SeasonFollowerOptions) {
  const { seasons, settings, linkOf, log, now = Date.now } = options;
  const cadence = createRetryCadence();
  /** What the league has decided last, by championship. */
  const decided = new Map<string, string>();
  // The season is part of the key, so a championship that is linked to another season starts a
  // cadence of its own instead of inheriting the waits and the status of the season before.
  const keyOf = (id: string, { seasonId }: CloudSeasonLink) => `${id}|${seasonId}`;
  let runtime: AppRuntime | null = null;
  // The stored schedule and the block that followSchedule handled last, compared by identity to
  // skip the costlier comparison by text.
  let compared: { stored?: LeagueSchedule; block?: SeasonOnAir } = {};
  const withdrawn = createWithdrawnSeasons({
    settings,
    now,
    state: () =>
      runtime && runtime.telemetry.status !== 'searching' ? runtime.telemetry.getSnapshot() : null,
  });
  // The last block with the five inputs it was built from. One is kept, so asking for another
  // championship replaces it.
  let shown: { inputs: readonly unknown[]; block: SeasonOnAir } | null = null;

  // Pulls the season, saves what it brings and reports whether anything that the league decides
  // has changed. Failures come back as a result and are not thrown. Poll, which drops the promise,
  // relies on that.
  async function sync(id: string): Promise<SeasonSync> {
    const link = linkOf(id);
    const store = settings.getAllChampionships()[id];
    if (!link || !store) return { ok: false, error: 'not official' };
    const key = keyOf(id, link);
    // This return stands before the try on purpose: the finally block would otherwise finish the
    // cadence of the run that is still under way.
    if (!cadence.begin(key, now())) return { ok: false, error: 'sync already running', isPassing: true };
    // Stays false on every early return and on a throw, so the cadence learns in the finally block
    // that this attempt brought nothing.
    let isDone = false;
    try {
      // An edit can only be told once a pull has been saved since the start, because the map
      // begins empty. Until then a championship counts as unedited.
      const isEdited = decided.has(id) && decided.get(id) !== scoredText(store);
      const pulled = await seasons.pull(id, store, { isEdited });
      if (!pulled.ok) {
        if (pulled.isWithdrawn) withdrawn.note(id);
        return { ok: false, error: pulled.error };
      }
      if (pulled.unchanged) {
        isDone = true;
        return { ok: true, changed: false, standingsVersion: link.lastPull?.standingsVersion ?? null };
      }
      // The pull is awaited, and the championship may have been saved anew meanwhile. Saving the
      // pulled store then would overwrite that change, which the pull knew nothing of.
      if (settings.getAllChampionships()[id] !== store)
        return { ok: false, error: 'championship changed during sync; retry', isPassing: true };
      const changed = scoredText(pulled.store) !== scoredText(store);
      settings.saveChampionshipById(id, pulled.store);
      // The text is taken from what the settings hold after the save, not from what was pulled. If
      // saving altered the form of the store, the next sync would otherwise take that for an edit
      // by the operator.
      decided.set(id, scoredText(settings.getAllChampionships()[id] ?? pulled.store));
      // Comes after the save: if saving throws, the pull is not marked as applied.
      pulled.applied();
      isDone = true;
      runtime?.refreshChampionship();
      const { standingsVersion, appUpdateNeeded } = seasons.state(id, link);
      if (changed)
        log.info(
          `[runtime] cloud: "${pulled.store.config.name || id}" <- season (seq ${pulled.scoringSeq}, standings v${standingsVersion ?? '-'}${appUpdateNeeded ? ', cloud engine differs: showing its table' : ''})`,
        );
      return { ok: true, changed, standingsVersion };
    } catch {
      return { ok: false, error: 'cloud sync failed; last saved standings retained' };
    } finally {
      // The cadence is finished before the refresh, since the block that refresh puts on air
      // contains the cadence's status.
      cadence.finish(key, isDone, now());
      refresh();
    }
  }

  /** The season on air, and the endurance season beside it. */
  function followed(): string[] {
    const { championshipOverlay } = runtime?.hub.meta.sceneConfig ?? {};
    return [
      ...new Set([settings.getActiveChampionshipId(), championshipOverlay?.enduranceChampionshipId ?? '']),
    ];
  }

  function refresh() {
    // A machine that shows another one's race shows its championship too.
    if (!runtime || runtime.forwardDirector) return;
    const { hub } = runtime;
    const id = settings.getActiveChampionshipId();
    // When a scoring service supplies the championship, the link counts as absent. The block
    // becomes null, and the schedule of the league is given back below as well.
    const link = options.scoring().championship ? null : linkOf(id);
    const block = link && blockOf(id, link);
    // Compared by identity, which works because blockOf returns the same record while its inputs
    // stay the same.
    if (block !== hub.meta.championshipCloud) hub.setRuntimeMeta({ championshipCloud: block });
    // Without a pull nothing is known of the season, or nothing any more.
    followSchedule(link?.lastPull && block ? { link, block } : null);

    const endurance = hub.meta.sceneConfig.championshipOverlay.enduranceChampionshipId;
    const enduranceLink = linkOf(endurance);
    const standings = enduranceLink && seasons.state(endurance, enduranceLink).fallbackStandings;
    if (standings !== (hub.meta.enduranceFallback?.standings ?? null))
      hub.setRuntimeMeta({
        enduranceFallback: standings && { championshipId: endurance, standings },
      });
  }

  /** The same record until something in it changes: it is asked for with every state of the race. */
  function blockOf(id: string, link: CloudSeasonLink): SeasonOnAir {
    const state = seasons.state(id, link);
    const status = cadence.status(keyOf(id, link)) ?? { state: 'syncing' as const };
    const lastSubmit = seasons.lastSubmit(id);
    const inputs = [id, link, state, status, lastSubmit];
    if (shown?.inputs.every((input, index) => input === inputs[index])) return shown.block;
    // The order of the spreads matters: an error of the season's state replaces one that the
    // cadence's status may carry. Optional fields are left out altogether when there is nothing to
    // tell.
    const source: CloudSource = {
      ...status,
      ...(link.seasonName && { seasonName: link.seasonName }),
      standingsVersion: state.standingsVersion,
      ...(state.appUpdateNeeded && { appUpdateNeeded: true }),
      ...(link.withdrawnIn !== undefined && { withdrawn: true }),
      ...(state.error && { error: state.error }),
      ...(lastSubmit && { lastSubmit }),
    };
    const block = { ...state, source, liveSplit: link.liveSplit ?? null };
    shown = { inputs, block };
    return block;
  }

  /** The calendar on air is the season's; the operator's own comes back after it. */
  function followSchedule(season: { link: CloudSeasonLink; block: SeasonOnAir } | null) {
    if (!runtime || options.scoring().schedule) return;
    const { hub } = runtime;
    const { leagueSchedule: stored } = hub.meta.sceneConfig;
    if (!season) {
      // Without fromLeague the rounds are not the league's and stay untouched. Otherwise the
      // rounds set aside in manualRounds return, and the emptied list keeps them from being
      // restored twice.
      if (stored.fromLeague)
        hub.setSceneConfig({
          leagueSchedule: { rounds: stored.manualRounds, manualRounds: [], fromLeague: null },
        });
      return;
    }
    const { schedule, branding } = season.block;
    // It is asked with every state of the race.
    if (!schedule || (compared.stored === stored && compared.block === season.block)) return;
    // Noted before the outcome is known, so a pair found to be the same is not turned into text
    // again with the next state of the race.
    compared = { stored, block: season.block };
    const { leagueId, seasonId, seasonName } = season.link;
    // Earlier details fill gaps only within the same season. After a change of season, the name or
    // logo of the former league must not appear beside the new calendar.
    const before = stored.fromLeague?.seasonId === seasonId ? stored.fromLeague : undefined;
    const fromLeague = leagueSchedule.fields.fromLeague.parse({
      ...{ leagueId, seasonId, seasonName: seasonName ?? before?.seasonName ?? '' },
      leagueName: branding?.leagueName ?? before?.leagueName ?? '',
      hasLogo: branding ? branding.logoUrl !== undefined : (before?.hasLogo ?? false),
      timeZone: branding?.timezone ?? before?.timeZone ?? Intl.DateTimeFormat().resolvedOptions().timeZone,
    });
    // The records are built anew for each comparison, so only their text can show that nothing has
    // changed. Without this check every new block would write the scene again.
    const isSame =
      JSON.stringify([stored.rounds, stored.fromLeague]) === JSON.stringify([schedule, fromLeague]);
    if (isSame) return;
    // Only rounds from none of the three sources are set aside. With 3 own rounds and 10 from the
    // league, the first write keeps the 3. On the second write stored.fromLeague is set, so the
    // league's 10 can't take their place.
    const isOwn = !stored.fromLeague && !stored.fromSheet && !stored.fromYazrek;
    hub.setSceneConfig({
      leagueSchedule: { rounds: schedule, fromLeague, ...(isOwn && { manualRounds: stored.rounds }) },
    });
    log.info(`[runtime] cloud: schedule <- season (${schedule.length} rounds)`);
  }

  /** Deletes what leagues have withdrawn, once nobody sees it. */
  async function dropWithdrawn(isClosing: boolean): Promise<void> {
    // Returns the championships emptied by this call. The seasons forget them first, then the
    // screens are refreshed, and only then are names cleared and settings written.
    const emptied = withdrawn.drop(isClosing);
    for (const id of emptied) {
      seasons.forget(id);
      log.info(
        '[runtime] cloud: a league has withdrawn its season; its drivers and results are deleted here',
      );
    }
    if (emptied.length === 0) return;
    runtime?.refreshChampionship();
    refresh();
    await Promise.all([options.forgetNames(isClosing), settings.flushSave()]);
    // The backup of the settings is the version before.
    settings.update({});
    await settings.flushSave();
  }

  return {
    start(started: AppRuntime) {
      runtime = started;
    },
    // The promise has to be awaited on closing, or the deletion may not have reached the disk.
    stop: () => dropWithdrawn(true),
    /** Asks for the seasons that are due. */
    poll() {
      void dropWithdrawn(false);
      for (const id of followed()) {
        const link = linkOf(id);
        if (link && cadence.due(keyOf(id, link), INTERVAL_MS, now())) void sync(id);
      }
    },
    sync,
    refresh,
  };
}

/** All of a championship that the league decides. */
function scoredText({ config, rounds }: ChampionshipStore): string {
  // The link, the name and the sheet are not the league's to decide. Renaming a championship is
  // therefore neither an edit nor a change of the season.
  const { cloudSeason: _, name: _name, sheet: _sheet, ...rules } = config;
  return JSON.stringify([rules, rounds]);
}
