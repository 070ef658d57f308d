/*
 * Builds the part of the league service that connects championships linked to an official season
 * on the hosted backend with the running app. linkOf decides the way: a linked championship is
 * kept up by the follower and its finishes go out through the submitter, while one without a link
 * is counted by hand or pushed to a sheet. Captured finishes come in through the keeper, which
 * shares the waiting list and the submitter with the bridge calls. The pieces are wired before the
 * app runs and read the runtime through closures, so services.start has to set it first.
 */
import type { ChampionshipBridge } from '#common/domain/bridge/championships.ts';
import type { LeagueBridge } from '#common/domain/bridge/league.ts';
import { roundIdOfRace } from '#common/league/points/countedResult.ts';
import { findEntries } from '#common/league/points/findEntries.ts';
import { type CapturedFinishRow, isOfficialSeason } from '#common/league/points/liveRound.ts';
import { SHEET_ROUND } from '#common/league/points/sheetRounds.ts';
import type { Fields } from '#common/lib/isRecord.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import { PendingFinishStore } from '../../race/store/pendingFinishStore.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { backendConfig } from '../../shell/account/backend.ts';
import { asName, asText } from '../../shell/bridge/arguments.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { RaceFinish } from '../championships/contracts.ts';
import { recordOf } from '../hosted/fields.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { callLeagueResults } from '../results/autoConfirm.ts';
import { createFinishSubmitter } from '../results/createFinishSubmitter.ts';
import { lastSubmissionsFile } from '../results/lastSubmissionsFile.ts';
import { createOfflineSessions } from '../results/offlineSessions.ts';
import { createResultSubmissionManager } from '../results/resultSubmissionManager.ts';
import { unsentFinishesFile } from '../results/unsentFinishesFile.ts';
import { championshipFields } from './championshipFields.ts';
import { createOfficialSeasons } from './createOfficialSeasons.ts';
import { asMarked, createFinishKeeper, finishOf } from './finishKeeper.ts';
import { createSeasonFollower } from './followSeasons.ts';
import { seasonScoring } from './seasonScoring.ts';
import { createWaitingFinishes } from './waitingFinishes.ts';
import type { WaitingFinish } from './waitingFinishFile.ts';

/**
 * This comes to 4,194,304 bytes and limits the storage of the last submissions.
 */
const MAX_FILE_BYTES = 4 * 1024 * 1024;

