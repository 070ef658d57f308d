/*
 * Offers the grid of usual places for the selected layers and moves them together.
 * `layerPlacement` works out from the document and the selection what the grid needs: the rect
 * around what can move, the room it moves in and the margin to keep. The room is the box of the
 * graphic, or the row box of a list when the selection is in one. The corner chosen in the grid
 * goes back to the document as a shift.
 */
import { docCanvas } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { Point, Size } from '#common/document/format/style.ts';
import type { Rect } from '#common/lib/rects.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { moveSelected } from '../doc/arrange.ts';
import type { Selection } from '../doc/elements.ts';
import { boundsOf } from '../doc/place/keptIn.ts';
import { placeMargin } from '../doc/place/presets.ts';
import { rowBox } from '../doc/siblings.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { selectedIn } from '../graphic/useSelected.ts';
import { usePreviewSettings } from '../preview/settings.ts';
import { PlaceGrid } from './PlaceGrid.tsx';
import './elementTexts.ts';

/** The usual places for what is selected, on the picture or in the row of a list. */
export function LayerPlaceSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const isTvSafe = usePreviewSettings((settings) => settings.safeAreas);
  const { rect, room, margin, inRow, isPicture } = useGraphic((draft, { selection }) =>
    layerPlacement(draft, selection, isTvSafe),
  );
  // The grid answers with a corner, but the layers are moved by a distance: a rect at x 40 with a
  // target of 100 shifts them all by 60, so they keep their places relative to each other.
  return (
    <PanelSection title={t(inRow ? 'control.studio.place.inRow' : 'control.studio.arrange.place')}>
      <PlaceGrid
        rect={rect}
        room={room}
        margin={margin}
        onPlace={({ x, y }) => rect && void builder.change(moveSelected(x - rect.x, y - rect.y))}
      />
      {isPicture && (
        <p className="ui-section-hint">
          {t(`control.studio.place.${isTvSafe ? 'marginTvSafe' : 'margin'}`, { n: margin.y })}
        </p>
      )}
    </PanelSection>
  );
}

interface LayerPlacement {
  /** Around what moves; null: nothing can. */
  readonly rect: Rect | null;
  /**
   * Zero by zero if the list or its row box isn't found; `rect` is null then, so nothing is placed
   * in it.
   */
  readonly room: Size;
  /**
   * Zero except on a whole picture: in a smaller box or a row, the places lie right at the edges.
   */
  readonly margin: Point;
  readonly inRow: boolean;
  /** The graphic is the whole picture: its layers keep away from the edges. */
  readonly isPicture: boolean;
}

const none: Point = { x: 0, y: 0 };

function layerPlacement(doc: GraphicDoc, selection: Selection, isTvSafe: boolean): LayerPlacement {
  // Locked layers are left out, so they don't stretch the rect that is lined up.
  const rect = boundsOf(selectedIn(doc, selection).elements.filter(({ locked }) => !locked));
  if (selection.listId !== undefined) {
    const list = doc.elements.find(({ id }) => id === selection.listId);
    const room = list ? rowBox(list) : null;
    return { rect: room && rect, room: room ?? { w: 0, h: 0 }, margin: none, inRow: true, isPicture: false };
  }
  const { box, anchor } = doc;
  const screen = docCanvas(doc);
  // The box must cover the screen and also start in its corner. On a screen of 1920 by 1080, a box
  // of that size counts with no anchor or one at 0, 0, but not with an anchor at x 10.
  const isPicture = box.w >= screen.w && box.h >= screen.h && !anchor?.x && !anchor?.y;
  const margin = isPicture ? placeMargin(screen, isTvSafe) : none;
  return { rect, room: box, margin, inRow: false, isPicture };
}
