// Addresses of cars' pictures. The service draws them on demand and may not have one yet: an address that failed is
// left alone for a while instead of being asked for with every frame.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { textHash } from '#common/lib/textHash.ts';
import { demoDataOn } from '../live/demoSwitch.ts';
import { getOverlayHubClient, onServiceBack } from '../live/pageClient.ts';
import { overlayBaseUrl, resolveMediaPath } from '../server/serverAddress.ts';

type PicturedCar = Pick<StandingsCar, 'carIdx' | 'custId' | 'paintUrl'>;

/** Stands for a picture that can't be had now: transparent. */
export const BLANK_IMAGE = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';

const FIRST_WAIT_MS = 5 * 60_000;
const LONGEST_WAIT_MS = 30 * 60_000;
const ROUTE = '/assets/car/';

/** What the car is called from frame to frame: by its driver, or by its place in the field. */
export function carImageKey({ custId, carIdx }: Pick<PicturedCar, 'carIdx' | 'custId'>): string {
  return custId > 0 ? `c${custId}` : `i${carIdx}`;
}

/** The picture that the operator has chosen for the driver, else the car as it is painted. */
export function carAssetUrl(
  config: Pick<SceneConfig, 'carRenderOverrides'> | null,
  car: PicturedCar,
): string {
  const own = config?.carRenderOverrides?.[car.custId];
  return own ? resolveMediaPath(own) : carImageUrl(car);
}

export function carImageUrl({ carIdx, custId, paintUrl }: PicturedCar): string {
  if (isInventedRace()) return BLANK_IMAGE;
  watchImages();
  const path = `${ROUTE}${carIdx}?cust=${custId || 0}&p=${paintHash(paintUrl)}`;
  return misses.isWaiting(path, Date.now()) ? BLANK_IMAGE : overlayBaseUrl() + path;
}

/** Its cars have no pictures, and the service would draw others. Demo data leaves a field that is there as it is. */
export function isInventedRace(): boolean {
  return demoDataOn() && !getOverlayHubClient().lastPayload('standings')?.cars.length;
}

/** Another paint gives another address. */
const paintHash = (paintUrl: string | null) => (paintUrl ? textHash(paintUrl).toString(36) : '0');

/** Remembers what failed: each further failure doubles the wait, up to half an hour. */
export function missTracker() {
  const known = new Map<string, { count: number; until: number }>();
  return {
    failed(path: string, now: number): void {
      const count = (known.get(path)?.count ?? 0) + 1;
      const wait = Math.min(LONGEST_WAIT_MS, FIRST_WAIT_MS * 2 ** Math.min(count - 1, 8));
      known.set(path, { count, until: now + wait });
    },
    loaded: (path: string): void => void known.delete(path),
    forget: (): void => known.clear(),
    isWaiting: (path: string, now: number): boolean => (known.get(path)?.until ?? 0) > now,
  };
}

const misses = missTracker();
let watching = false;

/** Neither event bubbles, so both are caught on their way down. */
function watchImages(): void {
  if (watching || typeof document === 'undefined') return;
  watching = true;
  const onImage = (hear: (path: string) => void) => (event: Event) => {
    const image = event.target;
    if (!event.isTrusted || !(image instanceof HTMLImageElement)) return;
    const at = image.src.startsWith(overlayBaseUrl()) ? image.src.indexOf(ROUTE) : -1;
    if (at >= 0) hear(image.src.slice(at));
  };
  const failed = onImage((path) => misses.failed(path, Date.now()));
  document.addEventListener('error', failed, true);
  document.addEventListener('load', onImage(misses.loaded), true);
  onServiceBack(misses.forget);
}
