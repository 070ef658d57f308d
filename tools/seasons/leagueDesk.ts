// The service and the championship pages as a league's owner uses them, without a network, files or a browser.
import type { ChampionshipBridge, PendingCapture } from '#common/domain/bridge/championships.ts';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import {
  createChampionshipEditor,
  type Step,
} from '../../src/pages/settings/championship/championshipEditor.ts';
import {
  commitRound,
  isOwnRound,
  restageRound,
  type StagedRound,
} from '../../src/pages/settings/championship/rounds.ts';
import { type StagedWork, stageWork } from '../../src/pages/settings/championship/stagedWork.ts';
import type { LeagueServices } from '../../src/service/league/contracts.ts';
import { identityPart } from '../../src/service/league/identity/identityPart.ts';
import { seasonPart } from '../../src/service/league/season/seasonPart.ts';
import { foldersIn } from '../../src/service/lib/folders.ts';
import { defaultHubMeta } from '../../src/service/race/hubMeta.ts';
import { championshipBuilder } from '../../src/service/race/model/championship.ts';
import type { AppRuntime } from '../../src/service/runtime/contracts.ts';
import { createEnrichment } from '../../src/service/runtime/enrichState.ts';
import { createRuntimeTick } from '../../src/service/runtime/tick.ts';
import { championshipSettings } from '../../src/service/settings/championships.ts';
import { readSettings } from '../../src/service/settings/keys.ts';
import { registerChampionships } from '../../src/service/shell/bridge/handlers/championships.ts';
import type { BridgeServer } from '../../src/service/shell/bridge/server.ts';
import type { RoomDeps } from '../../src/service/shell/room.ts';

export type LeagueDesk = ReturnType<typeof openLeagueDesk>;
/**
 * Changes a staged round before it is stored, and returns the round to be committed.
 */
export type Correct = (round: StagedRound) => StagedRound;

const quiet = () => {};
const log = { debug: quiet, info: quiet, warn: quiet, error: console.error };

/**
 * Wires the service's league parts, its tick and its bridge handlers to the editor of the
 * championship pages, all in one process. A race state goes in through `show` and is read back
 * with `onAir`; the operator's steps go through the editor and the bridge into the settings held
 * here. One desk serves many seasons, so `open` has to be called before each of them to clear what
 * the last one left.
 */
