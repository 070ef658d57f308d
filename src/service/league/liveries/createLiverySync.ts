// Keeps the simulator's paints as the operator's leagues have approved them, and gives him his own back.
import type { LiveryCarStatus, LiverySyncAnswer, LiverySyncStatus } from '#common/domain/bridge/liveries.ts';
import { jsonFileStorage } from '../../lib/jsonFileStorage.ts';
import type { Log } from '../../lib/log.ts';
import { type CloudErrorClass, classifyCloudError } from '../../shell/account/cloudErrors.ts';
import type { RoomLinks } from '../../shell/room.ts';
import { backupRootOf, carsWithBackups } from './backupFolders.ts';
import { createBannerCache } from './bannerCache.ts';
import { countsOf, rememberedRow, rowOf, unknownCar, updateDrivers } from './carRows.ts';
import type { LiverySyncState } from './contracts.ts';
import { chooseLeague, type FoundCars, findLeagueCars } from './findLeagueCars.ts';
import { isDriverIntact } from './isDriverIntact.ts';
import type { CallLiveries, LeagueCar } from './leagueLiveries.ts';
import { findOutsideTool } from './outsideTool.ts';
import { isCarPath } from './packFiles.ts';
import type { ImageSource } from './packImages.ts';
import { createBannerRefresh } from './refreshBanners.ts';
import { countBackups, restoreCar } from './restoreCar.ts';
import { readLiveryState } from './stateFile.ts';
import { LiveryError, syncCar } from './syncCar.ts';
import { type SeenCar, type SessionTick, watchSession } from './watchSession.ts';

/**
 * The switch, the folder and the sign-in are functions because each run asks for them again; they
 * may change while the service is running.
 */
export interface LiverySyncOptions {
  enabled(): boolean;
  /** Resolves when it is on the disk. */
  setEnabled(on: boolean): Promise<void>;
  stateFile: string;
  bannerFolder: string;
  log: Pick<Log, 'info' | 'warn'>;
  onStatus(status: LiverySyncStatus): void;
  /** `block`: why no league may write there; the operator's own files can always return. */
  paints(): { dir: string | null; block: 'noIracingFolder' | 'mockNoPaintDir' | null };
  isSignedIn(): boolean;
  /** Null when they can't be listed. */
  processNames(): Promise<readonly string[] | null>;
  /** Null when they can't be read. */
  listLeagues(): Promise<readonly { leagueId: string; name: string }[] | null>;
  call: CallLiveries;
  source: ImageSource;
  broadcastLeagueId(): string | null;
  /** Whether pictures of cars show the league's banner. */
  overlayBanners(): boolean;
  onBannersChanged(): void;
  /** False when the simulator can't be asked. */
  reloadTextures(): boolean;
  noteOutcome(outcome: CloudErrorClass): void;
  noteSynced(): void;
  now?: () => number;
}

export interface LiverySync {
  start(): void;
  getStatus(): Promise<LiverySyncStatus>;
  setEnabled(on: boolean): Promise<LiverySyncStatus>;
  /** Requests during a run join in one further run. */
  syncNow(reason: string): Promise<LiverySyncAnswer>;
  restore(carPath: string): Promise<LiverySyncAnswer>;
  reloadPaints(): LiverySyncAnswer;
  overlayBanner: NonNullable<RoomLinks['banner']>;
  overlayBannersOn(): void;
  /** Signed in, out, or as somebody else. */
  accountChanged(): void;
  onSimTick(tick: SessionTick): void;
  /** Resolves once nothing is being done. */
  whenIdle(): Promise<void>;
  /** What has begun is finished. */
  stop(): Promise<void>;
}

/** The service has more to do when it starts. */
const START_MS = 5000;

/**
 * Whatever writes paints or gives them back goes through exclusively, one job after the other, and
 * background work also through track, so that its failures end in the log. All jobs share one
 * loaded state and one status object, both changed in place: save writes the first to the disk,
 * publish hands out copies of the second.
 */
