import { useState } from 'react';
import { canvasShows } from '../../graphic/canvasShows.ts';
import { useStore } from '../../state/store.ts';

/** Which entrance the canvas plays at this moment; null while none runs. What was played before the panel opened is over. */
export function usePlayhead() {
  const played = useStore(canvasShows, (shows) =>
    shows.played?.kind === 'entrance' ? shows.played.at : null,
  );
  const [over, setOver] = useState(played);
  return { run: played === over ? null : played, end: () => setOver(played) };
}