export function openLeagueDesk() {
  // All settings live in this variable. A change puts a new object in its place, so readers have
  // to ask `get` again and not keep an old one.
  let stored = readSettings({});
  const core = {
    get: () => stored,
    change(patch: Partial<typeof stored>) {
      stored = { ...stored, ...patch };
    },
  };
  // The settings functions for championships work on `core`, so what they store is seen by all who
  // read here. The members below them replace any of the same name.
  const settings = {
    ...championshipSettings(
      core,
      { available: () => false, encrypt: () => null, decrypt: () => null },
      async () => true,
    ),
    get: core.get,
    getProfiles: () => stored.profiles,
    flushSave: async () => {},
    lastWriteError: () => null,
  };

  let latest: SimState | null = null;
  // `meta` is replaced as a whole on a change, so it has to be read through `hub` each time.
  // `latest` stays null until a first state is pushed.
  const hub = {
    meta: defaultHubMeta,
    publisher: { latestState: () => latest, liveState: () => latest },
    setRuntimeMeta(patch: Partial<typeof defaultHubMeta>) {
      hub.meta = { ...hub.meta, ...patch };
    },
    pushState(state: SimState) {
      latest = state;
    },
  };
  // The hub holds its own copy of the championships for the race side. After a change to the
  // settings it stays behind until this has run.
  function refreshChampionship() {
    hub.setRuntimeMeta({
      championship: settings.getChampionship(),
      championshipsAll: settings.getAllChampionships(),
      championshipId: settings.getActiveChampionshipId(),
    });
  }

  // The cast hides from the type checker that this is only a part of `RoomDeps`. If a league part
  // starts to read another member, it gets undefined here at run time, and the member has to be
  // added.
  const deps = {
    ...{ log, settings, links: {}, folders: foldersIn('/nowhere'), env: { mockHeat: null, mockCars: null } },
    // Nothing of a made-up race is kept in files.
    simulator: { mockField: {}, mockModes: { demo: true, full: false } },
    account: { onChange: quiet },
    usage: { noteOutcome: quiet, trackEvent: quiet },
    hosted: { mock: false, call: async () => ({ ok: false, error: 'none', status: 500 }) },
  } as unknown as RoomDeps;
  const parts = [identityPart(deps), seasonPart(deps)];
  // Merged into one object before enrichment and tick are created, since both are given it. If two
  // parts offered a service of the same name, the later part would win.
  const league = Object.assign({}, ...parts.map(({ services }) => services)) as LeagueServices;
  const enrichment = createEnrichment({
    ...{ settings, hub, league, mockProfiles: null, isReceiver: false },
  } as unknown as Parameters<typeof createEnrichment>[0]);
  // Comes after enrichment because it passes on `driverOnAir`; the parts are started with it and
  // later register their handlers with it.
  const runtime = { hub, settings, refreshChampionship, driverOnAir: enrichment.driverOnAir };
  for (const { services } of parts) services?.start?.(runtime as unknown as AppRuntime);
  const tick = createRuntimeTick({
    ...{ hub, settings, league, enrichment, refreshChampionship, log, now: Date.now },
    ...{ mockDrivers: null, mockField: null, isReceiver: false },
    ...{ captureReport: quiet, recordLaps: quiet, grabShot: quiet, liveries: { follow: quiet } },
  } as unknown as Parameters<typeof createRuntimeTick>[0]);

  // Filled by the registrations below and read by the bridge at the time of a call. The empty
  // object that the bridge passes first stands in for the caller.
  const handlers: Record<string, (caller: object, ...args: unknown[]) => unknown> = {};
  const server = {
    register: (offered: object) => Object.assign(handlers, offered),
  } as unknown as BridgeServer;
  registerChampionships(server, { settings, changed: refreshChampionship });
  for (const part of parts) part.register?.(server, runtime as unknown as AppRuntime);
  /** As over the wire. */
  const copied = <T>(value: T): T => (value === undefined ? value : JSON.parse(JSON.stringify(value)));
  // Any name turns into an async call of the handler registered under it. Arguments and answers go
  // through JSON, so neither side can change the other's objects, and members that are undefined
  // drop out. A name without a handler gives undefined instead of an error.
  const bridge = new Proxy({} as QorBridge & ChampionshipBridge, {
    get:
      (_, name: string) =>
      async (...args: unknown[]) =>
        copied(await handlers[name]?.({}, ...args.map(copied))),
  });
  const editor = createChampionshipEditor(bridge);
  const standingsOf = championshipBuilder(league, quiet);

  function shown() {
    const { shown: championship } = editor.state();
    if (!championship) throw new Error('no championship is chosen');
    return championship;
  }

  // Waits until the editor has settled, so that the next step starts from what this one stored.
  async function change(step: Step, onStored?: () => void) {
    editor.change(step, onStored);
    await editor.settled();
  }

  async function commit({ round, isCapture }: StagedWork, correct: Correct) {
    const staged = correct(round);
    const counted = shown().rounds.find(({ roundId }) => roundId === round.roundId);
    // A captured race is stamped with the current time. A correction keeps the time at which its
    // round was first recorded, as long as that round is found by its id.
    const recordedAt = (!isCapture && counted?.recordedAt) || new Date().toISOString();
    const names = { label: staged.label, recordedAt };
    await change(
      (now) => commitRound(now, staged, names),
      () => isCapture && void bridge.clearPendingCapture(round.roundId),
    );
  }

  return {
    settings,
    shown,
    change,
    /** Each season has a championship of its own. */
    async open(name: string) {
      // The settings outlive a season, so old championships are deleted before the new one is
      // created.
      for (const id of Object.keys(settings.getAllChampionships())) await bridge.deleteChampionship(id);
      await bridge.createChampionship(name);
      // Captures are handed out one at a time, so this asks again until none is left. A race left
      // over from the last season would otherwise be taken by the next `countRace`.
      for (let left = await bridge.getPendingCapture(); left; left = await bridge.getPendingCapture())
        await bridge.clearPendingCapture(left.roundId);
      hub.setRuntimeMeta({ subsessionFinishes: [] });
      // Comes last, so that the editor loads the new championship and none of the old ones.
      await editor.load();
    },
    /** The operator looks at no championship meanwhile. */
    async withoutChampionship(run: () => void) {
      // The choice is emptied directly in the settings, so the hub has to be refreshed by hand
      // before `run`. `run` has to do its work synchronously, because the old choice is restored
      // right after it returns.
      const active = settings.getActiveChampionshipId();
      core.change({ activeChampionshipId: '' });
      refreshChampionship();
      run();
      await bridge.selectChampionship(active);
    },
    isChosen: () => settings.getActiveChampionshipId() !== '',
    show: tick.run,
    onAir() {
      if (!latest) throw new Error('no race is on');
      // Built anew at each call from the latest state and the hub's current meta, so it shows what
      // was counted a moment ago.
      return { cars: latest.cars, standings: standingsOf(latest, hub.meta).standings };
    },
    capture: (): Promise<PendingCapture | null> => bridge.getPendingCapture(),
    /** "Review and count". */
    async countRace(label: string, correct: Correct) {
      // Takes the one race that the bridge reports as pending. With several heats waiting, they
      // have to be counted in the order in which they are handed out.
      const capture = await bridge.getPendingCapture();
      if (!capture) throw new Error('no race waits to be counted');
      const work = stageWork(shown(), settings.getAllChampionships(), capture, capture.label, capture.rows);
      await commit({ ...work, round: { ...work.round, label } }, correct);
    },
    /** A file of results. */
    countFile: (label: string, rows: StagedRound['rows'], correct: Correct) =>
      commit(stageWork(shown(), settings.getAllChampionships(), null, label, rows), correct),
    async correctRound(label: string, correct: Correct) {
      // The first round with this label is taken, so labels have to be unique within a season.
      // Rounds that `isOwnRound` turns down can't be corrected.
      const round = shown().rounds.find((one) => one.label === label);
      if (!round || !isOwnRound(round)) throw new Error(`${label} can't be corrected`);
      await commit({ round: restageRound(shown(), round), isCapture: false, base: round }, correct);
    },
  };
}