export function createLiverySync(options: LiverySyncOptions): LiverySync {
  const { log, call, source, overlayBanners, now = Date.now } = options;
  const storage = jsonFileStorage(options.stateFile);
  const rows = new Map<string, LiveryCarStatus>();
  const work = new Set<Promise<unknown>>();
  /** Drivers of this session whom the league doesn't know: asked for once. */
  const joinersSeen = new Set<number>();
  // Kept as a promise, so that callers who come during the first read share it and then work on
  // the same object.
  let loading: Promise<LiverySyncState> | null = null;
  /** Ends with the last thing that touches files. */
  let last: Promise<unknown> = Promise.resolve();
  // Jobs that run or wait in the chain, not just the running one.
  let busy = 0;
  // The run that is queued but hasn't begun; further requests join it.
  let waiting: Promise<unknown> | null = null;
  let starting: NodeJS.Timeout | null = null;
  const status: LiverySyncStatus = {
    ...{ enabled: options.enabled(), syncing: false, block: options.enabled() ? null : 'off', error: null },
    lastSyncAt: null,
    paintsDir: null,
    reloadSuggested: false,
    canReload: false,
    cars: [],
  };

  const load = () => {
    loading ??= readLiveryState(options.stateFile, log).then((state) => {
      status.lastSyncAt = state.lastSyncAt;
      return state;
    });
    return loading;
  };
  const save = async () => storage.write(await load());
  const banners = createBannerCache({
    folder: options.bannerFolder,
    // The same object that save writes, so a changed banner record reaches the disk with the next
    // save.
    records: async () => (await load()).banners,
    fetchBytes: source.fetchBytes,
  });
  const refreshBanners = createBannerRefresh({ ...options, banners, save, now });
  const session = watchSession({
    onSettled() {
      // In a new session, drivers unknown to the league may be asked about once more.
      joinersSeen.clear();
      track(syncNow('session joined'));
    },
    onJoined: (drivers) => track(checkJoined(drivers)),
  });

  function track(job: Promise<unknown>) {
    // Never rejects, so nobody has to wait for it; while it is in the set, whenIdle does.
    const tracked = job
      .catch((error) => log.warn('[liveries] background work failed', { error: String(error) }))
      .finally(() => work.delete(tracked));
    work.add(tracked);
  }

  // Appends a job to the chain. The caller gets the job's own result or failure, but the chain
  // goes on from a caught copy, so one failed job doesn't block those behind it. A job must not
  // wait for another call of this function, nor for syncNow: it would wait for its own end.
  function exclusively<T>(job: () => Promise<T>): Promise<T> {
    busy++;
    const result = last.then(job).finally(() => busy--);
    last = result.catch(() => {});
    return result;
  }

  function publish(): LiverySyncStatus {
    status.cars = [...rows.values()].sort((a, b) => a.carPath.localeCompare(b.carPath));
    // A copy, because status goes on changing after the listener has it.
    const published = structuredClone(status);
    options.onStatus(published);
    return published;
  }

  function stopAt(block: NonNullable<LiverySyncStatus['block']>, error: string | null = null) {
    status.block = block;
    status.error = error;
  }

  // Publishes as well, so the listener and the caller get the same status. Without an error the
  // answer is ok.
  const answer = (error?: string | null): LiverySyncAnswer => ({
    ok: !error,
    status: publish(),
    ...(error && { error }),
  });

  async function syncNow(reason: string): Promise<LiverySyncAnswer> {
    const name = busy > 0 ? 'queued' : reason;
    waiting ??= exclusively(() => {
      // Cleared as the run begins, not when it ends: whoever asks from now on may know of a change
      // that this run has already passed, and gets another one. Three requests during a run thus
      // make one further run together.
      waiting = null;
      return run(name);
    });
    await waiting;
    // Being switched off is no failure. For other blocks the more exact error goes first, then the
    // block itself.
    const { block, error } = status;
    return answer(block && block !== 'off' ? (error ?? block) : null);
  }

  async function run(reason: string) {
    await load();
    status.enabled = options.enabled();
    if (status.enabled) {
      // The block and error of the last run go before this one starts; syncAll sets them again if
      // it has to stop.
      Object.assign(status, { syncing: true, block: null, error: null });
      publish();
      try {
        await syncAll(reason);
      } catch (error) {
        // Ends in the status instead of a rejection, so the rows are still counted and published
        // below.
        log.warn('[liveries] sync failed', { reason, error: String(error) });
        options.noteOutcome('other');
        stopAt('error', 'SYNC_FAILED');
      }
      status.syncing = false;
    } else {
      // Pictures of cars can show the banners even when no paints are written.
      if (overlayBanners() && options.isSignedIn()) await refreshBanners(reason);
      stopAt('off');
    }
    // After the sync, which builds the rows anew and may have moved more files into the backups.
    await countRows();
    publish();
    // Asking also resets the mark, so however many banners changed, one run reports them once.
    if (banners.takeChanged()) options.onBannersChanged();
  }

  // Goes through all reasons not to write before the first paint is touched, and stops at the
  // first that applies. Then it syncs car by car and saves the state at the end.
  async function syncAll(reason: string) {
    if (!options.isSignedIn()) return stopAt('notSignedIn');
    const { dir: paintsDir, block } = options.paints();
    if (block || !paintsDir) return stopAt(block ?? 'noIracingFolder');
    status.paintsDir = paintsDir;
    if (session.isLoading()) return stopAt('sessionLoading');
    const names = await options.processNames();
    const outsideTool = names && findOutsideTool(names);
    // A list that can't be read counts like a running tool: two programs writing the same paints
    // would overwrite each other. Only the error tells the two cases apart. The banners live in a
    // folder of their own and are refreshed all the same.
    if (!names || outsideTool) {
      if (names) log.warn('[liveries] Trading Paints is running: nothing written', { process: outsideTool });
      else log.warn('[liveries] process listing failed: Trading Paints may be running, nothing written');
      if (overlayBanners()) await refreshBanners(reason);
      return stopAt('tradingPaints', names ? null : 'TP_CHECK_FAILED');
    }
    const leagues = await options.listLeagues();
    if (!leagues) {
      options.noteOutcome('network');
      return stopAt('offline', 'LEAGUES_UNAVAILABLE');
    }
    const found = await findLeagueCars(call, leagues);
    const { byPath, failure } = found;
    // If some leagues answered, their cars are synced in spite of the failure. The run ends here
    // only when there is nothing to work with.
    if (failure && byPath.size === 0) {
      options.noteOutcome(classifyCloudError(failure === 'OFFLINE' ? 'network' : failure));
      return failure === 'OFFLINE' ? stopAt('offline', failure) : stopAt('error', failure);
    }

    const state = await load();
    // Only after a complete answer: a car whose league couldn't be asked is missing from the list
    // too, and would lose its banner.
    if (!failure) await forgetWithdrawn(byPath, state);
    // Not before the checks above, so a run that stops early leaves the rows of the last one in
    // place.
    rows.clear();
    let changedFiles = 0;
    for (const [carPath, cars] of byPath) {
      const known = state.cars[carPath];
      // Several leagues may share the same car, but its folder can hold the paints of one. Without
      // a choice, the first league only fills the row, and nothing is written.
      const car = chooseLeague(found, carPath, options.broadcastLeagueId(), known?.leagueId);
      const row = rowOf((car ?? cars[0]) as LeagueCar, known);
      rows.set(carPath, row);
      if (!car) {
        row.problem = 'otherLeague';
        continue;
      }
      changedFiles += await syncRow(paintsDir, car, row, state);
      publish();
    }
    state.lastSyncAt = new Date(now()).toISOString();
    status.lastSyncAt = state.lastSyncAt;
    await save();
    // Without a simulator connected there is nothing that would have to load the files again.
    if (changedFiles > 0 && session.isConnected) status.reloadSuggested = true;
    log.info('[liveries] sync done', { reason, cars: byPath.size, changedFiles });
    if (byPath.size > 0) options.noteSynced();
    options.noteOutcome('ok');
  }

  /** Of a league that no longer shares a car, neither its banner nor its drivers' names stay. */
  async function forgetWithdrawn(shared: FoundCars['byPath'], { cars }: LiverySyncState) {
    await banners.forgetExcept(shared);
    // The rest of the car's record stays: it tells which files were written here, which a later
    // restore needs.
    for (const car of Object.values(cars)) if (!shared.has(car.carPath)) delete car.drivers;
  }

  /** Answers how many files changed. */
  async function syncRow(paintsDir: string, car: LeagueCar, row: LiveryCarStatus, state: LiverySyncState) {
    const { carPath } = car;
    let changed = 0;
    // A car that fails keeps its problem in its own row, and the others still get their turn.
    try {
      const result = await syncCar(paintsDir, car, state, { ...options, banners, save, now });
      if (result) {
        Object.assign(row, countsOf(result), { lastSyncAt: state.cars[carPath]?.syncedAt ?? null });
        // Files moved into the backup are not counted: 3 written, 1 removed and 2 backed up make
        // 4.
        changed = row.written + row.removed;
      }
    } catch (error) {
      row.problem = error instanceof LiveryError ? error.code : 'SYNC_FAILED';
      log.warn('[liveries] car sync failed', { carPath, error: String(error) });
    }
    // Looked up again after the sync, which may have put a new record there.
    const known = state.cars[carPath];
    if (known) updateDrivers(known, car, new Date(now()).toISOString());
    return changed;
  }

  // Starts a run only if somebody who joined needs one: a driver of the league whose files are no
  // longer intact, or an unknown one in a car that is being managed.
  async function checkJoined(drivers: readonly SeenCar[]) {
    const { dir: paintsDir, block } = options.paints();
    if (!options.enabled() || block || !paintsDir) return;
    const { cars } = await load();
    let isNeeded = false;
    for (const { custId, carPath } of drivers) {
      const car = cars[carPath];
      if (car?.custIds.includes(custId)) {
        // Once a run is needed, no more files are checked, but the loop goes on to note the
        // remaining unknown drivers.
        isNeeded ||= !(await isDriverIntact(paintsDir, car, custId));
      } else if (!joinersSeen.has(custId)) {
        // Noted before the run, so a driver whom the league still doesn't know afterwards doesn't
        // set off another.
        joinersSeen.add(custId);
        isNeeded ||= car !== undefined;
      }
    }
    if (!isNeeded) return;
    log.info('[liveries] late joiners', { custIds: drivers.map(({ custId }) => custId) });
    await syncNow('driver joined');
  }

  /** Cars that no league manages any more are listed too while files of the operator wait for their return. */
  async function countRows() {
    const { dir: paintsDir } = options.paints();
    if (!paintsDir) return;
    const { cars } = await load();
    try {
      for (const carPath of await carsWithBackups(backupRootOf(paintsDir))) {
        const car = cars[carPath] ?? unknownCar(carPath);
        const backupCount = await countBackups(paintsDir, backupRootOf(paintsDir), car);
        const row = rows.get(carPath);
        // A row from the sync takes the count even when it is 0; a car without one is listed only
        // if something waits for its return.
        if (row) row.backupCount = backupCount;
        else if (backupCount > 0) rows.set(carPath, { ...rememberedRow(car), backupCount });
      }
    } catch (error) {
      log.warn('[liveries] backups can’t be counted', { error: String(error) });
    }
  }

  async function restore(carPath: string): Promise<LiverySyncAnswer> {
    const { dir: paintsDir } = options.paints();
    // The path comes from the caller and becomes part of folder names, so it is checked before
    // anything is switched off or moved.
    if (!isCarPath(carPath) || !paintsDir) return answer('NOTHING_TO_RESTORE');
    try {
      // Else the next run would take them away again.
      await setEnabled(false);
      // Waits for a run that has already begun. If the restore fails, the sync stays switched off.
      await exclusively(() => restoreFrom(paintsDir, carPath));
      return answer();
    } catch (error) {
      log.warn('[liveries] restore failed', { carPath, error: String(error) });
      return answer('RESTORE_FAILED');
    }
  }

  async function restoreFrom(paintsDir: string, carPath: string) {
    const state = await load();
    const car = state.cars[carPath] ?? unknownCar(carPath);
    const result = await restoreCar(paintsDir, backupRootOf(paintsDir), car, new Date(now()));
    // Only after the files are back: if restoreCar throws, the record stays and the restore can be
    // tried again.
    delete state.cars[carPath];
    await save();
    // Turns the lists of files into their lengths for the log.
    const counts = Object.fromEntries(Object.entries(result).map(([name, files]) => [name, files.length]));
    log.info('[liveries] restore', { carPath, ...counts });
    const row = rows.get(carPath);
    const removed = result.removedOurs.length;
    if (row) Object.assign(row, { written: 0, removed, backedUp: 0, backupCount: 0, problem: null });
    if (session.isConnected) status.reloadSuggested = true;
  }

  async function setEnabled(on: boolean) {
    // Waits until the choice is stored. If that fails, the status still shows the old one.
    await options.setEnabled(on);
    status.enabled = on;
    status.block = on ? null : 'off';
    status.error = null;
  }

  return {
    start() {
      starting = setTimeout(() => track(syncNow('start')), START_MS);
    },
    async getStatus() {
      await load();
      // While a job is moving files the count would be of a state in between; a run counts for
      // itself at its end.
      if (busy === 0) await countRows();
      return publish();
    },
    async setEnabled(on) {
      await setEnabled(on);
      // Runs in the background, so the operator has his answer before the first download.
      if (on) track(syncNow('switched on'));
      return publish();
    },
    syncNow,
    restore,
    reloadPaints() {
      const sent = options.reloadTextures();
      // The hint stays if the simulator couldn't be asked.
      if (sent) status.reloadSuggested = false;
      log.info('[liveries] reload textures', { sent });
      return answer(sent ? null : 'CANNOT_RELOAD');
    },
    overlayBanner: banners.find,
    overlayBannersOn: () => track(syncNow('overlay banners on')),
    accountChanged: () => track(syncNow('account changed')),
    onSimTick(tick) {
      session.tick(tick);
      // A tick that leaves the connection as it was publishes nothing.
      if (status.canReload === session.isConnected) return;
      status.canReload = session.isConnected;
      publish();
    },
    async whenIdle() {
      // Checked again after each wait, because work that ends may have queued more, as a check of
      // joined drivers does with its run.
      while (busy > 0 || work.size > 0) await Promise.all([last, ...work]);
    },
    async stop() {
      if (starting) clearTimeout(starting);
      session.stop();
      // The end of the chain, so jobs that are queued by now are finished as well.
      await last;
    },
  };
}
