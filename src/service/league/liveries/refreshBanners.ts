/*
 * Brings the cached league banners up to date, one car after the other. It finds the cars of the
 * listed leagues, picks one league for each car, and asks for a manifest only where the cache
 * doesn't know that car's state yet. Failures are remembered between runs, so a car that failed
 * waits before it is tried again. The cache is saved once at the end, and only if something
 * changed.
 */
import type { Log } from '../../lib/log.ts';
import type { BannerCache } from './bannerCache.ts';
import { chooseLeague, findLeagueCars } from './findLeagueCars.ts';
import { type CallLiveries, type LeagueCar, readManifest } from './leagueLiveries.ts';

export interface BannerRefreshOptions {
  listLeagues(): Promise<readonly { leagueId: string; name: string }[] | null>;
  broadcastLeagueId(): string | null;
  call: CallLiveries;
  banners: BannerCache;
  save(): Promise<void>;
  log: Pick<Log, 'warn'>;
  now(): number;
}

/**
 * The log text below names the same 10 minutes, so change both together.
 */
const RETRY_MS = 10 * 60_000;

/** While the paints are left alone, pictures of cars still carry the league's banner. Never rejects. */
export function createBannerRefresh(options: BannerRefreshOptions): (reason: string) => Promise<void> {
  const { listLeagues, broadcastLeagueId, call, banners, save, log, now } = options;
  /** Cars whose banner is not fetched again before this time. */
  const retryAt = new Map<string, number>();

  async function refresh(reason: string) {
    const leagues = await listLeagues();
    if (!leagues) return;
    const found = await findLeagueCars(call, leagues);
    // Cars are forgotten only after a search without failure, as an incomplete list would drop
    // banners that are still wanted.
    let hasNews = !found.failure && (await banners.forgetExcept(found.byPath));
    for (const carPath of found.byPath.keys()) {
      const car = chooseLeague(found, carPath, broadcastLeagueId(), await banners.leagueOf(carPath));
      // The button skips the wait. A car that never failed counts as 0 and may be tried at once.
      const mayTry = reason === 'button' || (retryAt.get(carPath) ?? 0) <= now();
      if (!car || !mayTry || (await banners.isKnown(car))) continue;
      const failure = await refreshCar(car);
      if (failure) {
        retryAt.set(carPath, now() + RETRY_MS);
        log.warn('[liveries] banner read failed: not retried for 10 minutes', { carPath, code: failure });
      } else {
        retryAt.delete(carPath);
        hasNews = true;
      }
    }
    if (hasNews) await save();
  }

  /** Answers why it could not be had. */
  async function refreshCar(car: LeagueCar): Promise<string | null> {
    const { carPath, league } = car;
    const reply = await call({ action: 'packManifest', leagueId: league.leagueId, carPath });
    if (!reply.ok) return reply.code;
    const manifest = readManifest(reply.body, { ...car, approvedCount: 0 });
    if (typeof manifest === 'string') return manifest;
    try {
      // A rejection becomes a code here, so this car gets its wait and the loop goes on to the
      // next one.
      await banners.keep(car, manifest);
      return null;
    } catch (error) {
      log.warn('[liveries] banner not cached', { carPath, error: String(error) });
      return 'BANNER_NOT_CACHED';
    }
  }

  return (reason) =>
    refresh(reason).catch((error) => log.warn('[liveries] banner refresh failed', { error: String(error) }));
}
