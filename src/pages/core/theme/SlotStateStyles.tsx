import { useEffect } from 'react';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';

interface SlotStateStylesProps {
  theme: ThemeState;
  config: SceneConfig;
}

/** Draws nothing: while it stands on the page, the theme's slot states follow the race. */
export function SlotStateStyles({ theme, config }: SlotStateStylesProps): null {
  const { slotStates, themeId } = theme;
  useEffect(() => {
    if (!slotStates || Object.keys(slotStates).length === 0) return;
    let stop: (() => void) | null = null;
    let gone = false;
    // Few themes have slot states, and these need the whole table of data points.
    import('./watchSlotStates.ts').then(
      ({ watchSlotStates }) => {
        if (!gone) stop = watchSlotStates(slotStates, { themeId: themeId || 'qor', config });
      },
      (error: unknown) => console.warn('[QOR] the slot states could not be loaded:', error),
    );
    return () => {
      gone = true;
      stop?.();
    };
  }, [slotStates, themeId, config]);
  return null;
}
