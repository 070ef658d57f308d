// Gives each screen region to one of the graphics that pages want to show there.
import type { RegionsPayload } from '#common/domain/live/payloads.ts';
import {
  arbitrateRegions,
  emptyRegionState,
  type RegionEvent,
  regionsView,
} from '#common/domain/regionArbiter.ts';
import type { RegionClaim } from '#common/domain/regions.ts';
import type { Log } from '../../lib/log.ts';
import type { HubConnection } from './connection.ts';
import { MAX_CLAIMS, REGION_TICK_MS } from './constants.ts';

export interface RegionArbiter {
  /** A page begins or ceases to want a graphic on air. */
  claim(client: HubConnection, key: string, want: boolean): void;
  /** A page has gone, and with it all that it wanted. */
  release(client: HubConnection): void;
  start(): void;
  stop(): void;
}

interface RegionOptions {
  clients: ReadonlySet<HubConnection>;
  /** How the graphic competes; null when it has no region. */
  ruleOf: (key: string) => RegionClaim | null;
  publish: (regions: RegionsPayload) => void;
  log: Log;
}

export function createRegionArbiter({ clients, ruleOf, publish, log }: RegionOptions): RegionArbiter {
  const wanted = new Set<string>();
  /** Wanted, but without a rule so far. */
  const unmanaged = new Set<string>();
  let arbitration = emptyRegionState;
  let published = JSON.stringify(regionsView(arbitration));
  let timer: NodeJS.Timeout | undefined;

  function step(event: RegionEvent) {
    const { state, decisions } = arbitrateRegions(arbitration, event, Date.now(), ruleOf);
    arbitration = state;
    for (const { key, region, action, reason } of decisions) {
      log.debug(`[regions] ${region}: ${action} ${key}${reason ? ` (${reason})` : ''}`);
    }
    const view = regionsView(state);
    const text = JSON.stringify(view);
    if (text === published) return;
    published = text;
    publish(view);
  }

  function refreshWant(key: string, end: 'release' | 'lost' = 'release') {
    const want = clients.values().some((client) => client.claims.has(key));
    if (want === wanted.has(key)) return;
    if (!want) {
      wanted.delete(key);
      unmanaged.delete(key);
      step({ kind: end, key });
      return;
    }
    wanted.add(key);
    if (ruleOf(key)) step({ kind: 'claim', key });
    else unmanaged.add(key);
  }

  /** Rules come and go with the operator's settings, and waiting graphics run out of time. */
  function tick() {
    if (wanted.size === 0) return;
    for (const key of [...unmanaged]) {
      if (!ruleOf(key)) continue;
      unmanaged.delete(key);
      step({ kind: 'claim', key });
    }
    step({ kind: 'tick' });
    // The operator still has them on: each comes as soon as its place is free, the most important first.
    const turnedAway = arbitration.skips.map(({ key }) => key).filter((key) => wanted.has(key));
    const priorityOf = (key: string) => ruleOf(key)?.priority ?? 0;
    for (const key of turnedAway.sort((a, b) => priorityOf(b) - priorityOf(a))) step({ kind: 'again', key });
    for (const key of wanted) if (!ruleOf(key)) unmanaged.add(key);
  }

  return {
    claim({ claims }, key, want) {
      if (!want) claims.delete(key);
      else if (claims.size < MAX_CLAIMS) claims.add(key);
      refreshWant(key);
    },
    release({ claims }) {
      const keys = [...claims];
      claims.clear();
      for (const key of keys) refreshWant(key, 'lost');
    },
    start() {
      timer ??= setInterval(() => {
        try {
          tick();
        } catch (error) {
          log.error('[regions] region tick failed', { error });
        }
      }, REGION_TICK_MS).unref();
    },
    stop() {
      clearInterval(timer);
      timer = undefined;
    },
  };
}
