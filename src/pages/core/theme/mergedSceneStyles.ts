import { isPageKey } from '#common/domain/overlays/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';

/** By overlay key and slot: what the theme sets about the parts of built-in graphics. */
export type SceneStyles = Readonly<
  Record<string, Readonly<Record<string, Readonly<Record<string, string>>>>>
>;

/** The styles of scenes and of pages in one table. */
export function mergedSceneStyles({ sceneStyles, pageStyles = {} }: Partial<ThemeState>): SceneStyles {
  const pages = Object.entries(pageStyles).filter(([key, styles]) => isPageKey(key) && styles);
  return { ...sceneStyles, ...Object.fromEntries(pages) };
}
