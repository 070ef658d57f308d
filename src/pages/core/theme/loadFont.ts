import { defaultFontId, isCustomFontId } from '#common/domain/themes/fonts.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { fetchCode } from '../page/fetchCode.ts';
import { overlayBaseUrl } from '../server/serverAddress.ts';
import { measureFigures } from './letterWidths.ts';
import '@fontsource-variable/saira/wdth.css';
import '@fontsource-variable/saira/wdth-italic.css';
import './otherScripts.css';

export interface CustomFont {
  id: string;
  family: string;
  dataUrl: string;
  weight?: number;
  style?: string;
  /** By a bundle or by another machine: it goes with these. */
  isBrought?: true;
}

const loading = new Map<string, Promise<void>>();

/** Makes the font usable on this page, once. Until then, and when it can't be had, the next one of its stack shows. */
export function loadFont(id: string): Promise<void> {
  return isCustomFontId(id) ? loadCustomFont(id) : once(id, () => loadBuiltInFont(id));
}

/** A new font may still be on its way from another machine, and the service may be starting. */
const TRY_AGAIN_MS = [1000, 4000, 15_000];

/** The same for a font that the operator has uploaded. */
export function loadCustomFont(id: string, failures = 0): Promise<void> {
  const tryAgain = () => {
    const wait = TRY_AGAIN_MS[failures];
    if (wait) setTimeout(loadCustomFont, wait, id, failures + 1);
  };
  const load = async () => {
    const isIt = (entry: CustomFont) => entry.id === id;
    // It may be newer than the list.
    const font = (await loadCustomFonts()).find(isIt) ?? (await loadCustomFonts(true)).find(isIt);
    if (!font) throw new Error('not among the uploaded fonts');
    await addFace(font);
    measureFigures(id);
  };
  return once(`custom:${id}`, load, tryAgain);
}

/** Those that this page shows, with their files. */
const shown = new Map<string, { readonly dataUrl: string; readonly sheet: HTMLStyleElement }>();

/** Where the operator has uploaded a newer file of a font that the page shows, it takes that. */
export async function renewFonts(stored: readonly CustomFont[]): Promise<void> {
  for (const font of stored) {
    const now = shown.get(font.id);
    if (!now || now.dataUrl === font.dataUrl) continue;
    await addFace(font);
    measureFigures(font.id);
  }
}

/** In a style sheet: whoever makes a picture of the page finds the fonts for it there. */
async function addFace({ id, dataUrl, weight = 400, style }: CustomFont): Promise<void> {
  const slant = style === 'italic' ? 'italic' : 'normal';
  const sheet = document.createElement('style');
  sheet.textContent = `@font-face{font-family:"${id}";src:url("${dataUrl}");font-weight:${weight};font-style:${slant}}`;
  document.head.append(sheet);
  try {
    await document.fonts.load(`${slant} ${weight} 16px "${id}"`);
  } catch (error) {
    sheet.remove();
    throw error;
  }
  shown.get(id)?.sheet.remove();
  shown.set(id, { dataUrl, sheet });
}

let customFonts: Promise<readonly CustomFont[]> | null = null;

/** The fonts that the operator has uploaded; asked for once, and again with `refresh`. */
export function loadCustomFonts(refresh = false): Promise<readonly CustomFont[]> {
  if (refresh || !customFonts) {
    const request = fetchCustomFonts();
    customFonts = request;
    request.catch(() => {
      if (customFonts === request) customFonts = null;
    });
  }
  return customFonts;
}

async function fetchCustomFonts(): Promise<readonly CustomFont[]> {
  const response = await fetch(`${overlayBaseUrl()}/api/editor/fonts`, { cache: 'no-store' });
  if (!response.ok) throw new Error(`the service answered ${response.status}`);
  const list: unknown = await response.json();
  if (!Array.isArray(list)) throw new Error('the service sent no list of fonts');
  return list.filter(
    (entry): entry is CustomFont =>
      isRecord(entry) && typeof entry.id === 'string' && typeof entry.dataUrl === 'string',
  );
}

async function loadBuiltInFont(id: string): Promise<void> {
  if (id === defaultFontId) return;
  const { fontLoaders } = await fetchCode(() => import('./fontFiles.ts'));
  const sheets: readonly (() => Promise<unknown>)[] = Object.hasOwn(fontLoaders, id)
    ? fontLoaders[id as keyof typeof fontLoaders]
    : [];
  await Promise.all(sheets.map(fetchCode));
}

/** An uploaded one that can't be had is told in the page's log and tried again when it is next asked for. */
function once(key: string, load: () => Promise<void>, onFailure?: () => void): Promise<void> {
  let known = loading.get(key);
  if (!known) {
    known = load().catch((error: unknown) => {
      loading.delete(key);
      console.warn(`[QOR] font ${key} could not be loaded:`, error);
      onFailure?.();
    });
    loading.set(key, known);
  }
  return known;
}
