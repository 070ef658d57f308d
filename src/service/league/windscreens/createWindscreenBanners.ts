// Draws the league's windscreen banner into the simulator's pictures of its cars.
import { hash } from 'node:crypto';
import type { Picture } from '../../hub/images/contracts.ts';
import type { Log } from '../../lib/log.ts';
import type { RoomLinks } from '../../shell/room.ts';
import { bannerPlacements } from './bannerPlacements.ts';
import type { BannerPlacement, RunWindscreenJob, WindscreenJob } from './windscreenJob.ts';

/**
 * Both fields together name one entry in the list of outcomes, so a driver who changes cars gets a
 * second entry.
 */
export interface RenderedCar {
  carPath: string;
  custId: number;
}

export interface BannerOutcome extends RenderedCar {
  /** "drawn", else why there is none. */
  banner: string;
  at: string;
}

export interface WindscreenBanners {
  /** Changes with the banner; empty without one. */
  tag(renderUrl: string): Promise<string>;
  /** The picture as it was when it can't carry the banner. Never rejects. */
  apply(renderUrl: string, picture: Picture): Promise<Picture>;
  /** What became of each car's banner, the newest first. */
  outcomes(): BannerOutcome[];
  clear(): void;
}

export interface WindscreenOptions {
  /** Null for a picture that shows no driver's own car. */
  carOf(renderUrl: string): RenderedCar | null;
  bannerFor: NonNullable<RoomLinks['banner']>;
  placementFor?: (carPath: string) => BannerPlacement | undefined;
  run: RunWindscreenJob;
  log: Pick<Log, 'info'>;
  now?: () => number;
}

/**
 * What a drawing needs besides the picture. `plan` gives either this or an `Attempt`, and its
 * callers tell them apart by `'outcome' in planned`, so this type must not get a field of that
 * name.
 */
interface Plan {
  banner: WindscreenJob['banner'] & { hash: string };
  placement: BannerPlacement;
  key: string;
}

/** How it ended: "drawn" has a picture. */
interface Attempt {
  outcome: string;
  error?: string;
  picture?: Picture;
}

/** Two full fields. */
const MAX_DRAWN = 128;
const RETRY_BANNER_MS = 60_000;
const UNREADABLE = 'banner-unreadable';
/**
 * Errors of `run` that become the outcome as they are. Another one becomes "draw-failed", with its
 * text beside it.
 */
const reasons = new Set([UNREADABLE, 'render-unreadable', 'render-size']);

export function createWindscreenBanners(options: WindscreenOptions): WindscreenBanners {
  const { carOf, bannerFor, run, log, now = Date.now } = options;
  const placementFor = options.placementFor ?? ((carPath) => bannerPlacements.get(carPath));
  /** The last used last. */
  const drawn = new Map<string, Picture>();
  /** Until when a banner is not read again. */
  const heldOff = new Map<string, number>();
  const outcomes = new Map<string, BannerOutcome>();

  // A lookup that throws or rejects comes back as an outcome, so neither `tag` nor `apply` rejects
  // because of it.
  async function plan(car: RenderedCar): Promise<Plan | Attempt> {
    try {
      const banner = await bannerFor(car);
      if (typeof banner === 'string') return { outcome: banner };
      const placement = placementFor(car.carPath);
      if (!placement) return { outcome: 'no-placement' };
      // A new banner hash or `rev` gives a new key, to which neither an old drawing nor an old
      // hold applies. Hash "ab", folder "gt three" and rev 3 give "ab|gt three|3".
      return { banner, placement, key: [banner.hash, car.carPath, placement.rev].join('|') };
    } catch (error) {
      return { outcome: 'lookup-failed', error: String(error) };
    }
  }

  async function draw({ banner, placement, key }: Plan, { buffer }: Picture): Promise<Attempt> {
    // The bytes of the picture are part of this key, so a changed picture of the same car is drawn
    // anew.
    const drawnKey = `${hash('sha1', buffer)}|${key}`;
    const known = drawn.get(drawnKey);
    if (known) {
      remember(drawnKey, known);
      return { outcome: 'drawn', picture: known };
    }
    // Comes after the lookup in `drawn`, so finished pictures are still served while the banner is
    // held off. A failure at 0 ms holds until 60,000 ms.
    if ((heldOff.get(key) ?? 0) > now()) return { outcome: UNREADABLE };
    const result = await run({ key, banner, placement, render: buffer });
    if (result.ok) {
      const picture = { buffer: Buffer.from(result.bytes), contentType: 'image/png' };
      remember(drawnKey, picture);
      return { outcome: 'drawn', picture };
    }
    const { error } = result;
    if (error === UNREADABLE) heldOff.set(key, now() + RETRY_BANNER_MS);
    return reasons.has(error) ? { outcome: error } : { outcome: 'draw-failed', error };
  }

  function remember(key: string, picture: Picture) {
    // A Map keeps a key in its old position when it is set again; deleting it first moves it to
    // the end. The front is then the longest unused, and a 129th picture pushes it out.
    drawn.delete(key);
    drawn.set(key, picture);
    for (const oldest of drawn.keys()) {
      if (drawn.size <= MAX_DRAWN) break;
      drawn.delete(oldest);
    }
  }

  function record(car: RenderedCar, { outcome: banner, error }: Attempt) {
    const key = `${car.carPath}|${car.custId}`;
    // A car that begins with "no-banner" isn't logged. Nor is a repeated outcome, even if its
    // error text differs.
    const before = outcomes.get(key)?.banner ?? 'no-banner';
    outcomes.set(key, { ...car, banner, at: new Date(now()).toISOString() });
    if (banner !== before)
      log.info('[car-banner] overlay car banner', { ...car, banner, ...(error && { error }) });
  }

  return {
    // Stops at the plan: nothing is drawn or recorded for a tag.
    async tag(renderUrl) {
      const car = carOf(renderUrl);
      const planned = car && (await plan(car));
      if (!planned || 'outcome' in planned) return '';
      return `${planned.banner.hash.slice(0, 16)}.${planned.placement.rev}`;
    },
    async apply(renderUrl, picture) {
      const car = carOf(renderUrl);
      if (!car) return picture;
      const planned = await plan(car);
      const attempt = 'outcome' in planned ? planned : await draw(planned, picture);
      record(car, attempt);
      return attempt.picture ?? picture;
    },
    outcomes: () => [...outcomes.values()].sort((a, b) => b.at.localeCompare(a.at)),
    // The outcomes stay, so one that is the same afterwards isn't logged again.
    clear() {
      drawn.clear();
      heldOff.clear();
    },
  };
}

/** The driver whose own paint the simulator's address names; null for a team's, or for none. */
export function carOfRender(renderUrl: string): RenderedCar | null {
  // A path ending in "\gt%20three\car_num_12.tga" gives "gt three" and 12. "car_team_12.tga"
  // doesn't match, as the digits must follow "car_" or "car_num_".
  const [, folder = '', custId] = /[\\/]([^\\/]+)[\\/]car_(?:num_)?(\d+)\.tga$/i.exec(renderUrl) ?? [];
  return custId ? { carPath: folder.replaceAll('%20', ' '), custId: Number(custId) } : null;
}
