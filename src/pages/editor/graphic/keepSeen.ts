import { contains } from '../doc/place/freeSpot.ts';
import { boundsOf } from '../doc/place/keptIn.ts';
import type { BuilderController } from './builder.ts';
import { canvasPlace } from './canvasPlace.ts';
import { canvasTools, showWholeGraphic } from './canvasTools.ts';

/** For a graphic that has moved: brings it back into view, unless it still is. */
export function keepSeen(builder: BuilderController): void {
  if (canvasTools.get().zoom === 'fit') return;
  // Only then the canvas has noted what is seen.
  requestAnimationFrame(() => {
    const { view } = canvasPlace.get();
    const bounds = boundsOf(builder.draft.elements.filter(({ off }) => !off));
    if (bounds && view && !contains(view, bounds)) showWholeGraphic();
  });
}
