// What the bar below the canvas sets, and the canvas follows.
import { clamp } from '#common/lib/clamp.ts';
import { createStore, type Store } from '../state/store.ts';

export interface CanvasTools {
  /** "fit": the whole picture; "graphic": what the graphic draws; or a fixed scale, 1 for full size. */
  readonly zoom: 'fit' | 'graphic' | number;
  /** Another record each time that the graphic is to be fitted anew. */
  readonly fit: FitRequest;
  /** Elements hold to each other and to the middle while they are dragged. */
  readonly snaps: boolean;
}

export interface FitRequest {
  /** No larger than this. */
  readonly maxScale?: number;
}

export const canvasTools: Store<CanvasTools> = createStore<CanvasTools>({
  zoom: 'graphic',
  fit: {},
  snaps: true,
});

/** As the graphic is drawn: the canvas notes it. */
export const canvasScale: Store<number> = createStore(1);

/** The graphic that was fitted has since grown out of what is seen, or fills little of it. */
export const isUnfitted: Store<boolean> = createStore(false);

export const zoomLimits = { min: 0.1, max: 8 } as const;
/** Between two stops of the wheel. */
const WHEEL_STEP = 1.15;

/** "graphic" fits the graphic once more, also when it was fitted before. */
export function zoomCanvas(zoom: CanvasTools['zoom']): void {
  const tools = canvasTools.get();
  canvasTools.set({ ...tools, zoom, fit: zoom === 'graphic' ? {} : tools.fit });
}

/** Whoever leaves a graphic or a look's page: a scale that was chosen for it says nothing about the next. */
export function forgetScale(): void {
  if (typeof canvasTools.get().zoom === 'number') zoomCanvas('graphic');
}

/** Brings all of the graphic into view, no larger than it is drawn now. */
export function showWholeGraphic(): void {
  canvasTools.set({ ...canvasTools.get(), zoom: 'graphic', fit: { maxScale: canvasScale.get() } });
}

/** The scale after so many steps of the wheel, in or out. */
export function zoomedBy(scale: number, steps: number): number {
  return clamp(scale * WHEEL_STEP ** steps, zoomLimits.min, zoomLimits.max);
}
