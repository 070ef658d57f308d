import type { ScreenshotRequest } from '../../hub/editorTools/contracts.ts';
import type { Log } from '../../lib/log.ts';
import type { DesktopHost } from '../host/desktopHost.ts';
import { waitUntilDrawn } from '../host/pageScripts.ts';

export interface ScreenshotOptions {
  host: Pick<DesktopHost, 'openHidden'>;
  /** Of the local server. */
  origin: string;
  /** Of the program output. */
  size(): { width: number; height: number };
  log: Log;
}

/** The graphic itself, as all pages draw it. */
const GRAPHIC = '.custom-overlay';
/** For fonts, pictures and the first live data, some of which come once a second. */
const QUIET_MS = 1000;
const MOST_MS = 10_000;

/** A graphic as it stands on air, with its transparency; null when that fails or shows nothing. */
export async function captureOverlayScreenshot(
  options: ScreenshotOptions,
  { kind, id, width = 0 }: ScreenshotRequest,
): Promise<{ pngBase64: string } | null> {
  try {
    const size = options.size();
    // As a preview, the page isn't counted among the sources in OBS; as a still, nothing in it moves.
    const query = `${kind === 'draft' ? 'draft=1&' : ''}control=1&still=1`;
    const url = `${options.origin}/#/overlay/custom/${encodeURIComponent(id)}?${query}`;
    const page = await options.host.openHidden({
      url,
      ...size,
      transparent: true,
      camera: false,
      init: null,
    });
    try {
      const wanted = { selector: GRAPHIC, quietMs: QUIET_MS, mostMs: MOST_MS };
      if (!(await page.evaluate(waitUntilDrawn, wanted))) return null;
      const png = await page.capture();
      if (png.length === 0) return null;
      const isNarrower = width > 0 && Math.floor(width) < size.width;
      const picture = isNarrower ? await narrow(png, Math.max(1, Math.floor(width))) : png;
      return { pngBase64: Buffer.from(picture).toString('base64') };
    } finally {
      await page.close();
    }
  } catch (error) {
    options.log.warn('screenshot_canvas capture failed', { kind, id, err: String(error) });
    return null;
  }
}

async function narrow(png: Uint8Array, width: number): Promise<Uint8Array> {
  const { default: sharp } = await import('sharp');
  return sharp(png).resize({ width }).png().toBuffer();
}
