// What all gestures on the canvas share.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Frame, Point, Size } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { elementsIn } from '../../doc/elements.ts';
import { drawnBounds } from '../../doc/place/drawn.ts';
import { placeMargin } from '../../doc/place/presets.ts';
import { pictureAround } from '../../doc/place/screenPlace.ts';
import { noGuides, type SnapGuides, type SnapTargets } from '../../doc/place/snap.ts';
import { rowBox, rowOrigin } from '../../doc/siblings.ts';
import type { BuilderController } from '../../graphic/builder.ts';
import { canvasShows } from '../../graphic/canvasShows.ts';
import { canvasTools } from '../../graphic/canvasTools.ts';
import { type CanvasView, dragged } from '../../graphic/canvasView.ts';
import { createStore, type Store } from '../../state/store.ts';

export interface Hand extends Pick<CanvasView, 'scale' | 'toStage'> {
  readonly builder: BuilderController;
}

/** Pixels of the graphic that the pointer must travel: up to there it is a press. */
export const DRAG_FROM = 2;
/** So near to a line, in pixels of the screen, an element is drawn to it. */
const SNAP_PX = 6;

/** Where the elements stand that can be selected together: in the graphic, or in the row of a list. */
export interface Ground {
  readonly elements: readonly GraphicElement[];
  readonly box: Size;
  /** Its corner on the graphic. */
  readonly origin: Point;
  readonly listId: string | undefined;
}

export function groundOf(doc: GraphicDoc, listId: string | undefined): Ground {
  const elements = elementsIn(doc, listId);
  const list = listId === undefined ? undefined : doc.elements.find(({ id }) => id === listId);
  if (!list) return { elements, box: doc.box, origin: { x: 0, y: 0 }, listId };
  return { elements, box: rowBox(list) ?? list.frame, origin: rowOrigin(list), listId };
}

/** What the moving elements can hold to: in the graphic itself also the margin of the picture. */
export function targetsOf(
  { elements, box, listId }: Ground,
  { builder, scale }: Hand,
  moves: (element: GraphicElement) => boolean,
): SnapTargets {
  const { hiddenIds } = builder.get();
  const others = elements.filter((element) => !moves(element) && !element.off && !hiddenIds.has(element.id));
  return {
    box,
    threshold: SNAP_PX / scale,
    others: others.map(({ frame, style }) => drawnBounds(frame, style)),
    ...(listId === undefined && {
      lines: linesOf(withinMargin(builder.draft)),
      edges: linesOf(pictureAround(builder.draft)),
    }),
  };
}

const linesOf = ({ x, y, w, h }: Rect) => ({ v: [x, x + w], h: [y, y + h] });

/** The picture without the air that graphics leave at its edges. */
export function withinMargin(doc: GraphicDoc): Rect {
  const { x, y, w, h } = pictureAround(doc);
  const margin = placeMargin({ w, h }, canvasShows.get().safeAreas);
  return { x: x + margin.x, y: y + margin.y, w: w - 2 * margin.x, h: h - 2 * margin.y };
}

export const holdsToLines = ({ altKey }: { readonly altKey: boolean }) => canvasTools.get().snaps && !altKey;

/** What is written beside what is dragged, and the lines that it holds to, in pixels of the graphic. */
export interface Readout {
  /** A number: to how many per cent it is scaled. */
  readonly text: string | number;
  readonly at: Point;
  readonly guides: SnapGuides;
}

export const readout: Store<Readout | null> = createStore<Readout | null>(null);

/** `text` stands at the corner of the frame. */
export function showDragged(
  frames: ReadonlyMap<string, Frame>,
  { origin }: Ground,
  corner: Point,
  text: Readout['text'],
  guides = noGuides,
): void {
  const { x, y } = origin;
  dragged.set(frames);
  readout.set({
    text,
    at: { x: x + corner.x, y: y + corner.y },
    guides: {
      v: guides.v.map((line) => line + x),
      h: guides.h.map((line) => line + y),
      gaps: guides.gaps.map((mark) => {
        const [along, across] = mark.axis === 'h' ? [x, y] : [y, x];
        return { ...mark, from: mark.from + along, to: mark.to + along, at: mark.at + across };
      }),
    },
  });
}

export function endDragged(): void {
  dragged.set(null);
  readout.set(null);
}
