/*
 * Ties the livery sync to the running service. It hands createLiverySync the settings, folders,
 * simulator state and league backend, mostly as functions, so that the current values are read at
 * each use. In return it gives the service a part with a start, a tick each second, bridge
 * handlers and a stop. Other parts reach the banners through `links`, which are filled here once
 * the sync exists. In mock mode the backend and the paint folder are both replaced.
 */
import { Worker } from 'node:worker_threads';
import type { LiveryBridge, LiverySyncStatus } from '#common/domain/bridge/liveries.ts';
import { download } from '../../lib/download.ts';
import { settingsSaved } from '../../shell/bridge/handlers/setups.ts';
import type { BridgeServer, Handlers } from '../../shell/bridge/server.ts';
import type { RoomDeps } from '../../shell/room.ts';
import { createImageThread } from '../images/createImageThread.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { createLiverySync } from './createLiverySync.ts';
import { callLeagueLiveries, MAX_IMAGE_BYTES } from './leagueLiveries.ts';
import { processNames } from './outsideTool.ts';
import type { PaintJob, PaintResult } from './paintJob.ts';

/** The paints that the operator's leagues have approved, in the simulator's own folder. */
export async function liveriesPart(deps: RoomDeps): Promise<LeaguePart> {
  const { env, folders, settings, simulator, account, hosted, usage, links, log } = deps;
  const { full, demo } = simulator.mockModes;
  /** Other simulators don't read these paints. */
  const readsPaints = full || simulator.sim === 'iracing';
  // Set by `register`. A status that comes earlier is not published; a page can still ask for it
  // with liverySyncGetStatus.
  let bridge: BridgeServer | null = null;

  const liveries = createLiverySync({
    enabled: () => settings.get().liverySyncEnabled,
    // Waits for settingsSaved, so a failure to save reaches whoever flips the switch.
    async setEnabled(liverySyncEnabled) {
      settings.update({ liverySyncEnabled });
      await settingsSaved(settings);
    },
    stateFile: folders.liverySync,
    bannerFolder: folders.liveryBanners,
    log,
    onStatus: (status: LiverySyncStatus) => bridge?.publish('onLiverySyncStatus', status),
    paints() {
      // A made-up league never writes where the simulator of this machine reads.
      if (hosted.mock) {
        // Only a folder that was named expressly for it is written to; without one the sync is
        // blocked.
        const dir = env.ownPaintFolder || null;
        return { dir, block: dir ? null : 'mockNoPaintDir' };
      }
      // In a demo the folder is still reported, but the block keeps the sync from writing there.
      return { dir: env.paintFolder || null, block: demo ? 'mockNoPaintDir' : null };
    },
    isSignedIn: () => hosted.mock || account.session().loggedIn,
    processNames,
    // Null, unlike an empty list, means that the leagues couldn't be read.
    listLeagues: async () => (await links.leagues?.list()) ?? null,
    ...(await backendOf(deps)),
    broadcastLeagueId: () => settings.getProfiles().leagueId,
    overlayBanners: () => settings.get().carCompositeEnabled,
    // Not awaited: the sync doesn't wait for the pictures. Without a snapshot there are no cars to
    // prepare.
    onBannersChanged: () => void links.images?.prewarm(simulator.telemetry.getSnapshot()?.cars ?? []),
    // The result tells the sync whether a reload was really asked for.
    reloadTextures() {
      const canReload = readsPaints && simulator.telemetry.status === 'connected';
      if (canReload) simulator.director.reloadTextures();
      return canReload;
    },
    noteOutcome: (outcome) => usage.noteOutcome('livery', outcome),
    noteSynced: () => usage.trackEvent('livery_sync', {}),
  });
  links.banner = liveries.overlayBanner;
  links.refreshBanners = liveries.overlayBannersOn;
  // Another account may have other leagues, so the sync is told of each change.
  account.onChange(liveries.accountChanged);

  return {
    services: { start: liveries.start },
    everySecond(state) {
      // Entries without a positive customer id or a car path can't be matched to a paint and are
      // left out.
      const cars = state?.cars.filter(({ custId, carPath }) => custId > 0 && carPath) ?? [];
      // A new key marks a new session; without a known one it is '0'.
      const sessionKey = String(state?.subSessionId ?? 0);
      liveries.onSimTick({ connected: state !== null && readsPaints, sessionKey, cars });
    },
    register(server) {
      bridge = server;
      const handlers: Handlers<LiveryBridge> = {
        liverySyncGetStatus: liveries.getStatus,
        // The value comes from a page, so anything but a real `true` switches off.
        liverySyncSetEnabled: (_caller, on) => liveries.setEnabled(on === true),
        liverySyncNow: () => liveries.syncNow('button'),
        liverySyncRestore: (_caller, carPath) => liveries.restore(String(carPath)),
        liveryReloadPaints: liveries.reloadPaints,
      };
      server.register<LiveryBridge>(handlers, { events: ['onLiverySyncStatus'] });
    },
    stop: { name: 'liveries.stop', run: liveries.stop },
  };
}

/**
 * Gives the two functions that differ between a made-up league and the real one, `call` and
 * `fetchBytes`. Paint jobs run in the worker thread in both cases.
 */
async function backendOf({ hosted, simulator }: RoomDeps) {
  const run = createImageThread<PaintJob, PaintResult>({
    spawn: () => new Worker(new URL('./paintWorker.ts', import.meta.url)),
  });
  if (hosted.mock) {
    // Imported only here, so a normal run never loads the made-up league.
    const { createMockLiveries } = await import('./mockLiveries.ts');
    const { call, fetchBytes } = createMockLiveries(() => simulator.mockField?.carPath ?? '');
    return { call, source: { run, fetchBytes } };
  }
  const fetchBytes = async (url: string) => {
    // The url comes from the league's answer; this rejects other schemes, such as file:, before
    // anything is fetched.
    if (!/^https?:/i.test(url)) throw new Error('bad url');
    // A larger file fails instead of filling the memory.
    return download(url, { maxBytes: MAX_IMAGE_BYTES });
  };
  return {
    call: (request: Parameters<typeof callLeagueLiveries>[1]) => callLeagueLiveries(hosted, request),
    source: { run, fetchBytes },
  };
}
