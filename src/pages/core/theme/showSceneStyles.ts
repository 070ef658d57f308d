import type { SceneStyles } from './mergedSceneStyles.ts';
import type { applySceneStyles } from './sceneRules.ts';

let write: typeof applySceneStyles | null = null;
let isAskedFor = false;
let latest: Parameters<typeof applySceneStyles> | null = null;

/** Few themes restyle the parts of graphics, and that takes the whole list of these parts: it is fetched for the first one. */
export function showSceneStyles(styles: SceneStyles, themeId: string): void {
  latest = [styles, { themeId }];
  if (write) write(...latest);
  else if (!isAskedFor && Object.keys(styles).length > 0) void loadWriter();
}

async function loadWriter(): Promise<void> {
  isAskedFor = true;
  try {
    write = (await import('./sceneRules.ts')).applySceneStyles;
    if (latest) write(...latest);
  } catch (error) {
    // The theme is applied again when the service is back.
    isAskedFor = false;
    console.warn('[QOR] the styles of the theme could not be loaded:', error);
  }
}
