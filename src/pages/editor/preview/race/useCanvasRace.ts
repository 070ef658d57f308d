import { useMemo, useState } from 'react';
import { useGraphic } from '../../graphic/builder.ts';
import { canvasShows } from '../../graphic/canvasShows.ts';
import { useStore } from '../../state/store.ts';
import { graphicPurpose } from './graphicPurpose.ts';
import { type PreviewRace, usePreviewRace } from './usePreviewRace.ts';

/**
 * The race in which the open graphic is edited: a card for stops needs somebody in the pits. With the on-air view it stays
 * in the moment in which it is.
 */
export function useCanvasRace(isSeen: boolean): PreviewRace {
  const latest = useGraphic((draft) => draft);
  // Who types waits for nothing.
  const [graphic, setGraphic] = useState(latest);
  if (isSeen && graphic !== latest) setGraphic(latest);
  const isOnAir = useStore(canvasShows, ({ onAir }) => onAir);
  const purpose = useMemo(
    () => (isOnAir ? null : (graphicPurpose(graphic.id, graphic) ?? 'any')),
    [graphic, isOnAir],
  );
  return usePreviewRace(isSeen, undefined, purpose);
}
