import { bundleLimits } from '#common/domain/bundles.ts';
import { customFontId } from '#common/domain/themes/fonts.ts';
import { type Answer, postJson } from '../api/requests.ts';

/** Stores the font under the name of its file. The service's code says why it can't. */
export async function uploadFont(file: File): Promise<Answer> {
  if (!/\.woff2$/i.test(file.name)) return { ok: false, error: 'not_woff2' };
  if (file.size > bundleLimits.fontBytes) return { ok: false, error: 'font_too_large' };
  const family = file.name
    .replace(/\.woff2$/i, '')
    .replace(/[-_]+/g, ' ')
    .trim()
    .slice(0, 80);
  const dataUrl = `data:font/woff2;base64,${toBase64(new Uint8Array(await file.arrayBuffer()))}`;
  return postJson('/font', { id: customFontId(family), family, dataUrl });
}

function toBase64(bytes: Uint8Array): string {
  let text = '';
  // In pieces: as one call the arguments would be too many.
  for (let at = 0; at < bytes.length; at += 8192) {
    text += String.fromCharCode(...bytes.subarray(at, at + 8192));
  }
  return btoa(text);
}
