// The link to a league's series at the outside scoring service: its key, its switch, and the poller while it is on.
import type { ScoringBridge, YazrekState } from '#common/domain/bridge/scoring.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { isLoopbackUrl } from '../../lib/isLoopbackUrl.ts';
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
  settings: Pick<SettingsStore, 'getYazrek' | 'setYazrekEnabled' | 'setYazrekAddress' | 'getChampionship'>;
  usage: Pick<ShowUsage, 'noteOutcome'>;
  /** For this run, in place of the address in the settings. */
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
  // The promise is kept, not its result, so that calls made at the same time share one load of the
  // key file. Null means not loaded yet; a promise of null means that there is no key.
  let stored: Promise<YazrekCredentials | null> | null = null;
  let poller: StandingsPoller | null = null;
  let timers: NodeJS.Timeout[] = [];
  /** Of several rebuilds at once only the last one counts. */
  let generation = 0;

  // Read again at each call, so a client built after a change of settings gets the new address.
  const address = () => baseUrl || (settings.getYazrek().address ?? '');

  const storedCredentials = () => (stored ??= keyStore.load());
  const credentials = async () => fixed ?? storedCredentials();

  // A key just typed goes before the kept one, so that a form can try it out before it is saved.
  // Null when there is neither.
  async function clientFor(apiKey: unknown) {
    const key = asText(apiKey).trim() || (await credentials())?.apiKey;
    if (!key) return null;
    return createYazrekClient({ apiKey: key, baseUrl: address(), appVersion, ...(request && { request }) });
  }

  // The poller comes as an argument because `poller` may be another one after the awaits. An
  // answer for a replaced or halted one then stays in that old poller, and `changed` isn't called
  // for it.
  async function poll(asked: StandingsPoller, isSlow: boolean) {
    // The roster first: the table takes numbers and teams from it.
    if (isSlow) await asked.refreshSlow();
    await asked.refreshStandings();
    if (asked === poller) changed();
  }

  // Requests under way aren't aborted. The raised generation makes a waiting rebuild give up, and
  // the null poller keeps a late poll from reporting.
  function halt() {
    generation++;
    for (const timer of timers) clearInterval(timer);
    timers = [];
    poller = null;
  }

  // Reads the credentials and settings anew and starts over. If a second call comes while the
  // first waits with `mine` 1, its halt makes the generation 2, and the first returns without
  // setting timers.
  async function rebuild() {
    halt();
    const mine = generation;
    const own = await credentials();
    const client = await clientFor(own?.apiKey);
    // Stands after the last await: from here on nothing can come between the check and the new
    // timers, so two sets never run side by side.
    if (mine !== generation) return;
    if (own && client && (fixed || settings.getYazrek().enabled)) {
      const built = createStandingsPoller({
        client,
        seriesId: own.seriesId,
        usage,
        log,
        // A function, because the poller asks at each standings refresh: the operator's changes
        // count without a rebuild.
        baseChampionship: (): ChampionshipStore | null => settings.getChampionship(),
      });
      poller = built;
      timers = [
        setInterval(() => void poll(built, true), SLOW_MS),
        setInterval(() => void poll(built, false), STANDINGS_MS),
      ];
      // An interval fires first when its time is up, so the first poll is started by hand. It
      // isn't awaited; until it answers, the status is "connecting".
      void poll(built, true);
    }
    // Also when nothing was built, so that the listener learns that the poller is gone.
    changed();
  }

  // Halts first, so that no timer asks with the key while its file is being cleared. Setting
  // `stored` to a promise of null, not to null, keeps the next caller from loading the file again.
  async function forgetKey() {
    halt();
    stored = Promise.resolve(null);
    await keyStore.clear();
  }

  async function state(): Promise<YazrekState> {
    const own = await credentials();
    return {
      address: address(),
      isAddressFixed: baseUrl !== '',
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
      // A blank key means the stored one, so the series can be changed without typing the key
      // again. Fixed credentials aren't used here, which keeps them out of the key file.
      const next = {
        apiKey: asText(apiKey).trim() || ((await storedCredentials())?.apiKey ?? ''),
        organizationId: asText(organizationId).trim(),
        seriesId: asText(seriesId).trim(),
      };
      // With one of the three missing nothing is saved, and the caller gets the unchanged state.
      if (Object.values(next).every(Boolean)) {
        stored = Promise.resolve(next);
        await keyStore.save(next);
        await rebuild();
      }
      return state();
    },
    async clearYazrekCredentials() {
      // The rebuild still matters after this: it reports the change, and fixed credentials start
      // the link again.
      await forgetKey();
      await rebuild();
      return state();
    },
    async setYazrekAddress(_caller, asked) {
      const next = safeAddress(asText(asked));
      const before = settings.getYazrek().address ?? '';
      if (next === null || next === before) return state();
      // Going from one set address to another drops the stored key, so the new host isn't sent it.
      // A first address leaves the key in place.
      if (before) await forgetKey();
      settings.setYazrekAddress(next);
      await rebuild();
      return state();
    },
    async setYazrekEnabled(_caller, on) {
      settings.setYazrekEnabled(on === true);
      await rebuild();
      return state();
    },
    async refreshYazrekNow() {
      // Awaited, so the state that goes back already holds the outcome of this poll. The timers
      // keep their own rhythm.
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

  // The poller is handed out through a function because each rebuild replaces it.
  return { handlers, start: rebuild, stop: halt, poller: () => poller };
}

/** Null for one that the key can't be sent to; empty for none. */
function safeAddress(text: string): string | null {
  const address = text.trim().replace(/\/+$/, '');
  if (address === '') return '';
  return URL.parse(address)?.protocol === 'https:' || isLoopbackUrl(address) ? address : null;
}

/** Enough to tell two keys apart. */
function maskKey(key: string): string {
  // A key of 12 characters shows its last four, one of 11 shows none, as four would give away too
  // much of it. The number of dots doesn't tell the length.
  return `••••${key.length >= 12 ? key.slice(-4) : ''}`;
}
