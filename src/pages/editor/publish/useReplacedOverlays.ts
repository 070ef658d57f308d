import { useTopic } from '../../core/live/topicHooks.ts';
import { sceneAndPageOverrides } from '../../core/theme/sceneAndPageOverrides.ts';

/** The built-in overlays in whose place the look on air shows the graphic. */
export function useReplacedOverlays(id: string): readonly string[] {
  const keys = useTopic('session', ({ theme }) =>
    Object.entries(sceneAndPageOverrides(theme))
      .filter(([, design]) => design === id)
      .map(([key]) => key)
      .join(' '),
  );
  return keys ? keys.split(' ') : [];
}
