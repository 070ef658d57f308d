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
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setDefaultBackgroundColorOverride', { color: { r: 0, g: 0, b: 0, a: 0 } });
  const { cssContentSize: size } = await session.send('Page.getLayoutMetrics');
  const clip = { x: 0, y: 0, width: size.width, height: size.height, scale: 1 };
  const { data } = await session.send('Page.captureScreenshot', {
    ...{ format: 'png', optimizeForSpeed: true, captureBeyondViewport: true, clip },
  });
  await session.detach();
  return Buffer.from(data, 'base64');
}

/** Of each graphic its texts as viewers have them. */
export async function seenTexts(
  page: Page,
  frames: readonly Frame[],
  places: readonly Place[],
  looked = ownGraphic,
): Promise<readonly (readonly SeenText[])[]> {
  const picture = async () => {
    await Promise.all(frames.map(endMovement));
    return readPixels(await photograph(page));
  };
  await Promise.all(frames.map(endMovement));
  const texts = await Promise.all(frames.map((frame) => drawnTexts(frame, looked)));
  const withText = await picture();
  await Promise.all(frames.map((frame) => hideLetters(frame, true, looked)));
  const without = await picture();
  await Promise.all(frames.map((frame) => hideLetters(frame, false, looked)));
  return texts.map((ofGraphic, index) => {
    const { x = 0, y = 0, w = 0, h = 0 } = places[index] ?? {};
    return ofGraphic.map((text) => {
      const [left, top] = [Math.max(0, text.box.x), Math.max(0, text.box.y)];
      const area = {
        x: x + left,
        y: y + top,
        w: Math.min(w, text.box.x + text.box.w) - left,
        h: Math.min(h, text.box.y + text.box.h) - top,
      };
      return { ...text, ...legibilityAt(withText, without, area) };
    });
  });
}

/** Paler letters are ornaments. */
const PALE = 0.35;
/** Of the contrast that letters of their size need: between the two nobody can say. */
export const SURELY = { hard: 0.8, fine: 1.1 };
const BARE = 0.7;

export const leastContrast = ({ fontPx, weight }: DrawnText) =>
  fontPx >= 24 || (fontPx >= 18.66 && weight >= 700) ? 3 : 4.5;

export function faultOf(text: SeenText): { fault: Fault; detail: string } | null {
  if (text.opacity <= PALE) return null;
  if (text.isOutside) return { fault: 'outside', detail: JSON.stringify(text.box) };
  if (text.isCut) return { fault: 'cut', detail: JSON.stringify(text.box) };
  if (text.contrast < SURELY.hard * leastContrast(text))
    return { fault: 'unreadable', detail: `${text.contrast.toFixed(2)} : 1` };
  if (text.race > BARE && !text.isSetOff)
    return { fault: 'bare', detail: `${Math.round(100 * text.race)} % race` };
  return null;
}
