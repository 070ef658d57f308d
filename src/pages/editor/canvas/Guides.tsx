/*
 * Draws what helps to place a dragged element: guides, gaps, the margin and the readout beside it.
 * The gestures put these into the `readout` store, and while that is empty nothing is drawn.
 * `useSpacing` works out distances to the neighbours from the `dragged` store, for when the
 * readout names no gaps. Places are in pixels of the graphic and multiplied by `scale`, but the
 * lines stay 1 thick at any zoom.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { drawnBounds } from '../doc/place/drawn.ts';
import { pictureAround } from '../doc/place/screenPlace.ts';
import type { GapMark } from '../doc/place/snap.ts';
import { useBuilder } from '../graphic/builder.ts';
import { dragged, useCanvasView } from '../graphic/canvasView.ts';
import { useStore } from '../state/store.ts';
import { readout, withinMargin } from './gestures/hand.ts';
import { spacingToNeighbours } from './spacing.ts';

/** So high above what is dragged its numbers stand, in pixels of the screen. */
const READOUT_PX = 26;

/** While something is dragged: the lines and gaps that it holds to, how far its neighbours are, and where it is. */
export function Guides() {
  const t = useTranslate();
  const { scale } = useCanvasView();
  const { draft, get } = useBuilder();
  const shown = useStore(readout, (now) => now);
  // Called before the early return, as hooks have to run in the same order in each render.
  const spacing = useSpacing();
  if (!shown) return null;
  const { guides, text, at } = shown;
  const { w, h } = draft.box;
  // Gaps that the drag holds to take the place of the plain distances; the two are never mixed.
  const gaps = guides.gaps.length > 0 ? guides.gaps : spacing;
  // Its upper edge also limits the readout: with `picture.y` 0, `at.y` 10 and scale 1 the text
  // would stand at -16 and is held at 0.
  const picture = pictureAround(draft);
  const margin = get().selection.listId === undefined && withinMargin(draft);
  return (
    <>
      {(w < picture.w || h < picture.h) && (
        <i className="cv-end" style={{ left: 0, top: 0, width: w * scale, height: h * scale }} />
      )}
      {margin && (
        <i
          className="cv-margin"
          style={{
            left: margin.x * scale,
            top: margin.y * scale,
            width: margin.w * scale,
            height: margin.h * scale,
          }}
        />
      )}
      {guides.v.map((x) => (
        <i
          key={`v${x}`}
          className="cv-guide"
          style={{ left: x * scale, top: 0, width: 1, height: h * scale }}
        />
      ))}
      {guides.h.map((y) => (
        <i
          key={`h${y}`}
          className="cv-guide"
          style={{ left: 0, top: y * scale, width: w * scale, height: 1 }}
        />
      ))}
      {gaps.map((mark) => (
        <Gap key={`${mark.axis}${mark.from}`} mark={mark} scale={scale} />
      ))}
      {/* Whatever juts out of the picture is cut off. */}
      <span
        className="cv-readout"
        style={{ left: at.x * scale, top: Math.max(picture.y * scale, at.y * scale - READOUT_PX) }}
      >
        {typeof text === 'number' ? t('control.builder.scale.readout', { pct: text }) : text}
      </span>
    </>
  );
}

function Gap({ mark: { axis, from, to, at, gap }, scale }: { mark: GapMark; scale: number }) {
  // `from` and `to` run along the axis and `at` lies across it. From 100 to 140 at scale 0.5 gives
  // a start of 50 and a length of 20, while the label shows `gap` unscaled.
  const [start, length, across] = [from * scale, (to - from) * scale, at * scale];
  const place =
    axis === 'h'
      ? { left: start, top: across, width: length, height: 1 }
      : { left: across, top: start, width: 1, height: length };
  return (
    <i className="cv-gap" style={place}>
      <b>{gap}</b>
    </i>
  );
}

/** Of one element that is dragged by itself, in the graphic. */
function useSpacing(): readonly GapMark[] {
  const builder = useBuilder();
  const frames = useStore(dragged, (now) => now);
  const { selection, hiddenIds } = builder.get();
  const [entry, ...others] = frames ?? [];
  // Nothing dragged, several elements dragged at once, or a selection inside a list: in each case
  // there are no distances to show.
  if (!entry || others.length > 0 || selection.listId !== undefined) return [];
  const [id, frame] = entry;
  const { elements, box } = builder.draft;
  const element = elements.find((one) => one.id === id);
  // Elements that are switched off or hidden in the editor would give distances to something that
  // can't be seen.
  const neighbours = elements.filter((one) => one.id !== id && !one.off && !hiddenIds.has(one.id));
  // The frame comes from the drag and the style from the draft, and both sides are measured by
  // their drawn bounds.
  return spacingToNeighbours(
    drawnBounds(frame, element?.style),
    neighbours.map((one) => drawnBounds(one.frame, one.style)),
    box,
  );
}
