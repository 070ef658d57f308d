// Draws built-in overlays side by side, and says what is wrong with them.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Browser, Page } from 'playwright-core';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type {
  Combination,
  PicturePlace,
} from '../../src/pages/editor/checks/combinations/CombinationsPage.tsx';
import type { Field } from '../../src/pages/editor/checks/combinations/hardRace.ts';
import { drawnBoxes } from '../checks/drawnBoxes.ts';
import { drawnTexts, endMovement, type Looked } from '../checks/drawnTexts.ts';
import { seenTexts } from '../checks/seenTexts.ts';
import { figureReader } from '../onAir/figures.ts';
import { namedCars } from '../onAir/namedCars.ts';
import { shownFacts } from '../onAir/shownFacts.ts';
import { untrue } from '../onAir/truths.ts';
import { columnFaults } from './columns.ts';
import { atEdge, touching } from './crowded.ts';
import { crawls, faultIn, type Seen } from './faultIn.ts';
import { needlessDots, needlesslyShort } from './needlessDots.ts';

export interface Trouble extends Seen {
  /** Of the combinations that were drawn. */
  readonly combination: number;
  /** Where it is to be seen on the page; null: nothing is. */
  readonly place: PicturePlace | null;
}

/** Pictures may be in any language: what their labels tell, others check. */
const figureOf = figureReader('en');
const looked: Looked = { pictures: '[data-picture]', drawnBy: 'data-picture', isFramed: true };
const ONE_PICTURE = { width: 1920, height: 1080 };
const WIDTH = ONE_PICTURE.width;
/** On a busy machine pages take long. */
const PAGE_MS = 120_000;
/** So long after the last one others may still come. */
const DRAWN_MS = 30_000;
const LOOK_MS = 250;
/** As often as that nothing may have moved. */
const STILL_LOOKS = 3;
/** What is wrong in all of them, is. */
const SURE_LOOKS = 4;
/** Under a caution, without laps to divide, or when the followed driver isn't in the season's table. */
const resting: ReadonlySet<OverlayKey> = new Set(['relative', 'stage-counter', 'yazrek-season-card']);
/** They need more cars than these. */
const FEW = 12;
const ofMany: ReadonlySet<OverlayKey> = new Set(['ones-to-watch', 'movers']);
/** They count their own rows. */
const counted: ReadonlySet<OverlayKey> = new Set(['ones-to-watch']);