/** Seasons that leagues keep on the hosted backend: their rules stand here, and the finishes of their races go there. */
export function seasonPart(deps: RoomDeps): LeaguePart {
  const { account, env, hosted, settings, folders, simulator, usage, links, log } = deps;
  // Null until services.start sets it. The closures below read the variable at each call, so they
  // have to cope with null.
  let runtime: AppRuntime | null = null;

  // Null when the championship is unknown, not official or has no season link. Ids also come over
  // the bridge, so only own keys count, not inherited names such as "toString".
  function linkOf(championshipId: string) {
    const championships = settings.getAllChampionships();
    const config = Object.hasOwn(championships, championshipId)
      ? championships[championshipId]?.config
      : undefined;
    return (isOfficialSeason(config) && config?.cloudSeason) || null;
  }
  // The follower is a const declared further down, so this may be handed on now but not called
  // until seasonPart has built it.
  const sync = (championshipId: string) => follower.sync(championshipId);

  const pending = new PendingFinishStore(folders.events, log);
  const waiting = createWaitingFinishes(
    folders.events,
    log,
    () => simulator.mockField !== null,
    (all) => {
      // A linked machine has them from the one that it shows.
      if (runtime?.forwardDirector) return;
      // Only what identifies a driver is published, not the whole finish rows.
      const waitingRaces = all.map(({ championshipId, race: { roundKey, finish } }) => ({
        championshipId,
        roundKey,
        drivers: finish.rows.map(({ custId, carNumber, driverName }) => ({ custId, carNumber, driverName })),
      }));
      runtime?.hub.setRuntimeMeta({ waitingRaces });
    },
  );
  const offline = createOfflineSessions();
  const seasons = createOfficialSeasons({ hosted, env });
  const storage = jsonFileStorage(folders.lastSubmissions, { maxBytes: MAX_FILE_BYTES });
  const manager = createResultSubmissionManager({
    file: lastSubmissionsFile(storage, log),
    linkOf,
    hosted,
    sync,
    log,
  });
  const finishes = createFinishSubmitter({
    // Null lets a finish be submitted; a string is the reason why not. It is asked as a function
    // because both conditions can change while the app runs.
    refusal() {
      if (runtime?.forwardDirector) return 'data-link-receiver';
      return simulator.mockModes.demo ? 'simulated-race' : null;
    },
    dataScope: settings.getActiveDataScope,
    linkOf,
    stateOf: seasons.state,
    sync,
    hosted,
    manager,
    usage,
    log,
    // Wrapped in a function since the follower doesn't exist yet when the submitter is made.
    onAttempt: () => follower.refresh(),
    unsent: unsentFinishesFile(folders.events, log),
    // An empty name falls back to the id too, which is why this is || and not ??.
    nameOf: (id) => settings.getAllChampionships()[id]?.config.name || id,
    // Outside the offline test mode this is 0, whatever session was noted before.
    offlineSubsession: () => (settings.getProfiles().offlineTestMode ? offline.current() : 0),
  });
  // Both sets of methods form one object for the follower and for links; where names coincide, the
  // one from finishes wins.
  const official = { ...seasons, ...finishes };
  const keeper = createFinishKeeper({
    runtime: () => runtime,
    settings,
    linkOf,
    league: finishes,
    // Read at each use, so sheets that are linked after this point are still found.
    sheets: () => links.sheets,
    waiting,
    keep(captured) {
      // A made-up race is forgotten with the run.
      if (!simulator.mockField) void pending.save(captured);
    },
    log,
  });
  const { isOfOtherLeague, finishesOnAir } = keeper;
  // The same two functions go to links and, spread below, into the services, so both sides get the
  // same answer about who owns a race.
  const raceOwners = { isOfOtherLeague, finishesOnAir };
  links.raceOwners = raceOwners;
  const follower = createSeasonFollower({
    seasons: official,
    settings,
    linkOf,
    log,
    // The history is refreshed first, then both kinds of names are forgotten side by side. Each of
    // these links is optional and is skipped when absent.
    async forgetNames(isClosing) {
      links.refreshHistory?.();
      await Promise.all([links.forgetProfiles?.(), links.forgetLeagueNames?.(isClosing)]);
    },
    // Tells only whether a championship and a schedule are there. Without links.scoring both are
    // false, since undefined is turned into null before the comparison.
    scoring: () => ({
      championship: (links.scoring?.championship() ?? null) !== null,
      schedule: (links.scoring?.schedule() ?? null) !== null,
    }),
  });
  links.seasons = official;
  // A sync that is already linked stays in place.
  links.syncChampionship ??= sync;
  // After some failures it would be minutes until the next try.
  account.onChange(() => {
    // Not awaited, so the retry starts without waiting for the sync to end.
    void sync(settings.getActiveChampionshipId());
    finishes.retryNow();
  });

  /** Its event is the one whose turn it was when it began. */
  function followRace() {
    const state = runtime?.hub.publisher.liveState();
    const id = settings.getActiveChampionshipId();
    const link = linkOf(id);
    if (!link || state?.sessionKind !== 'race' || state.racePhase !== 'racing') return;
    // The start is reckoned back from the session clock, which counts seconds: with 90 on it at
    // 12:00:00, the race began at 11:58:30.
    const startedAt = Date.now() - state.sessionTime * 1000;
    seasons.followRace(id, link, { subsessionId: state.subSessionId, startedAt });
  }

  /** The first race that can be counted by hand in the championship that is shown. */
  function nextToCount(): RaceFinish | null {
    const id = settings.getActiveChampionshipId();
    // What a league decides can't be.
    if (linkOf(id)) return null;
    const all = settings.getAllChampionships();
    const scope = settings.getActiveDataScope();
    const rounds = settings.getChampionship()?.rounds ?? [];
    const entriesOf = (championshipId: string) => all[championshipId]?.config.entries ?? [];
    // More than half of the finishers must be entered. Of 20 rows, 10 known drivers are not enough
    // (20 > 20 fails), 11 are. A finish without rows belongs to no field.
    const isItsField = (championshipId: string, { finish }: RaceFinish) =>
      2 * findEntries(entriesOf(championshipId), finish.rows).filter(Boolean).length > finish.rows.length;
    /** The other championship was still chosen when this one's drivers raced. One without drivers may just have begun. */
    const wasMixedUp = (raced: string, race: RaceFinish) =>
      !linkOf(raced) && entriesOf(raced).length > 0 && !isItsField(raced, race) && isItsField(id, race);
    // A waiting race without a scope of its own counts as one of the current scope. It must belong
    // to the shown championship, to one that no longer exists, or to one it was mixed up with.
    const isWanted = ({ dataScope = scope, championshipId, race }: WaitingFinish) =>
      dataScope === scope &&
      (championshipId === id || !Object.hasOwn(all, championshipId) || wasMixedUp(championshipId, race)) &&
      !keeper.isGoingToSheet(race) &&
      // Some simulators tell no drivers who could have points.
      race.finish.rows.length > 0 &&
      // The sheet has it, though its answer never came.
      !rounds.some(({ roundId }) => roundId === `${SHEET_ROUND}${race.roundKey}`);
    // The first match in the order of the waiting list is taken, so the others come up one by one
    // as races are dismissed.
    return waiting.all().find(isWanted)?.race ?? null;
  }

  /** The list of drivers may have come since the flag. */
  function asNamedNow(row: CapturedFinishRow): CapturedFinishRow {
    // For the driver's name the current list goes before the captured row; for the team the row
    // goes first. Empty strings count as not known in both.
    const { driverName, team } = runtime?.driverOnAir(row.custId) ?? {};
    return { ...row, driverName: driverName || row.driverName, team: row.team || team || '' };
  }

  /** A league's data may not send this machine to any other address. */
  function leagueLogo(seasonId: string): string | null {
    // A picture is only given for the season of the championship that is shown; without a link the
    // comparison fails as well and the answer is null.
    const id = settings.getActiveChampionshipId();
    const link = linkOf(id);
    if (link?.seasonId !== seasonId) return null;
    const address = seasons.state(id, link).branding?.logoUrl ?? '';
    const { baseUrl } = backendConfig(env, settings.get().backend);
    // URL.parse gives null for text that is no address instead of throwing, so an empty or broken
    // one ends as null. The origin covers scheme, host and port: the same host under another port
    // is refused.
    const origin = URL.parse(address)?.origin;
    return origin && origin === URL.parse(baseUrl)?.origin ? address : null;
  }

  // Shared way to the backend for the three auto-confirm calls below. A championship without a
  // season and a mocked backend are answered here, before any request.
  async function autoConfirm(championshipId: unknown, body: Fields, mode: 'read' | 'write') {
    const link = linkOf(asText(championshipId));
    if (!link) return { ok: false, reason: 'notOfficial' } as const;
    if (hosted.mock) return { ok: false, reason: 'unsupported' } as const;
    const { leagueId, seasonId } = link;
    // The ids of the link are spread last, so nothing in the body can point the call at another
    // season.
    return callLeagueResults(hosted, { ...body, leagueId, seasonId }, account.machineIdentity(), mode);
  }

  return {
    services: {
      start(started) {
        // Has to come before the other steps: the keeper and the refusal check read this variable,
        // and would still see null.
        runtime = started;
        follower.start(started);
        keeper.restore();
        // Not awaited, so starting doesn't wait for finishes left from before.
        void finishes.resume();
      },
      async stop() {
        // The keeper settles while the submitter still runs; the other way round, a finish it
        // hands over would meet one that has stopped.
        keeper.settle();
        finishes.stop();
        await follower.stop();
      },
      sync() {
        // The running race is noted before the poll, so its event is matched against the calendar
        // as it stood until then.
        followRace();
        follower.poll();
      },
      refreshSources: follower.refresh,
      noteFlag: keeper.flag,
      captureFinish: keeper.take,
      followFinish: keeper.follow,
      settleFinish: keeper.settle,
      ...raceOwners,
      ...seasonScoring,
      // The clock is read here, so callers pass no time of their own.
      championshipFields: (cloud, state, store) => championshipFields(cloud, state, store, Date.now()),
      noteOfflineSession: offline.note,
    },
    pictures: { leagueLogo },
    register(bridge) {
      bridge.register<ChampionshipBridge>({
        // Null when nothing waits. Otherwise the finish goes out with fresh driver names and the
        // round id by which clearPendingCapture finds it again.
        getPendingCapture() {
          const race = nextToCount();
          return race && { ...race.finish, rows: race.finish.rows.map(asNamedNow), roundId: roundIdOf(race) };
        },
        clearPendingCapture(_caller, roundId) {
          // The id is worked out from each waiting race in the same way as in getPendingCapture,
          // so the one handed out there matches here.
          waiting.dismiss(waiting.all().find(({ race }) => roundIdOf(race) === roundId)?.race);
        },
        syncCloudChampionship(_caller, id) {
          links.refreshHistory?.();
          return follower.sync(asText(id));
        },
        async pushChampionshipSheetNow(_caller, championshipId) {
          const id = asText(championshipId);
          const link = linkOf(id);
          const raced = runtime?.lastFinish();
          const field = runtime && raced && asMarked(runtime, raced);
          if (!link) {
            // A finish the keeper holds goes first; only without one is it made from the runtime's
            // last finish. It may still be null, and the sheets are asked all the same.
            const race = keeper.last() ?? (runtime && field ? finishOf(runtime, field) : null);
            const pushed = await links.sheets?.pushNow(id, race);
            // The race stops waiting only after the sheet took it, so a failed push can be tried
            // again.
            if (pushed?.ok) waiting.dismiss(race);
            return pushed ?? { ok: false, error: 'not sheet-backed' };
          }
          // Catches three cases at once: no runtime yet, no finish so far, and a finish without
          // cars.
          if (!field?.cars.length)
            return { ok: false, error: 'no classified field yet — join a session with cars, then try again' };
          const sent = await finishes.submit(id, link, field, 'manual');
          // The bridge calls the number of sent rows "appended"; a failure is passed on as it is.
          return sent.ok ? { ok: true, appended: sent.rows } : sent;
        },
      });
      bridge.register<LeagueBridge>({
        leagueResultConfirmCheck: (_caller, id) => manager.check(asText(id)),
        leagueResultConfirm: (_caller, id, scoringSeq, resultSetId) =>
          manager.confirm(asText(id), scoringSeq, resultSetId),
        leagueResultHubUrl: (_caller, id) => manager.hubUrl(asText(id)),
        leagueAutoConfirmGet: (_caller, id) => autoConfirm(id, { action: 'autoConfirmGet' }, 'read'),
        leagueAutoConfirmSet(_caller, request) {
          const { championshipId, postToDiscord, moveFromEnabledAt } = recordOf(request);
          // The field is left out of the request entirely unless a name comes out of this.
          const from = asName(moveFromEnabledAt);
          return autoConfirm(
            championshipId,
            {
              action: 'autoConfirmSet',
              postToDiscord: postToDiscord === true,
              ...(from && { moveFromEnabledAt: from }),
            },
            'write',
          );
        },
        leagueAutoConfirmOff(_caller, request) {
          const { championshipId, expectEnabledAt } = recordOf(request);
          // Unlike moveFromEnabledAt above, this value is sent in every case.
          const body = { action: 'autoConfirmOff', expectEnabledAt: asText(expectEnabledAt) };
          return autoConfirm(championshipId, body, 'write');
        },
      });
    },
  };
}

/**
 * One derivation for giving out and looking up round ids; if the two differed, a race could not be
 * dismissed.
 */
const roundIdOf = ({ roundKey }: RaceFinish) => roundIdOfRace(roundKey);
