// What viewers can't read of graphics, whatever anybody says of them.
import type { Frame, Page } from 'playwright-core';
import { type DrawnText, drawnTexts, endMovement, hideLetters, ownGraphic } from './drawnTexts.ts';
import { legibilityAt, readPixels } from './legibility.ts';

export type Fault = 'cut' | 'outside' | 'unreadable' | 'bare';

/** Where the page of a graphic lies on the one that is looked at, px. */
export interface Place {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

export interface SeenText extends DrawnText {
  readonly contrast: number;
  readonly race: number;
}

/** The whole page, transparent where nothing is drawn: several times as quick as an ordinary screenshot of it. */
export async function photograph(page: Page): Promise<Buffer> {
  const [w, h] = await page.evaluate(() => {
    const { scrollWidth, scrollHeight } = document.documentElement;
    return [scrollWidth, scrollHeight] as const;
  });
  const [picture] = await photographs(page, [{ x: 0, y: 0, w, h }]);
  return picture ?? Buffer.alloc(0);
}

/** The same of parts of it. */
async function photographs(page: Page, parts: readonly Place[]): Promise<readonly Buffer[]> {
  const { width, height } = page.viewportSize() ?? { width: 0, height: 0 };
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } });
  const pictures: Buffer[] = [];
  for (const { x, y, w, h } of parts) {
    const { data } = await session.send('Page.captureScreenshot', {
      format: 'png',
      optimizeForSpeed: true,
      // The page is laid out anew for it.
      captureBeyondViewport: x + w > width || y + h > height,
      clip: { x, y, width: w, height: h, scale: 1 },
    });
    pictures.push(Buffer.from(data, 'base64'));
  }
  await session.detach();
  return pictures;
}

/** Of each graphic its texts as viewers have them. */
export async function seenTexts(
  page: Page,
  frames: readonly Frame[],
  places: readonly Place[],
  looked = ownGraphic,
): Promise<readonly (readonly SeenText[])[]> {
  await Promise.all(frames.map(endMovement));
  const texts = await Promise.all(frames.map((frame) => drawnTexts(frame, looked)));
  const parts = texts.map((ofGraphic, index) => {
    const place = places[index];
    const areas = place ? ofGraphic.map(({ box }) => areaOn(place, box)) : [];
    return around(areas.filter(({ w, h }) => w > 0 && h > 0));
  });
  const pictures = async () => {
    await Promise.all(frames.map(endMovement));
    const taken = await photographs(
      page,
      parts.filter((part) => part !== null),
    );
    const pixels = (await Promise.all(taken.map(readPixels))).values();
    return parts.map((part) => (part && pixels.next().value) ?? null);
  };
  const withText = await pictures();
  await Promise.all(frames.map((frame) => hideLetters(frame, true, looked)));
  const without = await pictures();
  await Promise.all(frames.map((frame) => hideLetters(frame, false, looked)));
  return texts.map((ofGraphic, index) => {
    const [place, part, shown, bare] = [places[index], parts[index], withText[index], without[index]];
    return ofGraphic.map((text) => {
      if (!place || !part || !shown || !bare) return { ...text, contrast: 1, race: 0 };
      const { x, y, w, h } = areaOn(place, text.box);
      return { ...text, ...legibilityAt(shown, bare, { x: x - part.x, y: y - part.y, w, h }) };
    });
  });
}

/** Where the part of a graphic lies that its page shows. */
function areaOn(place: Place, { x, y, w, h }: Place): Place {
  const [left, top] = [Math.max(0, x), Math.max(0, y)];
  return {
    x: place.x + left,
    y: place.y + top,
    w: Math.min(place.w, x + w) - left,
    h: Math.min(place.h, y + h) - top,
  };
}

/** In whole pixels; null for none. */
function around(areas: readonly Place[]): Place | null {
  if (areas.length === 0) return null;
  const x = Math.floor(Math.min(...areas.map((area) => area.x)));
  const y = Math.floor(Math.min(...areas.map((area) => area.y)));
  const right = Math.ceil(Math.max(...areas.map((area) => area.x + area.w)));
  const bottom = Math.ceil(Math.max(...areas.map((area) => area.y + area.h)));
  return { x, y, w: right - x, h: bottom - y };
}

/** Paler letters are ornaments. */
const PALE = 0.35;
/** Of the contrast that letters of their size need: between the two nobody can say. */
export const SURELY = { hard: 0.8, fine: 1.1 };
const BARE = 0.7;

export const leastContrast = ({ fontPx, weight }: DrawnText) =>
  fontPx >= 24 || (fontPx >= 18.66 && weight >= 700) ? 3 : 4.5;

/** It stands on the picture itself, with neither ground nor shadow. */
export const isBare = ({ race, isSetOff }: SeenText) => race > BARE && !isSetOff;

export function faultOf(text: SeenText): { fault: Fault; detail: string } | null {
  if (text.opacity <= PALE) return null;
  if (text.isOutside) return { fault: 'outside', detail: JSON.stringify(text.box) };
  if (text.isCut) return { fault: 'cut', detail: JSON.stringify(text.box) };
  if (text.contrast < SURELY.hard * leastContrast(text))
    return { fault: 'unreadable', detail: `${text.contrast.toFixed(2)} : 1` };
  if (isBare(text)) return { fault: 'bare', detail: `${Math.round(100 * text.race)} % race` };
  return null;
}