export async function openPictures(browser: Browser, url: string) {
  const page = await browser.newPage({ viewport: ONE_PICTURE, reducedMotion: 'reduce' });
  page.setDefaultTimeout(PAGE_MS);
  page.on('pageerror', (error) => console.error(error.stack));
  await page.goto(`${url}#/combinations`);
  await page.waitForFunction(() => globalThis.combinations?.isReady());
  // What can't be pressed isn't known to lie over anything.
  await page.addStyleTag({ content: '* { pointer-events: auto !important }' });

  async function look(
    all: readonly Combination[],
    field: Field,
    situation: string,
  ): Promise<readonly Trouble[]> {
    const mayRest = (overlay: OverlayKey) =>
      resting.has(overlay) || (ofMany.has(overlay) && (field.cars ?? FEW) < FEW);
    // Until they are moved together, overlays stand at the window's edges.
    await page.setViewportSize(ONE_PICTURE);
    await page.evaluate(([looks, who, at]) => globalThis.combinations?.draw(looks, who, at), [
      all,
      field,
      situation,
    ] as const);
    const places = await settled(
      page,
      all.flatMap((one) => one.overlays).filter((overlay) => !mayRest(overlay)).length,
    );
    const height = Math.ceil(Math.max(1, ...places.map(({ y, h }) => y + h)));
    // What lies over what is only known within the window.
    await page.setViewportSize({ width: WIDTH, height });
    const overlays = all.flatMap((one) => one.overlays);
    let found = await see(height, overlays, field);
    // What is on its way in one look, as pages that turn, is no fault.
    for (let looks = 1; looks < SURE_LOOKS && found.length > 0; looks++) {
      const again = new Set((await see(height, overlays, field)).map(keyOf));
      found = found.filter((one) => again.has(keyOf(one)));
    }
    // In a column all texts can have the same.
    found = [...Map.groupBy(found, keyOf).values()].flatMap(([one]) => one ?? []);
    const placeOf = (overlay: OverlayKey) => places.find((place) => place.overlay === overlay);
    const empty = overlays.flatMap((overlay) =>
      placeOf(overlay) || mayRest(overlay) ? [] : { overlay, what: 'empty', text: '', detail: '' },
    );
    return [...empty, ...found.filter(({ overlay }) => placeOf(overlay))].map((one) => ({
      ...one,
      combination: all.findIndex((look) => look.overlays.includes(one.overlay)),
      place: placeOf(one.overlay) ?? null,
    }));
  }

  async function see(
    height: number,
    overlays: readonly OverlayKey[],
    field: Field,
  ): Promise<readonly Seen[]> {
    const place = { x: 0, y: 0, w: WIDTH, h: height };
    const frame = page.mainFrame();
    // Names change nothing of the colours, and photographs take longest.
    const isDrawn = field.cars !== undefined;
    if (isDrawn) await endMovement(frame);
    const [texts = []] = isDrawn
      ? [(await drawnTexts(frame, looked)).map((text) => ({ ...text, contrast: Infinity, race: 0 }))]
      : await seenTexts(page, [frame], [place], looked);
    const boxes = await drawnBoxes(frame, looked);
    const still = texts.filter(({ id }) => !crawls.has(id as OverlayKey));
    const laidOut = [
      ...columnFaults(still),
      ...touching(still),
      ...atEdge(still, boxes),
      ...needlessDots(still, boxes),
      ...needlesslyShort(still, boxes, field.entries),
    ].map(({ id, ...fault }) => ({ ...fault, overlay: id as OverlayKey }));
    const faults = texts.flatMap((text) => faultIn(text) ?? []);
    // Its numbers are those of samples, too.
    const isUntrue = isDrawn ? [] : await untrueTexts(page, overlays);
    return [...faults, ...laidOut, ...isUntrue];
  }

  return { page, look };
}

const keyOf = ({ overlay, what, text }: Seen) => `${overlay} ${what} ${text}`;

/** Where the overlays stand, once all are there and rest. */
async function settled(page: Page, count: number): Promise<readonly PicturePlace[]> {
  let places: readonly PicturePlace[] = [];
  let grewAt = Date.now();
  for (let still = 0; still < STILL_LOOKS; ) {
    await sleep(LOOK_MS);
    const now = await page.evaluate(() => globalThis.combinations?.shelve() ?? []);
    if (now.length !== places.length) grewAt = Date.now();
    const isLate = Date.now() - grewAt > DRAWN_MS;
    still = (now.length >= count || isLate) && sameSizes(now, places) ? still + 1 : 0;
    if (Date.now() - grewAt > 2 * DRAWN_MS) break;
    places = now;
  }
  return places;
}

const sameSizes = (one: readonly PicturePlace[], other: readonly PicturePlace[]) =>
  one.length === other.length &&
  one.every(({ overlay, w, h }, index) => {
    const before = other[index];
    return before?.overlay === overlay && Math.abs(before.w - w) < 2 && Math.abs(before.h - h) < 2;
  });

/** Texts that say something else than the race that their overlay is drawn with. */
async function untrueTexts(page: Page, overlays: readonly OverlayKey[]): Promise<readonly Seen[]> {
  const races = await page.evaluate(
    (keys) => keys.map((key) => globalThis.combinations?.raceOf(key) ?? null),
    overlays,
  );
  // They draw the same drivers: each counts once, else his name would seem to be that of several.
  const cars = new Map(races.flatMap((race) => race?.cars ?? []).map((car) => [car.carNumber, car]));
  const facts = await page.evaluate(shownFacts, namedCars([...cars.values()]));
  return facts.flatMap((fact): readonly Seen[] => {
    const overlay = fact.overlay as OverlayKey;
    const race = races[overlays.indexOf(overlay)];
    const figure = fact.carNumber ? figureOf(fact) : undefined;
    if (!race?.session || !figure || counted.has(overlay)) return [];
    const truth = untrue(fact, figure, { cars: race.cars, session: race.session });
    const { slot, text, carNumber } = fact;
    return truth ? [{ overlay, what: `false ${slot}`, text, detail: `#${carNumber}, true: ${truth}` }] : [];
  });
}
