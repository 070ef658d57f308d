// Watches over the telemetry and the machine, and tells pages, other machines and the usage reports of it.
import { historySessionKey } from '#common/race/sessionKeys.ts';
import type { OverlayHub } from '../hub/contracts.ts';
import type { SourceStatus } from '../sim/types.ts';
import { HEALTH_MS } from './constants.ts';
import type { RuntimeParts } from './parts.ts';
import { PerfSampler, type PerfStatus } from './perfSampler.ts';
import { type AttachEvent, SimAttachTracker } from './simAttachTracker.ts';
import { watchStaleOverlays } from './staleOverlays.ts';
import { TelemetryWatchdog } from './telemetryWatchdog.ts';

/**
 * `onTick` and `onStatus` have to be called from outside as telemetry comes in; `start` sets off
 * only what runs by the clock.
 */
export interface Health {
  onTick(): void;
  onStatus(status: SourceStatus): void;
  perf(): PerfStatus;
  start(): void;
  stop(): void;
}

/** `clear` empties the pages when the telemetry stays away. */
export function watchHealth(parts: RuntimeParts, hub: OverlayHub, clear: () => void): Health {
  const { options, link, sender, now } = parts;
  const { simulator, settings, usage, log } = options;
  const { telemetry } = simulator;
  // A simulator set by name stands. Only "other" asks the snapshot, which can name it once there
  // is one; until then the answer stays "other".
  const sim = () => (simulator.sim === 'other' ? telemetry.getSnapshot()?.sim : simulator.sim) ?? 'other';
  const attach = new SimAttachTracker({
    sessionKind: () => telemetry.getSnapshot()?.sessionKind ?? null,
    broadcastLive: hub.broadcastLive,
    sim,
    now,
  });
  const watchdog = new TelemetryWatchdog(telemetry, { now });
  const perf = new PerfSampler({
    simPerf: () => telemetry.getSimPerf(),
    // Null until there is a snapshot. After that a change of the key tells the sampler that
    // another session is loading.
    sessionKey() {
      const state = telemetry.getSnapshot();
      return state && historySessionKey(state);
    },
    now,
  });
  // Runs only if no tick comes first, as `onTick` cancels it. The log line gives the reason before
  // the pages are emptied.
  const staleOverlays = watchStaleOverlays((reason) => {
    log.info(`[runtime] ${reason} — clearing stale overlays`);
    clear();
  });
  // Handed over as a function, so each report describes the moment it is made. What comes back
  // takes the registration away and is called in `stop`.
  const forgetContext = usage?.registerContext(() => ({
    sim: sim(),
    dataLink: link ? 'receiver' : sender()?.status().receivers ? 'sender' : 'none',
    leagueLinked: Boolean(settings.getChampionship()?.config.cloudSeason),
    cars: telemetry.getSnapshot()?.cars.length ?? 0,
    sessionKind: telemetry.getSnapshot()?.sessionKind ?? 'unknown',
  }));
  let timer: NodeJS.Timeout | undefined;

  // Both a tick and a status can bring events: a connection whose session kind is still unknown is
  // told of by a later tick. Without usage reports the events are dropped.
  function track(events: readonly AttachEvent[]) {
    for (const { name, props } of events) {
      usage?.trackEvent(name, props);
      if (name === 'sim_connected') usage?.noteSimAttached();
    }
  }

  // On a receiver the `restarts` of the link come later in the spread and so replace the
  // watchdog's own.
  function push() {
    // Only the machine that reads the simulator knows of restarts.
    const health = { ...watchdog.health(), ...(link && { restarts: link.restarts(), link: link.machine() }) };
    // Must come before `pushMeta`, so that the `hub.meta` sent to other machines already has this
    // health in it.
    hub.setRuntimeMeta({ health });
    // Passes 1 for each push that finds the telemetry stale and 0 otherwise.
    usage?.noteHealth(health.restarts, health.status === 'stale' ? 1 : 0);
    sender()?.pushHealth(health);
    sender()?.pushMeta(hub.meta);
  }

  return {
    perf: () => perf.status(),
    onTick() {
      staleOverlays.cancel();
      track(attach.onTick());
    },
    // Runs for a change of status, whereas `push` repeats the health by the clock, so receivers
    // learn of a change without waiting for the next round.
    onStatus(status) {
      log.info(`[telemetry] status: ${status}`);
      track(attach.onStatus(status));
      sender()?.pushStatus(status);
      staleOverlays.onStatus(status);
    },
    start() {
      watchdog.start();
      perf.start();
      // The first round comes only after `HEALTH_MS`.
      timer = setInterval(push, HEALTH_MS);
      // Pages know from the start whether what they show is another machine's of before.
      if (link) push();
    },
    // Ends the timers and also a clearing that is still pending, which could otherwise empty the
    // pages after the stop. Without a `start` before it, `clearInterval` gets undefined and does
    // nothing.
    stop() {
      clearInterval(timer);
      staleOverlays.cancel();
      watchdog.stop();
      perf.stop();
      forgetContext?.();
    },
  };
}
