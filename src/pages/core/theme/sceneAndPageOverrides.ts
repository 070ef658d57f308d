import { isPageKey } from '#common/domain/overlays/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';

/** By overlay key: the graphics that stand in for built-in overlays. */
export function sceneAndPageOverrides(
  theme: Pick<ThemeState, 'sceneOverrides' | 'pageOverrides'> | null | undefined,
): Readonly<Record<string, string>> {
  const pages = Object.entries(theme?.pageOverrides ?? {}).filter(([key, id]) => isPageKey(key) && id);
  return { ...theme?.sceneOverrides, ...Object.fromEntries(pages) };
}
