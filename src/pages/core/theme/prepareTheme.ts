import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { findTheme, resolveThemeAlias } from '#common/domain/themes/lookup.ts';
import { loadFontFiles, themeFaces } from './loadFontFiles.ts';
import { loadThemeSheet } from './loadThemeSheet.ts';

/** Fetches the shapes and fonts of the theme that the session gives this overlay; without a key, of the theme on air. */
export async function prepareTheme({ theme, sceneConfig }: SessionPayload, key: string | null = null) {
  const id = resolveThemeAlias(sceneConfig?.overlayThemes[key ?? ''] || theme?.themeId || '');
  const { font: own, figures } = findTheme(id) ?? {};
  const fonts = [own, figures, theme?.fontOverride && theme.fontId, theme?.numberFontId];
  await Promise.all([loadThemeSheet(id), ...fonts.map((font) => font && prepareFont(font))]);
}

const prepared = new Map<string, Promise<void>>();

/** Once a page: sessions may change with every move of the operator's mouse. */
function prepareFont(id: string): Promise<void> {
  const files = prepared.get(id) ?? loadFontFiles(id, themeFaces);
  prepared.set(id, files);
  return files;
}
