// What the bar below the canvas sets, and the canvas follows.
import { createStore, type Store } from '../state/store.ts';

/** What can lie behind the graphic. "race": a picture of cars on track; "program": the rest of the show as it is on air. */
export const backdropIds = [
  'race',
  'program',
  'checks',
  'black',
  'grey',
  'white',
  'green',
  'custom',
] as const;
export type BackdropId = (typeof backdropIds)[number];

export interface CanvasTools {
  /** "fit": the whole picture; "graphic": what the graphic draws; or a fixed scale, 1 for full size. */
  readonly zoom: 'fit' | 'graphic' | number;
  /** Elements hold to each other and to the middle while they are dragged. */
  readonly snaps: boolean;
  /** `colour`: of "custom". */
  readonly backdrop: { readonly id: string; readonly colour?: string };
}

export const canvasTools: Store<CanvasTools> = createStore<CanvasTools>({
  zoom: 'graphic',
  snaps: true,
  backdrop: { id: 'race' },
});

/** As the graphic is drawn: the canvas notes it. */
export const canvasScale: Store<number> = createStore(1);

export const zoomLimits = { min: 0.1, max: 8 } as const;
