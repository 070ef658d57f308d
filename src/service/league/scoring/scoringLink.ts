// The link to a league's series at the outside scoring service: its key, its switch, and the poller while it is on.
import type { ScoringBridge, YazrekState } from '#common/domain/bridge/scoring.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import type { Log } from '../../lib/log.ts';
import type { SecretBox } from '../../settings/secretBox.ts';
import type { SettingsStore } from '../../settings/store.ts';
import { asText } from '../../shell/bridge/arguments.ts';
import type { Handlers } from '../../shell/bridge/server.ts';
import type { ShowUsage } from '../../shell/usage/showUsage.ts';
import { recordOf } from '../hosted/fields.ts';
import { diagnoseSeries } from './diagnoseSeries.ts';
import { discoverSeries } from './discoverSeries.ts';
import { createYazrekKeyStore, type YazrekCredentials } from './keyStore.ts';
import { createStandingsPoller, offStatus, type StandingsPoller } from './standingsPoller.ts';
import { createYazrekClient } from './yazrekClient.ts';

export interface ScoringLinkOptions {
  keyFile: string;
  secretBox: SecretBox;
  settings: Pick<SettingsStore, 'getYazrek' | 'setYazrekEnabled' | 'getChampionship'>;
  usage: Pick<ShowUsage, 'noteOutcome'>;
  baseUrl: string;
  appVersion: string;
  log: Pick<Log, 'info' | 'warn'>;
  /** For this run; they switch the link on whatever the settings say. */
  fixed?: YazrekCredentials | null;
  request?: typeof fetch;
  /** After each poll, and when the link is another one. */
  changed(): void;
}

const SLOW_MS = 5 * 60_000;
const STANDINGS_MS = 60_000;

export function createScoringLink(options: ScoringLinkOptions) {
  const { settings, secretBox, baseUrl, appVersion, request, usage, log, fixed = null, changed } = options;
  const keyStore = createYazrekKeyStore({ path: options.keyFile, secretBox, log });
  let stored: Promise<YazrekCredentials | null> | null = null;
  let poller: StandingsPoller | null = null;
  let timers: NodeJS.Timeout[] = [];
  /** Of several rebuilds at once only the last one counts. */
  let generation = 0;

  async function credentials(): Promise<YazrekCredentials | null> {
    stored ??= keyStore.load();
    return fixed ?? stored;
  }

  async function clientFor(apiKey: unknown) {
    const key = asText(apiKey).trim() || (await credentials())?.apiKey;
    return key ? createYazrekClient({ apiKey: key, baseUrl, appVersion, ...(request && { request }) }) : null;
  }

  async function poll(asked: StandingsPoller, isSlow: boolean) {
    // The roster first: the table takes numbers and teams from it.
    if (isSlow) await asked.refreshSlow();
    await asked.refreshStandings();
    if (asked === poller) changed();
  }

  function halt() {
    generation++;
    for (const timer of timers) clearInterval(timer);
    timers = [];
    poller = null;
  }

  async function rebuild() {
    halt();
    const mine = generation;
    const own = await credentials();
    const client = await clientFor(own?.apiKey);
    if (mine !== generation) return;
    if (own && client && (fixed || settings.getYazrek().enabled)) {
      const built = createStandingsPoller({
        ...{ client, seriesId: own.seriesId, usage, log },
        baseChampionship: (): ChampionshipStore | null => settings.getChampionship(),
      });
      poller = built;
      timers = [
        setInterval(() => void poll(built, true), SLOW_MS),
        setInterval(() => void poll(built, false), STANDINGS_MS),
      ];
      void poll(built, true);
    }
    changed();
  }

  async function state(): Promise<YazrekState> {
    const own = await credentials();
    return {
      encryptionAvailable: secretBox.available(),
      configured: own !== null,
      enabled: settings.getYazrek().enabled,
      maskedKey: own && maskKey(own.apiKey),
      organizationId: own?.organizationId ?? '',
      seriesId: own?.seriesId ?? '',
      status: poller?.status() ?? offStatus,
    };
  }

  const handlers: Handlers<ScoringBridge> = {
    getYazrekState: state,
    async setYazrekCredentials(_caller, change) {
      const { apiKey, organizationId, seriesId } = recordOf(change);
      const next = {
        apiKey: asText(apiKey).trim() || ((await credentials())?.apiKey ?? ''),
        organizationId: asText(organizationId).trim(),
        seriesId: asText(seriesId).trim(),
      };
      if (Object.values(next).every(Boolean)) {
        stored = Promise.resolve(next);
        await keyStore.save(next);
        await rebuild();
      }
      return state();
    },
    async clearYazrekCredentials() {
      halt();
      stored = Promise.resolve(null);
      await keyStore.clear();
      await rebuild();
      return state();
    },
    async setYazrekEnabled(_caller, on) {
      settings.setYazrekEnabled(on === true);
      await rebuild();
      return state();
    },
    async refreshYazrekNow() {
      if (poller) await poll(poller, true);
      return state();
    },
    discoverYazrek: async (_caller, asked) => discoverSeries(await clientFor(recordOf(asked).apiKey)),
    async diagnoseYazrek(_caller, asked) {
      const { apiKey, seriesId } = recordOf(asked);
      const client = await clientFor(apiKey);
      const series = asText(seriesId).trim() || (await credentials())?.seriesId;
      return client && series ? diagnoseSeries(client, series) : null;
    },
  };

  return { handlers, start: rebuild, stop: halt, poller: () => poller };
}

/** Enough to tell two keys apart. */
function maskKey(key: string): string {
  return `••••${key.length >= 12 ? key.slice(-4) : ''}`;
}
