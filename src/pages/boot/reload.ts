// Pages stay open in OBS for days, across new versions of the application.
import { getOverlayHubClient } from '../core/live/pageClient.ts';
import { RELOAD_HEALTHY_MS, RELOAD_MAX_MS, RELOAD_MS } from './constants.ts';

const STORAGE_KEY = 'qor.reloads';

interface Reloads {
  /** In a row. */
  count: number;
  at: number;
}

let planned = false;

/** Loads the page again, later each time in a row, and only once the service answers: else OBS would show an error. */
export function reloadLater(): void {
  if (planned) return;
  planned = true;
  const { count, at } = lastReloads();
  const inARow = Date.now() - at < reloadDelay(count) + RELOAD_HEALTHY_MS ? count : 0;
  const attempt = async () => {
    if ((await fetchPage()) === null) {
      setTimeout(attempt, RELOAD_MS);
      return;
    }
    remember({ count: inARow + 1, at: Date.now() });
    location.reload();
  };
  setTimeout(attempt, reloadDelay(inARow));
}

export function reloadDelay(count: number): number {
  return Math.min(RELOAD_MAX_MS, RELOAD_MS * 2 ** count);
}

/** When part of the code is gone because the service has newer pages. Any other loss costs one graphic, not all. */
export function reloadOnMissingCode(): void {
  addEventListener('vite:preloadError', async () => {
    if (await hasNewerPages()) reloadLater();
  });
}

/** At once when the service is back with newer pages: later it would be a graphic's cue that finds its code gone. */
export function reloadOnUpdate(): void {
  let wasAway = false;
  getOverlayHubClient().onOpenChange(async (isOpen) => {
    const isBack = isOpen && wasAway;
    wasAway = !isOpen;
    if (isBack && (await hasNewerPages())) reloadLater();
  });
}

/** Each build names its code anew. */
async function hasNewerPages(): Promise<boolean> {
  const own = document.querySelector('script[type="module"][src]')?.getAttribute('src');
  const page = await fetchPage();
  return !!own && page !== null && !page.includes(own);
}

/** Null while the service is away. */
async function fetchPage(): Promise<string | null> {
  try {
    const answer = await fetch(location.pathname, { cache: 'no-store' });
    return answer.ok ? await answer.text() : null;
  } catch {
    return null;
  }
}

function lastReloads(): Reloads {
  try {
    const { count, at } = JSON.parse(sessionStorage.getItem(STORAGE_KEY) ?? '{}');
    if (Number.isFinite(count) && Number.isFinite(at)) return { count, at };
  } catch {
    // As if there had been none.
  }
  return { count: 0, at: 0 };
}

function remember(reloads: Reloads): void {
  try {
    sessionStorage.setItem(STORAGE_KEY, JSON.stringify(reloads));
  } catch {
    // Then every reload waits the shortest time.
  }
}
