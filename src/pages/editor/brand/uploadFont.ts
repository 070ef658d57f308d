import { bundleLimits } from '#common/domain/bundles.ts';
import { customFontId } from '#common/domain/themes/fonts.ts';
import { type CustomFont, loadCustomFonts } from '../../core/theme/loadFont.ts';
import { type Answer, postJson } from '../api/requests.ts';

const FAMILY_LENGTH = 60;
/** Of an id, so that a number fits behind it. */
const STEM_LENGTH = 36;

interface Uploaded {
  /** It has taken the place of an older file. */
  readonly isNewer: boolean;
}

/** Stores the font under the name of its file. The service's code says why it can't. */
export async function uploadFont(file: File): Promise<Answer<Uploaded>> {
  if (!/\.woff2$/i.test(file.name)) return { ok: false, error: 'not_woff2' };
  if (file.size > bundleLimits.fontBytes) return { ok: false, error: 'font_too_large' };
  const family = familyOf(file.name);
  const bytes = await file.arrayBuffer().catch(() => null);
  if (!bytes) return { ok: false, error: 'file_read_failed' };
  const dataUrl = `data:font/woff2;base64,${toBase64(new Uint8Array(bytes))}`;
  const known = await loadCustomFonts(true).catch(() => null);
  if (!known) return { ok: false, error: 'network' };
  const answer = await postJson('/font', { id: freeFontId(family, known), family, dataUrl });
  return answer.ok ? { ok: true, isNewer: known.some((font) => font.family === family) } : answer;
}

function familyOf(fileName: string): string {
  const words = fileName.replace(/\.woff2$/i, '').replace(/[-_]+/g, ' ');
  return words.trim().slice(0, FAMILY_LENGTH).trim() || 'Custom font';
}

/** A newer file of the same family takes its place. Others of a like name stay, also on air: "Гонка" and "レース". */
export function freeFontId(family: string, known: readonly Pick<CustomFont, 'id' | 'family'>[]): string {
  const own = known.find((font) => font.family === family);
  if (own) return own.id;
  const wanted = customFontId(family);
  const stem = wanted.slice('font-'.length).slice(0, STEM_LENGTH);
  let id = wanted;
  for (let number = 2; known.some((font) => font.id === id); number++) id = customFontId(`${stem} ${number}`);
  return id;
}

function toBase64(bytes: Uint8Array): string {
  let text = '';
  // In pieces: as one call the arguments would be too many.
  for (let at = 0; at < bytes.length; at += 8192) {
    text += String.fromCharCode(...bytes.subarray(at, at + 8192));
  }
  return btoa(text);
}
