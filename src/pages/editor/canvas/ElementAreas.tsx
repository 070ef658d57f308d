/*
 * Lays a pressable area over each top-level element that is neither off, hidden nor kept back. A
 * press first settles the selection and then hands over to the canvas's drag, with the elements to
 * take along where the pressed one is the background of a group of neighbours. Locked elements
 * keep their area, so they can still be selected.
 */
import type { PointerEvent } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { drawnBounds } from '../doc/place/drawn.ts';
import { type BuilderController, useBuilder, useGraphic } from '../graphic/builder.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { pointedLayer } from '../graphic/pointedLayer.ts';
import { useStore } from '../state/store.ts';
import { useElementName } from '../values/useElementName.ts';
import { ElementArea } from './ElementArea.tsx';
import { boundsOf, clusterToFit, covers } from './fit.ts';
import { selectPressed } from './selectPressed.ts';
import { useKeptBack } from './useKeptBack.ts';

/** Where elements are pressed to select them and to drag them. */
export function ElementAreas() {
  const nameOf = useElementName();
  const builder = useBuilder();
  const { startDrag } = useCanvasView();
  const elements = useGraphic((draft, { tried }) => (tried ?? draft).elements);
  const hiddenIds = useGraphic((_, state) => state.hiddenIds);
  const back = useKeptBack();
  const pointed = useStore(pointedLayer, (id) => id);
  const { ids, listId } = useGraphic((_, { selection }) => selection);

  const press = (event: PointerEvent<Element>, element: GraphicElement) => {
    if (event.button !== 0) return;
    // Selecting comes first, because the next lines read the new selection. Narrowing several down
    // to the pressed one is left to the drag: done here, it would break up a selection that is
    // about to be dragged together.
    const { wasSelected, narrowsTo } = selectPressed(builder, element.id, event.shiftKey);
    const isAlone = !wasSelected && !event.shiftKey && builder.get().selection.ids.length === 1;
    // Only a panel that wasn't selected yet takes the others along; press it once, and the next
    // drag moves it by itself.
    const takes = isAlone ? backgroundOf(builder, element) : undefined;
    startDrag(event, 'move', narrowsTo && (() => builder.select(narrowsTo)), takes);
  };

  return elements.map((element) => {
    const { id, off } = element;
    if (off || hiddenIds.has(id) || back.has(id)) return null;
    return (
      <ElementArea
        key={id}
        element={element}
        name={nameOf(element)}
        isSelected={listId === undefined && ids.includes(id)}
        isPointed={pointed === id}
        onPress={(event) => press(event, element)}
        onPick={(adds) => {
          if (adds) selectPressed(builder, id, true);
          else builder.select([id]);
        }}
      />
    );
  });
}

/** Whoever drags the panel that lies behind all of a lower third means the lower third. */
function backgroundOf(
  builder: BuilderController,
  { id, frame, style }: GraphicElement,
): readonly string[] | undefined {
  const { draft } = builder;
  // Undefined unless the element is in the cluster and, as drawn with its turn, covers the bounds
  // of all the cluster's members.
  const cluster = clusterToFit(draft, builder.get().hiddenIds);
  const bounds = cluster?.has(id) && boundsOf(draft.elements.filter((element) => cluster.has(element.id)));
  return cluster && bounds && covers(drawnBounds(frame, style), bounds) ? [...cluster] : undefined;
}
