import { followTheme, themeStateReady } from '../../core/theme/pageTheme.ts';

/** The page may be younger than its first news of the show. */
export function themeArrived(): Promise<void> {
  return new Promise((resolve) => {
    if (themeStateReady()) return resolve();
    const stop = followTheme(() => {
      if (!themeStateReady()) return;
      queueMicrotask(() => stop());
      resolve();
    });
  });
}
